/*
 * Shows or hides the frame rate as the debug console setting says, asking again in every frame.
 * Sample leaves a number in fps and sets updated; the next Update turns it into text.
 */
#include "core/engine/FramesPerSecond.h"

#include "core/config/IGameConfig.h"
#include "platform/base/Time.h"
#include "platform/text/Format.h"

REGISTER_CLASS(FramesPerSecond)

void FramesPerSecond::OnEnable() {
    fpsText->object->SetActive(G::GameConfig().IsUsingDebugConsole());
}

void FramesPerSecond::Update() {
    bool isShown = G::GameConfig().IsUsingDebugConsole();
    fpsText->object->SetActive(isShown);
    if (!isShown) return;

    if (!sampling) sampling = StartRoutine(Sample());
    if (std::exchange(updated, false)) fpsText->SetText(Format("FPS: {0:0.0}", fps));
}

Routine FramesPerSecond::Sample() {
    while (true) {
        if (Time::Delta() > 0) {  // it stands still while the game is frozen
            // A frame of 0.02 s gives 50.
            fps = 1 / Time::Delta();
            updated = true;
        }
        co_await Wait(1_s);
    }
}
