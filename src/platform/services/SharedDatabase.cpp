#include "platform/services/SharedDatabase.h"

#include <utility>

#include "platform/base/Log.h"

// ---- Reading and writing

void SharedDatabase::Read(std::string path, Callback<ServiceResult, DatabaseEntry> done) {
    Answer("Read", {path}, [=, this](const ServiceResult& result) {
        if (!result.Succeeded()) return done(result, {});
        if (path == ".info/serverTimeOffset")
            return done(result, {DatabaseTree::KeyOf(path), 0});  // it is on this machine
        Add({path, ""}, [=](const ServiceResult& answered, const std::string& json) {
            done(answered, {DatabaseTree::KeyOf(path), json.empty() ? Json() : Json::Parse(json)});
        });
    });
}

void SharedDatabase::Write(std::string path, std::string json, Callback<ServiceResult> done) {
    Answer("Write", {path, json}, [=, this](const ServiceResult& result) {
        if (!result.Succeeded()) return done(result);
        try {
            Add({path, Json::Parse(json).Write()},
                [=](const ServiceResult& answered, const std::string&) { done(answered); });
        } catch (const std::exception& error) {
            done(ServiceResult::Failed(error.what()));
        }
    });
}

void SharedDatabase::Remove(std::string path, Callback<ServiceResult> done) {
    Answer("Remove", {path}, [=, this](const ServiceResult& result) {
        if (!result.Succeeded()) return done(result);
        Add({path, "null"}, [=](const ServiceResult& answered, const std::string&) { done(answered); });
    });
}

void SharedDatabase::Add(DatabaseQuestion::Step step, Finish finish) {
    steps.push_back(std::move(step));
    finishes.push_back(std::move(finish));
    AskSoon();
}

// ---- Listening

SharedDatabase::ListenerId SharedDatabase::Listen(std::string path, Callback<DatabaseEntry> changed,
                                                  Callback<ServiceResult> failed) {
    return AddListener(
        {.path = path},
        [=](const Entries& found) {
            changed({DatabaseTree::KeyOf(path), found[0].value});
        },
        failed);
}

SharedDatabase::ListenerId SharedDatabase::Listen(DatabaseQuery query, Callback<Entries> changed,
                                                  Callback<ServiceResult> failed) {
    auto text = [](const std::optional<Json>& limit) { return limit ? limit->Write() : ""; };
    return AddListener(
        {.isQuery = true,
         .path = query.path,
         .orderBy = query.orderBy,
         .first = query.first,
         .last = query.last,
         .startAt = text(query.startAt),
         .endAt = text(query.endAt)},
        [=](const Entries& found) { changed(found); }, failed);
}

SharedDatabase::ListenerId SharedDatabase::AddListener(DatabaseQuestion::Watch watch,
                                                       std::function<void(const Entries&)> tell,
                                                       const Callback<ServiceResult>& failed) {
    ListenerId id = watch.id = ++lastListener;
    Answer("Listen", {watch.path}, [=, this](const ServiceResult& result) {
        if (!listeners.contains(id)) return;
        if (!result.Succeeded()) {
            listeners.erase(id);
            return failed(result);
        }
        listeners[id] = {watch, tell};
        AskSoon();
    });
    listeners[id] = {};  // it hears nothing before that
    return id;
}

// ---- The server

// What comes in the same frame goes with it.
void SharedDatabase::AskSoon() {
    hasMore = true;
    if (!std::exchange(isAsking, true)) Later([this] { Ask(); });
}

void SharedDatabase::Ask() {
    ++messages;
    hasMore = false;
    DatabaseQuestion question{.steps = std::exchange(steps, {})};
    for (const auto& [id, listener] : listeners)
        if (listener.tell) question.watches.push_back(listener.watch);
    AskServer(
        address, WriteJson(question),
        [this, asked = std::exchange(finishes, {})](const std::string& text) { TakeAnswer(asked, text); });
}

void SharedDatabase::TakeAnswer(const std::vector<Finish>& asked, const std::string& text) {
    DatabaseAnswer answer;
    bool isKnown = !text.empty() && Guarded(address, [&] { ReadJson(text, answer); });
    isKnown = isKnown && answer.read.size() == asked.size();
    isAsking = false;
    for (size_t i = 0; i < asked.size(); ++i)
        Guarded(address, [&] {
            if (!isKnown) return asked[i](ServiceResult::Failed("no connection"), "");
            bool isRefused = i < answer.refused.size() && !answer.refused[i].empty();
            asked[i](isRefused ? ServiceResult::Failed(answer.refused[i]) : ServiceResult(), answer.read[i]);
        });
    if (isKnown)
        for (const DatabaseAnswer::Change& change : answer.changes) Guarded(address, [&] { Tell(change); });
    if (hasMore) return AskSoon();
    // Unless something else is asked before that.
    auto lookAgain = [this, latest = messages] {
        if (latest == messages && !listeners.empty()) AskSoon();
    };
    Later(lookAgain, 2_s);
}

void SharedDatabase::Tell(const DatabaseAnswer::Change& change) {
    auto found = listeners.find(change.id);
    if (found == listeners.end()) return;
    Entries entries;
    for (size_t i = 0; i < change.values.size(); ++i)
        entries.push_back({i < change.keys.size() ? change.keys[i] : "", Json::Parse(change.values[i])});
    found->second.watch.seen = change.seen;
    auto tell = found->second.tell;  // the listener may stop itself meanwhile
    tell(entries);
}
