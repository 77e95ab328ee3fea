/*
 * Sets a canvas's match from the shape of the screen, at the start and after each change of size.
 */
#include "ui/effects/BackgroundCanvasScaler.h"

#include "platform/base/Screen.h"

REGISTER_CLASS(BackgroundCanvasScaler)

void BackgroundCanvasScaler::Start() {
    CalculateScaler();
}

void BackgroundCanvasScaler::Update() {
    if (currentRes != Screen::Size()) CalculateScaler();
}

void BackgroundCanvasScaler::CalculateScaler() {
    currentRes = Screen::Size();
    float intended = standarRes.x / standarRes.y, current = currentRes.x / currentRes.y;
    // 1920 by 1080 is 1.78: a screen of 2.22 gets 0, one of 1.33 gets 1.
    if (scaler) scaler->match = intended <= current ? 0 : 1;
    Log::Info("Current ratio : " + ToString(current) + ", intended : " + ToString(intended));
}
