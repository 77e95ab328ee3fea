/*
 * Builds the ladder of the current chapter and moves the player between chapters, the map and the
 * main menu. Show and ReloadPanel both end in UpdateUI, which reads the chapter from the chapter
 * manager, sets the navigation and hands a fresh list of levels to the grid. The list joins rows
 * of the game database with the completed levels of the save. shownChapterID and shownLevel
 * remember what is on screen, so that a refresh neither reloads the leaderboard nor scrolls
 * without need. OnDisable forgets the chapter, and the next UpdateUI starts afresh.
 */
#include "hidden_object/screens/UIPanelMiniGame.h"

#include <set>

#include "backend/GameDBEngine.h"
#include "core/records/db/GameDB.h"
#include "core/records/save/UserData.h"
#include "hidden_object/meta/AbilityManager.h"
#include "hidden_object/upgrades/UIPanelTechUpgrade.h"
#include "menus/UIManager.h"
#include "menus/UIMenu.h"
#include "menus/home/UIPanelMainMenuNew.h"
#include "menus/popups/UIPopupManager.h"
#include "menus/status/UIStatus.h"
#include "menus/tutorial/TutorialData.h"
#include "menus/tutorial/TutorialManager.h"
#include "platform/base/PerGame.h"
#include "saves/DataManager.h"
#include "story/managers/ChapterManager.h"
#include "ui/localization/TableLocalizationManager.h"

REGISTER_CLASS(UIPanelMiniGame)

using Save = LevelMenuChallengeSave;

Ref<UIPanelMiniGame>& UIPanelMiniGame::myInstance() {
    static PerGame<Ref<UIPanelMiniGame>> instance;
    return *instance;
}

void UIPanelMiniGame::Awake() {
    Super::Awake();
    prevChapterButton->OnClick += {this, &UIPanelMiniGame::OnClickPrevChapterButton};
    nextChapterButton->OnClick += {this, &UIPanelMiniGame::OnClickNextChapterButton};
    chapterMenuButton->OnClick += {this, &UIPanelMiniGame::OnClickChapterMenuButton};
    buttonClose->OnClick += {this, &UIPanelMiniGame::ButtonPressedClose};
}

void UIPanelMiniGame::OnEnable() {
    myInstance() = this;
    if (UIStatus* status = G::StatusBar()) status->OnShowHideLevelMenuPopup(true);
    G::UI()->UpdateAndroidBackButton({this, &UIPanelMiniGame::ButtonPressedClose});
    G::AbilityManager().eventUpgradeFinished += {this, &UIPanelMiniGame::AbilityUpgradeFinished};
}

// Takes back what OnEnable has registered. The status bar and the UI manager are checked for null
// here.
void UIPanelMiniGame::OnDisable() {
    if (UIStatus* status = G::StatusBar()) status->OnShowHideLevelMenuPopup(false);
    if (UIManager* ui = G::UI()) ui->RemoveAndroidBackButton({this, &UIPanelMiniGame::ButtonPressedClose});
    G::AbilityManager().eventUpgradeFinished -= {this, &UIPanelMiniGame::AbilityUpgradeFinished};
    ButtonMiniGameContainer->Clear();
    shownChapterID = 0;
}

void UIPanelMiniGame::Show() {
    Super::Show();
    UpdateUI();
}

bool UIPanelMiniGame::ShowFinish() {
    if (!Super::ShowFinish()) return false;
    CheckTutorial();
    return true;
}

// ---- The ladder

void UIPanelMiniGame::UpdateUI() {
    const Chapter* chapter = G::Chapter().CurrentChapter();
    if (!chapter || !object->IsActive()) return;
    // A new chapter sets shownLevel to 0. ShowLevels computes at least 1 for the next level, so it
    // is then sure to scroll, even if that number is the same as in the chapter before.
    if (chapter->ID() != shownChapterID) {
        shownChapterID = chapter->ID();
        shownLevel = 0;
        ButtonMiniGameContainer->Clear();
        highscoreTable->LoadHighscore(shownChapterID, 0);
    }
    UpdateChapterNavigationButton(*chapter);
    ShowLevels(*chapter);
}

// As ChestGroup has them: one after the other is of bronze, silver and gold.
static void NumberChests(std::vector<LadderGrid::Level>& levels) {
    // Only levels with a chest are counted: chests at levels 3, 6, 9 and 12 get 0, 1, 2 and 0
    // again. ShowLevels calls this after adding the levels of the loop, so these continue the
    // count.
    int chests = 0;
    for (auto& level : levels)
        if (!level.row->ChallengeChestRewardTemplateId.empty()) level.chest = chests++ % 3;
}

static std::set<int> CompletedLevels(int chapterID) {
    std::set<int> levels;
    for (const auto& save :
         FindRows(G::Data().UserData->LevelMenuChallengeSaves, &Save::ChapterId, chapterID))
        if (save->ChallengeCompleted) levels.insert(save->Level);
    return levels;
}

void UIPanelMiniGame::ShowLevels(const Chapter& chapter) {
    std::vector<LadderGrid::Level> levels;
    for (const auto& row : FindRows(G::GameDB().DB->LevelMenuChallenges, &LevelMenuChallengeDB::ChapterId,
                                    chapter.ID(), &LevelMenuChallengeDB::IsLooping, false))
        levels.push_back({row, row->Level});

    std::set<int> completed = CompletedLevels(chapter.ID());
    std::shared_ptr<Save> lockedLoop;
    // Adds levels of the loop one at a time, each only when the one before it is completed. With
    // ten regular levels, completing 10 adds 11, and completing 11 adds 12. It relies on the last
    // regular row being the highest level. While the loops are locked, the save of the next level
    // goes to the grid as lockedLoop instead of a new entry.
    while (!levels.empty() && chapter.IsLoopAvailable() && completed.count(levels.back().number)) {
        int number = levels.back().number + 1;
        auto row = levels.front().row->GetLevelMenuChallenge(number);
        if (!chapter.HOLoopsUnlocked() && row)
            lockedLoop = G::Data().UserData->GetLevelMenuChallengeSave(chapter.ID(), number);
        if (!row || lockedLoop) break;
        levels.push_back({row, number});
    }
    NumberChests(levels);

    // The lowest level not completed: 1 for a new player, 3 when 1, 2 and 4 are done. It can lie
    // past the end of the list when all levels in it are completed.
    int next = 1;
    while (completed.count(next)) ++next;
    ButtonMiniGameContainer->Show(std::move(levels), next, lockedLoop);
    // A refresh that leaves the next level unchanged keeps the place to which the player has
    // scrolled.
    if (next != shownLevel) ButtonMiniGameContainer->ScrollTo(next);
    shownLevel = next;
}

// ---- Navigation

void UIPanelMiniGame::UpdateChapterNavigationButton(const Chapter& chapter) {
    prevChapterID = G::Chapter().PreviousVisibleChapter();
    nextChapterID = G::Chapter().NextVisibleChapter();
    prevChapterButton->object->SetActive(prevChapterID > 0);
    nextChapterButton->object->SetActive(nextChapterID > 0);
    G::TableLocalization()->SetStringFormat(
        chapterText, {"String-Ladder", "Chapter {0}", {G::UI()->GetChapterNumber(chapter)}});
}

// When the chapter manager refuses the chapter, the ladder stays as it is. Otherwise the home
// panel is refreshed as well, since the current chapter has changed for it too.
void UIPanelMiniGame::ReloadPanel(int chapterID) {
    const Chapter* current = G::Chapter().CurrentChapter();
    if (chapterID == 0 && current) chapterID = current->ID();
    if (!G::Chapter().GoToChapter(chapterID)) return;
    if (UIPanelMainMenuNew* home = UIPanelMainMenuNew::myInstance()) home->UpdatingUI();
    UpdateUI();
}

void UIPanelMiniGame::OnClickChapterMenuButton() {
    // The same test as in ButtonPressedClose, made before isFromMap is set: a refused close would
    // otherwise leave the flag behind for a later one.
    if (G::UI()->IsBlocked() || isAnimating) return;
    G::UI()->menu->isFromMap = true;
    ButtonPressedClose();
}

void UIPanelMiniGame::ButtonPressedClose() {
    if (G::UI()->IsBlocked() || isAnimating) return;
    // Reads the flag and clears it in one go, so one visit from the map opens the map once. The
    // main panel follows in either case.
    if (std::exchange(G::UI()->menu->isFromMap, false)) G::Popup()->ShowMapPanel();
    GotoPanel(PanelMenuType::main);
}

void UIPanelMiniGame::AbilityUpgradeFinished(Ability&) {
    UIPanelTechUpgrade::ShowFinished();
}

// ---- For a new player

void UIPanelMiniGame::CheckTutorial() {
    // TutorialHO_24 has its turn when TutorialHO_23 does not exist, is completed or is not
    // enabled.
    const Tutorial* invitation = G::Tutorial().GetTutorial(TutorialType::TutorialHO_23);
    if (!invitation || invitation->Completed() || !invitation->IsEnabled()) StartRoutine(ShowTutorialHO_24());
}

Routine UIPanelMiniGame::ShowTutorialHO_24() {
    if (!G::Tutorial().CheckTutorialIsAvailable(TutorialType::TutorialHO_24)) co_return;
    co_await EndOfFrame();
    auto step = std::make_shared<TutorialData>(TutorialType::TutorialHO_24, TutorialDialoguePosition::Top,
                                               TutorialBackgroundLayerType::None);
    G::Popup()->ShowTutorialWithData(step);
}
