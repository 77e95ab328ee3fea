#pragma once

#include <vector>

#include "backend/download/Downloader.h"
#include "core/engine/CDebug.h"
#include "platform/routine/Routine.h"
#include "platform/text/DateTime.h"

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

    std::string ToString() const override;

    void FireOnDownloading(DownloadObjectPtr obj) override;
    void FireOnDownloadCompleted(DownloadObjectPtr obj) override;
    void FireOnDownloadFailed(DownloadObjectPtr obj) override;
    void FireOnRetry(DownloadObjectPtr obj) override;
    void FireOnTimeout(DownloadObjectPtr obj) override;

    bool IsFinished() const { return _finished; }  // it takes no more files

protected:
    explicit DownloadJob(std::string name);

private:
    DownloadJobPtr Self() { return std::static_pointer_cast<DownloadJob>(shared_from_this()); }
    bool Holds(const DownloadObject& obj) const;
    void UpdatePercentage();

    // A pass starts all files that are not on their way. While some are left, one follows the other.
    void processDownload();
    void ProcessAfter(const std::string& source, const DownloadObject& obj);
    Routine RunPass(DownloadJobPtr self, int pass);
    Routine StartObject(DownloadJobPtr self, DownloadObjectPtr obj, int pass);
    void onAllDownloadCompleted();

    template <class... Parts>
    void DoLog(const Parts&... parts) const {
        CDebug::Log("[DownloadJob].", Name, ".", parts...);
    }

    std::vector<DownloadObjectPtr> _downloadList;   // those still to come
    std::vector<DownloadObjectPtr> _downloadCache;  // all since the latest stop
    DateTime _execStart;
    bool _processing = false;  // a pass is under way, or about to be
    int _pass = 0;             // its number: one that was halted must not go on beside the next
    int openStarts = 0;        // of this pass
    bool _finished = false;
};
