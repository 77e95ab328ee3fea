/*
 * Makes sprites from files, textures or just a name, and atlases from lists of pictures. The
 * readers are registered with AssetKind during static initialisation. A sprite gets its pixels
 * from a texture or from an SVG; a missing one has neither, only a name and a size.
 */
#include "platform/draw/Sprite.h"

#include <stdexcept>

#include "platform/assets/Resources.h"
#include "platform/draw/Svg.h"
#include "platform/reflect/Json.h"

// ---- Reading

class SpriteReader {
public:
    static std::shared_ptr<Asset> Read(const std::string&, const std::string&, std::string bytes) {
        // The first bytes decide, not the file extension: whatever starts like neither PNG nor
        // JPEG is read as SVG.
        if (bytes.compare(0, 4, "\x89PNG") == 0 || bytes.compare(0, 2, "\xFF\xD8") == 0)
            return Sprite::FromTexture(std::make_shared<Texture>(Pixels::Decode(bytes)));

        auto svg = std::make_shared<Svg>(Svg::Read(bytes));
        auto sprite = std::make_shared<Sprite>();
        sprite->width = svg->width;
        sprite->height = svg->height;
        // The order is left, bottom, right, top. A list that is not empty must have four entries.
        if (const std::vector<float>& border = svg->borderWidths; !border.empty())
            sprite->border = {border[0], border[1], border[2], border[3]};
        sprite->svg = std::move(svg);
        return sprite;
    }
};

static std::shared_ptr<Asset> ReadAtlas(const std::string&, const std::string&, std::string bytes) {
    Json json = Json::ParseContent(bytes);
    if (!json.AsList()) throw std::runtime_error("expected a list of pictures");
    auto atlas = std::make_shared<SpriteAtlas>();
    for (const Json& path : *json.AsList()) {
        // An entry that is not text counts as a picture that was not found.
        std::shared_ptr<Sprite> sprite = path.AsText() ? Resources::Load<Sprite>(*path.AsText()) : nullptr;
        if (!sprite) path.Fail("no such picture");
        atlas->sprites.push_back(std::move(sprite));
    }
    return atlas;
}

// The && registers the atlases only after the sprites' registration has returned true. The last
// function of the sprites' entry supplies the box with the path on it.
static const bool isRegisteredSprite =
    AssetKind::Register(
        {"Sprite",
         "pictures",
         {".svg", ".png", ".jpg"},
         SpriteReader::Read,
         [](const std::string& path) -> std::shared_ptr<Asset> { return Sprite::Missing(path); }}) &&
    AssetKind::Register({"SpriteAtlas", "atlases", {".json"}, ReadAtlas});

// ---- Use

std::shared_ptr<Sprite> Sprite::FromTexture(std::shared_ptr<Texture> texture, std::string name) {
    auto sprite = std::make_shared<Sprite>();
    sprite->name = std::move(name);
    // Without a texture the sprite keeps the size 0 x 0. The size is read here because the pointer
    // is moved away below.
    if (texture) {
        sprite->width = texture->Width();
        sprite->height = texture->Height();
    }
    sprite->texture = std::move(texture);
    return sprite;
}

std::shared_ptr<Sprite> Sprite::Missing(std::string name) {
    auto sprite = std::make_shared<Sprite>();
    sprite->name = std::move(name);
    sprite->width = sprite->height = 128;
    sprite->isMissing = true;
    return sprite;
}

// Texture, SVG and cache are shared, not duplicated, so a copy costs no pixels. If no cache exists
// yet, the copy gets null and SpriteCache makes one for it later.
std::shared_ptr<Sprite> Sprite::Copy() const {
    auto copy = std::make_shared<Sprite>();
    copy->name = name;
    copy->width = width;
    copy->height = height;
    copy->border = border;
    copy->isMissing = isMissing;
    copy->texture = texture;
    copy->svg = svg;
    copy->cache = cache;
    return copy;
}

// Lets go of this sprite's own references only; copies keep theirs and can still be drawn.
void Sprite::Destroy() {
    texture = nullptr;
    svg = nullptr;
    cache = nullptr;
    Asset::Destroy();
}

// Searches from the front, so the first of several sprites with the same name wins.
std::shared_ptr<Sprite> SpriteAtlas::GetSprite(std::string_view name) const {
    for (const auto& sprite : sprites)
        if (sprite->name == name) return sprite;
    return nullptr;
}
