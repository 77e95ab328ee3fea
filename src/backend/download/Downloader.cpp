#include "backend/download/Downloader.h"

#include "backend/download/DownloadUtil.h"
#include "core/engine/MainThread.h"

namespace {

template <class... Parts>
void DoLog(const Parts&... parts) {
    CDebug::Log("[Downloader].", parts...);
}

}  // namespace

void Downloader::FireOnDownloading(DownloadObjectPtr obj) {
    DoLog("OnDownloading : ", *obj);
    OnObjectDownloading(obj);
}

void Downloader::FireOnDownloadCompleted(DownloadObjectPtr obj) {
    DoLog("OnDownloadCompleted : ", *obj);
    OnObjectDownloadCompleted(obj);
    if (!obj->Failed) return;

    auto tryAgain = [self = shared_from_this(), obj] { DownloadUtil::Download(obj, self); };
    if (MainThread* thread = MainThread::Instance()) thread->ExecuteAsync(tryAgain, obj->pause.Next());
}

void Downloader::FireOnDownloadFailed(DownloadObjectPtr obj) {
    DoLog("OnDownloadFailed : ", *obj);
    OnObjectDownloadFailed(obj);
}

void Downloader::FireOnRetry(DownloadObjectPtr obj) {
    DoLog("OnRetry : ", *obj);
    OnObjectRetry(obj);
    if (!obj->IsOnDevice) DownloadUtil::Download(obj, shared_from_this());
}

void Downloader::FireOnTimeout(DownloadObjectPtr obj) {
    DoLog("OnTimeout : ", *obj);
    OnObjectTimeout(obj);
}

void Downloader::FireOnProgressUpdate(float progress) {
    if (progress != oldProgress) DoLog("OnProgressUpdate ", progress);
    oldProgress = progress;
    OnProgressUpdate(progress);
}
