#include "characters/awards/AwardBallot.h"

REGISTER_CLASS(AwardBallot)

void AwardBallot::RefreshMenuSetVote(Character&, Vote&) {}
void AwardBallot::OnShown() {}
