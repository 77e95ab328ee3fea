/*
 * Joins paths, passes reads, writes, copies and moves on to Files with a line in the log, and
 * computes checksums. Copying a list builds both paths with JoinPath, so a name that climbs out of
 * its folder throws before anything is copied. A missing source gives a log line and false. The
 * checksums of bytes and of files end in the same two text forms, so a result from memory can be
 * compared with one from disk.
 */
#include "core/util/GameFiles.h"

#include <cstdio>
#include <filesystem>
#include <fstream>
#include <stdexcept>

#include "core/engine/CDebug.h"
#include "platform/data/Files.h"
#include "platform/data/Folders.h"
#include "platform/text/Base64.h"
#include "platform/text/Crc32c.h"
#include "platform/text/Utf8.h"

namespace {

// Judged after normalising: "a/../b" becomes "b" and stays inside, while "a/../../b" becomes
// "../b" and leads out. A leading "/" is dropped first, since the name is put behind a folder
// anyway.
bool LeadsOut(std::string_view name) {
    std::filesystem::path path = std::filesystem::path(name).relative_path().lexically_normal();
    return !path.empty() && *path.begin() == "..";
}

void AppendName(std::string& path, char separator, std::string_view name) {
    if (separator == '/' && LeadsOut(name))
        throw std::runtime_error("the name '" + std::string(name) + "' leads out of " + path);
    path += separator;
    path += name;
}

// `found` is what a copy or move returned.
bool LogMissing(bool found, const std::string& source) {
    if (!found) CDebug::LogError("File not found : ", source);
    return found;
}

// The bytes are put in order by shifting, so the text does not depend on the machine's byte order.
// Lower case makes different letters of Base64 equal, so the text serves for comparing and cannot
// be decoded again.
std::string AsBase64(uint32_t checksum) {
    std::string highestFirst{char(checksum >> 24), char(checksum >> 16), char(checksum >> 8), char(checksum)};
    return Utf8::ToLower(EncodeBase64(highestFirst));
}

std::string AsHex(uint32_t checksum) {
    // Eight digits and the closing zero. Small values are padded: 0x1f gives "0000001f".
    char text[9];
    std::snprintf(text, sizeof text, "%08x", checksum);
    return text;
}

// In pieces, as files can be large.
std::optional<uint32_t> ChecksumOfFile(const std::string& path) {
    if (!Files::Exists(path)) return std::nullopt;
    std::ifstream file(path, std::ios::binary);
    std::string piece(128 << 10, '\0');
    uint32_t checksum = 0;
    while (file) {
        // The last read usually comes up short and marks the stream as failed, yet gcount still
        // tells how much arrived: 300 KB come as 128, 128 and 44. Each piece continues from the
        // checksum of those before it.
        file.read(piece.data(), std::streamsize(piece.size()));
        checksum = Crc32c(std::string_view(piece.data(), size_t(file.gcount())), checksum);
    }
    // The loop also ends on a read error, or at once when the file could not be opened. Only the
    // end of the file means that the checksum covers everything.
    if (!file.eof()) throw std::runtime_error(path + " cannot be read");
    return checksum;
}

}  // namespace

std::string GameFiles::JoinPath(std::string_view a, std::string_view b) {
    std::string path(a);
    AppendName(path, '/', b);
    return path;
}

std::string GameFiles::JoinPath(std::string_view a, std::string_view b, std::string_view c) {
    // Each name is checked on its own, so ".." throws even when the parts before it are deep
    // enough to take it.
    return JoinPath(JoinPath(a, b), c);
}

std::string GameFiles::JoinPath(std::string_view a, std::string_view b, std::string_view c,
                                std::string_view d) {
    return JoinPath(JoinPath(a, b, c), d);
}

std::string GameFiles::JoinPath(const std::vector<std::string>& parts, char separator) {
    if (parts.empty()) return "";
    std::string path = parts[0];
    for (size_t i = 1; i < parts.size(); ++i) AppendName(path, separator, parts[i]);
    return path;
}

std::string GameFiles::GetStreamingAssetPath() {
    return Folders::Shipped();
}

std::optional<std::string> GameFiles::ReadFile(const std::string& path) {
    Log::Info("Exists (" + path + ") = " + ToString(Files::Exists(path)));
    return Files::Read(path);
}

FileCache GameFiles::ReadFileAsCache(const std::string& path) {
    // An empty file and a missing one look the same in the cache.
    return {path, ReadFile(path).value_or("")};
}

void GameFiles::WriteFile(const std::string& path, std::string_view bytes) {
    CDebug::Log("WriteFile to '", path, "' : ", bytes.size());
    Files::Write(path, bytes);
}

bool GameFiles::CopyFile(const std::string& source, const std::string& target) {
    return LogMissing(Files::Copy(source, target), source);
}

bool GameFiles::MoveFile(const std::string& source, const std::string& target) {
    return LogMissing(Files::Move(source, target), source);
}

bool GameFiles::DeleteFile(const std::string& path) {
    return Files::Delete(path);
}

bool GameFiles::ClearDirectory(const std::string& path) {
    // The names are logged first, as there is nothing left to list once the folder is emptied.
    for (const std::string& name : Files::List(path)) CDebug::Log("Delete : ", path, "/", name);
    for (const std::string& name : Files::ListFolders(path)) CDebug::Log("Delete : ", path, "/", name);
    Files::Empty(path);
    return true;
}

bool GameFiles::CopyAllFileFromList(const std::vector<std::string>& names, const std::string& sourceFolder,
                                    const std::string& targetFolder, bool continueOnError) {
    for (const std::string& name : names) {
        // Stays false when JoinPath throws within the lambda, so a refused name counts as a failed
        // copy.
        bool copied = false;
        TryRun("Copy file " + name, [&] {
            std::string source = JoinPath(sourceFolder, name);
            copied = CopyFile(source, JoinPath(targetFolder, name));
            if (!copied) CDebug::LogError("Copy file failed : ", source);
        });
        if (!copied && !continueOnError) return false;
    }
    // With `continueOnError` this is also reached after failed copies, so true then only means
    // that the list was gone through.
    return true;
}

bool GameFiles::UpdateFilesInTargetFromSource(const std::string& targetFolder,
                                              const std::string& sourceFolder, bool continueOnError) {
    if (!Files::FolderExists(targetFolder)) {
        CDebug::LogError("Path ", targetFolder, " not found");
        return false;
    }
    // The target decides what is copied: files that only the source has are not added, and one
    // that the source lacks counts as a failure.
    std::vector<std::string> names = Files::List(targetFolder);
    std::erase_if(names, [](const std::string& name) {
        return name.ends_with(".meta") || name.ends_with(".manifest");
    });
    return CopyAllFileFromList(names, sourceFolder, targetFolder, continueOnError);
}

// ---- Checksums

std::string GameFiles::GenCRC32(std::string_view bytes) {
    return AsBase64(Crc32c(bytes));
}

std::string GameFiles::GenCRC32OfFile(const std::string& path) {
    std::optional<uint32_t> checksum = ChecksumOfFile(path);
    return checksum ? AsBase64(*checksum) : "";
}

std::string GameFiles::GenCRC32AsHex(std::string_view bytes) {
    return AsHex(Crc32c(bytes));
}

std::optional<std::string> GameFiles::GenCRC32AsHexOfFile(const std::string& path) {
    std::optional<uint32_t> checksum = ChecksumOfFile(path);
    if (!checksum) return std::nullopt;
    return AsHex(*checksum);
}
