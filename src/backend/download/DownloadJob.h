#pragma once

#include <vector>

#include "backend/download/Downloader.h"

class DownloadJob;
using DownloadJobPtr = std::shared_ptr<DownloadJob>;

// A number of files that are downloaded together.
//
//     job = DownloadJob::Create("Story");
//     job->AddDownloadObject("atlas_main", false);
//     job->OnAllDownloadCompleted += {this, &UILoading::OnAllDownloadCompleted};
//     job->StartDownload();
//
// It is registered with the download engine until Destroy. Once all is downloaded it is done for good.
class DownloadJob : public Downloader {
public:
    static DownloadJobPtr Create(std::string name = "");

    // False for a file that is in the list already, that the catalogue does not have, or that the device has
    // in its newest version, unless forced.
    bool AddDownloadObject(DownloadObjectPtr obj);
    bool AddDownloadObject(const ResourceFile* res, bool forceDownload);
    bool AddDownloadObject(const std::string& bundleName, bool forceDownload);
    bool AddDownloadObjects(const std::vector<std::string>& listFilename, bool forceDownload);

    void StartDownload();
    void StopDownload(bool force = false);  // forgets the files
    void HaltDownload();
    void ResumeDownload();
    void Destroy();

    Event<DownloadJob&> OnDownloadStart;
    Event<DownloadJob&, int, int> OnDownloadUpdate;  // how many are downloaded, how many there are
    Event<DownloadJob&, DownloadObjectPtr> OnDownloading, OnDownloadCompleted, OnDownloadFailed, OnRetry,
        OnTimeout;
    Event<DownloadJob&> OnAllDownloadCompleted;

    std::string Name;
    int TotalDownload = 0;
    int TotalDownloaded = 0;
    double TotalPercentage = 0;  // 0 to 100
    bool DownloadStarted = false;

    std::string ToText() const override;

    void FireOnDownloading(DownloadObjectPtr obj) override;
    void FireOnDownloadCompleted(DownloadObjectPtr obj) override;
    void FireOnDownloadFailed(DownloadObjectPtr obj) override;
    void FireOnRetry(DownloadObjectPtr obj) override;
    void FireOnTimeout(DownloadObjectPtr obj) override;

protected:
    explicit DownloadJob(std::string name);
};
