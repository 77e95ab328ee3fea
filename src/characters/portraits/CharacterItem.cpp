/*
 * Shows a character's current expression, circle and name, without keeping the character.
 */
#include "characters/portraits/CharacterItem.h"

#include "characters/Character.h"
#include "characters/CharacterPictures.h"

REGISTER_CLASS(CharacterItem)

void CharacterItem::Init(Character& chara) {
    ShowPortrait(avatar, chara.Expression());
    ShowCircle(typeImg, &chara);
    nameLabel->SetText(chara.Name());
}
