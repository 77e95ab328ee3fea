#include "platform/draw/DrawList.h"

#include <algorithm>

#include "platform/draw/Hash.h"

void GpuVertex::SetColor(Color c) {
    float alpha = std::clamp(c.a, 0.0f, 1.0f) * 255;
    color[0] = uint8_t(std::clamp(c.r, 0.0f, 1.0f) * alpha + 0.5f);
    color[1] = uint8_t(std::clamp(c.g, 0.0f, 1.0f) * alpha + 0.5f);
    color[2] = uint8_t(std::clamp(c.b, 0.0f, 1.0f) * alpha + 0.5f);
    color[3] = uint8_t(alpha + 0.5f);
}

void DrawList::Begin(Vector2 newSize, Color newClear) {
    size = newSize;
    clear = newClear;
    runs.clear();
    corners.clear();
    covers.clear();
    solid.clear();
}

uint64_t DrawList::LookOf(const DrawCommand& run) const {
    Hash look;
    look.Add(run.texture.content);
    look.Add(run.mask.content);
    look.Add(reinterpret_cast<uintptr_t>(run.program));
    look.Add(std::span(run.settings));
    if (run.isSolid) look.Add(std::span(solid).subspan(size_t(run.first), size_t(run.count)));
    return look.Value();
}

uint64_t DrawList::Content() const {
    Hash content;
    content.Add(std::span(&size, 1));
    content.Add(std::span(&clear, 1));
    for (const DrawCommand& run : runs) {
        content.Add(LookOf(run));
        content.Add(uint64_t(run.count));
    }
    content.Add(std::span(corners));
    return content.Value();
}
