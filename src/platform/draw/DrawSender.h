#pragma once

#include <span>

#include "platform/draw/DrawList.h"
#include "platform/draw/ShaderProgram.h"

// Sends lists to the graphics card, which draws them into the target that is bound.
class DrawSender {
public:
    DrawSender();
    ~DrawSender();
    DrawSender(const DrawSender&) = delete;

    void Send(const DrawList& list);
    void SendPart(const DrawList& list, const Rect& area);  // in whole pixels; the others stay as they are

private:
    // Large plain pictures take most of a frame's time, and half of that is saved when a shortcut fits.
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
