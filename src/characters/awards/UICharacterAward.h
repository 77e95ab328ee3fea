#pragma once

#include "characters/awards/AwardBallot.h"
#include "characters/awards/AwardRanking.h"
#include "characters/awards/AwardTicketShop.h"
#include "characters/awards/UIMenuCharacterAward.h"
#include "platform/ui/Canvas.h"

ENUM(UICharacterAwardState, listCharacter, SetVote, BuyVotingTicket)

// The awards: who leads in which category, and the way to vote. One of three panels is shown.
class UICharacterAward : public Component {
public:
    CLASS(UICharacterAward, Component)
    FIELDS(lobby, panelVoteList, panelCast, panelSetVote, panelShopVoteTicket)
    OPTIONAL(lobby, panelVoteList, panelCast, panelSetVote, panelShopVoteTicket)
    METHODS(UI_PressedExit, ShowCast)

    // Fades the present panel out and the other one in. Refused while something moves.
    void ChangeState(UICharacterAwardState state);
    void ShowCandidate(Character& character);  // to vote for them in the chosen category
    void ShowCast(bool isShown);               // in place of the ranking
    void UI_PressedExit();                     // home

    bool AcceptsInput() const;  // buttons of all panels ask first
    bool isAnimating = false;
    Ref<CanvasGroup> lobby;  // the candidates, and what else there is besides voting
    Ref<AwardRanking> panelVoteList;
    Ref<UIMenuCharacterAward> panelCast;
    Ref<AwardBallot> panelSetVote;
    Ref<AwardTicketShop> panelShopVoteTicket;

protected:
    void OnEnable() override;
    void OnDisable() override;

private:
    CanvasGroup* PanelOf(UICharacterAwardState state) const;
    void FillPanel(UICharacterAwardState next);
    Routine ChangePanels(UICharacterAwardState next);
    void GoBack();

    UICharacterAwardState _state = UICharacterAwardState::listCharacter;
    Ref<Character> currentCharacter;  // who is voted for
};
