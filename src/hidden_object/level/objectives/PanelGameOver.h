/*
 * Declares a summary panel that hides itself at the start and comes into view through Show.
 */
#pragma once

#include "platform/ui/Button.h"
#include "platform/ui/Text.h"

// A summary of the level that content can show; levels themselves end with their objectives.
class PanelGameOver : public Component {
public:
    // Each widget below is also listed in FIELDS, and both public methods in METHODS.
    CLASS(PanelGameOver, Component)
    FIELDS(textGameOver, textButtonSkip, textButtonGift, textScoreTotal, textComboTotal, textRewards,
           textTotal, textBubble1, textBubble2, textButtonOpenRanking, textHighScore, textMaxCombo,
           textCashRewards, textBonusBoost, textBonusTime, textBonusDrone, textBonusHint, textTotalEXP,
           listTextCombo, textSendCashToFriend, buttonSendCashToFriend)
    METHODS(Show, UI_ButtonGiftPressed)

    void Show();
    void UI_ButtonGiftPressed();

    // Captions: Show fills them from the localization.
    Ref<Text> textGameOver, textButtonSkip, textButtonGift, textScoreTotal, textComboTotal, textRewards,
        textTotal, textBubble1, textBubble2, textButtonOpenRanking;
    // Figures: Show sets them to 0.
    Ref<Text> textHighScore, textMaxCombo, textCashRewards, textBonusBoost, textBonusTime, textBonusDrone,
        textBonusHint, textTotalEXP;
    // One text for each combo line; Show sets them to x0, however many there are.
    std::vector<Ref<Text>> listTextCombo;
    Ref<Text> textSendCashToFriend;
    Ref<Button> buttonSendCashToFriend;

protected:
    void Start() override { object->SetActive(false); }
};
