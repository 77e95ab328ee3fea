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
class BundleOpening : public Operation {
public:
    std::shared_ptr<AssetBundle> bundle;  // none until done, and when the file is missing or damaged

protected:
    friend class AssetBundle;
};

// A zip file of assets that was downloaded or shipped. Inside, files lie in the same folders by kind as in content/:
// "pictures/castle.svg" is the sprite "castle". Names are plain, whatever folder below that they lie in.
//
// Assets that a template or data asset of a bundle refers to are looked for in the same bundle first, then in the
// other open ones, then in content/. So open what a bundle depends on before reading from it.
class AssetBundle {
public:
    // Opening one that is open gives the same bundle again; it then needs one more Close.
    static std::shared_ptr<AssetBundle> Open(const std::string& file);
    static std::shared_ptr<BundleOpening> OpenLater(const std::string& file);

    // Destroy: also those who still hold an asset from this bundle lose it.
    enum class Taken { Keep, Destroy };
    void Close(Taken taken = Taken::Keep);
    bool IsOpen() const { return opens > 0; }

    const std::string& File() const { return file; }
    std::vector<std::string> Names() const;  // in the order of the file
    int Count() const { return int(entries.size()); }
    bool Contains(std::string_view name) const;

    // None when there is no asset of this name and type. The type "Asset" takes any.
    std::shared_ptr<Asset> Load(std::string_view type, std::string_view name);
    std::shared_ptr<AssetLoad> LoadLater(std::string_view type, std::string_view name);
    template <class T>
    std::shared_ptr<T> Load(std::string_view name) {
        return std::dynamic_pointer_cast<T>(Load(T::AssetType, name));
    }

    // Makes a bundle of a folder that is laid out like content/. Throws when it cannot.
    static void Pack(const std::string& folder, const std::string& file);

    ~AssetBundle();

private:
    friend class Resources;
    struct Entry {
        std::string name;
        const AssetKind* kind;
        std::string path;  // in the zip
        uint64_t index;    // likewise
        uint64_t size;
        std::weak_ptr<Asset> asset;
    };
    struct Zip;

    AssetBundle() = default;
    void ReadDirectory();
    Entry* Find(std::string_view type, std::string_view name);
    std::shared_ptr<Asset> Read(Entry& entry);

    std::string file;
    int opens = 0;
    std::unique_ptr<Zip> zip;
    std::vector<Entry> entries;
    std::multimap<std::string, size_t, std::less<>> byName;
};
