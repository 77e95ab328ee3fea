/*
 * Turns bytes into assets, at once through ReadAsset or later through a queue that FinishReads
 * works off in order. Both count into the same number of bytes, which limits how much one call of
 * FinishReads takes on. Assets read are remembered by weak references, so LoadedAssets can list
 * them without keeping them alive.
 */
#include "platform/assets/AssetReader.h"

#include <algorithm>
#include <deque>

#include "platform/base/PerGame.h"

namespace {

struct AssetReaderState {
    std::deque<std::function<void()>> waiting;
    std::vector<std::string> reading;                                  // files, outermost first
    std::vector<std::pair<std::string, std::weak_ptr<Asset>>> loaded;  // with the type
    size_t sizeAfterCleaning = 64;
    size_t bytes = 0;
};
PerGame<AssetReaderState> assetReaderState;

// Sweeps out freed assets only when the list has doubled, so that adding stays cheap. The first
// sweep comes at 128 entries; if 100 survive, the next comes at 200.
void Remember(const std::string& type, const std::shared_ptr<Asset>& asset) {
    assetReaderState->loaded.emplace_back(type, asset);
    if (assetReaderState->loaded.size() < 2 * assetReaderState->sizeAfterCleaning) return;
    std::erase_if(assetReaderState->loaded, [](const auto& entry) { return entry.second.expired(); });
    assetReaderState->sizeAfterCleaning = std::max<size_t>(64, assetReaderState->loaded.size());
}

}  // namespace

std::shared_ptr<Asset> ReadAsset(const AssetKind& kind, const std::string& name, const std::string& file,
                                 std::string bytes) {
    // A template may name itself, or two each other, as what they start from.
    if (std::find(assetReaderState->reading.begin(), assetReaderState->reading.end(), file) !=
        assetReaderState->reading.end())
        throw std::runtime_error(file + ": contains itself");

    struct Reading {
        explicit Reading(const std::string& file) { assetReaderState->reading.push_back(file); }
        ~Reading() { assetReaderState->reading.pop_back(); }
    } reading(file);
    assetReaderState->bytes += bytes.size();
    std::shared_ptr<Asset> asset;
    try {
        asset = kind.read(name, file, std::move(bytes));
    } catch (const std::exception& error) {
        // When one asset's reader loads another and lets its error through, each file on the way
        // puts its name in front, outermost first.
        throw std::runtime_error(file + ": " + error.what());
    }
    if (!asset) throw std::runtime_error(file + ": damaged");
    asset->name = name;
    Remember(kind.type, asset);
    return asset;
}

void RunLater(std::function<void()> read) {
    assetReaderState->waiting.push_back(std::move(read));
}

std::shared_ptr<AssetLoad> ReadAsync(std::function<std::shared_ptr<Asset>()> read) {
    auto load = std::make_shared<AssetLoad>();
    assetReaderState->waiting.push_back([load, read = std::move(read)] { load->Finish(read); });
    return load;
}

void AssetLoad::Finish(const std::function<std::shared_ptr<Asset>()>& read) {
    try {
        asset = read();
    } catch (const std::exception& problem) {
        error = problem.what();
        Log::Error(error);
    }
    done = true;
}

// The budget is checked before a read, not during it: with 100 bytes and three assets of 60, two
// are read and the third waits. Reads that are queued meanwhile wait for the next call, as the
// count is taken at the start.
void FinishReads(size_t bytes) {
    assetReaderState->bytes = 0;
    for (size_t count = assetReaderState->waiting.size(); count > 0 && assetReaderState->bytes < bytes;
         --count) {
        std::function<void()> read = std::move(assetReaderState->waiting.front());
        // Taken off before it runs, since a read may itself add to the queue.
        assetReaderState->waiting.pop_front();
        read();
    }
}

std::vector<std::shared_ptr<Asset>> LoadedAssets(std::string_view type) {
    std::vector<std::shared_ptr<Asset>> found;
    for (const auto& [loadedType, weak] : assetReaderState->loaded) {
        if (loadedType != type && type != Asset::AssetType) continue;
        if (std::shared_ptr<Asset> asset = weak.lock(); asset && !asset->HasEnded())
            found.push_back(std::move(asset));
    }
    return found;
}
