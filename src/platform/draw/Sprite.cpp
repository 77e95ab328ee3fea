#include "platform/draw/Sprite.h"

#include <cmath>
#include <cstdlib>
#include <stdexcept>

#include "platform/assets/Resources.h"
#include "platform/reflect/Json.h"

// ---- Reading

// Only the root element of an SVG is looked at; the picture itself is drawn when it is shown.
class SpriteReader {
public:
    static std::shared_ptr<Asset> Read(const std::string&, const std::string&, std::string bytes) {
        if (bytes.compare(0, 4, "\x89PNG") == 0 || bytes.compare(0, 2, "\xFF\xD8") == 0)
            return Sprite::FromTexture(std::make_shared<Texture>(Pixels::Decode(bytes)));

        std::string root = Root(bytes);
        auto sprite = std::make_shared<Sprite>();
        Vector2 size{Number(Attribute(root, "width")), Number(Attribute(root, "height"))};
        std::vector<float> view = Numbers(Attribute(root, "viewBox"));
        if (view.size() == 4 && !(size.x > 0)) size.x = view[2];
        if (view.size() == 4 && !(size.y > 0)) size.y = view[3];
        if (!(size.x >= 1 && size.y >= 1 && size.x <= 16384 && size.y <= 16384))
            throw std::runtime_error("its <svg> needs a width and height");
        sprite->width = int(std::lround(size.x));
        sprite->height = int(std::lround(size.y));

        std::vector<float> border = Numbers(Attribute(root, "data-border"));
        if (border.size() == 4) sprite->border = {border[0], border[1], border[2], border[3]};
        else if (!border.empty()) throw std::runtime_error("data-border needs four numbers");
        sprite->svg = std::make_shared<std::string>(std::move(bytes));
        return sprite;
    }

private:
    static std::string Root(const std::string& svg) {
        size_t start = svg.find("<svg");
        size_t end = svg.find('>', start);
        if (start == svg.npos || end == svg.npos) throw std::runtime_error("no picture: <svg> is missing");
        return svg.substr(start, end - start);
    }

    static std::string Attribute(const std::string& element, const std::string& name) {
        for (size_t at = element.find(name); at != element.npos; at = element.find(name, at + 1)) {
            size_t quote = at + name.size() + 1;
            if (!std::isspace(static_cast<unsigned char>(element[at - 1])) || quote >= element.size()) continue;
            if (element[quote - 1] != '=' || (element[quote] != '"' && element[quote] != '\'')) continue;
            size_t end = element.find(element[quote], quote + 1);
            return end == element.npos ? "" : element.substr(quote + 1, end - quote - 1);
        }
        return "";
    }

    static std::vector<float> Numbers(const std::string& text) {
        std::vector<float> numbers;
        const char* at = text.c_str();
        while (*at) {
            char* end;
            float number = std::strtof(at, &end);
            if (end == at) {
                ++at;
                continue;
            }
            numbers.push_back(std::isfinite(number) ? number : 0);
            at = end;
        }
        return numbers;
    }

    static float Number(const std::string& text) {
        if (text.find('%') != text.npos) return 0;
        std::vector<float> numbers = Numbers(text);
        return numbers.empty() ? 0 : numbers[0];
    }
};

static std::shared_ptr<Asset> ReadAtlas(const std::string&, const std::string&, std::string bytes) {
    Json json = Json::ParseContent(bytes);
    if (!json.AsList()) throw std::runtime_error("expected a list of pictures");
    auto atlas = std::make_shared<SpriteAtlas>();
    for (const Json& path : *json.AsList()) {
        std::shared_ptr<Sprite> sprite = path.AsText() ? Resources::Load<Sprite>(*path.AsText()) : nullptr;
        if (!sprite) throw std::runtime_error("line " + std::to_string(path.line) + ": no such picture");
        atlas->sprites.push_back(std::move(sprite));
    }
    return atlas;
}

static const bool registered =
    AssetKind::Register({"Sprite", "pictures", {".svg", ".png", ".jpg"}, SpriteReader::Read,
                         [](const std::string& path) -> std::shared_ptr<Asset> { return Sprite::Missing(path); }}) &&
    AssetKind::Register({"SpriteAtlas", "atlases", {".json"}, ReadAtlas});

// ---- Use

std::shared_ptr<Sprite> Sprite::FromTexture(std::shared_ptr<Texture> texture, std::string name) {
    auto sprite = std::make_shared<Sprite>();
    sprite->name = std::move(name);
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

std::shared_ptr<Sprite> Sprite::Copy() const {
    auto copy = std::make_shared<Sprite>();
    copy->name = name;
    copy->width = width;
    copy->height = height;
    copy->border = border;
    copy->isMissing = isMissing;
    copy->texture = texture;
    copy->svg = svg;
    copy->places = places;
    return copy;
}

void Sprite::Destroy() {
    texture = nullptr;
    svg = nullptr;
    places = nullptr;
    Asset::Destroy();
}

std::shared_ptr<Sprite> SpriteAtlas::GetSprite(std::string_view name) const {
    for (const auto& sprite : sprites)
        if (sprite->name == name) return sprite;
    return nullptr;
}
