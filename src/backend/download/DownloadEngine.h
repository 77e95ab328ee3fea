#pragma once

#include "backend/download/DownloadJob.h"
#include "core/engine/AbstractEngine.h"
#include "core/engine/Logger.h"
#include "platform/reflect/Json.h"

struct ResourceFile;

// All download jobs, and the main one, "MAIN", whose events it raises as its own.
class DownloadEngine : public AbstractEngine<DownloadEngine> {
public:
    CLASS(DownloadEngine, PlainEngine)

    // Of the main job
    void StartDownload();
    void HaltDownload();
    void ResumeDownload();
    bool AddDownloadObject(DownloadObjectPtr obj);
    bool AddDownloadObjectFromResource(const ResourceFile* res);
    int TotalDownload() const;
    int TotalDownloaded() const;

    Event<> OnDownloadStart;
    Event<int, int> OnDownloadUpdate;  // how many are downloaded, how many there are
    Event<DownloadObjectPtr> OnDownloading, OnDownloadCompleted, OnDownloadFailed, OnRetry, OnTimeout;
    Event<> OnAllDownloadCompleted;

    void AddJob(DownloadJobPtr job);
    void RemoveJob(const DownloadJob& job);
    int NumOfJobs() const { return int(_jobs.size()); }

    // A resource file that holds one record; null when it is missing, empty or damaged.
    template <class T>
    static std::shared_ptr<T> LoadResourceFile(const std::string& path) {
        auto record = std::make_shared<T>();
        return ReadResourceFile(path, TypeOf<T>(), record.get()) ? record : nullptr;
    }

    bool Enabled = true;

    void PreInit() override;

protected:
    void SetUp() override;

private:
    static constexpr Logger Log{"[DownloadEngine]."};

    DownloadJob& MainJob();  // one that takes more files
    void MakeMainJob();
    template <class... Args>
    void PassOn(Event<DownloadJob&, Args...>& from, const Event<Args...>& to);
    static bool ReadResourceFile(const std::string& path, const TypeInfo& type, void* record);

    std::vector<DownloadJobPtr> _jobs;
    DownloadJobPtr _mainJob;
};

namespace G {
DownloadEngine& Download();
}
