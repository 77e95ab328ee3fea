#pragma once

#include "ui/popups/UIPopupBanner.h"

// News that need no answer.
class UIPopupNotificationBanner : public UIPopupBanner {
public:
    CLASS(UIPopupNotificationBanner, UIPopupBanner)
};
