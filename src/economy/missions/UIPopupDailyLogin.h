#pragma once

#include "ui/popups/UIPopup.h"

// The rewards for coming back each day.
class UIPopupDailyLogin : public UIPopup {
public:
    CLASS(UIPopupDailyLogin, UIPopup)
    FIELDS(parentCanvas)

    Ref<CanvasGroup> parentCanvas;  // all of it, for fades that do not close it
};
