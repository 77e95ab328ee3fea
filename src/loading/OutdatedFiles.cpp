#include "loading/OutdatedFiles.h"

#include <unordered_map>

#include "backend/GameDBEngine.h"
#include "backend/download/DownloadObject.h"
#include "backend/records/LocalCopy.h"
#include "core/util/GameUtil.h"
#include "core/util/Util.h"
#include "platform/text/DeviceClock.h"
#include "platform/text/Utf8.h"
#include "saves/SaveDataManager.h"

namespace {

using Catalogue = std::unordered_map<std::string, const ResourceFile*>;

Catalogue CatalogueByKey() {
    Catalogue catalogue;
    if (!G::GameDB().ProjectResource) return catalogue;
    for (const ResourceFile& file : G::GameDB().ProjectResource->ResourceFiles)
        catalogue.emplace(Util::ToCRCKeyPath(file.URL), &file);
    return catalogue;
}

// Set while a file is on its way: the game may end before it has arrived.
std::string AwaitedKey(const std::string& key) {
    return key + "_awaited";
}

void Forget(const std::string& key) {
    LocalCopy copy(key);
    copy.SetCRC32("");
    copy.SetTimeStamp(0);
    Preferences::Delete(AwaitedKey(key));
}

std::string DigestOnDevice(LocalCopy& copy) {
    std::string digest = copy.CRC32();
    if (!digest.empty()) return digest;
    digest = GameUtil::GenCRC32OfFile(copy.Path());
    if (!digest.empty()) copy.SetCRC32(digest);
    return digest;
}

bool IsCurrent(LocalCopy& copy, const ResourceFile& newest) {
    int64_t firstSeen = copy.TimeStamp();
    if (firstSeen <= 0) copy.SetTimeStamp(DeviceClock::UnixMilliseconds());
    if (firstSeen >= newest.TimeStamp) {
        Log::Line(newest.FileName +
                  ": File on local system is newer than file on server - will mark as redundant");
        return true;
    }
    Log::Line("local file is outdated ");
    bool isSame = Utf8::ToLower(newest.CRC32) == DigestOnDevice(copy);
    Log::Line(isSame ? "local file has same CRC!" : "local file has different CRC, will re-download");
    return isSame;
}

bool IsRedundant(const std::string& key, const Catalogue& catalogue) {
    if (key.empty()) return true;
    if (G::Save().HasKey(AwaitedKey(key))) Forget(key);

    LocalCopy copy(key);
    auto newest = catalogue.find(key);
    if (newest == catalogue.end()) return copy.Exists();
    if (copy.Exists() && IsCurrent(copy, *newest->second)) return true;

    copy.SetCRC32(newest->second->CRC32);
    G::Save().SetInteger(AwaitedKey(key), 1);
    return false;
}

}  // namespace

std::vector<std::string>& OutdatedFiles::Keep(std::vector<std::string>& files) {
    Util::ToCRCKeyPaths(Util::FixFilePaths(files));
    const Catalogue catalogue = CatalogueByKey();
    for (std::string& key : files)  // some are asked for as "atlas_shopItem-1"
        if (std::string lower = Utf8::ToLower(key); catalogue.contains(lower)) key = lower;
    std::erase_if(files, [&](const std::string& key) { return IsRedundant(key, catalogue); });
    return files;
}

// One that failed may still have been read from the device, which then has its old content.
void OutdatedFiles::HasEnded(const DownloadObject& download) {
    std::string key = Util::ToCRCKeyPath(download.Source);
    if (download.IsOnDevice || (!download.Failed && download.ErrorMessage.empty()))
        Preferences::Delete(AwaitedKey(key));
    else
        Forget(key);
}

void OutdatedFiles::StopAwaiting(const std::vector<std::string>& files) {
    for (const std::string& key : files)
        if (G::Save().HasKey(AwaitedKey(key))) Forget(key);
}
