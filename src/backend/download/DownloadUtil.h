#pragma once

#include "backend/download/Downloader.h"
#include "core/engine/Logger.h"
#include "platform/routine/Routine.h"
#include "platform/web/Web.h"

// Downloads a file, compares its checksum, and puts it where it belongs. After several retries it falls back
// to the device's own copy.
class DownloadUtil {
public:
    static void Download(DownloadObjectPtr obj, std::shared_ptr<IDownloader> downloader);

    // Retries until it succeeds; `onCompleted` is called each time that all retries have failed, and after
    // the success. Without an object it gets null.
    static void Download(DownloadObjectPtr obj, Callback<DownloadObjectPtr> onCompleted,
                         Callback<float> onProgressUpdate = {});
    // Gives null, synchronously, when the device has the file already.
    static void Download(const ResourceFile* res, Callback<DownloadObjectPtr> onCompleted,
                         Callback<float> onProgressUpdate = {});

    static std::string Folder();  // what is on its way; empty it when nothing is

private:
    static constexpr Logger Log{"[DownloadUtil]."};

    using DownloaderPtr = std::shared_ptr<IDownloader>;

    static Routine Run(DownloadObjectPtr obj, DownloaderPtr downloader);
    static Routine Resolve(DownloadObjectPtr obj);
    static Routine AwaitTurn(DownloadObjectPtr obj, DownloaderPtr downloader);
    static Routine CheckDeviceCopy(DownloadObjectPtr obj);
    static Routine Watch(DownloadObjectPtr obj, DownloaderPtr downloader, WebRequestPtr request);
    static Routine Take(DownloadObjectPtr obj, WebRequestPtr request, std::string file);
    static void Complete(DownloadObjectPtr obj, IDownloader& downloader);
    static void FallBackToDeviceCopy(DownloadObject& obj);
};
