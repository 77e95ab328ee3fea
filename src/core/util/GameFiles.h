#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "platform/reflect/TypeInfo.h"

// A file in memory.
struct FileCache {
    std::string Path;
    std::string Bytes;  // empty when the file was missing

    FIELDS(Path, Bytes)
};

// Files and their checksums, with a line in the log for what happens. For what is missing they return nullopt
// or false. Part of GameUtil.
class GameFiles {
public:
    // The parts with "/" between them, as they are: "a/" and "b" give "a//b". Names may come from outside, so
    // it throws when one after the first part leads out of what stands before it (path traversal).
    static std::string JoinPath(std::string_view a, std::string_view b);
    static std::string JoinPath(std::string_view a, std::string_view b, std::string_view c);
    static std::string JoinPath(std::string_view a, std::string_view b, std::string_view c,
                                std::string_view d);
    static std::string JoinPath(const std::vector<std::string>& parts, char separator = '/');
    static std::string GetStreamingAssetPath();  // where the files lie that come with the game

    static std::optional<std::string> ReadFile(const std::string& path);
    static std::optional<std::string> ReadFileAsString(const std::string& path) { return ReadFile(path); }
    static FileCache ReadFileAsCache(const std::string& path);
    static void WriteFile(const std::string& path, std::string_view bytes);  // makes missing folders
    static void WriteFile(const FileCache& file) { WriteFile(file.Path, file.Bytes); }
    static bool CopyFile(const std::string& source, const std::string& target);
    static bool MoveFile(const std::string& source, const std::string& target);
    static bool DeleteFile(const std::string& path);
    static bool ClearDirectory(const std::string& path);  // the folder itself stays

    // The first file that fails ends it with false, unless `continueOnError`.
    static bool CopyAllFileFromList(const std::vector<std::string>& names, const std::string& sourceFolder,
                                    const std::string& targetFolder, bool continueOnError);
    // The same for all files that the target folder holds.
    static bool UpdateFilesInTargetFromSource(const std::string& targetFolder,
                                              const std::string& sourceFolder, bool continueOnError);

    // The checksum of some bytes, CRC-32C in lower-case Base64: the form in which files are compared with the
    // catalogue.
    static std::string GenCRC32(std::string_view bytes);
    static std::string GenCRC32OfFile(const std::string& path);  // empty when it is missing
    static std::string GenCRC32AsHex(std::string_view bytes);    // "364b3fb7"
    static std::optional<std::string> GenCRC32AsHexOfFile(const std::string& path);
};
