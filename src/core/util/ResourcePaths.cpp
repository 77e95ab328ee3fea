/*
 * Translates between keys, catalogue addresses and paths on the device. Whatever form a path comes
 * in, GetResourcePath first reduces it to its key, and the other direction puts a folder before
 * that key again. An empty text means failure all the way through, so callers have to check for it
 * before they open a file.
 */
#include "core/util/ResourcePaths.h"

#include <algorithm>

#include "platform/app/Device.h"
#include "platform/base/Log.h"
#include "platform/data/Files.h"
#include "platform/data/Folders.h"

namespace {

void UseSlashes(std::string& path) {
    std::replace(path.begin(), path.end(), '\\', '/');
}

// An empty key stays empty; otherwise a rejected path would turn into the folder itself.
std::string WithKey(const std::string& folder, const std::string& key) {
    return key.empty() ? "" : folder + "/" + key;
}

}  // namespace

std::string ResourcePaths::GetPlatformWithBuildTarget(BuildTarget platform) {
    return platform == BuildTarget::Editor ? "" : EnumName(platform);
}

std::string ResourcePaths::GetPlatformName() {
    return Device::Platform;
}

// ---- Keys

std::string ResourcePaths::GetResourcePath(std::string path) {
    // Comes first, because the folders searched for below are joined with "/".
    UseSlashes(path);
    for (const std::string& folder : {GetAssetBundlesPath(), GetPersistentDataPathProjectResources()}) {
        size_t start = path.find(folder);
        if (start == path.npos) continue;
        // Drops all up to the folder and the slash behind it: "Android/AssetBundles/ui/a" becomes
        // "ui/a" on Android. A path that ends with the folder leaves an empty key.
        path.erase(0, start + folder.size() + 1);
        break;
    }
    // An empty key skips the check. Any other must stay within the folder of downloaded resources,
    // even when it came from a catalogue address.
    bool isInside = path.empty() || !PathInside(GetPersistentDataPathProjectResources(), path).empty();
    return isInside ? path : "";
}

std::vector<std::string>& ResourcePaths::ToCRCKeyPaths(std::vector<std::string>& paths) {
    // A rejected path becomes empty but keeps its place, so the list still matches others of the
    // same order.
    for (std::string& path : paths) path = ToCRCKeyPath(path);
    return paths;
}

std::vector<std::string>& ResourcePaths::FixFilePaths(std::vector<std::string>& paths) {
    for (std::string& path : paths) UseSlashes(path);
    return paths;
}

std::string ResourcePaths::ToAbsoluteProjectResourcesPath(std::string path) {
    return WithKey(GetPersistentDataPathProjectResources(), GetResourcePath(std::move(path)));
}

std::string ResourcePaths::GetAssetBundleFilePath(std::string path) {
    return WithKey(GetAssetBundlesPath(), GetResourcePath(std::move(path)));
}

// ---- Folders

std::string ResourcePaths::GetAssetBundlesPath() {
    return Device::Platform + std::string("/AssetBundles");
}

std::string ResourcePaths::GetPersistentDataPathProjectResources() {
    return Folders::Persistent() + "/ProjectResources";
}

std::string ResourcePaths::GetStreamingAssetPathByPlatform() {
    return Folders::Shipped() + "/" + GetPlatformName();
}

std::string ResourcePaths::GetPersistentDataPathByPlatform() {
    return Folders::Persistent() + "/" + GetPlatformName();
}

std::string ResourcePaths::GetFullPathByPlatform() {
    return Device::IsEditor ? GetStreamingAssetPathByPlatform() : GetPersistentDataPathByPlatform();
}

std::string ResourcePaths::GetStreamingAssetPathWithFilename(std::string_view name) {
    return PathInside(GetStreamingAssetPathByPlatform(), name);
}

std::string ResourcePaths::GetPersistentDataPathWithFilename(std::string_view name) {
    return PathInside(GetPersistentDataPathByPlatform(), name);
}

std::string ResourcePaths::PathInside(const std::string& folder, std::string_view name) {
    std::string path;
    // `path` is filled only when Files::Inside succeeds, and so stays empty after a failure.
    TryRun("PathInside", [&] { path = Files::Inside(folder, name); });
    return path;
}
