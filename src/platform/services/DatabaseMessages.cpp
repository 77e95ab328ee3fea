/*
 * Carries out a batched request on a DatabaseData. The steps run first and in order, the watches
 * after them, so a watch already sees what the same request wrote. A runtime_error ends only its
 * own step or watch; earlier writes stay, and each step still gets one response entry at its own
 * index.
 */
#include "platform/services/DatabaseMessages.h"

static std::optional<Json> Limit(const std::string& json) {
    return json.empty() ? std::nullopt : std::optional(Json::Parse(json));
}

static DatabaseResponse::Change ReadWatched(DatabaseData& data, const DatabaseRequest::Watch& watch) {
    DatabaseResponse::Change now{.id = watch.id};
    if (watch.isQuery) {
        DatabaseQuery query{watch.path, watch.orderBy,        watch.first,
                            watch.last, Limit(watch.startAt), Limit(watch.endAt)};
        for (const DatabaseEntry& entry : data.Select(query)) {
            now.keys.push_back(entry.key);
            now.values.push_back(entry.RawJson());
        }
    } else {
        now.values.push_back(data.Read(watch.path).Write());
    }
    // The hash is taken while `seen` is still empty, so it depends on the id, keys and values
    // alone, and unchanged data gives the same hash again.
    now.seen = std::to_string(std::hash<std::string>()(WriteJson(now)));
    return now;
}

static std::string TakeStep(DatabaseData& data, const DatabaseRequest::Step& step) {
    if (step.path == ".info/serverTimeOffset" && step.json.empty()) return "0";  // it is on this machine
    if (step.json.empty()) return data.Read(step.path).Write();
    data.Write(step.path, Json::Parse(step.json));
    return "";
}

DatabaseResponse HandleRequest(DatabaseData& data, const DatabaseRequest& request) {
    DatabaseResponse response;
    for (const DatabaseRequest::Step& step : request.steps) {
        try {
            response.steps.push_back({TakeStep(data, step), ""});
        } catch (const std::runtime_error& error) {
            response.steps.push_back({"", error.what()});
        }
    }
    for (const DatabaseRequest::Watch& watch : request.watches) {
        try {
            DatabaseResponse::Change now = ReadWatched(data, watch);
            // A watch that has no hash yet sends an empty `seen`, which no hash equals, so its
            // first response carries the present value.
            if (now.seen != watch.seen) response.changes.push_back(std::move(now));
        } catch (const std::runtime_error&) {
            // who may not read it gets no changes
        }
    }
    return response;
}
