#include "platform/services/DatabaseMessages.h"

static std::optional<Json> Limit(const std::string& json) {
    return json.empty() ? std::nullopt : std::optional(Json::Parse(json));
}

static DatabaseResponse::Change ReadWatched(const DatabaseTree& tree, const DatabaseRequest::Watch& watch) {
    DatabaseResponse::Change now{.id = watch.id};
    if (watch.isQuery) {
        DatabaseQuery query{watch.path, watch.orderBy,        watch.first,
                            watch.last, Limit(watch.startAt), Limit(watch.endAt)};
        for (const DatabaseEntry& entry : tree.Select(query)) {
            now.keys.push_back(entry.key);
            now.values.push_back(entry.RawJson());
        }
    } else {
        now.values.push_back(tree.Read(watch.path).Write());
    }
    now.seen = std::to_string(std::hash<std::string>()(WriteJson(now)));
    return now;
}

static std::string TakeStep(DatabaseTree& tree, const DatabaseRequest::Step& step,
                            const CheckDatabaseAccess& check) {
    if (step.json.empty()) {
        if (step.path == ".info/serverTimeOffset") return "0";  // it is on this machine
        check(step.path, nullptr);
        return tree.Read(step.path).Write();
    }
    Json json = Json::Parse(step.json);
    check(step.path, &json);
    tree.Put(step.path, DatabaseTree(json));
    return "";
}

DatabaseResponse HandleRequest(DatabaseTree& tree, const DatabaseRequest& request,
                               const CheckDatabaseAccess& check) {
    DatabaseResponse response;
    for (const DatabaseRequest::Step& step : request.steps) {
        try {
            response.steps.push_back({TakeStep(tree, step, check), ""});
        } catch (const std::runtime_error& error) {
            response.steps.push_back({"", error.what()});
        }
    }
    for (const DatabaseRequest::Watch& watch : request.watches) {
        try {
            check(watch.path, nullptr);
        } catch (const std::runtime_error&) {
            continue;  // it gets no changes
        }
        DatabaseResponse::Change now = ReadWatched(tree, watch);
        if (now.seen != watch.seen) response.changes.push_back(std::move(now));
    }
    return response;
}
