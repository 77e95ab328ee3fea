/*
 * Turns the steps of a download into log lines and events, and starts the next attempt after a
 * failure. FireOnRetry starts it at once, while FireOnDownloadCompleted, if the object is still
 * failed when the retries are used up, waits for its backoff first.
 */
#include "backend/download/Downloader.h"

#include "backend/download/DownloadUtil.h"
#include "core/engine/MainThread.h"

void Downloader::FireOnDownloading(DownloadObjectPtr obj) {
    Log("OnDownloading : ", *obj);
    OnObjectDownloading(obj);
}

void Downloader::FireOnDownloadCompleted(DownloadObjectPtr obj) {
    Log("OnDownloadCompleted : ", *obj);
    OnObjectDownloadCompleted(obj);
    MainThread* thread = MainThread::Instance();
    if (!obj->Failed || !thread) return;
    // Owning captures keep both objects alive until the delay is over.
    auto retry = [self = shared_from_this(), obj] { DownloadUtil::Download(obj, self); };
    thread->ExecuteAsync(retry, obj->backoff.Next());
}

void Downloader::FireOnDownloadFailed(DownloadObjectPtr obj) {
    Log("OnDownloadFailed : ", *obj);
    OnObjectDownloadFailed(obj);
}

void Downloader::FireOnRetry(DownloadObjectPtr obj) {
    Log("OnRetry : ", *obj);
    OnObjectRetry(obj);
    // For a file that is on the device, DownloadUtil::Complete goes on to use that copy instead.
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
