#pragma once

#include "platform/reflect/Enum.h"
#include "platform/ui/Text.h"

// The entry of a menu.
class ButtonMenu : public Component {
public:
    CLASS(ButtonMenu, Component)
    FIELDS(textButton, type)
    METHODS(UI_ButtonPressed)

    MEMBER_ENUM(ButtonMenuType, gift, myArmy, clan, shop, minigames)
    ButtonMenuType type = ButtonMenuType::gift;
    Ref<Text> textButton;

    void UI_ButtonPressed() {}  // content names it; the menu reacts to the button itself
};
