#pragma once

#include "platform/ui/Canvas.h"

// Lets the picture on a background canvas cover screens of any shape.
class BackgroundCanvasScaler : public Component {
public:
    CLASS(BackgroundCanvasScaler, Component)
    FIELDS(scaler, standarRes)

    void CalculateScaler();

    Ref<Canvas> scaler;
    Vector2 standarRes{1920, 1080};  // what the picture is made for
    Vector2 currentRes;              // the screen's

protected:
    void Start() override;
    void Update() override;  // the window may change its shape
};
