/*
 * Runs one download attempt as a coroutine, from waiting for the file's turn to checking, storing
 * and reporting the result. Run leads through the steps, and a step reports trouble by setting
 * Failed and ErrorMessage on the shared object, which decides what runs next. Complete then asks
 * the downloader for a retry or settles for the device's copy. The map of current fetches makes
 * attempts with the same target path take turns, and content is moved there only from a temporary
 * file that passed the checks.
 */
#include "backend/download/DownloadUtil.h"

#include <atomic>
#include <cmath>
#include <map>
#include <optional>

#include "backend/GameDBEngine.h"
#include "backend/records/LocalCopy.h"
#include "backend/records/ResourceCatalogue.h"
#include "core/engine/MainThread.h"
#include "core/util/GameUtil.h"
#include "platform/base/PerGame.h"
#include "platform/base/Time.h"
#include "platform/data/Files.h"
#include "platform/data/Folders.h"
#include "platform/routine/Background.h"
#include "platform/text/DeviceClock.h"
#include "platform/text/ParseNumber.h"

namespace {

constexpr double StallTimeout = 300;  // seconds of game time without progress
constexpr double NoticeInterval = 0.5;

// Who fetches each file at present, by its target.
PerGame<std::map<std::string, DownloadObjectPtr>> fetching;

// For as long as it lives, others who want the same file wait.
class FetchTurn {
public:
    explicit FetchTurn(const DownloadObjectPtr& obj) : target(obj->Target) { (*fetching)[target] = obj; }
    ~FetchTurn() { fetching->erase(target); }
    FetchTurn(const FetchTurn&) = delete;

private:
    std::string target;
};

// What came from the server, as it lies on the disk.
struct Arrival {
    int64_t size = 0;
    std::string crc32;
    bool isRight = false;
};

// Downloads come here first. Several may be made of the same file.
std::string NewFile() {
    static std::atomic<int> count = 0;
    return DownloadUtil::Folder() + "/" + std::to_string(++count);
}

void Fail(DownloadObject& obj, std::string message) {
    obj.Failed = true;
    obj.ErrorMessage = std::move(message);
}

void ShowProgress(DownloadObject& obj, IDownloader& downloader, float progress) {
    obj.ProgressPercentage = progress * 100;
    downloader.FireOnProgressUpdate(progress);
}

// Turns a run of blanks into a single %20, also right after one that is there already: "a  b" and
// "a%20 b" both become "a%20b". Everything else passes unchanged, so an encoded address is not
// encoded twice.
std::string EncodeBlanks(std::string_view address) {
    std::string encoded;
    for (char c : address) {
        bool isBlank = c == ' ' || (c >= '\t' && c <= '\r');
        if (!isBlank)
            encoded += c;
        else if (!encoded.ends_with("%20"))
            encoded += "%20";
    }
    return encoded;
}

// Some hosts repeat the HTTP status line as a header: "HTTP/1.1 200 OK". -1 when there is none.
int StatusOf(const WebRequest& request) {
    auto line = request.Headers().find("STATUS");
    if (line == request.Headers().end()) return -1;
    std::string_view text = line->second;
    // For "HTTP/1.1 200 OK" this leaves " 200 OK", and the search from position 1 skips the
    // leading blank, so " 200" is parsed. A line without a blank leaves nothing.
    text.remove_prefix(std::min(text.find(' '), text.size()));
    text = text.substr(0, text.find(' ', 1));
    return ParseInt(text).value_or(-1);
}

void Remember(const std::string& path, const std::string& crc32) {
    LocalCopy copy(path);
    if (!crc32.empty()) copy.SetCRC32(crc32);
    if (copy.TimeStamp() <= 0) copy.SetTimeStamp(DeviceClock::UnixMilliseconds());
}

}  // namespace

std::string DownloadUtil::Folder() {
    return Folders::Persistent() + "/Downloads";
}

// ---- The ways in

void DownloadUtil::Download(const ResourceFile* res, Callback<DownloadObjectPtr> onCompleted,
                            Callback<float> onProgressUpdate) {
    if (!res) Log.Error("ResourceFile NULL");
    DownloadObjectPtr obj = res ? DownloadObject::CreateFromResource(*res, false) : nullptr;
    if (res && !obj) Log("Skipping \"", res->URL, "\"");
    Download(obj, std::move(onCompleted), std::move(onProgressUpdate));
}

void DownloadUtil::Download(DownloadObjectPtr obj, Callback<DownloadObjectPtr> onCompleted,
                            Callback<float> onProgressUpdate) {
    if (!obj) return onCompleted(nullptr);
    // The running coroutine and the retry lambdas keep this downloader alive through their shared
    // pointers.
    auto downloader = std::make_shared<Downloader>();
    downloader->OnObjectDownloadCompleted += std::move(onCompleted);
    downloader->OnProgressUpdate += std::move(onProgressUpdate);
    Download(std::move(obj), downloader);
}

void DownloadUtil::Download(DownloadObjectPtr obj, std::shared_ptr<IDownloader> downloader) {
    if (MainThread* thread = MainThread::Instance())
        thread->ExecuteAsync(Run(std::move(obj), std::move(downloader)));
}

// ---- One attempt

Routine DownloadUtil::Run(DownloadObjectPtr obj, DownloaderPtr downloader) {
    // NumRetry is left alone because it counts across attempts. IsOnDevice must be cleared, as
    // Complete and FireOnRetry read it to decide whether to fetch again.
    obj->Downloading = true;
    obj->Failed = false;
    obj->ErrorMessage.clear();
    obj->IsOnDevice = false;
    co_await AwaitTurn(obj, downloader);
    obj->ExpectListedVersion();
    // Taken after the wait, for AwaitTurn would otherwise find this object's own entry and never
    // return. It is held through resolving, checking and storing, and the optional allows dropping
    // it before Complete.
    std::optional<FetchTurn> turn(obj);
    if (!obj->IsReady()) co_await Resolve(obj);
    if (!obj->Failed) co_await CheckDeviceCopy(obj);
    if (obj->Failed) {
        turn.reset();
        Complete(obj, *downloader);
        co_return;
    }
    std::string shownURL = obj->ShownURL(), file = NewFile();
    Log("Download[", obj->NumRetry, "] : IsURI (", shownURL, ") : ", shownURL.find("://") != shownURL.npos);
    Log("Execute Async... : ", *obj);
    Log("doDownload : ", *obj);
    Log("url : ", EncodeBlanks(shownURL));
    // No limit on the total time; Watch gives up only when progress stalls.
    WebRequestPtr request = Web::GetFile(EncodeBlanks(obj->DownloadURL), file, Seconds(INFINITY));
    co_await Watch(obj, downloader, request);
    bool hasResponse = !obj->Failed;
    if (hasResponse) co_await Take(obj, request, file);
    turn.reset();  // a retry begins immediately
    Complete(obj, *downloader);
    if (hasResponse) downloader->FireOnDownloading(obj);
}

Routine DownloadUtil::Resolve(DownloadObjectPtr obj) {
    Log("Download Object not ready : ", *obj);
    obj->ResolveURL();
    auto isResolved = [=] { return obj->IsReady() || obj->Failed; };
    Routine wait = MainThread::Instance()->WaitUntilAsync("DownloadUtil.Download('" + obj->Name + "')",
                                                          isResolved, {}, 1_s);
    co_await std::move(wait);
}

// Somebody else may fetch the same file; then it will be on the device.
Routine DownloadUtil::AwaitTurn(DownloadObjectPtr obj, DownloaderPtr downloader) {
    // Checked again each frame, as another waiter may get the turn first. Meanwhile this object
    // shows the fetcher's progress: from 40 to 40 raises nothing, from 40 to 41 an event. An
    // object without a target does not wait.
    while (!obj->Target.empty() && fetching->contains(obj->Target)) {
        float progress = (*fetching)[obj->Target]->ProgressPercentage;
        bool hasChanged = std::exchange(obj->ProgressPercentage, progress) != progress;
        if (hasChanged) downloader->FireOnDownloading(obj);
        co_await NextFrame();
    }
}

// A file that is there as it shall be ends the attempt as failed; the device's copy is then used.
Routine DownloadUtil::CheckDeviceCopy(DownloadObjectPtr obj) {
    auto crc32 = std::make_shared<std::string>();
    auto read = [crc32, path = obj->Target] { *crc32 = GameUtil::GenCRC32OfFile(path); };
    co_await Background::Run(read);
    obj->IsOnDevice = !crc32->empty() && *crc32 == obj->CRC32;
    Log("validateDownloadObject : ", *obj, " => (",
        crc32->empty() ? "file not exists -> " + obj->Target : *crc32, " = ", obj->CRC32,
        ") = ", !obj->IsOnDevice);
    if (!obj->IsOnDevice) co_return;

    Log(*obj, " has the exact same file already...");
    Remember(obj->Target, *crc32);
    obj->ProgressPercentage = 100;
    Fail(*obj, "Duplicate file...");
}

Routine DownloadUtil::Watch(DownloadObjectPtr obj, DownloaderPtr downloader, WebRequestPtr request) {
    double stalledFor = 0, sinceNotice = 0;
    float latest = 0;
    obj->ProgressPercentage = 0;
    downloader->FireOnDownloading(obj);
    while (!request->IsDone()) {
        float progress = request->Progress();
        ShowProgress(*obj, *downloader, progress);
        sinceNotice += Time::Delta();
        if (sinceNotice >= NoticeInterval) {
            // Keeps the remainder so that the pace holds: with frames of 0.3 s the sum reaches
            // 0.6, an event is raised, and 0.1 carries over.
            sinceNotice -= NoticeInterval;
            downloader->FireOnDownloading(obj);
        }
        if (stalledFor > StallTimeout) {
            Web::Abort(request);
            downloader->FireOnTimeout(obj);
            break;
        }
        // Only a new maximum counts as progress, and time before the request begins does not count
        // as stalled. At a steady 0.4 the sum grows by each frame's time until it is above 300; a
        // step to 0.41 sets it back to 0.
        bool isActive = progress > latest || !request->HasBegun();
        stalledFor = isActive ? 0 : stalledFor + Time::Delta();
        latest = std::max(latest, progress);
        co_await NextFrame();
    }
    if (request->Error().empty())
        ShowProgress(*obj, *downloader, 1);
    else
        Fail(*obj, request->Error());
}

// Puts the file in its place when it is as it shall be.
Routine DownloadUtil::Take(DownloadObjectPtr obj, WebRequestPtr request, std::string file) {
    int status = StatusOf(*request);
    // Without a status line the request is taken as accepted; with one, anything but 200 is
    // refused, 204 and 404 alike.
    bool isRefused = status != -1 && status != 200;
    auto arrival = std::make_shared<Arrival>();
    // Works on copies in the background, not on the object. The move comes last, so a file already
    // at the target is replaced only after status, size and checksum have been checked. An object
    // without a name gets no target, and its file is not moved.
    auto check = [=, expected = obj->CRC32, target = obj->Name.empty() ? "" : obj->Target] {
        arrival->size = Files::Size(file);
        arrival->crc32 = GameUtil::GenCRC32OfFile(file);
        arrival->isRight = expected.empty() || arrival->crc32 == expected;
        if (isRefused || arrival->size == 0 || !arrival->isRight)
            Files::Delete(file);
        else if (!target.empty())
            Files::Move(file, target);
    };
    AsyncOperationPtr checking = Background::Run(check);
    co_await checking;
    std::string headers;
    for (const auto& [name, value] : request->Headers()) headers += name + ": " + value + "; ";
    Log(headers.empty() ? "Response Header is null" : "Response Header : " + headers);
    Log("CRC = ", arrival->crc32);

    // The order matters: if the background work broke off, size and checksum may not be filled in,
    // so its error is looked at before them.
    if (isRefused)
        Fail(*obj, Format("[{0}, {1}, {2}, {3}] There are some error on the server!", status,
                          request->Headers().size(), request->Error(), arrival->size));
    else if (!checking->Error().empty())
        Fail(*obj, checking->Error());  // a full disk, perhaps
    else if (arrival->size == 0)
        Fail(*obj, "No Result");
    else if (!arrival->isRight) {
        Fail(*obj,
             CDebug::Join("Invalid CRC32 => ", obj->CRC32, " != ", arrival->crc32, " : ", arrival->size));
        // Run calls ExpectListedVersion in each attempt, which is how a refreshed checksum gets
        // into the object.
        G::GameDB().RefreshChecksums();  // a retry then expects what authors have made of it
    } else if (!obj->Target.empty()) {
        Log("onDownloadCompleted write file ", arrival->size);
        Remember(obj->Target, arrival->crc32);
    }
    obj->file = obj->Target.empty() ? file : obj->Target;
}

// ---- Its end

void DownloadUtil::Complete(DownloadObjectPtr obj, IDownloader& downloader) {
    Log("onDownloadCompleted : [", obj->Failed ? 0 : Files::Size(obj->file), "]", *obj);
    // With MaxRetry at 3, a real failure returns after each FireOnRetry, giving four attempts with
    // NumRetry 0 to 3 before the fallback. For a file that is on the device there is nothing to
    // wait for, so the loop runs through the remaining retries at once and goes on below.
    while (obj->Failed && obj->NumRetry < obj->MaxRetry) {
        ++obj->NumRetry;
        downloader.FireOnRetry(obj);
        if (!obj->IsOnDevice) return;  // it is retried
    }
    if (obj->Failed || obj->Name.empty()) FallBackToDeviceCopy(*obj);
    obj->Downloading = false;
    if (obj->Failed) downloader.FireOnDownloadFailed(obj);
    downloader.FireOnDownloadCompleted(obj);
}

void DownloadUtil::FallBackToDeviceCopy(DownloadObject& obj) {
    auto log = [&](const auto&... parts) {
        obj.IsOnDevice ? CDebug::LogNotice(Log.name, parts...) : Log.Error(parts...);  // then all is well
    };
    log("Download Failed !!! trying to load from cache... '", obj.Target, "'");
    // A copy identical to the expected file is used even when MustArrive is set; any other one
    // only when it is not.
    bool isTest = obj.Name.empty(), isOfUse = obj.IsOnDevice || !obj.MustArrive;
    if (isTest || !isOfUse || Files::Size(obj.Target) == 0) {
        log("cache load failed");
        if (isTest) Fail(obj, "TEST FAILED DOWNLOAD !!!");
        return;
    }
    log("cache loaded ...");
    obj.file = obj.Target;
    // With Failed cleared, neither the failure event nor the backoff retry follows. ErrorMessage
    // keeps a note, so it alone does not signal a failure.
    obj.Failed = false;
    obj.ErrorMessage = "Download failed but load from cache is succeeded...";
}
