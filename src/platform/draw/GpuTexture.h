#pragma once

#include <cstdint>

#include "platform/draw/DrawList.h"
#include "platform/draw/Texture.h"

// The GPU's side of a texture: premultiplied colours, first row on top.
class GpuTexture {
public:
    GpuTexture(int width, int height);  // with unknown content
    ~GpuTexture();

    void Clear();  // to transparent
    void Write(int x, int y, const Pixels& pixels) { WriteRows(x, y, pixels, 0, pixels.height); }
    // Some of its rows; `y` is still that of the first one of all.
    void WriteRows(int x, int y, const Pixels& pixels, int from, int end);
    void BindAsTarget();  // what is drawn from now on goes into it

    uint32_t Id() const { return id; }
    // Write alone makes no other content: the atlas fills slots that nothing shows yet.
    TextureState State() const { return {id, content}; }
    // After something was drawn into it: the number of that picture.
    void SetContent(uint64_t drawn) { content = drawn; }

    // A new one in place of the former, with open content.
    static GpuTexture& Make(const Texture& texture);

    // Made or brought up to date when needed; `texture` may be a render texture.
    static GpuTexture& Of(const Texture& texture);
    static int MaxSide();  // in pixels: some GPUs take no more than 2048

    // Textures stay on the GPU until then: the last frame may be drawn once more.
    static void FreeEnded();

    // Called when there is another graphics context: all textures of the former one are gone.
    static void ContextChanged();

private:
    uint32_t id = 0, framebuffer = 0, depth = 0;
    bool hasDepth = false;
    uint32_t context;
    uint32_t version = 0;  // the Texture's that is in here
    uint64_t content;
    int width, height;
};
