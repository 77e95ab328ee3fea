#pragma once

#include "platform/draw/Material.h"
#include "platform/object/Component.h"
#include "platform/tween/Tween.h"

// Draws the line of its image's material, the uniform "_Line", over and over. All images with this material
// show the same.
class DrawingLine : public Component {
public:
    CLASS(DrawingLine, Component)
    FIELDS(minThreshold, maxThreshold, increase)

    float minThreshold = 0, maxThreshold = 1;
    float increase = 0.01f;  // every fifth frame
    std::shared_ptr<Material> drawingMat;

protected:
    void Start() override;

private:
    void OnFrame();
    int frame = 0;
};
