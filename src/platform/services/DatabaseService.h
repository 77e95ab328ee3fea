#pragma once

#include <optional>

#include "platform/reflect/Json.h"
#include "platform/services/ServiceResult.h"

// One value in the database, with the last part of its path.
struct DatabaseEntry {
    std::string key;
    Json value;  // null when there is nothing

    std::string RawJson() const { return value.Write(); }
};

// Some children of a path, in ascending order of one of their own values.
struct DatabaseQuery {
    std::string path;
    std::string orderBy;  // "Highscore"; the children's keys when empty
    int first = 0;        // at most so many, from the lower or from the upper end; 0: all
    int last = 0;
    std::optional<Json> startAt, endAt;  // both included
};

// The online database: a tree of JSON values on a server that all players share and can watch. Paths are
// "players/7/name"; the empty path is the root.
//
// Writing null or an empty object removes. {".sv":"timestamp"} is written as the server's time in Unix
// milliseconds. Reading ".info/serverTimeOffset" gives the milliseconds by which the server's clock is ahead
// of the device's.
class DatabaseService {
public:
    virtual ~DatabaseService() = default;

    // Whether PATH/key is one child of the path: neither the path itself nor something below another child.
    static bool IsKey(const std::string& key) { return !key.empty() && key.find('/') == key.npos; }

    virtual void Read(std::string path, Callback<ServiceResult, DatabaseEntry> done) = 0;
    virtual void Write(std::string path, std::string json, Callback<ServiceResult> done = {}) = 0;
    virtual void Remove(std::string path, Callback<ServiceResult> done = {}) = 0;

    // Calls back with the present value first, then after every change, until StopListening.
    using ListenerId = int;  // never 0
    virtual ListenerId Listen(std::string path, Callback<DatabaseEntry> changed,
                              Callback<ServiceResult> failed = {}) = 0;
    virtual ListenerId Listen(DatabaseQuery query, Callback<std::vector<DatabaseEntry>> changed,
                              Callback<ServiceResult> failed = {}) = 0;
    virtual void StopListening(ListenerId listener) = 0;  // harmless when it has ended
};
