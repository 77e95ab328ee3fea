#pragma once

// Draws what the player sees: the world through its cameras, then the canvases, then what belongs above them.
class InterfaceDrawing {
public:
    static void DrawFrame();  // the frame loop's own, after layout; does nothing without a running Renderer
};
