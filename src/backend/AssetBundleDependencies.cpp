#include <algorithm>

#include "backend/AssetBundleManager.h"
#include "backend/GameDBEngine.h"
#include "platform/assets/BundleManifest.h"
#include "platform/text/Utf8.h"

static const std::string ManifestBundle = "assetbundles";

// What an asset refers to is looked for when it is read, so the bundles that hold it have to be open by then.
Routine AssetBundleManager::OpenDependencies(std::string bundleName, std::string assetName) {
    std::shared_ptr<BundleManifest> manifest = GetManifest(ManifestBundle);
    if (!manifest && G::GameDB().GetResource(ManifestBundle)) {
        co_await LoadBundleAsync(ManifestBundle);
        manifest = GetManifest(ManifestBundle);
    }
    if (!manifest) co_return;
    std::vector<RoutineHandle> openings;
    for (const std::string& name : manifest->AllDependencies(bundleName)) {
        RegisterDependency(assetName, name);
        openings.push_back(StartRoutine(LoadBundleAsync(name)));
    }
    for (RoutineHandle opening : openings)
        if (opening) co_await opening;
    if (!DependenciesLoaded(assetName))
        CDebug::LogWarning("[AssetBundleManager].", assetName, " has to do without some of what it needs");
}

// False when some have to be downloaded first.
bool AssetBundleManager::OpenDependenciesNow(const std::string& bundleName, const std::string& assetName) {
    std::shared_ptr<BundleManifest> manifest = GetManifest(ManifestBundle);
    if (!manifest) return !G::GameDB().GetResource(ManifestBundle);
    bool areOpen = true;
    for (const std::string& name : manifest->AllDependencies(bundleName)) {
        RegisterDependency(assetName, name);
        areOpen = loadBundle(name) && areOpen;
    }
    return areOpen;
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
        dependencies.erase(found);
    } else if (HasDependents(name)) {
        return;
    }
    for (const std::string& dependency : released) {
        if (HasDependents(dependency)) continue;
        UnloadDependency(dependency);
        StartRoutine(CloseUnlessNeeded(dependency));
    }
    UnloadAssetBundle(name);
}
