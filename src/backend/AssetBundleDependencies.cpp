/*
 * Keeps the bundles open that an asset refers to, for as long as the asset needs them. A load
 * waits for the manifest, holds the dependencies as requested, opens them and then releases the
 * hold, which turns into an entry in the dependencies map if the asset was taken. UnloadDependency
 * walks that map the other way and closes what no entry names any more.
 */
#include <algorithm>

#include "backend/AssetBundleManager.h"
#include "backend/GameDBEngine.h"
#include "platform/assets/BundleManifest.h"
#include "platform/base/Time.h"
#include "platform/text/Utf8.h"

static const std::string ManifestBundle = "assetbundles";

// Without the list of dependencies an asset may lack something. After a timeout that is better than no assets
// at all.
Routine AssetBundleManager::AwaitManifest() {
    // The time counts from the first caller, who also starts the loading. If that was at second
    // 100, a caller at 106 waits until 110 at most, and one at 115 not at all.
    constexpr double timeout = 10;
    if (GetManifest(ManifestBundle) || !G::GameDB().GetResource(ManifestBundle)) co_return;
    if (!manifestAwaitedSince) {
        manifestAwaitedSince = Time::RealNow();
        StartRoutine(LoadBundleAsync(ManifestBundle));
    }
    while (!listBundle.contains(ManifestBundle) && Time::RealNow() < *manifestAwaitedSince + timeout)
        co_await NextFrame();
}

// What an asset refers to is looked for when it is read, so the bundles that hold it have to be open by then.
AssetBundleManager::Names AssetBundleManager::HoldDependencies(const std::string& bundleName) {
    // Each name marked as requested here stays so until ReleaseDependencies gets the returned set.
    std::shared_ptr<BundleManifest> manifest = GetManifest("AssetBundles");
    if (!manifest) {
        Log("Manifest AssetBundles not found, trying lowercase... ");
        manifest = GetManifest(ManifestBundle);
    }
    Names needed = manifest ? manifest->AllDependencies(bundleName) : Names();
    for (const std::string& name : needed) {
        Log("FETCH ASSET DEPENDENCIES: ", bundleName, " contains of: ", name);
        AddBundleRequested(name);
    }
    return needed;
}

// All are started before the first is awaited, so they load side by side. The names come by value
// because the routine can outlast the caller's set.
Routine AssetBundleManager::OpenAll(Names bundles) {
    std::vector<RoutineHandle> openings;
    for (const std::string& name : bundles) openings.push_back(StartRoutine(LoadBundleAsync(name)));
    for (RoutineHandle opening : openings)
        if (opening) co_await opening;
}

// False when some have to be downloaded first.
bool AssetBundleManager::OpenAllNow(const Names& bundles) {
    if (!GetManifest(ManifestBundle) && G::GameDB().GetResource(ManifestBundle)) return false;
    // Stops at the first bundle that does not open; those behind it are not tried.
    return std::ranges::all_of(bundles, [this](const std::string& name) { return loadBundle(name); });
}

// From now on the asset keeps them open. Where none was taken, nobody needs them.
void AssetBundleManager::ReleaseDependencies(const Names& needed, const std::string& assetName,
                                             bool isTaken) {
    for (const std::string& name : needed) {
        // Registered before the request is dropped, so that the bundle is never without a holder
        // in between.
        if (isTaken) RegisterDependency(assetName, name);
        RemoveBundleRequested(name);
    }
    if (isTaken && !DependenciesLoaded(assetName))
        Log.Warning(assetName, " has to do without some of what it needs");
}

void AssetBundleManager::RegisterDependency(const std::string& assetName, const std::string& dependency) {
    dependencies[assetName].insert(dependency);
}

bool AssetBundleManager::HasDependents(const std::string& bundleName) const {
    return std::any_of(dependencies.begin(), dependencies.end(),
                       [&](const auto& asset) { return asset.second.contains(bundleName); });
}

bool AssetBundleManager::DependenciesLoaded(const std::string& asset) const {
    std::vector<std::string> toVisit{asset};
    std::set<std::string> visited;  // two bundles may need each other
    while (!toVisit.empty()) {
        auto found = dependencies.find(toVisit.back());
        toVisit.pop_back();
        if (found == dependencies.end()) continue;
        for (const std::string& name : found->second) {
            if (!listBundle.contains(name)) return false;
            // If A and B need each other, each is pushed only once as a dependency, and the loop
            // ends.
            if (visited.insert(name).second) toVisit.push_back(name);
        }
    }
    return true;
}

void AssetBundleManager::UnloadDependency(const std::string& assetName) {
    std::string name = Utf8::ToLower(assetName);
    std::set<std::string> released;
    if (auto found = dependencies.find(name); found != dependencies.end()) {
        released = std::move(found->second);
        // Erased before the dependents are counted, or the asset itself would still keep its
        // bundles open. It also ends the recursion when two bundles need each other.
        dependencies.erase(found);
    } else if (HasDependents(name)) {
        return;
    }
    for (const std::string& dependency : released) {
        // If two assets share a bundle, unloading the first leaves it open, and the second takes
        // it along.
        if (HasDependents(dependency)) continue;
        UnloadDependency(dependency);
        StartRoutine(CloseUnlessNeeded(dependency));
    }
    UnloadAssetBundle(name);
}
