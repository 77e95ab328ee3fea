#include <algorithm>

#include "backend/FirebaseManager.h"
#include "core/config/IGameConfig.h"
#include "core/engine/MainThreadJob.h"
#include "platform/services/Services.h"

// ---- Where files can be downloaded from

void FirebaseManager::GetDownloadURL(std::string url, Callback<bool, std::string> onCompleted) {
    Log("GetDownloadURL : ", url);
    if (!_urlJob) return onCompleted(false, "Storage not ready !!!");
    _urlJob->MaxNum = std::max(G::GameConfig().FirebaseMaxRequest(), 1);

    // The runner starts a slow job anew each second; one question is enough.
    auto isAsked = std::make_shared<bool>(false);
    Callback<Action> job(this, [=, this](Action done) {
        if (!std::exchange(*isAsked, true)) AskForAddress(url, onCompleted, done);
    });
    _urlJob->ExecuteAsync(job);
}

void FirebaseManager::AskForAddress(const std::string& url, Callback<bool, std::string> onCompleted,
                                    Action done) {
    if (!Initialized()) {
        done();
        return onCompleted(false, "Storage not ready !!!");
    }
    Callback<ServiceResult, std::string> onAnswer(this, [=, this](ServiceResult result, std::string address) {
        done();
        if (result.Succeeded()) return onCompleted(true, address);

        std::string reason = result.IsCancelled() ? "Cancelled..." : result.Error();
        LogError("GetDownloadURL of ", url, " : ", reason);
        if (reason.find("Http Code: 429") != reason.npos)
            GetDownloadURL(url, onCompleted);  // too many questions at once: again, after all others
        else
            onCompleted(false, "Exception : " + reason);
    });
    try {
        const std::string& location = G::GameConfig().GetResourceURL();
        if (!url.starts_with(location + "/")) throw std::runtime_error("not a file of " + location);
        Services::Storage().GetDownloadAddress(location, url.substr(location.size() + 1), onAnswer);
    } catch (const std::exception& error) {
        onAnswer(ServiceResult::Failed(error.what()), "");
    }
}

// ---- The online database

DatabaseService& FirebaseManager::Database() {
    return Services::Database(G::GameConfig().DBUrl());
}

void FirebaseManager::AddValueListener(const std::string& path, Callback<DatabaseEntry> onDataChanged) {
    Callback<ServiceResult> onFailed = [path](ServiceResult result) {
        LogError("Exception caught on ValueChanged of ", path, " : ", result.Error());
    };
    Callback<DatabaseEntry> onChanged = [onDataChanged](DatabaseEntry entry) {
        Log("ValueChanged for Key[", entry.key, "], Value[", entry.RawJson(), "]");
        onDataChanged(entry);
    };
    Database().Listen(path, onChanged, onFailed);
}

void FirebaseManager::GetServerTimeOffset() {
    Callback<ServiceResult, DatabaseEntry> onRead(this, [this](ServiceResult result, DatabaseEntry entry) {
        if (!result.Succeeded()) return LogError("GetServerTime Error");
        Log("GetServerTimeOffset ", entry.key, " value ", entry.RawJson());
        if (const int64_t* milliseconds = entry.value.AsInt()) serverTimeOffset = *milliseconds;
    });
    Database().Read(".info/serverTimeOffset", onRead);
}
