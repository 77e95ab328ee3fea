#pragma once

#include <span>

#include "platform/draw/DrawList.h"
#include "platform/draw/ShaderProgram.h"

// Submits draw lists to the GPU, which draws them into the framebuffer that is bound.
class DrawSubmitter {
public:
    DrawSubmitter();
    ~DrawSubmitter();
    DrawSubmitter(const DrawSubmitter&) = delete;

    void Submit(const DrawList& list);
    void SubmitPart(const DrawList& list, const Rect& area);  // in whole pixels; the others stay as they are

private:
    // Large plain pictures take most of a frame's time, and half of that is saved when a fast path fits.
    struct Shortcut {
        bool isOpaque = false;    // nothing below mixes in
        bool isUntinted = false;  // the picture's own colours
        bool operator==(const Shortcut&) const = default;
    };
    static Shortcut ShortcutFor(const DrawList& list, const DrawCommand& command, int quad);

    void AddToPart(const DrawList& list, const DrawCommand& command, const Rect& area);
    void Prepare(const DrawList& list, const DrawCommand& command, ShaderProgram& program);
    void DrawQuads(const DrawList& list, const DrawCommand& command);
    void DrawQuads(int first, int end);
    void DrawSolid(const DrawCommand& command);

    uint32_t vertexBuffer = 0, solidBuffer = 0, indexBuffer = 0;
    ShaderProgram untinted{nullptr, false, false};
    DrawList part;  // only its memory is kept
};
