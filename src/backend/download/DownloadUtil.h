#pragma once

#include "backend/download/Downloader.h"
#include "core/engine/Logger.h"
#include "platform/routine/Routine.h"
#include "platform/web/Web.h"

// Fetches a file, checks it, and puts it where it belongs. After several failures the device's own copy
// counts.
class DownloadUtil {
public:
    static void Download(DownloadObjectPtr obj, std::shared_ptr<IDownloader> downloader);

    // Tries until it succeeds; `onCompleted` hears of every failure for good, and of the success.
    // Without an object it gives none back.
    static void Download(DownloadObjectPtr obj, Callback<DownloadObjectPtr> onCompleted,
                         Callback<float> onProgressUpdate = {});
    // Gives none, at once, when the device has the file already.
    static void Download(const ResourceFile* res, Callback<DownloadObjectPtr> onCompleted,
                         Callback<float> onProgressUpdate = {});

    static std::string Folder();  // what is on its way; empty it when nothing is

private:
    static constexpr Logger Log{"[DownloadUtil]."};

    using DownloaderPtr = std::shared_ptr<IDownloader>;

    static Routine Run(DownloadObjectPtr obj, DownloaderPtr downloader);
    static Routine Resolve(DownloadObjectPtr obj);
    static Routine LookOnDevice(DownloadObjectPtr obj);
    static Routine Watch(DownloadObjectPtr obj, DownloaderPtr downloader, WebRequestPtr request);
    static Routine Take(DownloadObjectPtr obj, WebRequestPtr request, std::string file);
    static void Complete(DownloadObjectPtr obj, IDownloader& downloader);
    static void UseDevicesCopy(DownloadObject& obj);
};
