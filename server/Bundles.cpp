/*
 * Turns the authors' bundle folders and language files into files for download, and keeps a
 * catalogue of them with checksums and times. Update compares the hash of each source with the one
 * kept from its last packing, packs what differs and saves the list for the next run. Ship calls
 * Update first, then copies the part that a fresh install needs and writes a catalogue for it. The
 * catalogue is derived from the list of packed files, so the two have to be replaced together.
 */
#include "Bundles.h"

#include <algorithm>
#include <filesystem>
#include <optional>
#include <set>

#include "Changes.h"
#include "core/util/GameUtil.h"
#include "core/util/Util.h"
#include "platform/app/Application.h"
#include "platform/assets/AssetBundle.h"
#include "platform/base/Log.h"
#include "platform/data/Files.h"
#include "platform/reflect/Json.h"
#include "platform/text/DeviceClock.h"
#include "platform/text/Utf8.h"

namespace {

// What the first start shows, and whatever the dialogues of the prologue name: new players read its first
// line without waiting for a download. All other bundles are downloaded when they are needed.
std::set<std::string> FindShipped(const std::string& content) {
    std::set<std::string> names = {"atlas_main", "assetbundles", "flashback_effect", "finds"};
    // Lower case, as in FindSources: Ship compares these names exactly with those of the packed
    // files.
    for (const std::string& name : Files::List(content + "/languages")) names.insert(Utf8::ToLower(name));
    for (const std::string& dialogue : Files::ListFolders(content + "/bundles")) {
        if (!dialogue.starts_with("s01e01c00-")) continue;
        names.insert(dialogue);
        std::string file = content + "/bundles/" + dialogue + "/texts/" + dialogue + ".json";
        Json json = ReadingFile(file, [&] { return Json::Parse(Files::Read(file).value_or("")); });
        // This stops Ship before it has emptied the shipped folder.
        if (!json.AsObject()) throw std::runtime_error(file + " is no dialogue");
        for (const auto& [key, value] : *json.AsObject()) {
            std::string name = value.AsText() ? *value.AsText() : "";
            // In "rain#true" the sign is at 4, which leaves "rain". Without one, find gives npos,
            // and the minimum keeps the whole name.
            name.resize(std::min(name.size(), name.find('#')));  // "rain#true" is played in a loop
            // These are only candidates: Ship goes through the catalogue, so a name without a
            // packed file has no effect.
            names.insert({name, "vfx_" + name});                 // a picture, and what moves in it
        }
    }
    return names;
}

// As it begins when there is no such file, or a damaged one.
template <class T>
T ReadFile(const std::string& file) {
    // A failed ReadJson may leave the record half filled, so a fresh one is returned then.
    std::optional<std::string> text = Files::Read(file);
    T record;
    return text && TryRun(file, [&] { ReadJson(*text, record); }) ? record : T();
}

// The pointer leads into the vector, and is valid only until that is changed or replaced.
template <class File>
const File* FindByName(const std::vector<File>& files, const std::string& name) {
    auto found = std::ranges::find(files, name, &File::FileName);
    return found == files.end() ? nullptr : &*found;
}

// Whether the packed file is there, and made of the source as it is now.
template <class Packed>
bool IsUpToDate(const Packed* file, const std::string& source, const std::string& folder) {
    return file && file->source == Changes::HashOf(source) && Files::Exists(folder + "/" + file->FileName);
}

}  // namespace

// The order of the members in the class matters: packedFolder has been moved from by the time the
// list is read, so its path comes from the member, which must be set before.
Bundles::Bundles(std::string contentFolder, std::string packedFolder)
    : content(std::move(contentFolder)),
      packed(std::move(packedFolder)),
      files(ReadFile<std::vector<Packed>>(packed + ".json")) {
    // Damaged files are listed too, so that Pack finds their former time and keeps it if the new
    // file has the same checksum.
    catalogue = ListPacked();
    for (Packed& file : files)  // whatever a power cut has left half written is packed again
        if (GameUtil::GenCRC32OfFile(packed + "/" + file.FileName) != file.CRC32) file.source.clear();
}

std::string Bundles::UrlOf(const std::string& name) {
    return Util::GetAssetBundlesPath() + "/" + name;
}

// Goes by the list alone, without looking at the disk.
std::string Bundles::PathOf(const std::string& name) const {
    return FindByName(files, name) ? packed + "/" + name : "";
}

// ---- Packing

std::map<std::string, std::string> Bundles::FindSources() const {
    // The map sorts by name, which gives the catalogue, and the checksum made from it, the same
    // order in each run.
    std::map<std::string, std::string> sources;
    for (const std::string& name : Files::ListFolders(content + "/bundles"))
        sources[Utf8::ToLower(name)] = content + "/bundles/" + name;
    for (const std::string& name : Files::List(content + "/languages"))
        sources[Utf8::ToLower(name)] = content + "/languages/" + name;
    return sources;
}

const ProjectResource& Bundles::Update() {
    std::vector<Packed> now;
    bool hasChanged = false;
    for (const auto& [name, source] : FindSources()) {
        const Packed* former = FindByName(files, name);
        bool isSame = IsUpToDate(former, source, packed);
        // Starts as the former entry, which therefore stays listed when packing fails. A new
        // source that fails is left out, and tried again at the next call.
        std::optional<Packed> latest = former ? std::optional(*former) : std::nullopt;
        // Without a catalogue no player could start the game.
        if (!isSame) hasChanged |= TryRun(source, [&] { latest = Pack(name, source); });
        if (latest) now.push_back(*latest);
    }
    // The sizes differ when a source was removed and nothing was packed. A renamed source shows as
    // a newly packed one.
    if (!hasChanged && now.size() == files.size()) return catalogue;

    files = std::move(now);
    // Only now, after the loop: Pack takes the former times from the old catalogue.
    catalogue = ListPacked();
    Files::Write(packed + ".json", WriteJson(files));
    return catalogue;
}

Bundles::Packed Bundles::Pack(const std::string& name, const std::string& source) const {
    std::string state = Changes::HashOf(source);  // first: what changes meanwhile is packed again next time
    std::string file = packed + "/" + name;
    // A language is a single file and is copied as it is; a bundle is a folder and has to be
    // packed.
    if (Files::Exists(source)) {
        Files::Copy(source, file);
    } else {
        std::filesystem::create_directories(packed);
        AssetBundle::Pack(source, file);
    }
    ResourceFile entry{UrlOf(name), name, GameUtil::GenCRC32OfFile(file), 0};

    // The last catalogue comes first. The shipped one helps when the packed folder is new, so that
    // a file which installs already have keeps its time.
    const ResourceFile* former = FindByName(catalogue.ResourceFiles, name);
    ProjectResource shipped = ReadShipped();
    if (!former) former = FindByName(shipped.ResourceFiles, name);
    // A source can get a new hash although the packed bytes are the same; the time then stays. For
    // changed bytes, a former time of 5000 and a clock at 4000 give 5001.
    if (former && former->CRC32 == entry.CRC32)
        entry.TimeStamp = former->TimeStamp;
    else  // also where this clock is slow: a change is always later than what it changes
        entry.TimeStamp = std::max(DeviceClock::UnixMilliseconds(), former ? former->TimeStamp + 1 : 0);
    return {entry, state};
}

ProjectResource Bundles::List(std::vector<ResourceFile> files) {
    ProjectResource list{Application::Version(), "", 0, std::move(files)};
    std::string checksums;
    for (const ResourceFile& file : list.ResourceFiles) {
        // The times are left out, so the checksum changes only with the URLs, the contents or the
        // order.
        checksums += file.URL + " " + file.CRC32 + "\n";
        // The list is as late as its latest file, and 0 when it is empty.
        list.TimeStamp = std::max(list.TimeStamp, file.TimeStamp);
    }
    list.CRC32C = GameUtil::GenCRC32(checksums);
    return list;
}

// ---- The install

void Bundles::Ship() {
    std::string shipped = content + "/shipped";
    // Read before anything is written, because the catalogue in this folder is replaced at the
    // end.
    std::vector<ResourceFile> former = ReadShipped().ResourceFiles, chosen;
    ListStreamingAssets list;
    Update();
    // Update keeps an old entry when packing fails, so each source is checked again here, before
    // the former files are removed.
    for (const auto& [name, source] : FindSources())
        if (!IsUpToDate(FindByName(files, name), source, packed))
            throw std::runtime_error(source + " could not be packed: " + shipped + " stays as it was");
    std::set<std::string> names = FindShipped(content);
    Files::Empty(shipped + "/" + Util::GetAssetBundlesPath());
    for (ResourceFile file : catalogue.ResourceFiles) {
        if (!names.contains(file.FileName)) continue;
        const ResourceFile* known = FindByName(former, file.FileName);
        // For the same bytes, the time already shipped wins over the one in the catalogue.
        if (known && known->CRC32 == file.CRC32) file.TimeStamp = known->TimeStamp;
        Files::Copy(PathOf(file.FileName), shipped + "/" + file.URL);
        chosen.push_back(file);
        list.files.push_back("/" + file.URL);
    }
    list.files.push_back("/ProjectResource.json");
    // The two lists are written after the copies, so the files they name are in place by then.
    Files::Write(shipped + "/ProjectResource.json", WriteJson(List(std::move(chosen))) + "\n");
    Files::Write(shipped + "/streaming_assets_manifest.json", WriteJson(list) + "\n");
}

// Without such a file this is an empty catalogue, so the first Ship finds no former times.
ProjectResource Bundles::ReadShipped() const {
    return ReadFile<ProjectResource>(content + "/shipped/ProjectResource.json");
}
