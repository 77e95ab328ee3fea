#include "characters/awards/UICharacterAward.h"

REGISTER_CLASS(UICharacterAward)

void UICharacterAward::ChangeState(UICharacterAwardState) {}
void UICharacterAward::ShowCandidate(Character&) {}
