#pragma once

#include "platform/base/Vector.h"
#include "platform/draw/Texture.h"
#include "platform/routine/AsyncOperation.h"

class SpriteCache;

// A picture or a part of one. Read from content/pictures: SVG stays sharp, as it is rasterised at the size it
// is shown in. The root element of an SVG may make it a 9-slice: data-border="left bottom right top" in
// pixels keeps the edges of a frame or button as they are while the middle stretches.
class Sprite : public Asset {
public:
    static constexpr const char* AssetType = "Sprite";
    static std::shared_ptr<Sprite> FromTexture(std::shared_ptr<Texture> texture, std::string name = "");
    static std::shared_ptr<Sprite> Missing(std::string name);  // a box with this name on it
    void Destroy() override;

    int Width() const { return width; }  // in pixels, as authored
    int Height() const { return height; }
    struct Border {
        float left = 0, bottom = 0, right = 0, top = 0;
        explicit operator bool() const { return left + bottom + right + top > 0; }
    } border;

    std::shared_ptr<Sprite> Copy() const;  // to rename one
    bool IsMissing() const { return isMissing; }

    // A large SVG is blurred in the first frames that show it. This rasterises it beforehand, on another
    // thread, and uploads it to the GPU over some frames:
    //
    //     co_await picture->Prepare(1.2f);  // screen pixels for each of its own
    AsyncOperationPtr Prepare(float scale) const;

    // Rasterises it at a multiple of its size; throws when the SVG is damaged.
    Pixels Draw(float scale) const;

private:
    friend class SpriteReader;
    friend class SpriteCache;
    int width = 0, height = 0;
    bool isMissing = false;
    std::shared_ptr<Texture> texture;  // null for SVG
    std::shared_ptr<const struct Svg> svg;

    mutable std::shared_ptr<SpriteCache> cache;  // copies share it
};

// Many sprites by exact name: an asset whose text lists the pictures in it, content/atlases/NAME.json = ["a",
// "b"].
class SpriteAtlas : public Asset {
public:
    static constexpr const char* AssetType = "SpriteAtlas";
    std::shared_ptr<Sprite> GetSprite(std::string_view name) const;  // null when missing

    std::vector<std::shared_ptr<Sprite>> sprites;
};
