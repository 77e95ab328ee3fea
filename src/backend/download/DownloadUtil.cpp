#include "backend/download/DownloadUtil.h"

#include "backend/records/LocalCopy.h"
#include "backend/records/ResourceCatalogue.h"
#include "core/engine/MainThread.h"
#include "core/util/GameUtil.h"
#include "platform/base/Time.h"
#include "platform/data/Files.h"
#include "platform/routine/Background.h"
#include "platform/text/DeviceClock.h"
#include "platform/text/ParseNumber.h"

namespace {

constexpr double LongestSilence = 300;
constexpr double NoticeInterval = 0.5;

template <class... Parts>
void DoLog(const Parts&... parts) {
    CDebug::Log("[DownloadUtil].", parts...);
}

template <class... Parts>
void DoLogError(const Parts&... parts) {
    CDebug::LogError("[DownloadUtil].", parts...);
}

// A file's content on its way between the network, the disk and the game.
struct Content {
    std::string bytes, crc32;
    std::string fileCRC32;  // read back from the disk
    bool isRight = false;
};

void Fail(DownloadObject& obj, std::string message) {
    obj.Failed = true;
    obj.ErrorMessage = std::move(message);
}

void ShowProgress(DownloadObject& obj, IDownloader& downloader, float progress) {
    obj.ProgressPercentage = progress * 100;
    downloader.FireOnProgressUpdate(progress);
}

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
int StatusOf(const WebRequest& answer) {
    auto line = answer.Headers().find("STATUS");
    if (line == answer.Headers().end()) return -1;
    std::string_view text = line->second;
    text.remove_prefix(std::min(text.find(' '), text.size()));
    text = text.substr(0, text.find(' ', 1));
    return ParseInt(text).value_or(-1);
}

// A loading screen remembers the new check value before the file is there. If the download then failed, the
// old file would count as the new one for ever; so the memory is put right before each attempt.
void CorrectMemory(const DownloadObject& obj, const std::string& crc32) {
    LocalCopy copy(obj.Target);
    if (!copy.CRC32().empty() && copy.CRC32() != crc32) copy.SetCRC32(crc32);
    bool seemsCurrent = obj.TimeStamp > 0 && copy.TimeStamp() >= obj.TimeStamp;
    if (seemsCurrent && crc32 != obj.CRC32) copy.SetTimeStamp(0);
}

void Remember(const std::string& path, const std::string& crc32) {
    LocalCopy copy(path);
    if (!crc32.empty()) copy.SetCRC32(crc32);
    if (copy.TimeStamp() <= 0) copy.SetTimeStamp(DeviceClock::UnixMilliseconds());
}

}  // namespace

// ---- The ways in

void DownloadUtil::Download(const ResourceFile* res, Callback<DownloadObjectPtr> onCompleted,
                            Callback<float> onProgressUpdate) {
    if (!res) DoLogError("ResourceFile NULL");
    DownloadObjectPtr obj = res ? DownloadObject::CreateFromResource(*res, false) : nullptr;
    if (obj) return Download(obj, std::move(onCompleted), std::move(onProgressUpdate));
    if (res) DoLog("Skipping \"", res->URL, "\"");
    onCompleted(nullptr);
}

void DownloadUtil::Download(DownloadObjectPtr obj, Callback<DownloadObjectPtr> onCompleted,
                            Callback<float> onProgressUpdate) {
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
    obj->Downloading = true;
    obj->Failed = false;
    obj->IsOnDevice = false;
    obj->Results.clear();
    if (!obj->IsReady()) co_await Resolve(obj);
    if (!obj->Failed) co_await LookOnDevice(obj);
    if (obj->Failed) {
        co_await Complete(obj, downloader);
        co_return;
    }
    DoLog("Download[", obj->NumRetry, "] : ", *obj);
    WebRequestPtr request = Web::Get(EncodeBlanks(obj->DownloadURL));
    co_await Watch(obj, downloader, request);
    bool hasAnswer = !obj->Failed;
    if (hasAnswer) co_await Take(obj, request);
    co_await Complete(obj, downloader);
    if (hasAnswer) downloader->FireOnDownloading(obj);
}

Routine DownloadUtil::Resolve(DownloadObjectPtr obj) {
    DoLog("Download Object not ready : ", *obj);
    obj->ResolveURL();
    auto isAnswered = [=] { return obj->IsReady() || obj->Failed; };
    co_await WaitUntil(isAnswered);
    co_await Wait(1_s);
}

// A file that is there as it shall be ends the attempt as failed; the device's copy is then used.
Routine DownloadUtil::LookOnDevice(DownloadObjectPtr obj) {
    auto file = std::make_shared<Content>();
    auto read = [file, path = obj->Target, expected = obj->CRC32] {
        file->crc32 = GameUtil::GenCRC32OfFile(path);
        if (!expected.empty() && file->crc32 == expected) file->bytes = Files::Read(path).value_or("");
    };
    co_await Background::Run(read);
    DoLog("validateDownloadObject : ", *obj, " => (", file->crc32, " = ", obj->CRC32, ")");
    CorrectMemory(*obj, file->crc32);
    if (file->bytes.empty()) co_return;

    DoLog(*obj, " has the exact same file already...");
    obj->IsOnDevice = true;
    obj->ProgressPercentage = 100;
    obj->Results = std::move(file->bytes);
    Fail(*obj, "Duplicate file...");
}

Routine DownloadUtil::Watch(DownloadObjectPtr obj, DownloaderPtr downloader, WebRequestPtr request) {
    double silence = 0, sinceNotice = 0;
    float latest = 0;
    obj->ProgressPercentage = 0;
    downloader->FireOnDownloading(obj);
    while (!request->IsDone()) {
        float progress = request->Progress();
        ShowProgress(*obj, *downloader, progress);
        sinceNotice += Time::Delta();
        if (sinceNotice >= NoticeInterval) {
            sinceNotice -= NoticeInterval;
            downloader->FireOnDownloading(obj);
        }
        if (silence > LongestSilence) {
            Fail(*obj, request->Error());
            downloader->FireOnTimeout(obj);
            co_return;
        }
        bool hasNews = progress > latest || !request->HasBegun();
        silence = hasNews ? 0 : silence + Time::Delta();
        latest = std::max(latest, progress);
        co_await NextFrame();
    }
    if (!request->Error().empty())
        Fail(*obj, request->Error());
    else
        ShowProgress(*obj, *downloader, request->Progress());
}

// Writes the file when it is as it shall be.
Routine DownloadUtil::Take(DownloadObjectPtr obj, WebRequestPtr request) {
    int status = StatusOf(*request);
    bool isRefused = status != -1 && status != 200;
    auto answer = std::make_shared<Content>();
    answer->bytes = request->TakeBody();
    auto check = [answer, expected = obj->CRC32, path = isRefused || obj->Name.empty() ? "" : obj->Target] {
        answer->crc32 = GameUtil::GenCRC32(answer->bytes);
        answer->isRight = expected.empty() || answer->crc32 == expected;
        if (!answer->isRight || answer->bytes.empty() || path.empty()) return;
        Files::Write(path, answer->bytes);
        answer->fileCRC32 = GameUtil::GenCRC32OfFile(path);
    };
    OperationPtr checking = Background::Run(check);
    co_await checking;
    DoLog("CRC = ", answer->crc32);

    size_t size = answer->bytes.size();
    if (isRefused)
        Fail(*obj, Format("[{0}, {1}, {2}, {3}] There are some error on the server!", status,
                          request->Headers().size(), request->Error(), size));
    else if (size == 0)
        Fail(*obj, "No Result");
    else if (!answer->isRight)
        Fail(*obj, "Invalid CRC32 => " + obj->CRC32 + " != " + answer->crc32 + " : " + std::to_string(size));
    else if (!checking->Error().empty())
        Fail(*obj, checking->Error());  // a full disk, perhaps
    else
        obj->Results = std::move(answer->bytes);
    if (!answer->fileCRC32.empty()) Remember(obj->Target, answer->fileCRC32);
}

// ---- Its end

Routine DownloadUtil::Complete(DownloadObjectPtr obj, DownloaderPtr downloader) {
    DoLog("onDownloadCompleted : [", obj->Results.size(), "]", *obj);
    while (obj->Failed && obj->NumRetry < obj->MaxRetry) {
        ++obj->NumRetry;
        downloader->FireOnRetry(obj);
        if (!obj->IsOnDevice) co_return;  // it is tried again
    }
    if (obj->Failed || obj->Name.empty()) co_await UseDevicesCopy(obj);
    obj->Downloading = false;
    if (obj->Failed) downloader->FireOnDownloadFailed(obj);
    downloader->FireOnDownloadCompleted(obj);
}

Routine DownloadUtil::UseDevicesCopy(DownloadObjectPtr obj) {
    if (!obj->IsOnDevice) {
        DoLogError("Download Failed !!! trying to load from cache... '", obj->Target, "'");
        auto bytes = std::make_shared<std::string>();
        auto read = [bytes, path = obj->Target] { *bytes = Files::Read(path).value_or(""); };
        co_await Background::Run(read);
        obj->Results = std::move(*bytes);
    }
    if (obj->Name.empty()) Fail(*obj, "TEST FAILED DOWNLOAD !!!");
    if (obj->Name.empty() || obj->Results.empty()) {
        DoLogError("cache load failed");
        co_return;
    }
    DoLog("cache loaded ...");
    obj->Failed = false;
    obj->ErrorMessage = "Download failed but load from cache is succeeded...";
}
