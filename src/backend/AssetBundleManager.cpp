/*
 * Opens, downloads and closes bundles, and decides how long they stay open. loadBundle opens a
 * file synchronously; LoadBundleAsync lets callers who wait for the same name share one OpenFile
 * routine, which downloads a missing file first. Both enter the result into `listBundle` through
 * Remember. When a fetch or a screen lets go of a bundle, CloseUnlessNeeded waits for the end of
 * the frame and closes it if IsNeeded finds no other reason to keep it. UnloadBundle closes
 * without asking that.
 */
#include "backend/AssetBundleManager.h"

#include <algorithm>

#include "backend/GameDBEngine.h"
#include "backend/ShippedFiles.h"
#include "backend/download/DownloadUtil.h"
#include "backend/records/LocalCopy.h"
#include "core/util/GameUtil.h"
#include "core/util/ODateTime.h"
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

std::string AssetBundleManager::Folder() {
    return Util::GetPersistentDataPathProjectResources();
}

// The catalogue also finds names that only end like this one.
const ResourceFile* AssetBundleManager::FindInCatalogue(const std::string& bundleName) {
    const ResourceFile* file = G::GameDB().GetResource(bundleName);
    return file && Util::ToCRCKeyPath(file->URL) == bundleName ? file : nullptr;
}

std::shared_ptr<::AssetBundle> AssetBundleManager::FindOpen(const std::string& name) const {
    return Util::SafeGet(listBundle, name);
}

// Returns true even when the bundle just opened is closed again as a duplicate: the name is open,
// with the one that came first.
bool AssetBundleManager::Remember(const std::string& name, const std::string& file, DateTime start,
                                  std::shared_ptr<::AssetBundle> bundle) {
    Log("Load Bundle '", file, bundle ? "' Success in " : "' Failed in ", GameUtil::GetExecTime(start));
    if (!bundle) return false;
    // Opened twice when somebody needed it synchronously while it was on its way.
    if (!listBundle.emplace(name, bundle).second) bundle->Close();
    return true;
}

bool AssetBundleManager::loadBundle(const std::string& bundleName, const std::string& folder) {
    if (listBundle.contains(bundleName)) {
        Log("ListBundle already contain bundle : ", bundleName, "... ");
        return true;
    }
    std::string file = Util::PathInside(folder, bundleName);
    bool exists = Files::Exists(file);
    Log("loadBundle : ", bundleName, ", ", file, " : ", exists);
    if (!exists) return false;

    Log("ListBundle doesn't contain bundle : [", bundleName, "]... Start Loading bundle");
    DateTime start = ODateTime::Now();
    if (Remember(bundleName, file, start, ::AssetBundle::Open(file))) return true;
    // Deletes a damaged file, so that the next LoadBundleAsync finds none and downloads it. This
    // call still fails, as it cannot wait for that.
    DropDamaged(bundleName);
    return false;
}

Routine AssetBundleManager::LoadBundleAsync(std::string bundleName, std::string folder,
                                            Callback<bool> onFinished, Callback<float> onProgress) {
    if (listBundle.contains(bundleName)) {
        Log("ListBundle already contain bundle : ", bundleName, "... ");
        onFinished(true);
        co_return;
    }
    Log("ListBundle doesn't contain bundle : ", bundleName, "... Start Loading bundle");
    // Joined before the opening starts, so that it cannot end without calling this caller. Whoever
    // joins later gets the file from the first caller's folder.
    std::shared_ptr<AssetBundleRequestCallback> request =
        GetAssetBundleRequestCallback(bundleName, onFinished);
    request->progress += onProgress;
    if (!request->opening) request->opening = StartRoutine(OpenFile(bundleName, folder, request));
    co_await request->opening;
}

std::shared_ptr<AssetBundleRequestCallback> AssetBundleManager::GetAssetBundleRequestCallback(
    const std::string& bundleName, Callback<bool> onFinished) {
    std::shared_ptr<AssetBundleRequestCallback>& request = requests[bundleName];
    if (!request) request = std::make_shared<AssetBundleRequestCallback>();
    request->callback += onFinished;
    return request;
}

// Goes round as long as DropDamaged deletes what could not be opened: the first pass fails on a
// damaged file, the second finds none, waits for the download and opens that. A file that
// DropDamaged leaves alone ends the loop, and the callers get false.
Routine AssetBundleManager::OpenFile(std::string name, std::string folder,
                                     std::shared_ptr<AssetBundleRequestCallback> request) {
    std::string file = Util::PathInside(folder, name);
    Log("LoadBundleAsync : ", name, ", ", folder, " : ", Files::Exists(file));
    bool isOpen = false;
    do {
        if (!Files::Exists(file)) co_await AwaitDownload(name, file, request);
        if (!Files::Exists(file)) break;
        DateTime start = ODateTime::Now();
        std::shared_ptr<BundleOpening> opening = ::AssetBundle::OpenAsync(file);
        co_await opening;
        Log("Load Bundle request ", name);
        isOpen = Remember(name, file, start, opening->bundle);
    } while (!isOpen && DropDamaged(name));
    // Removed before the callbacks run, so that one which asks for this bundle again starts a new
    // request instead of joining a finished one.
    requests.erase(name);
    request->callback(isOpen);
}

// Retries until it succeeds. `onReport` is called after each attempt, with null when there is no such file.
static void Download(const ResourceFile* file, const std::string& name, Callback<DownloadObjectPtr> onReport,
                     Callback<float> onProgress = {}) {
    if (!file)
        CDebug::LogError("[AssetBundleManager].Resource '", name, "' not found in ProjectResources !!!");
    DownloadObjectPtr download = file ? DownloadObject::CreateFromResource(*file, true) : nullptr;
    if (download) download->MustArrive = true;
    DownloadUtil::Download(download, onReport, onProgress);
}

Routine AssetBundleManager::AwaitDownload(std::string name, std::string file,
                                          std::shared_ptr<AssetBundleRequestCallback> request) {
    // Shared with the report, which may still come after the file has arrived another way and this
    // routine has ended.
    auto isDone = std::make_shared<bool>(false);
    // Null means that there is no such file and ends the wait; a failed attempt leaves it waiting
    // for the next.
    auto onReport = [isDone](DownloadObjectPtr obj) { *isDone = !obj || !obj->Failed; };
    Download(FindInCatalogue(name), name, onReport, [request](float part) { request->progress(part); });
    // Somebody else's download may bring it sooner than the next retry.
    std::function<bool()> hasArrived = [=] { return *isDone || Files::Exists(file); };
    co_await WaitUntil(hasArrived);
}

// Deletes a file whose checksum is neither that of the catalogue nor that of the former version as it
// arrived: it can be downloaded again. The next start may also find another copy among those that came with
// the game.
bool AssetBundleManager::DropDamaged(const std::string& name) {
    const ResourceFile* listed = FindInCatalogue(name);
    if (!listed || listed->CRC32.empty()) return false;
    LocalCopy copy(name);
    std::string crc32 = GameUtil::GenCRC32OfFile(copy.Path());
    // Deletes only when each check before it holds. Listed "AB12CD34" and computed "ab12cd34"
    // count as equal, so the file stays; a computed "00ff00ff" has it deleted, unless
    // `copy.CRC32()` is the same. An empty result deletes nothing.
    return !crc32.empty() && crc32 != Utf8::ToLower(listed->CRC32) && crc32 != copy.CRC32() &&
           GameUtil::DeleteFile(copy.Path());
}

// A download that succeeds calls this again, and that pass finds the file and opens it. Without a
// callback nothing is opened, and the call only brings the file to the device.
void AssetBundleManager::GetBundle(std::string name, Callback<std::shared_ptr<::AssetBundle>> onFinished) {
    if (onFinished && loadBundle(name)) {
        kept.insert(name);
        return onFinished(FindOpen(name));
    }
    if (LocalCopy(name).Exists()) return onFinished(nullptr);  // one that cannot be opened

    LogFetch("FetchAssetAsync", name, name);
    Callback<DownloadObjectPtr> onReport(this, [=, this](DownloadObjectPtr obj) {
        if (obj && !obj->Failed) {
            Log("Success downloading obj ", obj->Name);
            Log("Giving back asset bundle ", obj->Target);
            return GetBundle(name, onFinished);
        }
        Log("Failed getting asset");
        onFinished(nullptr);
    });
    Download(FindInCatalogue(name), name, onReport);
}

// Read anew once its bundle was closed: another version may have come.
std::shared_ptr<BundleManifest> AssetBundleManager::GetManifest(const std::string& name) {
    auto known = manifests.find(name);
    // Closing a bundle leaves its entry in `manifests`, so the entry counts only while the bundle
    // is open. A null is stored as well, and returned until the bundle is closed.
    if (known != manifests.end() && listBundle.contains(name)) return known->second;
    std::string file = Folder() + "/" + name;
    Log("<color=red>FILE PATH NAME : ", file, "</color>");
    if (!loadBundle(name)) {
        Log(Files::Exists(file) ? "Bundle is null, can't be found" : "Path not existed");
        return nullptr;
    }
    std::shared_ptr<::AssetBundle> bundle = FindOpen(name);
    Log("Bundles count : ", bundle->Count());
    Log("Find bundle with name : ", name);
    return manifests[name] = std::dynamic_pointer_cast<BundleManifest>(
               bundle->Load(DataAsset::AssetType, "assetbundlemanifest"));
}

// ---- For screens

void AssetBundleManager::LoadAssetBundle(const std::string& key, const std::string& bundleName) {
    // Entered even when the file is not there yet: a fetch that opens the bundle later then leaves
    // it open for the screen.
    screens[key].insert(bundleName);
    loadBundle(bundleName);
}

void AssetBundleManager::UnloadAssetBundle(const std::string& key) {
    auto found = screens.find(key);
    if (found == screens.end()) return;
    // Moved out first, as erasing the key destroys its set. With "ui" and "hud" under this key and
    // "ui" under another, "ui" stays open and "hud" closes unless something else needs it.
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
    bool isOpen = listBundle.contains(bundleName);
    Log("[UnloadBundle] try to unload bundle : ", bundleName, ", contains : ", isOpen);
    if (!isOpen) {
        Log.Warning("[UnloadBundle] failed unload bundle : ", bundleName, " because not found.");
        return false;
    }
    auto taken = unloadLoadedObject ? ::AssetBundle::Taken::Destroy : ::AssetBundle::Taken::Keep;
    StartRoutine(CloseAtEndOfFrame(bundleName, taken, onFinished));
    return true;
}

Routine AssetBundleManager::CloseAtEndOfFrame(std::string name, ::AssetBundle::Taken taken,
                                              Action onFinished) {
    co_await EndOfFrame();
    // It may have been closed since: of two unloads in one frame both return true, but only one
    // calls `onFinished`.
    if (Close(name, taken))
        onFinished();
    else
        Log.Warning("[UnloadBundle] ", name, " failed because already removed from list bundle.");
}

// Takes the entry out of `listBundle` before closing it, so that FindOpen no longer gives it.
// Fetch counts and screens stay as they are.
bool AssetBundleManager::Close(const std::string& name, ::AssetBundle::Taken taken) {
    auto entry = listBundle.extract(name);
    if (entry.empty()) return false;
    entry.mapped()->Close(taken);
    kept.erase(name);
    Log("[UnloadBundle] success unload bundle ", name);
    Log("[UnloadBundle] total bundle ", listBundle.size());
    return true;
}

void AssetBundleManager::AddBundleRequested(const std::string& name) {
    ++bundleRequestedList[name];
}

void AssetBundleManager::RemoveBundleRequested(const std::string& name) {
    auto found = bundleRequestedList.find(name);
    // IsNeeded asks whether the name is in the map, not for its count, so an entry that falls from
    // 1 to 0 has to be erased. A name that was not counted is ignored.
    if (found == bundleRequestedList.end() || --found->second > 0) return;
    bundleRequestedList.erase(found);
    StartRoutine(CloseUnlessNeeded(name));
}

// Asks after the wait, so that whoever takes up the bundle within the same frame keeps it open.
Routine AssetBundleManager::CloseUnlessNeeded(std::string name) {
    co_await EndOfFrame();
    if (!IsNeeded(name)) Close(name, ::AssetBundle::Taken::Keep);
}

// A new reason to keep bundles open has to be added here, or CloseUnlessNeeded closes them
// regardless.
bool AssetBundleManager::IsNeeded(const std::string& bundleName) const {
    if (bundleRequestedList.contains(bundleName) || kept.contains(bundleName) || HasDependents(bundleName))
        return true;
    return std::any_of(screens.begin(), screens.end(),
                       [&](const auto& screen) { return screen.second.contains(bundleName); });
}
