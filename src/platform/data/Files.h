#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "platform/text/DateTime.h"

// Files and folders on the device. What is missing gives nothing or false; what the device refuses (a full
// disk, no permission) throws an error that names the file.
//
// Writes and copies are atomic: the target is replaced only when the new file is complete, so a reader never
// meets half a file.
class Files {
public:
    // The path of `name` in `folder`, safe from path traversal: a name that is absolute or leads out of the
    // folder throws an error. Everything that comes from outside (downloads, bundles, content) goes through
    // here.
    static std::string Inside(const std::string& folder, std::string_view name);

    static bool Exists(const std::string& file);
    static bool FolderExists(const std::string& folder);

    static std::optional<std::string> Read(const std::string& file);
    static void Write(const std::string& file, std::string_view bytes);  // makes missing folders
    // Lets `fill` make the new file under a temporary name. It appears whole or not at all.
    static void Replace(const std::string& file,
                        const std::function<void(const std::string& temporary)>& fill);
    // These two give false when there is no `from`. Onto itself they do nothing.
    static bool Copy(const std::string& from, const std::string& to);
    static bool Move(const std::string& from, const std::string& to);
    static bool Delete(const std::string& file);

    // Names relative to the folder, in alphabetical order: "a.txt", "sub/b.txt".
    static std::vector<std::string> List(const std::string& folder);
    static std::vector<std::string> ListWithSubfolders(const std::string& folder);
    static std::vector<std::string> ListFolders(const std::string& folder);
    static void Empty(const std::string& folder);         // deletes all it holds; the folder stays
    static bool DeleteFolder(const std::string& folder);  // with all it holds

    static int64_t Size(const std::string& file);  // in bytes; 0 when missing
    struct Times {
        DateTime created, changed, read;  // local time
    };
    static std::optional<Times> TimesOf(const std::string& file);

    // "https://...", "jar:...": such a path is fetched by a web request, not read from the disk.
    static bool IsWebPath(std::string_view path);
};
