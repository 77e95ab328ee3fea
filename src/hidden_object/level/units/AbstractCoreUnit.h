#pragma once

#include "platform/tween/AnimationClip.h"
#include "ui/widgets/BaseUI.h"

// A part of a level that has its turn in each cycle of the engine, from Register to Unregister.
class AbstractCoreUnit : public BaseUI {
public:
    CLASS(AbstractCoreUnit, BaseUI)

    void Init() override;
    virtual void Enable() {}   // takes part in the game
    virtual void Disable() {}  // stands in the scene and does nothing
    virtual void Reset() {}
    virtual void Register();
    virtual void Unregister();

    // One step. A unit whose steps may last longer than a cycle sets `processing` and skips those that find
    // it set; the base's step clears it.
    virtual Routine UpdateCycle();

    bool Initialized = false;
    double lastUpdate = 0;  // game time when the last step began

protected:
    // In real time. Nothing happens while it is hidden or another clip plays.
    void PlayClip(const std::shared_ptr<AnimationClip>& clip);

    bool processing = false;
};
