/*
 * Makes the pixels of a sprite for a given scale. A vector drawing is drawn anew at its final
 * size; a texture is only ever made smaller, by a whole factor, and is otherwise copied as it is.
 */
#include <algorithm>
#include <cmath>

#include "platform/draw/Sprite.h"
#include "platform/draw/Svg.h"

namespace {

// The mean of each block of `factor` x `factor` pixels; see-through ones do not lend their colour.
Pixels Shrink(const Pixels& from, int factor) {
    // Rounded up: 5 pixels at factor 2 give 3, the last block being cut at the border and averaged
    // over fewer pixels.
    Pixels to{(from.width + factor - 1) / factor, (from.height + factor - 1) / factor, {}};
    to.rgba.reserve(size_t(to.width) * to.height * 4);
    for (int y = 0; y < to.height; ++y) {
        for (int x = 0; x < to.width; ++x) {
            int right = std::min((x + 1) * factor, from.width),
                bottom = std::min((y + 1) * factor, from.height);
            // Colours are weighted by alpha: opaque red beside transparent green gives red 65025 /
            // 255 = 255, green 0 and alpha 127.
            unsigned sums[3] = {}, alphas = 0, count = 0;
            for (int v = y * factor; v < bottom; ++v) {
                for (int u = x * factor; u < right; ++u, ++count) {
                    const uint8_t* p = &from.rgba[(size_t(v) * from.width + u) * 4];
                    for (int i = 0; i < 3; ++i) sums[i] += p[i] * p[3];
                    alphas += p[3];
                }
            }
            for (unsigned sum : sums) to.rgba.push_back(uint8_t(alphas ? sum / alphas : 0));
            to.rgba.push_back(uint8_t(alphas / count));
        }
    }
    return to;
}

}  // namespace

Pixels Sprite::Draw(float scale) const {
    if (svg) {
        int wantedWidth = std::max(1, int(std::lround(width * scale)));
        int wantedHeight = std::max(1, int(std::lround(height * scale)));
        return svg->Draw(wantedWidth, wantedHeight);
    }
    if (!texture || texture->GetPixels().rgba.empty()) return {};
    // Scale 0.25 gives 4, while 0.7 gives 1 and so the full size.
    int factor = std::max(1, int(std::lround(1 / scale)));
    return factor == 1 ? texture->GetPixels() : Shrink(texture->GetPixels(), factor);
}
