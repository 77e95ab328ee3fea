#pragma once

#include "backend/download/DownloadObject.h"
#include "core/engine/Logger.h"
#include "platform/base/Event.h"

// The callbacks for each step of a download.
class IDownloader {
public:
    virtual ~IDownloader() = default;

    virtual bool IsAsync() const = 0;
    virtual void FireOnDownloading(DownloadObjectPtr obj) = 0;
    virtual void FireOnDownloadCompleted(DownloadObjectPtr obj) = 0;  // also when all retries have failed
    virtual void FireOnDownloadFailed(DownloadObjectPtr obj) = 0;
    virtual void FireOnRetry(DownloadObjectPtr obj) = 0;
    virtual void FireOnTimeout(DownloadObjectPtr obj) = 0;
    virtual void FireOnProgressUpdate(float progress) = 0;  // 0 to 1
};

// Raises an event for each step of a download, and retries failed ones with a backoff.
class Downloader : public IDownloader, public RefTarget, public std::enable_shared_from_this<Downloader> {
public:
    Event<DownloadObjectPtr> OnObjectDownloading, OnObjectDownloadCompleted, OnObjectDownloadFailed,
        OnObjectRetry, OnObjectTimeout;
    Event<float> OnProgressUpdate;

    bool IsAsync() const override { return true; }
    void FireOnDownloading(DownloadObjectPtr obj) override;
    void FireOnDownloadCompleted(DownloadObjectPtr obj) override;
    void FireOnDownloadFailed(DownloadObjectPtr obj) override;
    void FireOnRetry(DownloadObjectPtr obj) override;
    void FireOnTimeout(DownloadObjectPtr obj) override;
    void FireOnProgressUpdate(float progress) override;

private:
    static constexpr Logger Log{"[Downloader]."};

    float oldProgress = 0;
};
