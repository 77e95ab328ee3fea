#pragma once

#include "core/records/CurrencyType.h"
#include "hidden_object/screens/UIPopupMiniGame.h"
#include "story/screens/UIPopupStory.h"

// Where the player goes on with the current chapter: on one page its story, on the other its games.
class UIPopupChapterMenuSwitch : public UIPopup {
public:
    CLASS(UIPopupChapterMenuSwitch, UIPopup)
    FIELDS(_UIPopupStory, _UIPopupMiniGame, StoryButton, GamesButton)
    static void DescribeMethods(MethodList& list);

    using UIPopup::Show;
    // `save`: the level to offer; null for the latest.
    void Show(bool showStory, std::shared_ptr<LevelMenuChallengeSave> save);
    void SwitchToStory();
    void SwitchToMinigame() { ShowMinigame(nullptr); }
    // For who leads elsewhere. `closeResultScreen`: the level whose result lies below ends as well.
    void DoHide(bool closeResultScreen);
    void HideFinish() override;

    Ref<UIPopupStory> _UIPopupStory;
    Ref<UIPopupMiniGame> _UIPopupMiniGame;
    Ref<Button> StoryButton, GamesButton;

protected:
    void Awake() override;
    void OnEnable() override;
    void OnDisable() override;

private:
    void ShowMinigame(std::shared_ptr<LevelMenuChallengeSave> save);
    void ShowPage(bool isStory);
    void Currency_OnCurrencyChanged(double, double, CurrencyType);
    bool isCounting = false;  // an amount runs towards what the player has

    // For a new player (ChapterMenuTutorials.cpp)
    void CheckTutorialStory();
    void ExplainKey();
    void ExplainUnlocking();
    void ExplainGames();
    void ShowWonKey();
    void ExplainWayOn();
    void ExplainWayToKeys();
    void CheckTutorialGames();
    void ExplainPlatinumKey();
    void ExplainUnlockingGames();
    void ExplainPlaying();
    void ExplainPages();
    void UnlockInTutorial();
    void UnlockGamesInTutorial();
};
