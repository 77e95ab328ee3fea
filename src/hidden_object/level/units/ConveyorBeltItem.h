#pragma once

#include "hidden_object/level/units/AbstractCoreUnit.h"
#include "platform/tween/Tween.h"

class HiddenObject;

// The icon of a thing on the belt. Drones and the warehouse keep it as the token of what they carry.
class ConveyorBeltItem : public AbstractCoreUnit {
public:
    CLASS(ConveyorBeltItem, AbstractCoreUnit)
    FIELDS(imageIcon, enterAnimation, exitAnimation, exitAnimationSeekAndDestroy)
    OPTIONAL(imageIcon, enterAnimation, exitAnimation, exitAnimationSeekAndDestroy)

    void SetObject(HiddenObject* hiddenObjectDependency);  // shows this thing from now on; hidden at first
    void Show() override;
    void Hide() override;
    void MarkAsDone(bool isDone);  // the thing waits for a drone, or no more
    void UpdateColorAssignment();
    void Clicked(PointerEvent event) override;  // asks for a hint

    // In real time, and one at a time: asked for while another plays, they do nothing.
    void PlayEnterAnimation() { PlayClip(enterAnimation); }
    void PlayExitAnimation() { PlayClip(exitAnimation); }
    void PlayFullExitAnimationSeekAndDestroy() { PlayClip(exitAnimationSeekAndDestroy); }
    void SlideTo(float x);  // also while a clip plays

    Ref<HiddenObject> hiddenObject;
    Ref<Image> imageIcon;
    std::shared_ptr<AnimationClip> enterAnimation, exitAnimation, exitAnimationSeekAndDestroy;

private:
    Tween slide;
};
