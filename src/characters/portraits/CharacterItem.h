/*
 * Declares a display of two images and a name, filled by Init and without buttons.
 */
#pragma once

#include "platform/ui/Image.h"
#include "platform/ui/Text.h"

class Character;

// Somebody new, with name and team.
class CharacterItem : public Component {
public:
    CLASS(CharacterItem, Component)
    FIELDS(avatar, typeImg, nameLabel)

    void Init(Character& chara);

    Ref<Image> avatar, typeImg;
    Ref<Text> nameLabel;
};
