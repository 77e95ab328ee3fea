#pragma once

#include "menus/popups/UIPopupBanner.h"

// What a screen has to say about what the player just did. With a negative `delay` it stays until it or any
// button is pressed, another one takes its place, or the screen or popup on which it was read goes.
class UIPopupFeedback : public UIPopupBanner {
public:
    CLASS(UIPopupFeedback, UIPopupBanner)

    void TransitionBack() { SlideOut(0); }
    bool IsReadyToShow() const override { return !isAnimating; }

protected:
    void Awake() override;
    void OnEnable() override;
    void Update() override;
    void OnArrived() override;

private:
    void OnPlayerGoesOn();

    Ref<UIPopup> below;    // the popup that was open then
    bool wasSeen = false;  // all of it, without a cover above
};
