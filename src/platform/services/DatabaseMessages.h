#pragma once

#include <functional>

#include "platform/services/DatabaseTree.h"

// What a device asks of a database that lies elsewhere, and what it hears: much in one message, in order.

struct DatabaseRequest {
    struct Step {
        std::string path;
        std::string json;  // to write; empty to read
        FIELDS(path, json)
    };
    // A place to look after, or some of its children.
    struct Watch {
        int id = 0;
        bool isQuery = false;
        std::string path, orderBy;
        int first = 0, last = 0;
        std::string startAt, endAt;  // JSON, or empty
        std::string seen;            // from the latest answer
        FIELDS(id, isQuery, path, orderBy, first, last, startAt, endAt, seen)
    };
    std::vector<Step> steps;
    std::vector<Watch> watches;
    FIELDS(steps, watches)
};

struct DatabaseResponse {
    struct Step {
        std::string json;     // that was read
        std::string refusal;  // why it did not work, or empty
        FIELDS(json, refusal)
    };
    struct Change {
        int id = 0;
        std::string seen;
        std::vector<std::string> keys, values;  // as JSON
        FIELDS(id, seen, keys, values)
    };
    std::vector<Step> steps;
    std::vector<Change> changes;  // of what is watched
    FIELDS(steps, changes)
};

// Throws for a place that must not be used so. `written` is none for reading.
using CheckDatabasePlace = std::function<void(const std::string& path, const Json* written)>;
DatabaseResponse HandleRequest(DatabaseTree& tree, const DatabaseRequest& request,
                               const CheckDatabasePlace& check);
