#pragma once

#include "platform/ui/Button.h"
#include "platform/ui/Text.h"

ENUM(PlatinumInventoryType, REGULAR_KEY, PLATINUM_KEY, TIME_TRAVEL)

// One kind of key or time travel, and how many the player has.
class PlatinumInventoryItem : public Component {
public:
    CLASS(PlatinumInventoryItem, Component)
    FIELDS(itemButton, itemName, itemQuantity, itemIcon)

    void Init(PlatinumInventoryType type);

    Ref<Button> itemButton;  // hidden: nothing is sold here
    Ref<Text> itemName, itemQuantity;
    Ref<Image> itemIcon;
};
