#pragma once

#include "menus/popups/UIPopup.h"
#include "platform/ui/Text.h"

// An NFT from the player's wallet, shown large.
class PanelInventoryChooseNFT : public UIPopup {
public:
    CLASS(PanelInventoryChooseNFT, UIPopup)
    FIELDS(charNameText, charImage)

    Ref<Text> charNameText;
    Ref<Image> charImage;
};
