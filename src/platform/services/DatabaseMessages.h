#pragma once

#include "platform/services/DatabaseTree.h"

// The request of a device to a database on a server, and the response: many reads and writes at once, in
// order.

struct DatabaseRequest {
    struct Step {
        std::string path;
        std::string json;  // to write; empty to read
        FIELDS(path, json)
    };
    // A path that is watched for changes, or some of its children.
    struct Watch {
        int id = 0;
        bool isQuery = false;
        std::string path, orderBy;
        int first = 0, last = 0;
        std::string startAt, endAt;  // JSON, or empty
        std::string seen;            // the hash in the latest response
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
        std::string seen;                       // a hash of it all
        std::vector<std::string> keys, values;  // as JSON
        FIELDS(id, seen, keys, values)
    };
    std::vector<Step> steps;
    std::vector<Change> changes;  // of what is watched
    FIELDS(steps, changes)
};

// The data that a request is about. Throws when an access is not allowed.
class DatabaseData {
public:
    virtual ~DatabaseData() = default;
    virtual Json Read(const std::string& path) = 0;
    virtual std::vector<DatabaseEntry> Select(const DatabaseQuery& query) = 0;
    virtual void Write(const std::string& path, const Json& json) = 0;
};
DatabaseResponse HandleRequest(DatabaseData& data, const DatabaseRequest& request);
