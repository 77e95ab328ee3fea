#pragma once

#include "menus/popups/UIPopup.h"
#include "platform/ui/Text.h"

// A line that slides in from above, stays a moment and slides out again. It never counts as open, so other
// popups come up meanwhile; the next text for the same banner waits until it is gone.
class UIPopupBanner : public UIPopup {
public:
    CLASS(UIPopupBanner, UIPopup)
    FIELDS(bannerRT, bannerText, showingPosY, hidingPosY, duration, delay)
    static void DescribeMethods(MethodList& list);

    void Show(std::string text, float bannerduration);
    void Show(std::string table, std::string key, Variants args);
    bool ShowFinish() override;  // slides out when `delay` has passed
    void Hide() override;        // at once
    void bannerButtonPressed() { Hide(); }
    bool IsReadyToShow() const override { return !object->IsActiveSelf(); }

    Ref<SceneObject> bannerRT;
    Ref<Text> bannerText;
    float showingPosY = 10;
    float hidingPosY = 200;
    float duration = 1;  // of a slide, in seconds
    float delay = 1;     // on the screen, in seconds

protected:
    virtual void OnArrived() { ShowFinish(); }
    void SlideOut(float secondsUntilThen);

private:
    void SlideIn();
    void OnGone();
};
