/*
 * Builds download objects from catalogue entries, skipping files whose device copy is current, and
 * obtains the address to fetch from. Creation compares time stamps first and checksums second. The
 * address comes later and asynchronously: ResolveURL asks for it through the main thread, the
 * answer arrives in OnURLResolved, and a waiting caller sees either DownloadURL filled or Failed
 * set.
 */
#include "backend/download/DownloadObject.h"

#include "backend/FirebaseManager.h"
#include "backend/GameDBEngine.h"
#include "backend/records/LocalCopy.h"
#include "core/config/IGameConfig.h"
#include "core/engine/MainThread.h"
#include "core/util/GameUtil.h"
#include "platform/data/Files.h"
#include "platform/text/Utf8.h"

bool DownloadObject::IsUpToDate(const ResourceFile& res, const LocalCopy& copy) {
    if (!copy.Exists()) {
        if (copy.CRC32().empty())
            CDebug::LogNotice(Log.name, "file does not exists in resources -> ", copy.Path(),
                              " - will download");
        return false;
    }
    // An equal stamp is not enough: with 1000 on both sides the checksums decide, while 1001 on
    // the device ends the check here without hashing anything.
    if (res.TimeStamp < copy.TimeStamp()) {
        Log.Warning("No need to download object ", res,
                    " because there's already a newer version on the system");
        return true;
    }
    std::string crc32 = copy.CRC32();
    if (crc32.empty()) crc32 = GameUtil::GenCRC32OfFile(copy.Path());
    std::string newest = Utf8::ToLower(res.CRC32);
    Log(newest, " == ", crc32, " = ", newest == crc32);
    if (newest != crc32) return false;
    Log.Warning("No need to download object ", res, " because it already exists and has same CRC32 = '",
                crc32, "'");
    return true;
}

// Name is declared before Source, so it is cut from the argument before that is moved away.
// "a/b/c.png" gives "c.png"; without a slash, rfind gives npos, npos + 1 wraps to 0, and the whole
// string is kept.
DownloadObject::DownloadObject(std::string source, std::string target, std::string crc32, int64_t timeStamp)
    : Name(source.substr(source.rfind('/') + 1)),
      Source(std::move(source)),
      Target(std::move(target)),
      CRC32(std::move(crc32)),
      TimeStamp(timeStamp) {}

void DownloadObject::Reset() {
    Downloading = false;
    ProgressPercentage = 0;
    Failed = false;
    ErrorMessage.clear();
    NumRetry = 0;
    MaxRetry = 3;
    IsOnDevice = false;
}

void DownloadObject::ExpectListedVersion() {
    // An object without a checksum accepts any content and stays that way. The URL must match too,
    // so an entry for another address does not change what is expected here.
    const ResourceFile* listed = CRC32.empty() ? nullptr : G::GameDB().GetResource(Source);
    if (!listed || listed->URL != Source) return;
    CRC32 = Utf8::ToLower(listed->CRC32);
    TimeStamp = listed->TimeStamp;
}

std::string DownloadObject::Results() const {
    return Failed ? "" : Files::Read(file).value_or("");
}

std::string DownloadObject::ToString() const {
    return WriteJson(*this);
}

// ---- From the catalogue

DownloadObjectPtr DownloadObject::CreateFromResource(const std::string& bundleName, bool forceDownload) {
    const ResourceFile* res = G::GameDB().GetResource(bundleName);
    if (!res) {
        Log("CreateFromResource[", bundleName, "] : ");
        Log.Warning("CreateFromResource [", bundleName, "] failed !!!");
        return nullptr;
    }
    Log("CreateFromResource[", bundleName, "] : ", *res);
    return CreateFromResource(*res, forceDownload);
}

DownloadObjectPtr DownloadObject::CreateFromResource(const ResourceFile& res, bool forceDownload) {
    LocalCopy copy(res.URL);
    if (copy.Path().empty() || (!forceDownload && IsUpToDate(res, copy))) return nullptr;
    return std::make_shared<DownloadObject>(res.URL, copy.Path(), Utf8::ToLower(res.CRC32), res.TimeStamp);
}

// ---- Its address

void DownloadObject::ResolveURL() {
    if (_resolving || IsReady()) {
        Log("Is In Progress : ", Source, "._resolving : ", _resolving, ", IsReady : ", IsReady());
        return;
    }
    // Whoever waits polls IsReady and Failed, so a failure left from an earlier try would end the
    // wait at once.
    Failed = false;
    ErrorMessage.clear();
    _resolving = true;
    // The captured pointer keeps the object alive through the delay; this needs an object that is
    // owned by a shared_ptr.
    auto resolve = [self = shared_from_this()] {
        ResolveURL(self, true, {self.get(), &DownloadObject::OnURLResolved});
    };
    if (MainThread* thread = MainThread::Instance()) thread->ExecuteAsync(resolve, 1_s);
}

void DownloadObject::OnURLResolved(bool success) {
    Log("ResolveURL completed[", success, "] : ", *this);
    if (!success) {
        Failed = true;
        ErrorMessage = "Failed to Resolve URL !!!";
    }
    _resolving = false;
}

void DownloadObject::ResolveURL(DownloadObjectPtr dObj, bool isFirebaseURL, Callback<bool> onCompleted) {
    dObj->DownloadURL.clear();
    std::string sourceURL = G::GameConfig().GetResourceURL() + "/" + dObj->Source;
    Log("ResolveURL[", isFirebaseURL, "] : ", sourceURL);
    if (!isFirebaseURL) {
        dObj->DownloadURL = sourceURL;
        onCompleted(dObj->IsReady());
        return;
    }
    auto onResponse = [=](bool success, const std::string& newURL) {
        if (success) dObj->DownloadURL = newURL;
        Log("GetDownloadURL(", sourceURL, ") : ", success,
            ", newURL : ", success ? dObj->ShownURL() : newURL);
        // Reports whether an address is there, not the success flag: a success with an empty
        // address counts as failed, and a failure leaves the address cleared as above.
        onCompleted(dObj->IsReady());
    };
    G::Firebase().GetDownloadURL(sourceURL, onResponse);
}
