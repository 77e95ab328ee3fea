#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "core/engine/Logger.h"
#include "core/util/Backoff.h"
#include "platform/base/Callback.h"
#include "platform/reflect/TypeInfo.h"

class LocalCopy;
struct ResourceFile;
class DownloadObject;
using DownloadObjectPtr = std::shared_ptr<DownloadObject>;

// One file to download: where it comes from, where it goes, and how far it is.
class DownloadObject : public RefTarget, public std::enable_shared_from_this<DownloadObject> {
public:
    explicit DownloadObject(std::string source = "", std::string target = "", std::string crc32 = "",
                            int64_t timeStamp = 0);

    // Null when the catalogue does not have the file, or when the device has its newest version already.
    // Forced, the device's version does not count.
    static DownloadObjectPtr CreateFromResource(const std::string& bundleName, bool forceDownload);
    static DownloadObjectPtr CreateFromResource(const ResourceFile& res, bool forceDownload);

    void Reset();                // as if nothing had been tried yet; the address stays
    void ExpectListedVersion();  // the catalogue may know a later one than when this was made

    // Requests the address in `DownloadURL`, once. Then the object is either ready or failed.
    void ResolveURL();
    static void ResolveURL(DownloadObjectPtr dObj, bool isFirebaseURL, Callback<bool> onCompleted);
    bool IsReady() const { return !DownloadURL.empty(); }

    std::string Results() const;  // the file's content; empty when it failed

    std::string Name;              // of the file alone
    std::string Source;            // its URL in the catalogue
    std::string DownloadURL;       // empty until resolved
    std::string Target;            // its path on the device
    float ProgressPercentage = 0;  // 0 to 100
    bool Failed = false;
    std::string ErrorMessage;
    int NumRetry = 0, MaxRetry = 3;
    std::string CRC32;  // what the content must have, in lower case; empty: anything
    int64_t TimeStamp = 0;
    bool Downloading = false;
    bool MustArrive = false;  // what the device has will not do, however often it fails
    bool IsOnDevice = false;  // the file is there already as it shall be: nothing was fetched

    // For log lines. What follows a question mark in an address may be a token.
    FIELDS(Name, Source, Target, ProgressPercentage, Failed, ErrorMessage, NumRetry, MaxRetry, CRC32,
           TimeStamp, Downloading)
    std::string ToString() const override;
    std::string ShownURL() const { return DownloadURL.substr(0, DownloadURL.find('?')); }

private:
    static constexpr Logger Log{"[DownloadObject]."};

    friend class Downloader;
    friend class DownloadUtil;
    static bool IsUpToDate(const ResourceFile& res, const LocalCopy& copy);
    void OnURLResolved(bool success);

    std::string file;  // which holds the content
    bool _resolving = false;
    Backoff backoff;  // when all retries have failed
};
