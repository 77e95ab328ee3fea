#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "platform/assets/Asset.h"
#include "platform/base/Color.h"

// Pixels in memory, 4 bytes each (red, green, blue, alpha), first row on top.
struct Pixels {
    int width = 0, height = 0;
    std::vector<uint8_t> rgba;

    Color At(int x, int y) const;
    std::string EncodePng() const;
    std::string EncodeJpeg(int quality = 90) const;
    static Pixels Decode(const std::string& bytes);               // PNG or JPEG; throws when damaged
    void DrawSvg(const std::string& svg, int fromRow, int rows);  // over the full width

    static constexpr float MaxSide = 16384;  // as much as GPUs take
    static bool IsPossibleSize(float width, float height);
};

// A picture that can be drawn. It is uploaded to the GPU when it is first drawn.
class Texture : public Asset {
public:
    static constexpr const char* AssetType = "Texture";
    Texture() = default;
    explicit Texture(Pixels pixels);
    Texture(const Texture&) = delete;
    Texture& operator=(const Texture&) = delete;
    ~Texture() override;
    void Destroy() override;

    int Width() const { return width; }
    int Height() const { return height; }
    // Empty for render textures; read those with Renderer::Read.
    const Pixels& GetPixels() const { return pixels; }
    void SetPixels(Pixels pixels);
    bool IsRenderTexture() const { return isTarget; }

protected:
    friend class GpuTexture;
    friend class SpriteCache;
    int width = 0, height = 0;
    Pixels pixels;
    bool isTarget = false;
    bool hasDepth = false;

private:
    uint32_t version = 0;  // of the pixels
    mutable std::unique_ptr<class GpuTexture> gpu;
};

// A texture that can be drawn into, at first fully transparent.
class RenderTexture : public Texture {
public:
    // Fractions are cut. Only with depth do meshes hide what lies behind them.
    RenderTexture(float width, float height, bool withDepth = false);
};
