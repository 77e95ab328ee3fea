/*
 * Fills in vertex colours, empties a list for reuse and hashes its content, so that equal lists
 * can be recognised without comparing them item by item.
 */
#include "platform/draw/DrawList.h"

#include <algorithm>

#include "platform/draw/Hash.h"

void GpuVertex::SetColor(Color c) {
    // Premultiplied and rounded: red 1 with alpha 0.5 gives 127.5, stored as 128 in both.
    float alpha = std::clamp(c.a, 0.0f, 1.0f) * 255;
    color[0] = uint8_t(std::clamp(c.r, 0.0f, 1.0f) * alpha + 0.5f);
    color[1] = uint8_t(std::clamp(c.g, 0.0f, 1.0f) * alpha + 0.5f);
    color[2] = uint8_t(std::clamp(c.b, 0.0f, 1.0f) * alpha + 0.5f);
    color[3] = uint8_t(alpha + 0.5f);
}

void DrawList::Begin(Vector2 newSize, Color newClear) {
    size = newSize;
    clear = newClear;
    commands.clear();
    vertices.clear();
    covers.clear();
    solid.clear();
}

uint64_t DrawList::HashOf(const DrawCommand& command) const {
    Hash hash;
    hash.Add(command.texture.content);
    hash.Add(command.mask.content);
    hash.Add(reinterpret_cast<uintptr_t>(command.program));
    hash.Add(std::span(command.uniforms));
    // Solid vertices are hashed here, whereas those of quads are left to the caller: Content adds
    // them all at the end.
    if (command.isSolid) hash.Add(std::span(solid).subspan(size_t(command.first), size_t(command.count)));
    return hash.Value();
}

uint64_t DrawList::Content() const {
    Hash content;
    content.Add(std::span(&size, 1));
    content.Add(std::span(&clear, 1));
    for (const DrawCommand& command : commands) {
        content.Add(HashOf(command));
        content.Add(uint64_t(command.count));
    }
    content.Add(std::span(vertices));
    return content.Value();
}
