#pragma once

#include "characters/awards/AwardBallot.h"
#include "characters/awards/AwardRanking.h"
#include "characters/awards/AwardTicketShop.h"

ENUM(UICharacterAwardState, listCharacter, SetVote, BuyVotingTicket)

// The awards: who leads in which category, and the way to vote. One of three panels is shown.
class UICharacterAward : public Component {
public:
    CLASS(UICharacterAward, Component)
    FIELDS(panelVoteList, panelSetVote, panelShopVoteTicket)
    OPTIONAL(panelVoteList, panelSetVote, panelShopVoteTicket)

    // Fades the present panel out and the other one in. Refused while something moves.
    void ChangeState(UICharacterAwardState state);
    void ShowCandidate(Character& character);  // to vote for them in the chosen category

    bool isAnimating = false;  // buttons of all panels refuse meanwhile
    Ref<AwardRanking> panelVoteList;
    Ref<AwardBallot> panelSetVote;
    Ref<AwardTicketShop> panelShopVoteTicket;
};
