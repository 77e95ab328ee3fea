#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "platform/reflect/Class.h"

// Something authored that many may use at the same time: a picture, a sound, a text, a template. Held by
// std::shared_ptr, and freed when nobody holds it any more.
class Asset : public Reflected {
public:
    static constexpr const char* AssetType = "Asset";  // any kind
    CLASS(Asset, Reflected)
    std::string name;  // exactly the file's name, without folder and extension

    // Frees its data although others still hold it; it is as good as empty from then on.
    virtual void Destroy() { EndReferences(); }
};

// How a kind of asset is read. Each registers itself in its source file:
//
//     const bool isRegisteredSprite = AssetKind::Register({"Sprite", "pictures", {".svg", ".png"},
//     ReadSprite});
//
// `folder` is where built-in assets of this kind lie in content/.
struct AssetKind {
    // Gives null, or throws with a message, when the bytes are damaged.
    using Reader = std::shared_ptr<Asset> (*)(const std::string& name, const std::string& fileName,
                                              std::string bytes);

    std::string type;
    std::string folder;
    std::vector<std::string> extensions;
    Reader read;
    // Made when scenes or templates name a missing one, so that authors see the gap; not for every kind.
    std::shared_ptr<Asset> (*placeholder)(const std::string& path) = nullptr;

    static bool Register(AssetKind kind);
    static const AssetKind* Find(std::string_view type);
    static const std::vector<AssetKind>& All();
};

// A text file as it is.
class TextAsset : public Asset {
public:
    static constexpr const char* AssetType = "TextAsset";
    std::string text;
    void Destroy() override;
};

// Settings of a class of the game's own, shared by all who use them: content/data/NAME.json with one member,
// the class's name, that holds the fields.
//
//     class HOSettings : public DataAsset { public: CLASS(HOSettings, DataAsset) FIELDS(duration) ... };
class DataAsset : public Asset {
public:
    static constexpr const char* AssetType = "DataAsset";
    CLASS(DataAsset, Asset)
};
