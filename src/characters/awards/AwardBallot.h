#pragma once

#include "characters/Character.h"
#include "characters/Vote.h"
#include "platform/object/Component.h"

// Tickets go into the cart and are cast for one candidate; then it tells what came of them.
class AwardBallot : public Component {
public:
    CLASS(AwardBallot, Component)

    void RefreshMenuSetVote(Character& character, Vote& vote);  // with an empty cart
    void OnShown();                                             // faded in: the speech bubble follows

    bool IsRankChanged() const { return _isRankChanged; }  // the last cast moved the candidate up
    int RankBefore() const { return currentCharacterRank; }

private:
    bool _isRankChanged = false;
    int currentCharacterRank = 0;  // when it was chosen
};
