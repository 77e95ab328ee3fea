#pragma once

#include "menus/popups/UIPopup.h"
#include "platform/ui/Text.h"

// A visitor from the player's wallet, to look at.
class PanelInventoryChooseNFT : public UIPopup {
public:
    CLASS(PanelInventoryChooseNFT, UIPopup)
    FIELDS(charNameText, charImage)

    Ref<Text> charNameText;
    Ref<Image> charImage;
};
