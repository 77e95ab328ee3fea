#pragma once

class Camera;

// Draws what stands in the world outside of any canvas: sprites, lines, particles, texts.
class WorldDrawing {
public:
    enum class Layer { BelowInterface, AboveInterface };  // the latter: the sorting layer "AboveUI"

    // Into the target that the renderer has begun, as the camera sees it.
    static void Draw(const Camera& camera, Layer layer);
};
