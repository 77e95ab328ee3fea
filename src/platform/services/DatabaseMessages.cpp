#include "platform/services/DatabaseMessages.h"

#include "platform/text/DeviceClock.h"

static std::optional<Json> Limit(const std::string& json) {
    return json.empty() ? std::nullopt : std::optional(Json::Parse(json));
}

static DatabaseAnswer::Change LookAt(const DatabaseTree& tree, const DatabaseQuestion::Watch& watch) {
    DatabaseAnswer::Change now{.id = watch.id};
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

DatabaseAnswer AnswerFrom(DatabaseTree& tree, const DatabaseQuestion& question) {
    DatabaseAnswer answer;
    for (const DatabaseQuestion::Step& step : question.steps) {
        answer.read.push_back(step.json.empty() ? tree.Read(step.path).Write() : "");
        if (!step.json.empty())
            tree.Put(step.path, DatabaseTree(Json::Parse(step.json), DeviceClock::UnixMilliseconds()));
    }
    for (const DatabaseQuestion::Watch& watch : question.watches) {
        DatabaseAnswer::Change now = LookAt(tree, watch);
        if (now.seen != watch.seen) answer.changes.push_back(std::move(now));
    }
    return answer;
}
