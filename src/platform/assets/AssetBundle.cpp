/*
 * Reads assets out of zip files, and packs folders into them. Opening only lists the entries that
 * belong to a registered kind; an entry is unpacked when it is asked for, and a weak reference
 * lets later requests share the asset. Open bundles stand in a shared list until their last Close
 * or their destructor. A second list holds the bundles being read from, and tells FindForReader
 * where a reader's references are looked for first. The asynchronous forms put the same work into
 * AssetReader's queue.
 */
#include "platform/assets/AssetBundle.h"

#include <zip.h>

#include <filesystem>

#include "platform/assets/AssetReader.h"
#include "platform/base/PerGame.h"
#include "platform/data/Files.h"

namespace {

// Far above anything we make; a file beyond them is a zip bomb.
constexpr zip_int64_t MaxEntries = 100'000;
constexpr uint64_t MaxAssetSize = 512 << 20;
constexpr uint64_t LargeAssetSize = 16 << 20;
constexpr uint64_t MaxCompressionRatio = 200;  // of large assets

struct AssetBundleState {
    std::vector<AssetBundle*> open;
    std::vector<AssetBundle*> reading;  // the innermost one last
};
PerGame<AssetBundleState> assetBundleState;

}  // namespace

struct AssetBundle::Zip {
    zip_t* handle = nullptr;
    // Discarding closes the zip without writing to it. This also cleans up when a constructor or
    // Pack throws halfway, and null is fine.
    ~Zip() { zip_discard(handle); }
};

// ---- Opening

std::shared_ptr<AssetBundle> AssetBundle::OpenOrThrow(const std::string& file) {
    // Only the text of the path is tidied: "a/../b.zip" finds the open "b.zip", but a relative and
    // an absolute path to one file count as two bundles.
    std::string path = std::filesystem::path(file).lexically_normal().string();
    for (AssetBundle* bundle : assetBundleState->open) {
        if (bundle->file != path) continue;
        ++bundle->opens;
        return bundle->shared_from_this();
    }
    if (!Files::Exists(path)) return nullptr;
    std::shared_ptr<AssetBundle> bundle(new AssetBundle(path));
    // The list does not own the bundle. If the last shared_ptr goes without a Close, the
    // destructor takes the bundle off the list.
    assetBundleState->open.push_back(bundle.get());
    bundle->opens = 1;
    return bundle;
}

std::shared_ptr<AssetBundle> AssetBundle::Open(const std::string& file) {
    std::shared_ptr<AssetBundle> bundle;
    TryRun("opening a bundle", [&] { bundle = OpenOrThrow(file); });
    return bundle;
}

std::shared_ptr<BundleOpening> AssetBundle::OpenAsync(const std::string& file) {
    auto opening = std::make_shared<BundleOpening>();
    RunLater([opening, file] { opening->Finish(file); });
    return opening;
}

void BundleOpening::Finish(const std::string& file) {
    try {
        bundle = AssetBundle::OpenOrThrow(file);
        if (!bundle) error = file + ": no such file";
    } catch (const std::exception& problem) {
        error = problem.what();
        Log::Error(error);
    }
    done = true;
}

AssetBundle::AssetBundle(std::string path) : file(std::move(path)), zip(std::make_unique<Zip>()) {
    int code = 0;
    zip->handle = zip_open(file.c_str(), ZIP_RDONLY, &code);
    if (!zip->handle) {
        zip_error_t error;
        zip_error_init_with_code(&error, code);
        std::string reason = zip_error_strerror(&error);
        zip_error_fini(&error);
        throw std::runtime_error(file + ": " + reason);
    }
    zip_int64_t count = zip_get_num_entries(zip->handle, 0);
    if (count > MaxEntries) throw std::runtime_error(file + ": too many files in it");
    for (zip_int64_t index = 0; index < count; ++index) AddEntry(uint64_t(index));
}

// An entry outside the folders of all kinds, or with none of the kind's extensions, is passed over
// without an error, so Count and Names leave it out.
void AssetBundle::AddEntry(uint64_t index) {
    zip_stat_t stat;
    if (zip_stat_index(zip->handle, index, ZIP_FL_ENC_GUESS, &stat) != 0 || !(stat.valid & ZIP_STAT_NAME))
        throw std::runtime_error(file + ": damaged list of files");
    std::string path = stat.name;
    if (path.ends_with('/')) return;
    Files::Inside(file, path);  // refuses names that lead out of the bundle

    size_t slash = path.find('/');
    if (slash == path.npos) return;
    for (const AssetKind& kind : AssetKind::All()) {
        if (path.substr(0, slash) != kind.folder) continue;
        for (const std::string& extension : kind.extensions) {
            if (!path.ends_with(extension)) continue;
            // In "pictures/old/castle.svg" the name starts at 13; 23 characters less 4 for the
            // extension and 13 before the name leave 6, "castle".
            size_t start = path.rfind('/') + 1;
            std::string name = path.substr(start, path.size() - extension.size() - start);
            // Only two of the same kind clash. A picture and a text may both be called "castle",
            // as Find tells them apart by type.
            for (auto [same, end] = byName.equal_range(name); same != end; ++same)
                if (entries[same->second].kind == &kind)
                    throw std::runtime_error(file + ": two assets are named '" + name + "'");
            byName.emplace(name, entries.size());
            // The pointer to the kind holds only while no further kind is registered, since that
            // can move the elements of AssetKind's vector.
            entries.push_back({name, &kind, path, index, stat.size, {}});
            return;
        }
    }
}

// ---- Closing

void AssetBundle::Close(Taken taken) {
    // After two openings the first Close takes the count from 2 to 1 and ends here; the second
    // frees the zip, and further ones do nothing. The entries stay, so Names still answers while
    // Find gives null.
    if (!IsOpen() || --opens > 0) return;
    std::erase(assetBundleState->open, this);
    zip = nullptr;
    if (taken == Taken::Keep) return;
    for (Entry& entry : entries)
        if (std::shared_ptr<Asset> asset = entry.asset.lock()) asset->Destroy();
}

AssetBundle::~AssetBundle() {
    if (IsOpen()) std::erase(assetBundleState->open, this);
}

// ---- Reading

std::vector<std::string> AssetBundle::Names() const {
    std::vector<std::string> names;
    for (const Entry& entry : entries) names.push_back(entry.name);
    return names;
}

bool AssetBundle::Contains(std::string_view name) const {
    return byName.find(name) != byName.end();
}

std::shared_ptr<Asset> AssetBundle::Load(std::string_view type, std::string_view name) {
    std::shared_ptr<Asset> asset;
    TryRun("reading from a bundle", [&] { asset = Find(type, name); });
    return asset;
}

std::shared_ptr<AssetLoad> AssetBundle::LoadAsync(std::string_view type, std::string_view name) {
    // The views may be gone when the queue gets here, hence the copies. The shared_ptr keeps the
    // bundle alive but not open: if it is closed meanwhile, the load finishes with null and no
    // error.
    return ReadAsync([bundle = shared_from_this(), type = std::string(type), name = std::string(name)] {
        return bundle->Find(type, name);
    });
}

std::shared_ptr<Asset> AssetBundle::Find(std::string_view type, std::string_view name) {
    if (!IsOpen()) return nullptr;
    for (auto [found, end] = byName.equal_range(name); found != end; ++found) {
        Entry& entry = entries[found->second];
        if (type == entry.kind->type || type == Asset::AssetType) return Read(entry);
    }
    return nullptr;
}

std::shared_ptr<Asset> AssetBundle::Read(Entry& entry) {
    // One that has ended is read anew, even if somebody still holds it.
    if (std::shared_ptr<Asset> asset = entry.asset.lock(); asset && !asset->HasEnded()) return asset;

    struct Reading {
        explicit Reading(AssetBundle* bundle) { assetBundleState->reading.push_back(bundle); }
        ~Reading() { assetBundleState->reading.pop_back(); }
    } reading(this);
    std::shared_ptr<Asset> asset = ReadAsset(*entry.kind, entry.name, file + "/" + entry.path, Unpack(entry));
    entry.asset = asset;
    return asset;
}

std::string AssetBundle::Unpack(const Entry& entry) const {
    auto fail = [&](const std::string& reason) {
        throw std::runtime_error(file + "/" + entry.path + ": " + reason);
    };
    zip_stat_t stat;
    if (zip_stat_index(zip->handle, entry.index, 0, &stat) != 0) fail("damaged");
    if (stat.comp_size > uint64_t(Files::Size(file))) fail("larger than its bundle");
    // The division rounds down: 40 MiB by 200 is 209715, so an asset of that size is refused when
    // its compressed data is smaller. Up to 16 MiB the ratio does not matter. The checks come
    // before the buffer is made, so that a false size in the zip cannot take memory beyond the
    // limit.
    bool isSuspicious = entry.size > LargeAssetSize && entry.size / MaxCompressionRatio > stat.comp_size;
    if (entry.size > MaxAssetSize || isSuspicious)
        fail("would unpack to " + std::to_string(entry.size) + " bytes");

    std::unique_ptr<zip_file_t, int (*)(zip_file_t*)> source(zip_fopen_index(zip->handle, entry.index, 0),
                                                             zip_fclose);
    if (!source) fail(zip_strerror(zip->handle));
    std::string bytes(entry.size, '\0');
    zip_int64_t count = zip_fread(source.get(), bytes.data(), bytes.size());
    char beyond;  // reading to the very end also compares the checksum
    if (count != zip_int64_t(bytes.size()) || zip_fread(source.get(), &beyond, 1) != 0) fail("damaged");
    return bytes;
}

// Only the last part of the path counts: "pictures/castle" looks for "castle". Null when no bundle
// is being read from, or when no open one has the asset.
std::shared_ptr<Asset> AssetBundle::FindForReader(std::string_view type, std::string_view path) {
    if (assetBundleState->reading.empty()) return nullptr;
    std::string_view name = path.substr(path.rfind('/') + 1);
    AssetBundle* own = assetBundleState->reading.back();
    if (std::shared_ptr<Asset> asset = own->Find(type, name)) return asset;
    for (size_t i = 0; i < assetBundleState->open.size(); ++i)
        if (std::shared_ptr<Asset> asset = assetBundleState->open[i]->Find(type, name)) return asset;
    return nullptr;
}

// ---- Writing

// Bundles are reproducible: the same assets give the same file on every computer. So it has no dates and
// permissions, and is not compressed, since each version of the library does that a little differently.
static void MakeReproducible(zip_t* zip, zip_uint64_t index) {
    constexpr zip_uint16_t firstDay = 1 << 5 | 1;  // of 1980, where the format's time begins
    zip_file_set_dostime(zip, index, 0, firstDay, 0);
    zip_file_set_external_attributes(zip, index, 0, ZIP_OPSYS_DOS, 0);
    zip_set_file_compression(zip, index, ZIP_CM_STORE, 0);
}

void AssetBundle::Pack(const std::string& folder, const std::string& file) {
    int code = 0;
    Zip zip;
    zip.handle = zip_open(file.c_str(), ZIP_CREATE | ZIP_TRUNCATE, &code);
    if (!zip.handle) throw std::runtime_error(file + ": cannot be written");
    for (const std::string& name : Files::ListWithSubfolders(folder)) {
        zip_source_t* source = zip_source_file(zip.handle, (folder + "/" + name).c_str(), 0, -1);
        zip_int64_t index = source ? zip_file_add(zip.handle, name.c_str(), source, 0) : -1;
        if (index < 0) throw std::runtime_error(file + ": cannot take " + name);
        MakeReproducible(zip.handle, zip_uint64_t(index));
    }
    // libzip reads the added files only now, so they must still be there. Success frees the
    // handle, which is then cleared lest Zip discard it a second time; after a failure it is still
    // Zip's to discard.
    if (zip_close(zip.handle) != 0) throw std::runtime_error(file + ": " + zip_strerror(zip.handle));
    zip.handle = nullptr;
}
