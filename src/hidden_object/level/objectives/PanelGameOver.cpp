/*
 * Opens a summary panel with localized captions and all figures at zero, and answers its gift
 * button.
 */
#include "hidden_object/level/objectives/PanelGameOver.h"

#include "core/engine/CDebug.h"
#include "ui/localization/LocalizationManager.h"

REGISTER_CLASS(PanelGameOver)

void PanelGameOver::Show() {
    CDebug::Log("Show panel game over");
    object->SetActive(true);
    const std::pair<Text*, const char*> labels[] = {
        {textGameOver, "GameOver"},     {textButtonSkip, "ButtonSkip"},
        {textButtonGift, "ButtonGift"}, {textScoreTotal, "ScoreTotal"},
        {textComboTotal, "ComboTotal"}, {textRewards, "Rewards"},
        {textTotal, "Total"},           {textBubble1, "Bubble1"},
        {textBubble2, "Bubble2"},       {textButtonOpenRanking, "ButtonOpenRanking"}};
    // The second part completes the key: GameOver is looked up as PanelGameOver_GameOver.
    for (auto [label, key] : labels)
        label->SetText(G::Localization().GetValue(std::string("PanelGameOver_") + key));

    // Set on each Show, so no figure is left over from an earlier one.
    for (Text* value : {textBonusBoost, textBonusDrone, textBonusHint, textBonusTime, textTotalEXP,
                        textHighScore, textMaxCombo, textCashRewards})
        value->SetText("0");
    for (Text* combo : listTextCombo) combo->SetText("x0");
    buttonSendCashToFriend->object->SetActive(false);
}

// Locks the button along with changing its text, so it cannot be pressed a second time.
void PanelGameOver::UI_ButtonGiftPressed() {
    textSendCashToFriend->SetText("Thank you!");
    buttonSendCashToFriend->interactable = false;
}
