#include "backend/download/Downloader.h"

#include "backend/NetworkManager.h"
#include "backend/download/DownloadUtil.h"
#include "core/engine/MainThread.h"
#include "platform/base/Time.h"

namespace {

// After the pause, or as soon as a lost connection is back.
Routine TryAgain(std::shared_ptr<Downloader> downloader, DownloadObjectPtr obj, Seconds pause) {
    bool wasOffline = false;
    for (double end = Time::Now() + pause.value; Time::Now() < end;) {
        co_await NextFrame();
        NetworkManager* network = G::Network();
        if (!network || (network->Connected && wasOffline)) break;
        wasOffline = !network->Connected;
    }
    DownloadUtil::Download(obj, downloader);
}

}  // namespace

void Downloader::FireOnDownloading(DownloadObjectPtr obj) {
    Log("OnDownloading : ", *obj);
    OnObjectDownloading(obj);
}

void Downloader::FireOnDownloadCompleted(DownloadObjectPtr obj) {
    Log("OnDownloadCompleted : ", *obj);
    OnObjectDownloadCompleted(obj);
    MainThread* thread = MainThread::Instance();
    if (obj->Failed && thread) thread->ExecuteAsync(TryAgain(shared_from_this(), obj, obj->pause.Next()));
}

void Downloader::FireOnDownloadFailed(DownloadObjectPtr obj) {
    Log("OnDownloadFailed : ", *obj);
    OnObjectDownloadFailed(obj);
}

void Downloader::FireOnRetry(DownloadObjectPtr obj) {
    Log("OnRetry : ", *obj);
    OnObjectRetry(obj);
    if (!obj->IsOnDevice) DownloadUtil::Download(obj, shared_from_this());
}

void Downloader::FireOnTimeout(DownloadObjectPtr obj) {
    Log("OnTimeout : ", *obj);
    OnObjectTimeout(obj);
}

void Downloader::FireOnProgressUpdate(float progress) {
    if (progress != oldProgress) Log("OnProgressUpdate ", progress);
    oldProgress = progress;
    OnProgressUpdate(progress);
}
