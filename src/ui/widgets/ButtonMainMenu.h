#pragma once

#include "platform/ui/Image.h"
#include "platform/ui/Text.h"

// A large button of the home pages, with an icon for each of its two states.
class ButtonMainMenu : public Component {
public:
    CLASS(ButtonMainMenu, Component)
    FIELDS(imageIcon, iconNormal, iconPressed, textButton)

    Ref<Image> imageIcon;
    std::shared_ptr<Sprite> iconNormal, iconPressed;
    Ref<Text> textButton;
};
