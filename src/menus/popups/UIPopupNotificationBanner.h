#pragma once

#include "menus/popups/UIPopupBanner.h"

// News that need no answer. They wait while a tutorial or the loading cover would hide them,
// and hang below the feedback and the narration that are there.
class UIPopupNotificationBanner : public UIPopupBanner {
public:
    CLASS(UIPopupNotificationBanner, UIPopupBanner)

    bool IsReadyToShow() const override;

protected:
    void Update() override;

private:
    float ReachOf(const SceneObject& above) const;
};
