/*
 * Keeps each record as a JSON file of its own under folder/kind, with the name escaped into the
 * file name. Reads go through ReadText, which puts a file that does not parse aside as .damaged,
 * or to ReadSeed when there is no file yet. Writes go through WriteText, which fills a .next file
 * and renames it over the old one. Nothing is cached: the folder holds the only state.
 */
#include "SavedFiles.h"

#include <fcntl.h>
#include <unistd.h>

#include <filesystem>

#include "ApiError.h"
#include "Limits.h"
#include "platform/base/Log.h"
#include "platform/data/Files.h"
#include "platform/text/Url.h"

namespace {

constexpr std::string_view extension = ".json", damaged = ".damaged";
constexpr size_t maxNameLength = 200;  // file systems take 255 letters

// Opening for reading is enough for fsync, and it is the only way to open a folder, which
// WriteText passes as well.
void WriteToDisk(const std::string& path) {
    int file = open(path.c_str(), O_RDONLY | O_CLOEXEC);
    bool written = file >= 0 && fsync(file) == 0;
    if (file >= 0) close(file);
    if (!written) throw std::runtime_error(path + " cannot be written");
}

}  // namespace

std::string SavedFiles::PathOf(const std::string& kind, const std::string& name) const {
    std::string file = EscapeUrl(name);
    // Measured after escaping, which can lengthen a name. At 200 letters, .json and .damaged bring
    // it to 213, still below 255.
    if (file.empty() || file.size() > maxNameLength)
        throw ApiError(APIResult::BadRequest, "no name, or too long a one");
    return folder + "/" + kind + "/" + file + std::string(extension);
}

bool SavedFiles::Read(const std::string& kind, const std::string& name, const TypeInfo& type,
                      void* record) const {
    std::string path = PathOf(kind, name);
    if (!Files::Exists(path)) return ReadSeed(kind, name, type, record);
    // A parse that fails halfway may leave the record partly filled; the false from ReadText makes
    // the template Read return a fresh T instead.
    return ReadText(path, [&](const std::string& text) { ReadJson(std::string_view(text), type, record); });
}

Json SavedFiles::ReadAny(const std::string& kind, const std::string& name) const {
    Json json;
    ReadText(PathOf(kind, name), [&](const std::string& text) { json = Json::Parse(text); });
    return json;
}

// A damaged file is put aside.
bool SavedFiles::ReadText(const std::string& path,
                          const std::function<void(const std::string&)>& parse) const {
    std::optional<std::string> text = Files::Read(path);
    if (!text) return false;
    if (TryRun(path, [&] { parse(*text); })) return true;
    Files::Move(path, path + std::string(damaged));
    return false;
}

bool SavedFiles::ReadSeed(const std::string& kind, const std::string& name, const TypeInfo& type,
                          void* record) const {
    std::optional<std::string> text = seedFile.empty() ? std::nullopt : Files::Read(seedFile);
    // No seed file, or no entry in it, counts as success and leaves the record as it was
    // constructed.
    return !text || TryRun(seedFile, [&] {
        Json all = Json::ParseContent(*text);
        const Json* things = all.Find(kind);
        const Json* thing = things ? things->Find(name) : nullptr;
        if (thing) ReadJson(*thing, type, record);
    });
}

// The new text is on the disk before it takes the place of the old one.
void SavedFiles::WriteText(const std::string& path, const std::string& text) {
    if (text.size() > Limits::File) throw ApiError(APIResult::BadRequest, "there is no more room");
    if (Files::Read(path) == text) return;
    std::string next = path + ".next";
    Files::Write(next, text);
    // Without this flush, the rename could reach the disk before the text, and a power cut leave
    // an empty file under the real name.
    WriteToDisk(next);
    std::filesystem::rename(next, path);
    WriteToDisk(std::filesystem::path(path).parent_path());  // else a power cut could bring back the old one
}

bool SavedFiles::IsKnown(const std::string& kind, const std::string& name) const {
    std::string path = PathOf(kind, name);
    return Files::Exists(path) || Files::Exists(path + std::string(damaged));
}

bool SavedFiles::Delete(const std::string& kind, const std::string& name) {
    std::string path = PathOf(kind, name);
    Files::Delete(path + std::string(damaged));  // else a deleted player's save would stay there
    return Files::Delete(path);
}

std::vector<std::string> SavedFiles::Names(const std::string& kind) const {
    std::vector<std::string> names;
    for (const std::string& file : Files::List(folder + "/" + kind))
        if (file.ends_with(extension))
            names.push_back(UnescapeUrl(file.substr(0, file.size() - extension.size())));
    return names;
}
