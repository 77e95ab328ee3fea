#pragma once

#include "backend/download/Downloader.h"

// Fetches a file, checks it, and puts it where it belongs. After several failures the device's own copy
// counts.
class DownloadUtil {
public:
    static void Download(DownloadObjectPtr obj, std::shared_ptr<IDownloader> downloader);

    // Tries until it succeeds; `onCompleted` hears of every failure for good, and of the success.
    static void Download(DownloadObjectPtr obj, Callback<DownloadObjectPtr> onCompleted,
                         Callback<float> onProgressUpdate = {});
    // Gives none, at once, when the device has the file already.
    static void Download(const ResourceFile* res, Callback<DownloadObjectPtr> onCompleted,
                         Callback<float> onProgressUpdate = {});
};
