#pragma once

// The render pipeline: draws the world through its cameras, then the canvases, then what belongs above them,
// and post-processes the result.
class FrameRenderer {
public:
    static void
    DrawFrame();  // called by the frame loop only, after layout; does nothing without a running Renderer
};
