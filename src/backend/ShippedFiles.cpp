/*
 * Copies the files listed in a shipped manifest to where downloaded files lie. The shipped
 * catalogue and the one the device got last are read first, because the decision about each file
 * compares the two with what the device remembers of its own copy. The work is a routine that
 * gives the frame back whenever enough bytes have been copied.
 */
#include "backend/ShippedFiles.h"

#include <algorithm>

#include "backend/records/LocalCopy.h"
#include "core/engine/CDebug.h"
#include "core/util/Util.h"
#include "platform/data/Folders.h"
#include "platform/text/Utf8.h"

namespace {

// 4 << 20 is 4,194,304 bytes. The sum is checked after a copy, so one large file can exceed it: 3
// MiB followed by 6 MiB makes 9 MiB before the next frame.
constexpr int64_t BytesPerFrame = 4 << 20;

std::vector<std::string> ReadList() {
    ListStreamingAssets list;
    std::string file = Folders::Shipped() + "/streaming_assets_manifest.json";
    std::string text = Files::Read(file).value_or("");
    if (!text.empty())
        TryRun(file, [&] { ReadJson(text, list); });
    else if (CDebug::IsUsingDebugLog())
        CDebug::LogError("[AssetBundleManager].Streaming Assset Manifest file empty!");
    return Util::FixFilePaths(list.files);
}

const ResourceFile* Find(const ProjectResource& catalogue, const std::string& name) {
    auto found = std::ranges::find(catalogue.ResourceFiles, name, &ResourceFile::FileName);
    return found == catalogue.ResourceFiles.end() ? nullptr : &*found;
}

bool CopyFile(const std::string& source, const std::string& target) {
    CDebug::Log("[AssetBundleManager].copy file ", source, " target ", target);
    bool isCopied = false;
    TryRun("[AssetBundleManager].Copy file failed " + source, [&] {
        isCopied = Files::Copy(source, target);
        // Sends a plain false from Copy down the same path as an exception that it throws itself.
        if (!isCopied) throw std::runtime_error("no such file");
    });
    return isCopied;
}

}  // namespace

Routine ShippedFiles::Copy() {
    CDebug::Log("[AssetBundleManager].copy CopyAllAssetInStreamingAssetsToPersistent");
    std::vector<std::string> paths = ReadList();
    ReadCatalogues(paths);
    int64_t bytes = 0;
    for (const std::string& path : paths) {
        if (!path.ends_with(".meta")) bytes += CopyIfNeeded(path);
        if (bytes < BytesPerFrame) continue;
        co_await NextFrame();
        bytes = 0;
    }
}

void ShippedFiles::ReadCatalogues(const std::vector<std::string>& paths) {
    cached = ProjectResource::Read(Util::GetPersistentDataPathProjectResources() + "/" +
                                   ProjectResource::FileName);
    auto isCatalogue = [](const std::string& path) { return path.ends_with(ProjectResource::FileName); };
    auto found = std::ranges::find_if(paths, isCatalogue);
    if (found != paths.end()) shipped = ProjectResource::Read(Folders::Shipped() + "/" + *found);
}

// What the device remembers about a file changes only with the file, so that an interrupted or failed copy is
// never taken for the new file.
int64_t ShippedFiles::CopyIfNeeded(const std::string& path) const {
    std::string name = path.substr(path.rfind('/') + 1);
    // The bool serves as an offset of 0 or 1 and drops one leading slash. An empty result means
    // that the path is not usable, and the file is skipped.
    std::string source = Util::PathInside(Folders::Shipped(), path.substr(path.starts_with('/')));
    LocalCopy local(name);
    if (source.empty() || local.Path().empty()) return 0;

    const ResourceFile* file = Find(shipped, name);
    // A missing file is copied even if the catalogue does not list it; one that is present needs
    // an entry to be replaced.
    if (local.Exists() && !(file && IsNewerThanLocal(*file))) return 0;
    if (!CopyFile(source, local.Path())) return 0;
    local.SetCRC32(file ? file->CRC32 : "");
    local.SetTimeStamp(file ? file->TimeStamp : 0);
    return Files::Size(source);
}

// Only where the device has an older file: one that was downloaded since stays.
bool ShippedFiles::IsNewerThanLocal(const ResourceFile& file) const {
    const ResourceFile* known = Find(cached, file.FileName);
    LocalCopy local(file.URL);
    // With time stamps of 100 in the cached catalogue, 200 in the shipped one and 100 on the
    // device, the file is replaced if the checksums differ. With 300 on the device it stays.
    return known && known->TimeStamp <= file.TimeStamp && local.TimeStamp() < file.TimeStamp &&
           !Utf8::EqualsIgnoreCase(local.CRC32(), file.CRC32);
}
