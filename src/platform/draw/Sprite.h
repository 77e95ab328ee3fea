#pragma once

#include "platform/base/Vector.h"
#include "platform/draw/Texture.h"

// A picture or a part of one. Read from content/pictures: SVG stays sharp, as it is drawn at the size it is shown
// in. The root element of an SVG may say how it stretches: data-border="left bottom right top" in pixels keeps the
// edges of a frame or button as they are.
class Sprite : public Asset {
public:
    static constexpr const char* AssetType = "Sprite";
    static std::shared_ptr<Sprite> FromTexture(std::shared_ptr<Texture> texture, std::string name = "");

    int Width() const { return width; }    // in pixels, as authored
    int Height() const { return height; }
    struct Border {
        float left = 0, bottom = 0, right = 0, top = 0;
        explicit operator bool() const { return left + bottom + right + top > 0; }
    } border;

    std::shared_ptr<Sprite> Copy() const;  // to rename one

private:
    friend class Renderer;
    friend class SpriteReader;
    int width = 0, height = 0;
    std::shared_ptr<Texture> texture;  // none for SVG until drawn
    Rect part;                         // of the texture, 0..1, upper left origin
    std::shared_ptr<const std::string> svg;
};

// Many sprites by exact name: an asset whose text lists the pictures in it, content/atlases/NAME.json = ["a", "b"].
class SpriteAtlas : public Asset {
public:
    static constexpr const char* AssetType = "SpriteAtlas";
    std::shared_ptr<Sprite> GetSprite(std::string_view name) const;  // none when missing
    int Count() const { return int(sprites.size()); }

    std::vector<std::shared_ptr<Sprite>> sprites;
};
