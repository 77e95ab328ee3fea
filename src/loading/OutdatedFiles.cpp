/*
 * Reduces a list of resource files to those that need a download. Filter turns the entries into
 * the keys by which the catalogue is indexed and drops those whose local copy is current or no
 * longer listed. Time stamps are compared first, as a checksum may have to be computed from the
 * file. What is learnt on the way is stored with the copy, so checking is not free of side
 * effects.
 */
#include "loading/OutdatedFiles.h"

#include <unordered_map>

#include "backend/GameDBEngine.h"
#include "backend/records/LocalCopy.h"
#include "core/util/GameUtil.h"
#include "core/util/Util.h"
#include "platform/text/DeviceClock.h"
#include "platform/text/Utf8.h"

namespace {

using Catalogue = std::unordered_map<std::string, const ResourceFile*>;

// Holds pointers into ResourceFiles, so it must not outlive that list. Of two files with the same
// key, the first stays.
Catalogue CatalogueByKey() {
    Catalogue catalogue;
    if (!G::GameDB().ProjectResource) return catalogue;
    for (const ResourceFile& file : G::GameDB().ProjectResource->ResourceFiles)
        catalogue.emplace(Util::ToCRCKeyPath(file.URL), &file);
    return catalogue;
}

std::string ChecksumOnDevice(LocalCopy& copy) {
    std::string checksum = copy.CRC32();
    if (!checksum.empty()) return checksum;
    // Computed only if none is stored. An empty result is not saved, so the next check tries
    // again.
    checksum = GameUtil::GenCRC32OfFile(copy.Path());
    if (!checksum.empty()) copy.SetCRC32(checksum);
    return checksum;
}

// A copy with the right checksum but no time stamp is stamped with the present time, and later
// checks can pass on the stamp alone. A copy with an older stamp keeps it and is compared by
// checksum each time.
bool IsCurrent(LocalCopy& copy, const ResourceFile& newest) {
    if (copy.TimeStamp() >= newest.TimeStamp) {
        Log::Info(newest.FileName +
                  ": File on local system is newer than file on server - will mark as redundant");
        return true;
    }
    Log::Info("local file is outdated ");
    bool isSame = Utf8::ToLower(newest.CRC32) == ChecksumOnDevice(copy);
    Log::Info(isSame ? "local file has same CRC!" : "local file has different CRC, will re-download");
    // One that is outdated has to stay so until the new one is there.
    if (isSame && copy.TimeStamp() <= 0) copy.SetTimeStamp(DeviceClock::UnixMilliseconds());
    return isSame;
}

bool IsRedundant(const std::string& key, const Catalogue& catalogue) {
    if (key.empty()) return true;
    LocalCopy copy(key);
    auto newest = catalogue.find(key);
    // A file absent from the device stays in the list even if the catalogue doesn't know it; one
    // that is present but unlisted is dropped.
    return copy.Exists() && (newest == catalogue.end() || IsCurrent(copy, *newest->second));
}

}  // namespace

std::vector<std::string>& OutdatedFiles::Filter(std::vector<std::string>& files) {
    Util::ToCRCKeyPaths(Util::FixFilePaths(files));
    const Catalogue catalogue = CatalogueByKey();
    for (std::string& key : files)  // some are asked for as "atlas_shopItem-1"
        if (std::string lower = Utf8::ToLower(key); catalogue.contains(lower)) key = lower;
    std::erase_if(files, [&](const std::string& key) { return IsRedundant(key, catalogue); });
    return files;
}
