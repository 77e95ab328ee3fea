#pragma once

#include "menus/popups/UIPopup.h"
#include "platform/ui/Button.h"
#include "platform/ui/Text.h"

// The base of the pages of UIPopupChapterMenuSwitch, from which the current chapter goes on. Each can be a
// popup by itself as well.
class ChapterPage : public UIPopup {
public:
    CLASS(ChapterPage, UIPopup)
    FIELDS(headerText, playButton, unlockButton, comingSoonButton, vivuzivShopButton)

    Ref<Text> headerText;
    Ref<Button> playButton, unlockButton, comingSoonButton, vivuzivShopButton;

protected:
    UIPopup& Frame();  // the popup of which it is a page, or itself
};
