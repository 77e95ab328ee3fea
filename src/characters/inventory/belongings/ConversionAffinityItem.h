#pragma once

#include "characters/Inventory.h"
#include "platform/ui/Button.h"
#include "platform/ui/Text.h"

// One icon of the story, and how many of it the player has.
class ConversionAffinityItem : public Component {
public:
    CLASS(ConversionAffinityItem, Component)
    FIELDS(convertFromIcon, convertFromAmountText, convertToIcon, convertToAmountText, convertButton)

    void Init(Inventory& icon);

    Ref<Image> convertFromIcon;
    Ref<Text> convertFromAmountText;
    // Hidden: icons become keys all together, see PanelInventoryPlatinumKeys.
    Ref<Image> convertToIcon;
    Ref<Text> convertToAmountText;
    Ref<Button> convertButton;
};
