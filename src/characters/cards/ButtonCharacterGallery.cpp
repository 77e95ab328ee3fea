#include "characters/cards/ButtonCharacterGallery.h"

REGISTER_CLASS(ButtonCharacterGallery)

void ButtonCharacterGallery::Init(Character&, bool) {}
void ButtonCharacterGallery::UpdateUI() {}
void ButtonCharacterGallery::UI_Pressed() {}
