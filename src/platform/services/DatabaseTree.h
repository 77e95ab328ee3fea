#pragma once

#include <map>

#include "platform/services/DatabaseService.h"

// The data of an online database: values in the leaves, named children in the other nodes. Empty nodes are
// removed.
class DatabaseTree {
public:
    DatabaseTree() = default;
    explicit DatabaseTree(const Json& json);  // {".sv":"timestamp"} is the time in Unix milliseconds

    Json ToJson() const;  // children named 0, 1, 2 ... without a gap are a list
    bool IsEmpty() const { return value.IsNull() && children.empty(); }

    static std::string KeyOf(const std::string& path);  // its last part

    Json Read(std::string_view path) const;              // null when there is nothing
    void Put(std::string_view path, DatabaseTree tree);  // an empty one removes

    std::vector<DatabaseEntry> Select(const DatabaseQuery& query) const;

private:
    struct KeyOrder {
        using is_transparent = void;
        bool operator()(std::string_view a, std::string_view b) const;  // whole numbers first
    };

    const DatabaseTree* Find(std::string_view path) const;

    Json value;  // without children only
    std::map<std::string, DatabaseTree, KeyOrder> children;
};
