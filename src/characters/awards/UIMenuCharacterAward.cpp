#include "characters/awards/UIMenuCharacterAward.h"

REGISTER_CLASS(UIMenuCharacterAward)

void UIMenuCharacterAward::UpdateGallery() {}
