#pragma once

#include <map>

#include "hidden_object/result/HighscoreTable.h"
#include "hidden_object/screens/ButtonMiniGameLevelNew.h"
#include "hidden_object/screens/ButtonMiniGameLoopIndicator.h"
#include "ui/framework/UIPanel.h"

class Ability;

// The ladder: the levels of the current chapter, its board of best scores, and the ways to the chapters
// beside it. Levels of the loop follow the regular ones as far as the player has come; while they are locked,
// a marker stands in their place.
class UIPanelMiniGame : public UIPanel {
public:
    CLASS(UIPanelMiniGame, UIPanel)
    FIELDS(buttonTemplate, ButtonMiniGameContainer, ButtonLoopIndicator, highscoreTable, prevChapterButton,
           nextChapterButton, chapterMenuButton, buttonClose, chapterText)

    static UIPanelMiniGame* myInstance();  // the one shown last, or none

    void ReloadPanel(int chapterID);  // with the ladder of that chapter; 0: the current one
    void Show() override;
    bool ShowFinish() override;
    void Hide() override;
    void OnClickPrevChapterButton() { ReloadPanel(prevChapterID); }
    void OnClickNextChapterButton() { ReloadPanel(nextChapterID); }
    void OnClickChapterMenuButton();
    void ButtonPressedClose();  // to the map, when it came from there
    void AbilityUpgradeFinished(Ability& ability);

    Ref<ButtonMiniGameLevelNew> buttonTemplate;
    Ref<SceneObject> ButtonMiniGameContainer;
    Ref<ButtonMiniGameLoopIndicator> ButtonLoopIndicator;
    Ref<HighscoreTable> highscoreTable;
    Ref<Button> prevChapterButton, nextChapterButton, chapterMenuButton, buttonClose;
    Ref<Text> chapterText;

protected:
    void Awake() override;
    void OnEnable() override;
    void OnDisable() override;

private:
    using SavesByLevel = std::map<int, std::shared_ptr<LevelMenuChallengeSave>>;

    Routine prepareChallengeButtonsCo();
    void AddLoop(const SavesByLevel& saves, int lastRegularLevel);
    void AddChallengeButton(std::shared_ptr<LevelMenuChallengeDB> row, int level, const SavesByLevel& saves);
    void AddLoopIndicator(std::shared_ptr<LevelMenuChallengeSave> save);
    void RemoveButtons();
    void UpdateChapterNavigationButton();
    void CheckTutorial();
    Routine ShowTutorialHO_24();

    std::vector<Ref<SceneObject>> buttons;     // from the pool
    Ref<SceneObject> buttonLoopIndicator;      // likewise, often none
    int prevChapterID = 0, nextChapterID = 0;  // 0: none
    RoutineHandle build;
};
