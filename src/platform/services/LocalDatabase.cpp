#include "platform/services/LocalDatabase.h"

#include "platform/base/Log.h"
#include "platform/data/Files.h"
#include "platform/data/Folders.h"
#include "platform/text/DeviceClock.h"

LocalDatabase::LocalDatabase(const std::string& address) : file("database " + address) {
    if (file.Read([this](const std::string& text) { tree = DatabaseTree(Json::Parse(text), 0); })) return;
    if (std::optional<std::string> first = Files::Read(Folders::Content() + "/database.json"))
        Guarded("database.json", [&] { tree = DatabaseTree(Json::ParseContent(*first), 0); });
}

DatabaseEntry LocalDatabase::Get(const std::string& path) const {
    bool isOffset = path == ".info/serverTimeOffset";
    return {DatabaseTree::KeyOf(path), isOffset ? Json(serverTimeOffset) : tree.Read(path)};
}

void LocalDatabase::Put(const std::string& path, const Json& json) {
    tree.Put(path, DatabaseTree(json, DeviceClock::UnixMilliseconds() + serverTimeOffset));
    file.Write(tree.ToJson().Write());
    std::vector<ListenerId> all;  // a listener may add and remove others
    for (const auto& [id, listener] : listeners) all.push_back(id);
    for (ListenerId id : all) TellIfChanged(id);
}

void LocalDatabase::Read(std::string path, Callback<ServiceResult, DatabaseEntry> done) {
    Answer("Read", {path}, [=, this](const ServiceResult& result) {
        done(result, result.Succeeded() ? Get(path) : DatabaseEntry{});
    });
}

void LocalDatabase::Write(std::string path, std::string json, Callback<ServiceResult> done) {
    Answer("Write", {path, json}, [=, this](ServiceResult result) {
        try {
            if (result.Succeeded()) Put(path, Json::Parse(json));
        } catch (const std::exception& error) {
            result = ServiceResult::Failed(error.what());
        }
        done(result);
    });
}

void LocalDatabase::Remove(std::string path, Callback<ServiceResult> done) {
    Answer("Remove", {path}, [=, this](const ServiceResult& result) {
        if (result.Succeeded()) Put(path, Json());
        done(result);
    });
}

LocalDatabase::ListenerId LocalDatabase::Listen(std::string path, Callback<DatabaseEntry> changed,
                                                Callback<ServiceResult> failed) {
    return AddListener(
        path, {.look = [=, this] { return Get(path).RawJson(); }, .tell = [=, this] { changed(Get(path)); }},
        failed);
}

LocalDatabase::ListenerId LocalDatabase::Listen(DatabaseQuery query,
                                                Callback<std::vector<DatabaseEntry>> changed,
                                                Callback<ServiceResult> failed) {
    auto look = [=, this] {
        std::string text;
        for (const DatabaseEntry& entry : tree.Select(query))
            text += entry.key + ":" + entry.RawJson() + "\n";
        return text;
    };
    return AddListener(query.path, {.look = look, .tell = [=, this] { changed(tree.Select(query)); }},
                       failed);
}

LocalDatabase::ListenerId LocalDatabase::AddListener(const std::string& path, const Listener& listener,
                                                     const Callback<ServiceResult>& failed) {
    ListenerId id = ++lastListener;
    Answer("Listen", {path}, [=, this](const ServiceResult& result) {
        if (!listeners.contains(id)) return;
        if (result.Succeeded()) {
            listeners[id] = listener;
            TellIfChanged(id);
        } else {
            listeners.erase(id);
            failed(result);
        }
    });
    listeners[id] = {};  // it hears nothing before its first value is due
    return id;
}

void LocalDatabase::StopListening(ListenerId listener) {
    listeners.erase(listener);
}

void LocalDatabase::TellIfChanged(ListenerId id) {
    auto found = listeners.find(id);
    if (found == listeners.end() || !found->second.look) return;
    std::string now = found->second.look();
    if (found->second.told == now) return;
    found->second.told = std::move(now);
    auto tell = found->second.tell;  // the listener may stop itself meanwhile
    tell();
}
