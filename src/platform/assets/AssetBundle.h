#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "platform/assets/Resources.h"

class AssetBundle;

// A bundle being opened. Its error says why there is none.
class BundleOpening : public AsyncOperation {
public:
    std::shared_ptr<AssetBundle> bundle;  // null until done, and when the file is missing or damaged

private:
    friend class AssetBundle;
    void Finish(const std::string& file);
};

// A zip file of assets that was downloaded or shipped. Inside, files lie in the same folders by kind as in
// content/: "pictures/castle.svg" is the sprite "castle". Names are plain, whatever folder below that they
// lie in.
//
// Assets that a template or data asset of a bundle refers to are looked for in the same bundle first, then in
// the other open ones, then in content/. So open what a bundle depends on before reading from it.
class AssetBundle : public std::enable_shared_from_this<AssetBundle> {
public:
    // Counts its references: opening one that is open gives the same bundle again, which then needs one more
    // Close.
    static std::shared_ptr<AssetBundle> Open(const std::string& file);
    static std::shared_ptr<BundleOpening> OpenAsync(const std::string& file);

    // Destroy: also those who still hold an asset from this bundle lose it.
    enum class Taken { Keep, Destroy };
    void Close(Taken taken = Taken::Keep);
    bool IsOpen() const { return opens > 0; }

    std::vector<std::string> Names() const;  // in the order of the file
    int Count() const { return int(entries.size()); }
    bool Contains(std::string_view name) const;

    // Null when there is no asset of this name and type. The type "Asset" takes any.
    std::shared_ptr<Asset> Load(std::string_view type, std::string_view name);
    std::shared_ptr<AssetLoad> LoadAsync(std::string_view type, std::string_view name);
    template <class T>
    std::shared_ptr<T> Load(std::string_view name) {
        return std::dynamic_pointer_cast<T>(Load(T::AssetType, name));
    }
    template <class T>
    std::shared_ptr<AssetLoad> LoadAsync(std::string_view name) {
        return LoadAsync(T::AssetType, name);
    }

    // Makes a bundle of a folder that is laid out like content/; the same files always give the same bundle.
    // Throws when it cannot.
    static void Pack(const std::string& folder, const std::string& file);

    // While an asset of a bundle is read: what it refers to, from this bundle or another open one.
    static std::shared_ptr<Asset> FindForReader(std::string_view type, std::string_view path);

    ~AssetBundle();

private:
    friend class BundleOpening;
    struct Entry {
        std::string name;
        const AssetKind* kind;
        std::string path;    // in the zip
        uint64_t index = 0;  // likewise
        uint64_t size = 0;
        std::weak_ptr<Asset> asset;
    };
    struct Zip;

    explicit AssetBundle(std::string file);  // throws when it is damaged
    static std::shared_ptr<AssetBundle> OpenOrThrow(const std::string& file);
    void AddEntry(uint64_t index);
    std::shared_ptr<Asset> Find(std::string_view type, std::string_view name);
    std::shared_ptr<Asset> Read(Entry& entry);
    std::string Unpack(const Entry& entry) const;

    std::string file;
    int opens = 0;
    std::unique_ptr<Zip> zip;
    std::vector<Entry> entries;
    std::multimap<std::string, size_t, std::less<>> byName;
};
