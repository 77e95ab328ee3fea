/*
 * Reaches a database on a server by posting reads, writes and listeners together. Take queues a
 * step and its callback, SendRequest sends what is waiting along with the active watches, and
 * TakeResponse hands out the answers and then the changes. One request is under way at a time;
 * what comes meanwhile goes with the next. While there are listeners, a new request follows two
 * seconds after a response at the latest. Answers are matched by position, so steps and finishes
 * must keep the same order and length.
 */
#include "platform/services/SharedDatabase.h"

#include <algorithm>
#include <utility>

#include "platform/base/Log.h"

// ---- Reading and writing

void SharedDatabase::Read(std::string path, Callback<ServiceResult, DatabaseEntry> done) {
    // The empty text makes this step a read. Write has its JSON in that place, and Remove has
    // "null".
    Take("Read", {path}, {path, ""}, [=](const ServiceResult& result, const std::string& json) {
        done(result, {DatabaseTree::KeyOf(path), json.empty() ? Json() : Json::Parse(json)});
    });
}

void SharedDatabase::Write(std::string path, std::string json, Callback<ServiceResult> done) {
    Take("Write", {path, json}, {path, json},
         [=](const ServiceResult& result, const std::string&) { done(result); });
}

void SharedDatabase::Remove(std::string path, Callback<ServiceResult> done) {
    Take("Remove", {path}, {path, "null"},
         [=](const ServiceResult& result, const std::string&) { done(result); });
}

void SharedDatabase::Take(std::string method, Variants arguments, DatabaseRequest::Step step, Finish finish) {
    Respond(std::move(method), std::move(arguments), [=, this](const ServiceResult& result) {
        // A scripted failure ends here and never reaches the server.
        if (!result.Succeeded()) return finish(result, "");
        steps.push_back(step);
        finishes.push_back(finish);
        SendRequest();
    });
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
    // A limit that is not set goes as empty text, which differs from a limit that is an empty
    // string, as that is written with its quotes.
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

SharedDatabase::ListenerId SharedDatabase::AddListener(DatabaseRequest::Watch watch,
                                                       std::function<void(const Entries&)> onChange,
                                                       const Callback<ServiceResult>& failed) {
    // The watch carries the ID too, as the server's changes name their listener by it.
    ListenerId id = watch.id = ++lastListener;
    Respond("Listen", {watch.path}, [=, this](const ServiceResult& result) {
        // The entry made at the end of AddListener is gone if the listener was stopped before this
        // response; adding it now would bring it back.
        if (!listeners.contains(id)) return;
        if (!result.Succeeded()) {
            listeners.erase(id);
            return failed(result);
        }
        listeners[id] = {watch, onChange};
        // Asks at once, so the first values need not wait for the next poll.
        SendRequest();
    });
    listeners[id] = {};  // without a callback until then
    return id;
}

// ---- The server

// The server limits the length of a request: who deletes an account may have thousands of scores.
template <class Item>
static std::vector<Item> TakeFirst(std::vector<Item>& waiting) {
    // With 250 items waiting, three calls take 100, 100 and 50.
    constexpr size_t most = 100;
    auto end = waiting.begin() + ptrdiff_t(std::min(waiting.size(), most));
    std::vector<Item> first(waiting.begin(), end);
    waiting.erase(waiting.begin(), end);
    return first;
}

void SharedDatabase::SendRequest() {
    // Set before the check, so that TakeResponse sends again after the request now under way. This
    // also serves a new listener, which adds no step.
    hasMore = true;
    if (std::exchange(isRequestPending, true)) return;  // it goes with the next request
    ++requests;
    DatabaseRequest request{.steps = TakeFirst(steps)};
    // Now it says only whether steps are left over: of 250 steps 150 remain, so another request
    // follows the response.
    hasMore = !steps.empty();
    // Every request names all active watches again. Those whose Listen has no response yet have no
    // callback and are left out.
    for (const auto& [id, listener] : listeners)
        if (listener.onChange) request.watches.push_back(listener.watch);
    // Takes as many callbacks as steps were taken above, since both lists have the same length.
    Send(request, [this, sent = TakeFirst(finishes)](const DatabaseResponse& response) {
        TakeResponse(sent, response);
    });
}

void SharedDatabase::Send(const DatabaseRequest& request,
                          std::function<void(const DatabaseResponse&)> onResponse) {
    PostToServer(address, WriteJson(request), [=, this](const std::string& text) {
        DatabaseResponse response;
        // An empty text leaves the response without steps, which TakeResponse reports as a failure
        // to each callback.
        if (!text.empty()) TryRun(address, [&] { response = ReadJson<DatabaseResponse>(text); });
        onResponse(response);
    });
}

void SharedDatabase::TakeResponse(const std::vector<Finish>& sent, const DatabaseResponse& response) {
    // Cleared before the SendRequest below, which would otherwise return without sending.
    isRequestPending = false;
    for (size_t i = 0; i < sent.size(); ++i)
        TryRun(address, [&] {
            // Steps beyond those answered have failed: with three sent and none answered, all
            // three callbacks get this error.
            if (i >= response.steps.size()) return sent[i](ServiceResult::Failed("no connection"), "");
            const auto& [read, error] = response.steps[i];
            sent[i](error.empty() ? ServiceResult() : ServiceResult::Failed(error), read);
        });
    for (const DatabaseResponse::Change& change : response.changes) TryRun(address, [&] { Notify(change); });
    // What is waiting goes out immediately, and the poll is left to the response after it.
    if (hasMore) return SendRequest();
    // Polls for changes, unless there is another request before that.
    auto poll = [this, latest = requests] {
        // If this was planned at request 7 and a write has made it 8, nothing happens here, as the
        // response to 8 plans its own poll. Without listeners polling ends, until AddListener
        // sends a request again.
        if (latest == requests && !listeners.empty()) SendRequest();
    };
    Later(poll, 2_s);
}

void SharedDatabase::Notify(const DatabaseResponse::Change& change) {
    auto found = listeners.find(change.id);
    // The listener may have been stopped while the request was on its way.
    if (found == listeners.end()) return;
    Entries entries;
    // A value without a key of its own gets an empty one; a listener to a single path uses the key
    // from its path instead.
    for (size_t i = 0; i < change.values.size(); ++i)
        entries.push_back({i < change.keys.size() ? change.keys[i] : "", Json::Parse(change.values[i])});
    // Goes to the server with the next request. It is stored before the callback, after which the
    // entry may no longer exist.
    found->second.watch.seen = change.seen;
    auto onChange = found->second.onChange;  // the listener may stop itself meanwhile
    onChange(entries);
}
