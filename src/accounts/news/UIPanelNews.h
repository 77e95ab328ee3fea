#pragma once

#include "ui/popups/UIPopup.h"

// The news, one item at a time. It lies in the floating menu and opens from there.
class UIPanelNews : public UIPopup {
public:
    CLASS(UIPanelNews, UIPopup)

    // Opens by itself when something is unread, at most once a run.
    void CheckUnreadNewsForFirstTimeOnly();
};
