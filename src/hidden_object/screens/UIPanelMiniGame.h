#pragma once

#include "hidden_object/result/HighscoreTable.h"
#include "hidden_object/screens/LadderGrid.h"
#include "ui/framework/UIPanel.h"

class Ability;
class Chapter;

// The ladder: the levels of the current chapter, its leaderboard, and the navigation to the chapters beside
// it. Levels of the loop follow the regular ones as far as the player has come; while they are locked, a
// marker stands in their place.
class UIPanelMiniGame : public UIPanel {
public:
    CLASS(UIPanelMiniGame, UIPanel)
    FIELDS(ButtonMiniGameContainer, highscoreTable, prevChapterButton, nextChapterButton, chapterMenuButton,
           buttonClose, chapterText)

    static Ref<UIPanelMiniGame>& myInstance();  // the one shown last, or null

    void ReloadPanel(int chapterID);  // with the ladder of that chapter; 0: of the current one
    void Show() override;
    bool ShowFinish() override;
    void UpdateUI() override;  // the player has unlocked or won something
    void OnClickPrevChapterButton() { ReloadPanel(prevChapterID); }
    void OnClickNextChapterButton() { ReloadPanel(nextChapterID); }
    void OnClickChapterMenuButton();
    void ButtonPressedClose();  // to the map, when it came from there

    Ref<LadderGrid> ButtonMiniGameContainer;
    Ref<HighscoreTable> highscoreTable;
    Ref<Button> prevChapterButton, nextChapterButton, chapterMenuButton, buttonClose;
    Ref<Text> chapterText;

protected:
    void Awake() override;
    void OnEnable() override;
    void OnDisable() override;

private:
    void UpdateChapterNavigationButton(const Chapter& chapter);
    void ShowLevels(const Chapter& chapter);
    void AbilityUpgradeFinished(Ability& ability);
    void CheckTutorial();
    Routine ShowTutorialHO_24();

    int prevChapterID = 0, nextChapterID = 0;  // 0: none
    int shownChapterID = 0, shownLevel = 0;    // to which it has scrolled
};
