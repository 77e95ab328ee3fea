/*
 * Works through a list of files in passes until the list is empty. A pass hands each file that is
 * not yet downloading to DownloadUtil, after resolving its URL where needed, and the FireOn
 * methods take in what became of it. A completion takes the file off the list and asks for another
 * pass; the pass that finds nothing left finishes the job for good. _processing keeps passes from
 * overlapping, and the number in _pass tells waiting routines whether theirs is still the current
 * one.
 */
#include "backend/download/DownloadJob.h"

#include <algorithm>

#include "backend/download/DownloadEngine.h"
#include "backend/download/DownloadUtil.h"
#include "backend/records/ResourceCatalogue.h"
#include "core/engine/MainThread.h"
#include "core/util/GameUtil.h"
#include "core/util/ODateTime.h"
#include "platform/text/Utf8.h"

DownloadJobPtr DownloadJob::Create(std::string name) {
    // With two jobs in the engine's list, the third is called "DownloadJob3".
    if (name.empty()) name = "DownloadJob" + std::to_string(G::Download().NumOfJobs() + 1);
    DownloadJobPtr job(new DownloadJob(std::move(name)));
    G::Download().AddJob(job);
    return job;
}

DownloadJob::DownloadJob(std::string name) : Name(std::move(name)), _execStart(ODateTime::Now()) {}

std::string DownloadJob::ToString() const {
    return CDebug::Join("{\"Name\":\"", Name, "\",\"TotalDownload\":\"", TotalDownload,
                        "\",\"TotalDownloaded\":\"", TotalDownloaded,
                        "\",\"DownloadStarted\":", DownloadStarted, "}");
}

// ---- Its files

bool DownloadJob::AddDownloadObjects(const std::vector<std::string>& listFilename, bool forceDownload) {
    for (const std::string& name : listFilename)
        if (!name.empty()) AddDownloadObject(Utf8::ToLower(name), forceDownload);
    return true;
}

bool DownloadJob::AddDownloadObject(const std::string& bundleName, bool forceDownload) {
    DoLog("AddDownloadObject : bundleName[", bundleName, "]");
    if (DownloadObjectPtr obj = DownloadObject::CreateFromResource(bundleName, forceDownload))
        return AddDownloadObject(obj);
    CDebug::LogWarning("[DownloadJob].", Name, ".AddDownloadObject [", bundleName, "] failed !!!");
    return false;
}

bool DownloadJob::AddDownloadObject(const ResourceFile* res, bool forceDownload) {
    if (!res) {
        CDebug::LogError("[DownloadJob].", Name, ".ResourceFile NULL");
        return false;
    }
    if (DownloadObjectPtr obj = DownloadObject::CreateFromResource(*res, forceDownload))
        return AddDownloadObject(obj);
    DoLog("Skipping \"", res->URL, "\"");
    return false;
}

bool DownloadJob::AddDownloadObject(DownloadObjectPtr obj) {
    if (!obj) return false;  // CreateFromResource gives null when there is nothing to download
    if (_finished) {
        CDebug::LogWarning("[DownloadJob].", Name, ".is finished, it does not download ", *obj);
        return false;
    }
    if (Holds(*obj)) {
        CDebug::LogWarning("[DownloadJob].", Name, ".duplicate download task : ", *obj);
        return false;
    }
    // Two different objects can still stand for the same file, which would then be fetched twice.
    auto isSame = [&](const DownloadObjectPtr& other) { return other->Source == obj->Source; };
    if (std::ranges::any_of(_downloadList, isSame)) {
        CDebug::LogWarning("[DownloadJob].", Name, ".duplicate download Source : ", *obj);
        return false;
    }
    _downloadList.push_back(obj);
    // The list shrinks as files complete, while this one keeps them, so that finished files still
    // count in the total percentage.
    _downloadCache.push_back(obj);
    ++TotalDownload;
    DoLog("Added [", TotalDownload, " of ", TotalDownloaded, ", Count : ", _downloadList.size(),
          "] : ", *obj);
    return true;
}

bool DownloadJob::Holds(const DownloadObject& obj) const {
    return std::ranges::any_of(_downloadList, [&](const auto& other) { return other.get() == &obj; });
}

// ---- Start and end

void DownloadJob::StartDownload() {
    if (DownloadStarted) return;
    DownloadStarted = true;
    TotalDownload = int(_downloadList.size());
    TotalDownloaded = 0;
    _execStart = ODateTime::Now();
    DoLog("StartDownload ", TotalDownload, " files...");
    OnDownloadStart(*this);
    processDownload();
}

void DownloadJob::HaltDownload() {
    DownloadStarted = false;
    _processing = false;
    // Makes every routine of the current pass stale: each compares its own number after waiting
    // and ends. Without this, a quick resume would leave the old pass running beside the new one.
    // Downloads already handed over are not stopped here.
    ++_pass;
    DoLog("HaltDownload[in : ", GameUtil::GetExecTime(_execStart), "] => ", *this);
}

void DownloadJob::ResumeDownload() {
    if (DownloadStarted) return;
    // Unlike StartDownload, this keeps the totals, so the count goes on from where the job was
    // halted.
    DownloadStarted = true;
    _execStart = ODateTime::Now();
    // One that is still on its way goes on: beside a second download of it, everything would happen twice.
    for (const DownloadObjectPtr& obj : _downloadList)
        if (!obj->Downloading) obj->Reset();
    processDownload();
}

void DownloadJob::StopDownload(bool force) {
    // Destroy forces it, since a job that was never started or is halted may still hold files.
    if (!DownloadStarted && !force) return;
    _downloadList.clear();
    _downloadCache.clear();
    DownloadStarted = false;
    DoLog("StopDownload[in : ", GameUtil::GetExecTime(_execStart), "] => ", *this);
}

void DownloadJob::Destroy() {
    StopDownload(true);
    G::Download().RemoveJob(*this);
}

void DownloadJob::onAllDownloadCompleted() {
    if (_finished) return;
    // Set before the event, so that a listener which adds files through the engine gets a new main
    // job instead of being refused by this one.
    _finished = true;
    DoLog("onAllDownloadCompleted");
    StopDownload();
    OnAllDownloadCompleted(*this);
}

// ---- Passes

void DownloadJob::processDownload() {
    if (_finished) return;
    DoLog("processDownload..., DownloadStarted : ", DownloadStarted, ", _processing : ", _processing);
    MainThread* thread = MainThread::Instance();
    if (_processing || !thread) return;
    _processing = true;
    thread->ExecuteAsync(RunPass(Self(), ++_pass));
}

// One pass. The self parameter keeps the job alive while the routine waits, even if the engine has
// replaced it meanwhile.
Routine DownloadJob::RunPass(DownloadJobPtr self, int pass) {
    co_await NextFrame();
    if (pass != _pass) co_return;
    if (!DownloadStarted) {
        CDebug::LogWarning("[DownloadJob].", Name,
                           ".Download Halted !!!, please call Resume to continue ...");
        _processing = false;
        co_return;
    }
    OnDownloadUpdate(*this, TotalDownloaded, TotalDownload);
    DoLog("processDownload : Count[", _downloadList.size(), "]");
    if (_downloadList.empty()) {
        _processing = false;
        onAllDownloadCompleted();
        co_return;
    }
    openStarts = 0;
    // Loops over a copy, because the list may change when a file is started or completed.
    for (const DownloadObjectPtr& obj : std::vector(_downloadList)) {
        if (obj->Downloading) continue;
        ++openStarts;
        MainThread::Instance()->ExecuteAsync(StartObject(self, obj, pass));
    }
    // Waits until each start has been dealt with, not until the downloads are complete. Of three
    // files with one already downloading, two are started, and openStarts falls from 2 to 0 as
    // they are handed over. The next pass skips those still on their way.
    auto isDone = [=, this] { return pass != _pass || openStarts == 0; };
    Routine wait =
        MainThread::Instance()->WaitUntilAsync("processDownload.wait inProcess." + Name, isDone, {}, 1_s);
    co_await std::move(wait);
    if (pass != _pass) co_return;
    DoLog("Release processing state...");
    _processing = false;
    processDownload();
}

Routine DownloadJob::StartObject(DownloadJobPtr self, DownloadObjectPtr obj, int pass) {
    if (!obj->IsReady()) {
        obj->ResolveURL();
        auto isResolved = [=, this] { return pass != _pass || obj->IsReady() || obj->Failed; };
        Routine wait = MainThread::Instance()->WaitUntilAsync(
            "processDownload.wait until ready." + Name + "." + obj->Name, isResolved, {}, 1_s);
        co_await std::move(wait);
    } else {
        co_await Wait(1_s);
    }
    // Has to come before the count is lowered: openStarts may already belong to a newer pass,
    // which would otherwise stop waiting too early.
    if (pass != _pass) co_return;
    --openStarts;
    // During the wait the file may have left the list or begun to download by another way.
    if (!Holds(*obj) || obj->Downloading) co_return;
    if (obj->IsReady()) {
        DownloadUtil::Download(obj, self);
        co_return;
    }
    // The URL could not be resolved. Reporting the failure alone would leave the file in the list,
    // and the job would never finish; the completion takes it off, and so TotalDownloaded includes
    // it.
    FireOnDownloadFailed(obj);
    FireOnDownloadCompleted(obj);
}

void DownloadJob::ProcessAfter(const std::string& source, const DownloadObject& obj) {
    // processDownload returns at once while a pass is running, so the call is put off until that
    // pass has released its state.
    auto isFree = [self = Self()] { return !self->_processing; };
    if (MainThread* thread = MainThread::Instance())
        thread->WaitUntilExecuteAsync(source + "('" + obj.Name + "')", isFree,
                                      {this, &DownloadJob::processDownload}, 1_s);
}

// ---- What happens to each file

void DownloadJob::FireOnDownloading(DownloadObjectPtr obj) {
    Downloader::FireOnDownloading(obj);
    if (!Holds(*obj)) return;
    UpdatePercentage();
    OnDownloading(*this, obj);
}

void DownloadJob::UpdatePercentage() {
    double sum = 0;
    for (const DownloadObjectPtr& obj : _downloadCache) sum += double(obj->ProgressPercentage);
    // Files at 100, 50 and 0 give 150 / 3 = 50. A sum of zero leaves the former value, which also
    // avoids dividing by the size of an empty cache.
    if (sum > 0) TotalPercentage = sum / double(_downloadCache.size());
    if (!CDebug::IsUsingDebugLog()) return;

    DoLog("TotalPercentage : ", TotalPercentage, ", Count : ", _downloadList.size(),
          ", Cache : ", _downloadCache.size());
    std::string details;
    for (const DownloadObjectPtr& obj : _downloadCache)
        details += CDebug::Join(obj->Name, "[", obj->ProgressPercentage, "]");
    DoLog("TotalPercentage.Details : ", details, "[", sum, " / ", _downloadCache.size(), "]");
}

void DownloadJob::FireOnDownloadCompleted(DownloadObjectPtr obj) {
    // A file that completes while the job is halted is neither counted nor removed. It stays in
    // the list, and ResumeDownload resets it.
    if (!DownloadStarted) return;
    Downloader::FireOnDownloadCompleted(obj);
    DoLog("onDownloadCompleted[Contains : ", Holds(*obj), "] : ", *obj);
    // erase gives the number removed, 1 or 0, so a second report of the same file does not raise
    // the total.
    TotalDownloaded += int(std::erase(_downloadList, obj));
    OnDownloadCompleted(*this, obj);
    ProcessAfter("FireOnDownloadCompleted", *obj);
}

void DownloadJob::FireOnDownloadFailed(DownloadObjectPtr obj) {
    Downloader::FireOnDownloadFailed(obj);
    if (Holds(*obj)) OnDownloadFailed(*this, obj);
}

void DownloadJob::FireOnRetry(DownloadObjectPtr obj) {
    Downloader::FireOnRetry(obj);
    // A file that is no longer in the list or is already on the device needs no further pass.
    if (!Holds(*obj) || obj->IsOnDevice) return;
    OnRetry(*this, obj);
    ProcessAfter("FireOnRetry", *obj);
}

void DownloadJob::FireOnTimeout(DownloadObjectPtr obj) {
    Downloader::FireOnTimeout(obj);
    if (Holds(*obj)) OnTimeout(*this, obj);
}
