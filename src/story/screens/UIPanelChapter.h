#pragma once

#include "hidden_object/screens/ButtonMiniGame.h"
#include "platform/object/ObjectPool.h"
#include "platform/ui/Toggle.h"
#include "story/screens/ButtonChapter.h"
#include "story/screens/ButtonTimeTravel.h"
#include "ui/framework/UIPanel.h"

class Episode;

// The page of the home menu with the chapters of the episode that the player looks at: their stories, or
// their games.
class UIPanelChapter : public UIPanel {
public:
    CLASS(UIPanelChapter, UIPanel)
    FIELDS(buttonChapter, buttonChapterBonus, buttonMiniGame, containerChapter, panelTimerKey, buttonClose,
           buttonPlatinumKey, buttonKey, textTitle, textPlatinumKey, textKey, textTimerKey, colorTextKey,
           toggleGames, textMode, textSwitchMode, buttonTimeTravel)

    void Show() override;
    void HideFinish() override;
    void UpdateUI() override;

    Ref<ButtonChapter> buttonChapter;       // template
    Ref<ButtonChapter> buttonChapterBonus;  // template for the end of the episode
    Ref<ButtonMiniGame> buttonMiniGame;     // template
    Ref<CanvasGroup> containerChapter;
    Ref<Toggle> toggleGames;
    Ref<Text> textMode, textSwitchMode;
    Ref<ButtonTimeTravel> buttonTimeTravel;  // among the stories
    Ref<SceneObject> panelTimerKey;          // until the next free key
    Ref<Button> buttonClose, buttonPlatinumKey, buttonKey;
    Ref<Text> textTitle, textPlatinumKey, textKey, textTimerKey;
    Color colorTextKey;  // of the keys that were not free

protected:
    void Awake() override;
    void OnEnable() override;
    void OnDisable() override;

private:
    void UpdateMode(Action callback = {});
    void UpdateStoryMode(const Episode& episode);
    void UpdateGameMode(const Episode& episode);
    void TogglePressedSwitchGameMode(bool isGames);
    void ChangeContent();
    void ResetContent();
    void ShowKeys();
    Routine UpdateTimerKey();
    void Currency_OnCurrencyChanged(double shown, double missing, CurrencyType type);
    void ButtonPressedClose();
    void ButtonPressedPlatinumKey();

    ObjectPool<ButtonChapter> pool;
    ObjectPool<ButtonMiniGame> gamePool;
    Ref<ButtonChapter> lastButton;
};
