#pragma once

#include "characters/Character.h"
#include "platform/tween/Animator.h"
#include "platform/ui/Button.h"
#include "platform/ui/Text.h"

// A candidate in the ranking, with a medal for the first three.
class ButtonAwardCharacterItem : public Component {
public:
    CLASS(ButtonAwardCharacterItem, Component)
    FIELDS(textRank, iconRank, imageCharacter, imagePanel, imageArrow, textRankUp, textName, textTotalVote)
    METHODS(UI_ButtonPressed)

    void Init(int totalVote, Character& newCharacter);
    void AnimatingClimb();             // it lies above the others until it has arrived
    void AnimatingRankUp(int rankUp);  // and then says "+3"
    void UI_ButtonPressed();

    Event<ButtonAwardCharacterItem&> OnCharacterToVoteSelected;

    Ref<Text> textRank;
    Ref<Image> iconRank, imageCharacter, imagePanel, imageArrow;
    Ref<Text> textRankUp, textName, textTotalVote;
    Ref<Character> character;
    int rank = 0;
};
