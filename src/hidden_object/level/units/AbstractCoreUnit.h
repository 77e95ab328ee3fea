#pragma once

#include "hidden_object/level/BaseUI.h"
#include "platform/tween/AnimationClip.h"

// A part of a level. From Register to Unregister it is updated in each cycle of the engine.
class AbstractCoreUnit : public BaseUI {
public:
    CLASS(AbstractCoreUnit, BaseUI)

    void Init() override;
    void Register();
    void Unregister();
    virtual Routine UpdateCycle() { co_return; }  // one step

    bool Initialized = false;

protected:
    // In real time. Nothing happens while it is hidden or another clip plays.
    void PlayClip(const std::shared_ptr<AnimationClip>& clip);
    // Of something that takes so long in real time. In the end the bar hides.
    static void ShowTimeLeft(Image& bar, double startedTime, float seconds);
};
