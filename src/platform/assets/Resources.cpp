/*
 * Finds assets by type and path, first in the bundles and then among the files of content/. Load
 * and LoadAsync both end in Find, which tries LoadFile with each extension of a fitting kind until
 * one gives an asset. LoadFile keeps weak pointers, so an asset is shared while somebody holds it
 * and read anew afterwards. List looks at files only, and LoadFolder loads what List names.
 */
#include "platform/assets/Resources.h"

#include "platform/assets/AssetBundle.h"
#include "platform/assets/AssetReader.h"
#include "platform/base/PerGame.h"
#include "platform/data/Files.h"
#include "platform/data/Folders.h"

namespace {

// The cache of what was read from content/, by the path of its file.
PerGame<std::map<std::string, std::weak_ptr<Asset>>> known;
PerGame<Resources::Priority> loadingPriority;

std::shared_ptr<Asset> LoadFile(const AssetKind& kind, std::string_view path, const std::string& extension) {
    std::string file = Files::Inside(Folders::Content() + "/" + kind.folder, std::string(path) + extension);
    auto found = known->find(file);
    // An asset may have ended while somebody still holds it; it is then read again and its entry
    // replaced.
    if (found != known->end())
        if (std::shared_ptr<Asset> asset = found->second.lock(); asset && !asset->HasEnded()) return asset;

    std::optional<std::string> bytes = Files::Read(file);
    if (!bytes) return nullptr;
    // "SFX/click" gives "click". Without a slash rfind gives npos, and npos + 1 wraps to 0, so the
    // whole path is the name.
    std::string name(path.substr(path.rfind('/') + 1));
    std::shared_ptr<Asset> asset = ReadAsset(kind, name, file, std::move(*bytes));
    (*known)[file] = asset;
    return asset;
}

std::shared_ptr<Asset> Find(std::string_view type, std::string_view path) {
    if (path.empty()) return nullptr;
    if (std::shared_ptr<Asset> asset = AssetBundle::FindForReader(type, path)) return asset;
    for (const AssetKind& kind : AssetKind::All()) {
        // Asset::AssetType fits every kind; the first kind with a file of this path then wins.
        if (kind.type != type && type != Asset::AssetType) continue;
        for (const std::string& extension : kind.extensions)
            if (std::shared_ptr<Asset> asset = LoadFile(kind, path, extension)) return asset;
    }
    return nullptr;
}

}  // namespace

std::shared_ptr<Asset> Resources::Load(std::string_view type, std::string_view path) {
    std::shared_ptr<Asset> asset;
    TryRun("loading " + std::string(path), [&] { asset = Find(type, path); });
    return asset;
}

std::shared_ptr<AssetLoad> Resources::LoadAsync(std::string_view type, std::string_view path) {
    // The views are copied into strings, since the read may run after the caller's text is gone.
    return ReadAsync([type = std::string(type), path = std::string(path)] { return Find(type, path); });
}

std::vector<std::shared_ptr<Asset>> Resources::LoadFolder(std::string_view type, std::string_view folder) {
    std::vector<std::shared_ptr<Asset>> assets;
    for (const std::string& path : List(type, folder))
        if (std::shared_ptr<Asset> asset = Load(type, path)) assets.push_back(std::move(asset));
    return assets;
}

std::vector<std::string> Resources::List(std::string_view type, std::string_view folder) {
    std::vector<std::string> paths;
    const AssetKind* kind = AssetKind::Find(type);
    if (!kind) return paths;
    // With the folder "SFX" and the file "ui/click.ogg" the result is "SFX/ui/click", which Load
    // takes as it is.
    std::string prefix = folder.empty() ? "" : std::string(folder) + "/";
    std::string root = Folders::Content() + "/" + kind->folder;
    if (!folder.empty()) root = Files::Inside(root, folder);
    for (const std::string& file : Files::ListWithSubfolders(root)) {
        for (const std::string& extension : kind->extensions)
            if (file.ends_with(extension))
                paths.push_back(prefix + file.substr(0, file.size() - extension.size()));
    }
    return paths;
}

AsyncOperationPtr Resources::ReleaseUnused() {
    // Assets go by themselves when their last holder lets go; only their entries in the cache remain.
    std::erase_if(*known, [](const auto& entry) { return entry.second.expired(); });
    // The entries are gone already; the empty read gives the caller an operation to wait for.
    return ReadAsync([] { return std::shared_ptr<Asset>(); });
}

std::vector<std::shared_ptr<Asset>> Resources::Loaded(std::string_view type) {
    return LoadedAssets(type);
}

void Resources::SetLoadingPriority(Priority priority) {
    *loadingPriority = priority;
}

void Resources::FinishLoads() {
    // The priority is looked up at each call, so a change counts from the next one.
    FinishReads(*loadingPriority == Priority::High ? 4'000'000 : 250'000);
}
