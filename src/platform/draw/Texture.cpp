/*
 * Makes textures from decoded picture files or given pixels, keeps their size in step with the
 * pixels, and sets up render textures, which have a size but no pixels in memory.
 */
#include "platform/draw/Texture.h"

#include <algorithm>

#include "platform/draw/GpuTexture.h"

namespace {

std::shared_ptr<Asset> ReadTexture(const std::string&, const std::string&, std::string bytes) {
    return std::make_shared<Texture>(Pixels::Decode(bytes));
}

const bool isRegisteredTexture = AssetKind::Register({"Texture", "pictures", {".png", ".jpg"}, ReadTexture});

}  // namespace

Texture::Texture(Pixels pixels) {
    SetPixels(std::move(pixels));
}
// Defined here because the unique_ptr needs the complete GpuTexture to delete it.
Texture::~Texture() = default;

void Texture::SetPixels(Pixels newPixels) {
    pixels = std::move(newPixels);
    width = pixels.width;
    height = pixels.height;
    ++version;
}

// The object itself lives on as an empty texture of size 0.
void Texture::Destroy() {
    SetPixels({});
    gpu = nullptr;
    Asset::Destroy();
}

RenderTexture::RenderTexture(float newWidth, float newHeight, bool withDepth) {
    // Clamped before the cast: 0.5 becomes 1, 300.7 becomes 300, 20000 becomes 16384.
    width = int(std::clamp(newWidth, 1.0f, Pixels::MaxSide));
    height = int(std::clamp(newHeight, 1.0f, Pixels::MaxSide));
    isTarget = true;
    hasDepth = withDepth;
}
