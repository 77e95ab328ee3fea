#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "platform/reflect/Enum.h"

ENUM(BuildTarget, Editor, Android, iOS, OSX, Windows, WebGL)

// Where resource files lie on the device, and the key of each: its path within the resource folders. Part of
// Util.
class ResourcePaths {
public:
    static std::string GetPlatformWithBuildTarget(BuildTarget platform);  // empty for the editor
    static std::string GetPlatformName();

    // The key of a file, from its address in the catalogue or its path on the device; a key stays as it is.
    // Empty, with an error in the log, when it would lead out of the resource folders.
    static std::string GetResourcePath(std::string path);
    // The same as the preference key of the file's checksum; with "_timestamp" behind it that of its time.
    static std::string ToCRCKeyPath(std::string path) { return GetResourcePath(std::move(path)); }
    static std::vector<std::string>& ToCRCKeyPaths(std::vector<std::string>& paths);  // in place
    static std::vector<std::string>& FixFilePaths(std::vector<std::string>& paths);   // "\" becomes "/"

    // Back from a key, or any path that has one; empty when it has none.
    static std::string ToAbsoluteProjectResourcesPath(std::string path);
    static std::string GetAssetBundleFilePath(std::string path);  // the address in the catalogue

    static std::string GetAssetBundlesPath();                    // "Android/AssetBundles"
    static std::string GetPersistentDataPathProjectResources();  // holds every downloaded resource file

    // The folders of files that belong to this platform alone.
    static std::string GetStreamingAssetPathByPlatform();
    static std::string GetPersistentDataPathByPlatform();
    static std::string GetFullPathByPlatform();  // the former in the editor, else the latter
    static std::string GetStreamingAssetPathWithFilename(std::string_view name);
    static std::string GetPersistentDataPathWithFilename(std::string_view name);

    // The path of `name` in `folder`, for names that were downloaded or read from a list of files. Empty,
    // with an error in the log, when it would lead out of the folder.
    static std::string PathInside(const std::string& folder, std::string_view name);
};
