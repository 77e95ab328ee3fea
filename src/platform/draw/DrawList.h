#pragma once

#include <cstdint>
#include <vector>

#include "platform/base/Color.h"
#include "platform/base/Vector.h"

class ShaderProgram;

// A vertex as the GPU reads it.
struct GpuVertex {
    Vector2 position;
    Vector2 uv;
    uint8_t color[4] = {};  // premultiplied

    void SetColor(Color straight);
};

struct GpuSolidVertex {
    GpuVertex vertex;
    float depth;  // -1 is nearest, 1 furthest
};

// A texture at one moment.
struct TextureState {
    uint32_t id = 0;       // on the GPU; 0 is none
    uint64_t content = 0;  // another number whenever it shows something else
    bool operator==(const TextureState&) const = default;
};

// Shapes in a row that share texture and material: one draw call, or a few.
struct DrawCommand {
    TextureState texture, mask;
    ShaderProgram* program = nullptr;
    std::vector<float> uniforms;
    int first = 0, count = 0;  // quads of `vertices`, or vertices of `solid`
    bool isSolid = false;
    bool isPlain = false;  // without material and mask
};

// Everything that is drawn into a target, bottom first. Nothing reaches the GPU before the list is complete:
// what would look the same as before is not drawn again.
struct DrawList {
    Vector2 size;  // of the target, in pixels
    bool rowsFromTop = false;
    bool hasDepth = false;
    Color clear;
    std::vector<DrawCommand> commands;
    std::vector<GpuVertex> vertices;  // four for each quad
    std::vector<int> covers;          // axis-aligned quads that hide all below them
    std::vector<GpuSolidVertex> solid;

    void Begin(Vector2 size, Color clear);  // empty again

    // Hashes of what shows.
    uint64_t HashOf(const DrawCommand& command) const;  // without its quads
    uint64_t Content() const;
};
