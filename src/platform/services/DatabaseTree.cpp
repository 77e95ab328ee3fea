/*
 * Keeps JSON as a tree of nodes and reads, changes and queries it by path. Find and Put both walk
 * down by cutting one name at a time off the path. Put keeps the tree free of empty nodes, which
 * lets a missing node and a null value read the same. Children stay sorted by KeyOrder, and both
 * ToJson's test for lists and Select by key rely on that order.
 */
#include "platform/services/DatabaseTree.h"

#include <algorithm>

#include "platform/text/DeviceClock.h"
#include "platform/text/ParseNumber.h"

namespace {

// Cuts the first name off `path`; empty at its end.
std::string_view TakeName(std::string_view& path) {
    while (path.starts_with('/')) path.remove_prefix(1);
    // Without a slash find gives npos and the whole rest is the name. "players/7" gives "players"
    // and leaves "/7", whose slash goes in the next call.
    std::string_view name = path.substr(0, path.find('/'));
    path.remove_prefix(name.size());
    return name;
}

// Nothing comes before false, true, numbers, texts and everything else, in this order.
int Rank(const Json& json) {
    if (json.IsNull()) return 0;
    if (const bool* value = json.AsBool()) return *value ? 2 : 1;
    if (json.AsInt() || json.AsDouble()) return 3;
    return json.AsText() ? 4 : 5;
}

double Number(const Json& json) {
    return json.AsInt() ? double(*json.AsInt()) : *json.AsDouble();
}

// Two whole numbers are compared as such, since large ones would lose digits as doubles. Objects
// and lists all count as equal, as do two nulls.
bool ComesBefore(const Json& a, const Json& b) {
    if (Rank(a) != Rank(b)) return Rank(a) < Rank(b);
    if (Rank(a) == 3) return a.AsInt() && b.AsInt() ? *a.AsInt() < *b.AsInt() : Number(a) < Number(b);
    return Rank(a) == 4 && *a.AsText() < *b.AsText();
}

}  // namespace

// Orders "2" before "10", which as texts would be the other way round, and both before "a". Keys
// with equal numbers fall through to the text comparison, so different spellings remain different
// keys.
bool DatabaseTree::KeyOrder::operator()(std::string_view a, std::string_view b) const {
    std::optional<int> numberA = ParseInt(a), numberB = ParseInt(b);
    if (numberA && numberB && *numberA != *numberB) return *numberA < *numberB;
    if (numberA.has_value() != numberB.has_value()) return numberA.has_value();
    return a < b;
}

// Each member is built as a tree of its own, so a timestamp placeholder works at any depth. Null
// members leave no child, because Put drops empty trees: {"a":{"b":null}} becomes an empty tree.
DatabaseTree::DatabaseTree(const Json& json) {
    const Json* placeholder = json.Find(".sv");
    if (placeholder && placeholder->AsText() && *placeholder->AsText() == "timestamp") {
        value = DeviceClock::UnixMilliseconds();
    } else if (const Json::Members* members = json.AsObject()) {
        for (const auto& [name, member] : *members) Put(name, DatabaseTree(member));
    } else if (const Json::List* list = json.AsList()) {
        for (size_t i = 0; i < list->size(); ++i) Put(std::to_string(i), DatabaseTree((*list)[i]));
    } else {
        value = json;
    }
}

Json DatabaseTree::ToJson() const {
    if (children.empty()) return value;
    // Keys 0, 1, 2 end with "2", which is 3 - 1, so they form a list. Keys 0 and 2 end with "2"
    // where 1 is expected, so [5,null,6] is read back as an object.
    if (children.begin()->first == "0" && children.rbegin()->first == std::to_string(children.size() - 1)) {
        Json::List list;
        for (const auto& [name, child] : children) list.push_back(child.ToJson());
        return list;
    }
    Json::Members members;
    for (const auto& [name, child] : children) members.emplace_back(name, child.ToJson());
    return members;
}

std::string DatabaseTree::KeyOf(const std::string& path) {
    return path.substr(path.rfind('/') + 1);  // npos + 1 is 0
}

Json DatabaseTree::Read(std::string_view path) const {
    const DatabaseTree* found = Find(path);
    return found ? found->ToJson() : Json();
}

const DatabaseTree* DatabaseTree::Find(std::string_view path) const {
    std::string_view name = TakeName(path);
    if (name.empty()) return this;
    auto child = children.find(name);
    return child == children.end() ? nullptr : child->second.Find(path);
}

void DatabaseTree::Put(std::string_view path, DatabaseTree tree) {
    std::string_view name = TakeName(path);
    if (name.empty()) {
        *this = std::move(tree);
        return;
    }
    auto child = children.find(name);
    if (child == children.end()) {
        // Removing something that does not exist must not create the nodes on the way to it.
        if (tree.IsEmpty()) return;
        child = children.emplace(name, DatabaseTree()).first;
        // A node that gets its first child stops being a leaf and loses its own value.
        value = Json();
    }
    child->second.Put(path, std::move(tree));
    // Runs at each level on the way back up, so removing the last leaf below a node removes that
    // node and its emptied parents too.
    if (child->second.IsEmpty()) children.erase(child);
}

std::vector<DatabaseEntry> DatabaseTree::Select(const DatabaseQuery& query) const {
    struct Row {
        Json sortedBy;
        DatabaseEntry entry;
    };
    std::vector<Row> rows;
    const DatabaseTree* parent = Find(query.path);
    if (!parent) return {};
    for (const auto& [name, child] : parent->children) {
        // A child without the value sorts as null, ahead of the others; any `startAt` other than
        // null leaves it out.
        Json value = query.orderBy.empty() ? Json(name) : child.Read(query.orderBy);
        if (query.startAt && ComesBefore(value, *query.startAt)) continue;
        if (query.endAt && ComesBefore(*query.endAt, value)) continue;
        rows.push_back({std::move(value), {name, child.ToJson()}});
    }
    // By key they are in order already, numbers by value.
    if (!query.orderBy.empty())
        std::stable_sort(rows.begin(), rows.end(),
                         [](const Row& a, const Row& b) { return ComesBefore(a.sortedBy, b.sortedBy); });

    // `last` counts back from the end that `first` has left. Of 10 rows, first = 5 and last = 2
    // give rows 3 and 4. The min keeps the subtraction from going below 0 when there are fewer
    // rows.
    size_t from = 0, to = rows.size();
    if (query.first > 0) to = std::min(to, size_t(query.first));
    if (query.last > 0) from = to - std::min(to, size_t(query.last));
    std::vector<DatabaseEntry> entries;
    for (size_t i = from; i < to; ++i) entries.push_back(std::move(rows[i].entry));
    return entries;
}
