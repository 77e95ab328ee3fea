#pragma once

#include "ui/popups/UIPopupBanner.h"

// What a screen has to say about what the player just did. With a negative `delay` it stays until it is
// pressed or another one takes its place, or the screen on which it was read goes.
class UIPopupFeedback : public UIPopupBanner {
public:
    CLASS(UIPopupFeedback, UIPopupBanner)

    void TransitionBack() { SlideOut(0); }
    bool IsReadyToShow() const override { return !isAnimating; }

protected:
    void Awake() override;
    void Update() override;
    void OnArrived() override;

private:
    void OnSceneLoaded();

    bool wasSeen = false;  // all of it, without a cover above
};
