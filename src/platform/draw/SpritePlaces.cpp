#include "platform/draw/SpritePlaces.h"

#include <algorithm>
#include <cmath>

#include "platform/base/Log.h"

namespace {

// The scale in which the pixels are kept: as few different ones as look good. A growing picture passes
// through some of them once.
float ScaleStep(float scale, bool isVector, int longestSide) {
    // Large drawings take long at their start, so they come no larger than the screen needs.
    bool isLargeDrawing = isVector && longestSide > 1024;
    if (scale > 0.5f && scale < 1.02f && !isLargeDrawing) return 1;
    if (scale <= 0.5f) {
        float step = std::exp2(std::floor(std::log2(std::max(scale, 0.001f)) + 1));
        return std::max(step, 1.0f / std::max(longestSide, 1));
    }
    if (!isVector) return 1;
    float step = std::exp2(std::ceil(std::log2(scale) * 2 - 0.06f) / 2);
    return std::min(step, std::max(1.0f, 4096.0f / float(longestSide)));
}

Pixels DrawOrComplain(const Sprite& sprite, float scale) {
    Pixels pixels;
    if (!Guarded("picture " + sprite.name, [&] { pixels = sprite.Draw(scale); }))
        return {1, 1, {255, 0, 255, 255}};
    if (pixels.rgba.empty()) return {1, 1, {0, 0, 0, 0}};  // its texture has been destroyed
    return pixels;
}

}  // namespace

const Texture* SpritePlaces::Find(Atlas& atlas, const Sprite& sprite, float scale, bool alone, Rect& part) {
    part = {0, 0, 1, 1};
    if (sprite.texture && sprite.texture->IsRenderTexture()) return sprite.texture.get();

    float step = ScaleStep(scale, sprite.svg != nullptr, std::max(sprite.width, sprite.height));
    uint32_t version = sprite.texture ? sprite.texture->version : 0;
    if (!sprite.places) sprite.places = std::make_shared<SpritePlaces>();
    std::vector<Kept>& all = sprite.places->kept;
    auto found = std::find_if(all.begin(), all.end(),
                              [&](const Kept& k) { return k.scale == step && k.alone == alone; });
    if (found == all.end()) found = all.insert(found, {step, alone, version, {}});
    if (found->version != version || !atlas.IsCurrent(found->place)) {
        found->place = atlas.Add(DrawOrComplain(sprite, step), Atlas::Edge::Repeated, alone);
        found->version = version;
    }
    part = found->place.part;
    return atlas.PageOf(found->place);
}
