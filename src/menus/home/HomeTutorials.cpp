// The home page's tutorials.

#include "accounts/TrackingManager.h"
#include "menus/MenuNavigation.h"
#include "menus/UIManager.h"
#include "menus/home/UIPanelMainMenuNew.h"
#include "menus/popups/UIPopupManager.h"
#include "menus/status/UIStatus.h"
#include "menus/tutorial/TutorialData.h"
#include "menus/tutorial/TutorialManager.h"
#include "story/managers/ChapterManager.h"
#include "ui/framework/UIAnimation.h"

using enum TutorialType;
using namespace TutorialStepNames;

namespace {

bool IsOn(PanelMenuType page) {
    return G::UI()->currentPanelMenuType == page;
}

// Chapters that the game does not have count as played.
bool IsPlayed(int chapterID) {
    // A null chapter makes the result true, so a missing prologue does not hold back the tutorials
    // that wait for it.
    const Chapter* chapter = G::Chapter().GetChapter(chapterID);
    return !chapter || chapter->Completed();
}

// One that waits until nothing else is open.
std::shared_ptr<TutorialData> Step(TutorialType type, TutorialDialoguePosition text,
                                   TutorialBackgroundLayerType layer, SceneObject* target = nullptr) {
    auto step = std::make_shared<TutorialData>(type, text, layer, target);
    step->IsNotOverlappingPopup = true;
    return step;
}

}  // namespace

// Leads new players to the story first, then to its games, and then to what the levels bring.
void UIPanelMainMenuNew::CheckTutorial() {
    if (G::UI()->targetStateMenu != StateMenu::home || !IsActiveAndEnabled())
        return;  // the player has gone on
    // The cheap reasons to do nothing come first: no current chapter, another page in front,
    // tutorials switched off, or one already running.
    const Chapter* chapter = G::Chapter().CurrentChapter();
    if (!chapter || !IsOn(PanelMenuType::main)) return;
    if (!G::Tutorial().isTutorialEnabled() || G::Tutorial().isTutorialRunning()) return;

    bool knowsStory = G::Tutorial().CheckPreviousTutorialCompleted(Tutorial_MainMenu_StoryPopup_3);
    bool knowsGames = G::Tutorial().CheckPreviousTutorialCompleted(Tutorial_MainMenu_GamesPopup_4);
    bool isInFirst = chapter->ID() == ChapterManager::ChapterOneID && !chapter->Completed();
    // The two popups exclude each other within one pass, since this one needs knowsStory to be
    // false and the next needs it to be true. A player in an uncompleted chapter one gets the
    // story side; once that chapter is completed and the story steps are known, the games side
    // follows.
    if (IsPlayed(ChapterManager::PrologueID) && isInFirst && !knowsStory)
        G::Popup()->ShowPopupChapterMenuSwitch(true, nullptr);
    // Behind the open story the levels would wait, and open over the chapter to which that leads.
    bool isOpen = G::Popup()->Queue().IsRequested("UIPopupChapterMenuSwitch");
    if (!isOpen && IsPlayed(ChapterManager::ChapterOneID) && knowsStory && !knowsGames)
        G::Popup()->ShowPopupChapterMenuSwitch(false, nullptr);

    // At level 1 there is nothing to explain yet; from level 2 on both routines start, and each
    // checks for itself whether its tutorial is still due.
    if (G::Data().UserData->GetLatestLevel(G::UI()->currentChapterID)->Level <= 1) return;
    StartRoutine(ShowChestProgress());
    StartRoutine(ShowLadder());
}

Routine UIPanelMainMenuNew::ShowChestProgress() {
    if (IsOn(PanelMenuType::miniGame) || !G::Tutorial().CheckTutorialIsAvailable(Chest_Rewards)) co_return;
    // The status bar is looked up after the wait, not before it, so that the step points at what
    // exists by the end of the frame.
    co_await EndOfFrame();
    UIStatus* status = G::StatusBar();
    if (!status) co_return;
    auto step = Step(Chest_Rewards, Middle, LayerHighlight);
    step->AddHighLightObject(status->panelProgressChestRT);
    // The second chest step hangs on the exit of this one, which keeps the two in order. The page
    // may have been left while the step was open, so it must still be active to start a routine.
    step->CallbackExit = {this, [this] {
                              if (IsActiveAndEnabled()) StartRoutine(ShowChestBar());
                          }};
    G::Popup()->ShowTutorialWithData(step);
}

Routine UIPanelMainMenuNew::ShowChestBar() {
    // Checked again, because the player may have changed the page while the first step was
    // showing.
    if (IsOn(PanelMenuType::miniGame)) co_return;
    co_await EndOfFrame();
    UIStatus* status = G::StatusBar();
    if (!status || !status->imageChestBar) co_return;
    auto step = Step(Chest_Rewards_Bar, Middle, LayerHighlight);
    step->AddHighLightObject(status->imageChestBar->object);
    // Highlights the first three buttons at most: with five there are three, with two both, and
    // with none just the bar. The 3 is typed as size_t because std::min needs both arguments to
    // have one type.
    for (size_t i = 0; i < std::min<size_t>(3, status->chestRewardButtons.size()); ++i)
        step->AddHighLightObject(status->chestRewardButtons[i]->object);
    G::Popup()->ShowTutorialWithData(step);
}

Routine UIPanelMainMenuNew::ShowLadder() {
    if (!G::Tutorial().CheckTutorialIsAvailable(TutorialHO_23)) co_return;
    co_await EndOfFrame();
    auto step = Step(TutorialHO_23, Top, LayerCutout, ladderButton->object);
    // The step cuts out the ladder button, and leaving the step opens the ladder just as that
    // button does.
    step->CallbackExit = {this, OpenLadder};
    G::Popup()->ShowTutorialWithData(step);
}

// ---- For whoever wants to show them again

Routine UIPanelMainMenuNew::ShowTutorialChapterMenu() {
    co_await EndOfFrame();
    auto step = Step(Tutorial_MainMenu_ChapterMenu, Top, LayerHighlight, playButton->object);
    step->CallbackExecute = {
        this, [this] {
            Action introduce(this, &UIPanelMainMenuNew::IntroduceChapterMenu);
            // The pause of 0.75 seconds runs as a routine of G::UI(), not of this page;
            // IntroduceChapterMenu follows when it is over.
            G::UI()->StartRoutine(UIAnimation::DelayCallbackCoroutine(0.75_s, introduce));
        }};
    G::Popup()->ShowTutorialWithData(step);
}

void UIPanelMainMenuNew::IntroduceChapterMenu() {
    G::Tracking()->DoTrackOnce("funnel__09_main_menu_tut_started");
    G::Popup()->ShowPopupChapterMenuSwitch(true, nullptr);
}

Routine UIPanelMainMenuNew::ShowTutorialHO_4() {
    co_await EndOfFrame();
    // The page is checked after the wait because it can change within that frame.
    if (!IsOn(PanelMenuType::main)) co_return;  // the player was quicker
    auto step = Step(TutorialHO_4, Top, LayerCutout, techUpgradeButton->object);
    step->CallbackExecute = [] { G::Popup()->ShowTechUpgradePanel(); };
    G::Popup()->ShowTutorialWithData(step);
}

void UIPanelMainMenuNew::ShowTutorial_MainMenu_Introduction() {
    // Built without Step, so this one does not ask to wait for open popups. It also sets no
    // callback: closing it leads nowhere further.
    auto step = std::make_shared<TutorialData>(Tutorial_MainMenu_Introduction, Middle, LayerHighlight,
                                               techUpgradeButton->object);
    step->IsEnableCloseLayer = true;
    G::Popup()->ShowTutorialWithData(step);
}
