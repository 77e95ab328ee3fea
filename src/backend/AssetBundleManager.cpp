#include "backend/AssetBundleManager.h"

#include <algorithm>

#include "backend/GameDBEngine.h"
#include "backend/ShippedFiles.h"
#include "backend/download/DownloadUtil.h"
#include "backend/records/LocalCopy.h"
#include "core/util/GameUtil.h"
#include "core/util/Util.h"
#include "platform/assets/BundleManifest.h"
#include "platform/data/Files.h"
#include "platform/text/Utf8.h"

REGISTER_CLASS(AssetBundleManager)

AssetBundleManager* G::AssetBundle() {
    return AssetBundleManager::Instance();
}

Routine AssetBundleManager::CopyAllAssetInStreamingAssetsToPersistent(Action onFinished) {
    ShippedFiles files;
    co_await files.Copy();
    onFinished();
}

// ---- Opening

static std::string FileOf(const std::string& bundleName) {
    return Util::PathInside(Util::GetPersistentDataPathProjectResources(), bundleName);
}

// The catalogue also finds names that only end like this one.
static const ResourceFile* FindInCatalogue(const std::string& bundleName) {
    const ResourceFile* file = G::GameDB().GetResource(bundleName);
    return file && Util::ToCRCKeyPath(file->URL) == bundleName ? file : nullptr;
}

std::shared_ptr<::AssetBundle> AssetBundleManager::FindOpen(const std::string& name) const {
    return Util::SafeGet(listBundle, name);
}

bool AssetBundleManager::Remember(const std::string& name, std::shared_ptr<::AssetBundle> bundle) {
    CDebug::Log("[AssetBundleManager].Load Bundle '", name, bundle ? "' Success" : "' Failed");
    if (!bundle) return false;
    // Opened twice when somebody needed it at once while it was on its way.
    if (!listBundle.emplace(name, bundle).second) bundle->Close();
    return true;
}

bool AssetBundleManager::loadBundle(const std::string& bundleName) {
    if (listBundle.contains(bundleName)) return true;
    std::string file = FileOf(bundleName);
    if (!Files::Exists(file)) return false;
    if (Remember(bundleName, ::AssetBundle::Open(file))) return true;
    DropDamaged(bundleName);
    return false;
}

Routine AssetBundleManager::LoadBundleAsync(std::string bundleName, Callback<float> onProgress) {
    if (listBundle.contains(bundleName)) co_return;
    RoutineHandle& opening = openings[bundleName];
    if (!opening) progress.erase(bundleName);
    if (onProgress) progress[bundleName] += onProgress;
    if (!opening) opening = StartRoutine(OpenFile(bundleName));
    co_await opening;
}

Routine AssetBundleManager::OpenFile(std::string name) {
    std::string file = FileOf(name);
    if (!Files::Exists(file)) co_await Download(name);
    if (!Files::Exists(file)) co_return;

    std::shared_ptr<BundleOpening> opening = ::AssetBundle::OpenLater(file);
    co_await opening;
    if (Remember(name, opening->bundle) || !DropDamaged(name)) co_return;
    co_await OpenFile(name);
}

Routine AssetBundleManager::Download(std::string name) {
    const ResourceFile* file = FindInCatalogue(name);
    if (!file) {
        CDebug::LogError("[AssetBundleManager].Resource '", name, "' not found in ProjectResources !!!");
        co_return;
    }
    auto isDone = std::make_shared<bool>(false);
    // It also hears of attempts that failed; others follow.
    Callback<DownloadObjectPtr> onCompleted(
        [isDone](DownloadObjectPtr obj) { *isDone = !obj || !obj->Failed; });
    Callback<float> onProgress(this, [this, name](float part) { progress[name].Raise(part); });
    DownloadObjectPtr download = DownloadObject::CreateFromResource(*file, true);
    if (download) download->MustArrive = true;
    DownloadUtil::Download(download, onCompleted, onProgress);
    std::function<bool()> hasArrived = [isDone] { return *isDone; };
    co_await WaitUntil(hasArrived);
}

// Neither what the catalogue says nor the former version as it once arrived. It can be had anew.
bool AssetBundleManager::IsDamaged(const std::string& name) {
    const ResourceFile* listed = FindInCatalogue(name);
    if (!listed || listed->CRC32.empty()) return false;
    std::string crc32 = GameUtil::GenCRC32OfFile(FileOf(name));
    return !crc32.empty() && crc32 != Utf8::ToLower(listed->CRC32) && crc32 != LocalCopy(name).CRC32();
}

// One that cannot even be opened serves nobody until the new one is there; the next start may find another
// copy among those that came with the game.
bool AssetBundleManager::DropDamaged(const std::string& name) {
    return IsDamaged(name) && GameUtil::DeleteFile(FileOf(name));
}

// Whatever else lies in the bundle can be read meanwhile.
Routine AssetBundleManager::Renew(std::string name, std::shared_ptr<::AssetBundle> damaged) {
    RoutineHandle& renewal = renewals[name];
    if (!renewal) renewal = StartRoutine(Download(name));
    co_await renewal;
    if (FindOpen(name) == damaged) Close(name, ::AssetBundle::Taken::Keep);
}

void AssetBundleManager::GetBundle(std::string name, Callback<std::shared_ptr<::AssetBundle>> onFinished) {
    if (!onFinished) return;
    if (!loadBundle(name)) {
        StartRoutine(GetBundleLater(name, onFinished));
        return;
    }
    kept.insert(name);
    onFinished(FindOpen(name));
}

Routine AssetBundleManager::GetBundleLater(std::string name,
                                           Callback<std::shared_ptr<::AssetBundle>> onFinished) {
    co_await LoadBundleAsync(name);
    if (listBundle.contains(name))
        GetBundle(name, onFinished);
    else
        onFinished(nullptr);
}

// Read anew once its bundle was closed: another version may have come.
std::shared_ptr<BundleManifest> AssetBundleManager::GetManifest(const std::string& name) {
    auto known = manifests.find(name);
    if (known != manifests.end() && listBundle.contains(name)) return known->second;
    if (!loadBundle(name)) return nullptr;
    return manifests[name] = std::dynamic_pointer_cast<BundleManifest>(
               FindOpen(name)->Load(DataAsset::AssetType, "assetbundlemanifest"));
}

// ---- For screens

void AssetBundleManager::LoadAssetBundle(const std::string& key, const std::string& bundleName) {
    screens[key].insert(bundleName);
    loadBundle(bundleName);
}

void AssetBundleManager::UnloadAssetBundle(const std::string& key) {
    auto found = screens.find(key);
    if (found == screens.end()) return;
    std::set<std::string> names = std::move(found->second);
    screens.erase(found);
    for (const std::string& name : names) {
        kept.erase(name);
        StartRoutine(CloseUnlessNeeded(name));  // by the next screen, for one
    }
}

// ---- Closing

bool AssetBundleManager::UnloadBundle(const std::string& bundleName, bool unloadLoadedObject,
                                      Action onFinished) {
    if (!listBundle.contains(bundleName)) {
        CDebug::LogWarning("[AssetBundleManager].[UnloadBundle] failed unload bundle : ", bundleName,
                           " because not found.");
        return false;
    }
    auto taken = unloadLoadedObject ? ::AssetBundle::Taken::Destroy : ::AssetBundle::Taken::Keep;
    StartRoutine(CloseAtEndOfFrame(bundleName, taken, onFinished));
    return true;
}

Routine AssetBundleManager::CloseAtEndOfFrame(std::string name, ::AssetBundle::Taken taken,
                                              Action onFinished) {
    co_await EndOfFrame();
    if (Close(name, taken)) onFinished();  // unless another call of this frame was first
}

bool AssetBundleManager::Close(const std::string& name, ::AssetBundle::Taken taken) {
    auto entry = listBundle.extract(name);
    if (entry.empty()) return false;
    entry.mapped()->Close(taken);
    kept.erase(name);
    CDebug::Log("[AssetBundleManager].[UnloadBundle] success unload bundle ", name);
    return true;
}

void AssetBundleManager::AddBundleRequested(const std::string& name) {
    ++bundleRequestedList[name];
}

void AssetBundleManager::RemoveBundleRequested(const std::string& name) {
    auto found = bundleRequestedList.find(name);
    if (found == bundleRequestedList.end() || --found->second > 0) return;
    bundleRequestedList.erase(found);
    StartRoutine(CloseUnlessNeeded(name));
}

Routine AssetBundleManager::CloseUnlessNeeded(std::string name) {
    co_await EndOfFrame();
    if (!IsNeeded(name)) Close(name, ::AssetBundle::Taken::Keep);
}

bool AssetBundleManager::IsNeeded(const std::string& bundleName) const {
    if (bundleRequestedList.contains(bundleName) || kept.contains(bundleName) || HasDependents(bundleName))
        return true;
    return std::any_of(screens.begin(), screens.end(),
                       [&](const auto& screen) { return screen.second.contains(bundleName); });
}
