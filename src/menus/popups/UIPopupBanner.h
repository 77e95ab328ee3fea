#pragma once

#include "menus/popups/UIPopup.h"
#include "platform/ui/Text.h"

// A toast: a line that slides in from above, stays a moment and slides out again. It never counts as open, so
// other popups come up meanwhile; the next text for the same banner replaces the present one.
class UIPopupBanner : public UIPopup {
public:
    CLASS(UIPopupBanner, UIPopup)
    FIELDS(bannerRT, bannerText, showingPosY, hidingPosY, duration, delay)
    static void DescribeMethods(MethodList& list);

    using UIPopup::Show;
    void Show(std::string text, float bannerduration);
    // `delay` is that of the last text. It counts from the beginning of the slide, and then once more.
    void Show(std::string table, std::string key, Variants args);
    bool ShowFinish() override;  // slides out when `delay` has passed
    void Hide() override;        // without sliding
    void bannerButtonPressed() { Hide(); }
    bool IsReadyToShow() const override { return true; }

    Ref<SceneObject> bannerRT;
    Ref<Text> bannerText;
    float showingPosY = 10;
    float hidingPosY = 200;
    float duration = 1;  // of a slide, in seconds
    float delay = 1;     // on the screen, in seconds

protected:
    virtual void OnArrived() { ShowFinish(); }

private:
    void SlideIn(float stay);
    void OnGone();
};

// News that need no answer.
class UIPopupNotificationBanner : public UIPopupBanner {
public:
    CLASS(UIPopupNotificationBanner, UIPopupBanner)
};

// What a screen has to say about what the player just did. With a negative `delay` it stays until it is
// pressed.
class UIPopupFeedback : public UIPopupBanner {
public:
    CLASS(UIPopupFeedback, UIPopupBanner)

    void TransitionBack() { ShowFinish(); }

protected:
    void OnArrived() override {
        if (delay >= 0) ShowFinish();
    }
};
