/*
 * Keeps the list of download jobs and stands in front of one main job, so that callers need not
 * know when that job is replaced. Adding files or starting goes through MainJob, which makes a new
 * job once the old one is finished. Halting, resuming and the totals use the present job as it is.
 * Listeners subscribe to the engine's own events and therefore stay connected across replacements.
 */
#include "backend/download/DownloadEngine.h"

#include <algorithm>

#include "backend/download/DownloadUtil.h"
#include "core/util/GameUtil.h"
#include "platform/data/Files.h"

REGISTER_CLASS(DownloadEngine)

DownloadEngine& G::Download() {
    return DownloadEngine::Instance();
}

void DownloadEngine::PreInit() {
    Super::PreInit();
    _jobs.clear();
    Files::DeleteFolder(DownloadUtil::Folder());  // what the end of the latest run broke off
    MakeMainJob();
}

void DownloadEngine::SetUp() {
    Log("DownloadEngine Initialize...");
}

// ---- The main job

void DownloadEngine::MakeMainJob() {
    // Empties the old job and takes it off the list; _mainJob still owns it until the assignment
    // below. Create then enters the new job in _jobs by itself.
    if (_mainJob) _mainJob->Destroy();
    _mainJob = DownloadJob::Create("MAIN");
    PassOn(_mainJob->OnDownloadStart, OnDownloadStart);
    PassOn(_mainJob->OnDownloadUpdate, OnDownloadUpdate);
    PassOn(_mainJob->OnDownloading, OnDownloading);
    PassOn(_mainJob->OnDownloadCompleted, OnDownloadCompleted);
    PassOn(_mainJob->OnDownloadFailed, OnDownloadFailed);
    PassOn(_mainJob->OnRetry, OnRetry);
    PassOn(_mainJob->OnTimeout, OnTimeout);
    PassOn(_mainJob->OnAllDownloadCompleted, OnAllDownloadCompleted);
}

template <class... Args>
void DownloadEngine::PassOn(Event<DownloadJob&, Args...>& from, const Event<Args...>& to) {
    // Drops the job argument. The target event is captured by reference, so it has to be a member
    // of this engine and not a temporary.
    from += {this, [&to](DownloadJob&, Args... args) { to(args...); }};
}

// A job that is done stays done, but there may always be more to download.
DownloadJob& DownloadEngine::MainJob() {
    if (_mainJob->IsFinished()) MakeMainJob();
    return *_mainJob;
}

void DownloadEngine::StartDownload() {
    MainJob().StartDownload();
}

void DownloadEngine::HaltDownload() {
    _mainJob->HaltDownload();
}

void DownloadEngine::ResumeDownload() {
    _mainJob->ResumeDownload();
}

bool DownloadEngine::AddDownloadObject(DownloadObjectPtr obj) {
    return MainJob().AddDownloadObject(std::move(obj));
}

bool DownloadEngine::AddDownloadObjectFromResource(const ResourceFile* res) {
    return MainJob().AddDownloadObject(res, false);
}

int DownloadEngine::TotalDownload() const {
    // Read from the present job, so the totals of a finished one remain until the next file is
    // added or a download is started.
    return _mainJob->TotalDownload;
}

int DownloadEngine::TotalDownloaded() const {
    return _mainJob->TotalDownloaded;
}

// ---- All jobs

void DownloadEngine::AddJob(DownloadJobPtr job) {
    Log("AddJob : ", *job);
    if (std::ranges::find(_jobs, job) == _jobs.end()) _jobs.push_back(std::move(job));
    Log("_jobs.Count : ", _jobs.size());
}

void DownloadEngine::RemoveJob(const DownloadJob& job) {
    Log("RemoveJob : ", job);
    // Compares addresses, not names, since two jobs may bear the same name.
    std::erase_if(_jobs, [&](const DownloadJobPtr& other) { return other.get() == &job; });
    Log("_jobs.Count : ", _jobs.size());
}

bool DownloadEngine::ReadResourceFile(const std::string& path, const TypeInfo& type, void* record) {
    return TryRun(path, [&] {
        std::string text = GameUtil::ReadFileAsString(path).value_or("");
        Log("LoadResourceFile (", path, ") : ", text);
        // Thrown inside TryRun, so that a missing or empty file ends like damaged JSON.
        if (text.empty()) throw std::runtime_error("Load Resource from local failed...");
        ReadJson(std::string_view(text), type, record);
    });
}
