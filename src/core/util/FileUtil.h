#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "platform/data/Files.h"
#include "platform/routine/Routine.h"

// Files and folders on the device. Part of Util.
class FileUtil {
public:
    using CopyCallback = Callback<std::string, std::string, bool>;  // source, target, success

    // Copies a file, also out of the install's package or from the web. `completion` is called in any case,
    // for a plain file mostly within the first step. Until the copy is whole the old target stays.
    static Routine CopyFile(std::string source, std::string target, CopyCallback completion = {});

    static std::optional<std::string> ReadFileBytes(const std::string& path) { return Files::Read(path); }
    static std::optional<std::string> ReadFileText(const std::string& path) { return Files::Read(path); }
    // Throws when the name leads out of the folder.
    static void WriteFile(const std::string& folder, std::string_view fileName, std::string_view content);
    static void DeleteFile(const std::string& path) { Files::Delete(path); }
    // Whether another program keeps the file to itself; also true when it is missing.
    static bool IsFileLocked(const std::string& path);
    static bool NotAssetFile(std::string_view path);  // ".meta", ".cs", ".manifest" and ".DS_Store"

    static void CreateFolder(const std::string& path);
    static void EmptyFolder(const std::string& path);  // makes it when it is missing

    // What lies directly inside a folder; nothing when it is missing.
    struct FileInfo {
        std::string Name;
        int64_t Size;
        Files::Times Times;
    };
    static std::vector<std::string> GetFilesFullnameInFolder(const std::string& path);
    static std::vector<FileInfo> GetFilesInfoInFolder(const std::string& path);
    // The sub-folder, at any depth, that holds the file of this full path; empty when none does.
    static std::string GetLocalFilePath(const std::string& folder, const std::string& filePath);

    // A picture of the whole screen at the end of this frame, as JPEG.
    static Routine GetScreenshot(Callback<std::string> callback);

private:
    static bool CopyPlainFile(const std::string& source, const std::string& target);
};
