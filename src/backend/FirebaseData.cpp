/*
 * Finds out download addresses of stored files and gives access to the online database. Address
 * requests wait in _urlJob, which limits how many run at once; RequestAddress sends one, frees its
 * place when the response comes, and queues it anew if the server was too busy. The database part
 * listens for changes of a value and reads the offset of the server's clock.
 */
#include <algorithm>

#include "backend/FirebaseManager.h"
#include "core/config/IGameConfig.h"
#include "core/engine/MainThreadJob.h"
#include "core/util/ODateTime.h"
#include "platform/services/Services.h"

// ---- Where files can be downloaded from

void FirebaseManager::GetDownloadURL(std::string url, Callback<bool, std::string> onCompleted) {
    Log("GetDownloadURL : ", url);
    if (!_urlJob) return onCompleted(false, "Storage not ready !!!");
    // The limit is read again at each call, so a changed setting takes effect. It is at least 1,
    // because with 0 no job could run.
    _urlJob->MaxNum = std::max(G::GameConfig().FirebaseMaxRequest(), 1);

    // The runner starts a slow job again each second; one request is enough.
    auto isRequested = std::make_shared<bool>(false);
    // Copies of the job share the flag through the pointer; a plain captured bool would be
    // separate in each copy, and a restarted job would send its request again.
    Callback<Action> job(this, [=, this](Action done) {
        if (!std::exchange(*isRequested, true)) RequestAddress(url, onCompleted, done);
    });
    _urlJob->ExecuteAsync(job);
}

// Each way out has to call done, or the job would keep its place in the queue and hold up those
// that wait.
void FirebaseManager::RequestAddress(const std::string& url, Callback<bool, std::string> onCompleted,
                                     Action done) {
    const std::string& location = G::GameConfig().GetResourceURL();
    Log("GetDownloadURL : ", url, ", _storage : ", Initialized() ? location : "");
    if (!Initialized()) {
        done();
        return onCompleted(false, "Storage not ready !!!");
    }
    Callback<ServiceResult, std::string> onResponse(
        this, [=, this](ServiceResult result, std::string address) {
            Log("GetDownloadURL.Result : ", url, ", IsCanceled : ", result.IsCancelled(),
                ", IsFaulted : ", !result.Succeeded() && !result.IsCancelled());
            // The place is freed before the callback runs, which may ask for another address
            // itself.
            done();
            if (result.Succeeded()) return onCompleted(true, address);

            std::string reason = "Exception : " + (result.IsCancelled() ? "Cancelled..." : result.Error());
            LogError(reason);
            LogError("onCompleted : ", onCompleted);
            if (reason.find("Http Code: 429") == reason.npos) return onCompleted(false, reason);
            Log("Trying again later...");
            // onCompleted hears nothing of this attempt; it is called when a later one ends
            // differently.
            GetDownloadURL(url, onCompleted);  // too many requests: again, after all others
        });
    try {
        if (!url.starts_with(location + "/")) throw std::runtime_error("not a file of " + location);
        Services::Storage().GetDownloadAddress(location, url.substr(location.size() + 1), onResponse);
    } catch (const std::exception& error) {
        LogError("Exception caught in GetDownloadURL('", url, "')");
        onResponse(ServiceResult::Failed(error.what()), "");
    }
}

// ---- The online database

DatabaseService& FirebaseManager::Database() {
    return Services::Database(G::GameConfig().DBUrl());
}

void FirebaseManager::AddValueListener(const std::string& path, Callback<DatabaseEntry> onDataChanged) {
    Callback<ServiceResult> onFailed = [](ServiceResult result) {
        LogError("Exception caught on ValueChanged : ", result.Error());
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
        Log("GetServerTimeOffset ", entry.key, " value ", entry.RawJson(),
            R"( timestamp {".sv":"timestamp"})");
        Log("GetServerTimeOffset date now ", ODateTime::Now());
        // The offset is what has to be added to the device's clock: 1500 means that the server is
        // 1.5 seconds ahead. After a failed read, or a value that is no integer, the former offset
        // stays.
        if (const int64_t* milliseconds = entry.value.AsInt()) serverTimeOffset = *milliseconds;
    });
    Database().Read(".info/serverTimeOffset", onRead);
}
