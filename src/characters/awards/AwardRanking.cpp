#include "characters/awards/AwardRanking.h"

REGISTER_CLASS(AwardRanking)

void AwardRanking::UpdateCharacterList() {}
void AwardRanking::UpdateVoteListAfterResult(Character&, int) {}
