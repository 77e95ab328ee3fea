/*
 * Switches one popup between a story page and a games page for the current chapter. Show picks the
 * first page, and the two buttons change it later; each way fills the page, makes it visible
 * through ShowPage and then checks its tutorials. While the popup is enabled, currency changes
 * refresh the visible page only. When it has hidden, the screens that may lie below are refreshed
 * too.
 */
#include "story/screens/UIPopupChapterMenuSwitch.h"

#include "core/records/save/UserData.h"
#include "economy/player/CurrencyEngine.h"
#include "hidden_object/level/CoreEngineLoader.h"
#include "hidden_object/screens/UIPanelMiniGame.h"
#include "menus/UIManager.h"
#include "menus/home/UIPanelMainMenuNew.h"
#include "menus/tutorial/TutorialManager.h"
#include "saves/DataManager.h"
#include "story/managers/ChapterManager.h"

REGISTER_CLASS(UIPopupChapterMenuSwitch)

void UIPopupChapterMenuSwitch::DescribeMethods(MethodList& list) {
    list.Add("Show", With<bool, std::shared_ptr<LevelMenuChallengeSave>>(&UIPopupChapterMenuSwitch::Show));
}

void UIPopupChapterMenuSwitch::Awake() {
    Super::Awake();
    StoryButton->OnClick += {this, &UIPopupChapterMenuSwitch::SwitchToStory};
    GamesButton->OnClick += {this, &UIPopupChapterMenuSwitch::SwitchToMinigame};
}

void UIPopupChapterMenuSwitch::OnEnable() {
    G::Currency().OnCurrencyChanged += {this, &UIPopupChapterMenuSwitch::Currency_OnCurrencyChanged};
}

void UIPopupChapterMenuSwitch::OnDisable() {
    G::Currency().OnCurrencyChanged -= {this, &UIPopupChapterMenuSwitch::Currency_OnCurrencyChanged};
}

// After a pause of the game all amounts are reported, changed or not, and none has counted before.
void UIPopupChapterMenuSwitch::Currency_OnCurrencyChanged(double, double missing, CurrencyType) {
    if (IsClosing()) return;  // the level that begins keeps its boosters
    if (_UIPopupStory->object->IsActiveSelf()) return _UIPopupStory->UpdatingUI();
    // For reports with 30, 10 and 0 missing, the first two only update the page, and the 0 ends
    // the count and runs InitPopupContent. A 0 without a count before it only updates the page as
    // well.
    bool hasCounted = std::exchange(isCounting, missing != 0);
    missing == 0 && hasCounted ? _UIPopupMiniGame->InitPopupContent() : _UIPopupMiniGame->UpdateUI();
}

// In the first chapter, where tutorials then lead from there to the games.
static bool IsStoryFirst() {
    using enum TutorialType;
    const Chapter* chapter = G::Chapter().CurrentChapter();
    if (!chapter || chapter->ID() != ChapterManager::ChapterOneID) return false;
    const TutorialManager& tutorials = G::Tutorial();
    return tutorials.isTutorialEnabled() &&
           tutorials.CheckTutorialIsAvailable(Tutorial_MainMenu_StoryPopup_1) &&
           !tutorials.CheckPreviousTutorialCompleted(Tutorial_MainMenu_StoryPopup_3);
}

void UIPopupChapterMenuSwitch::Show(bool showStory, std::shared_ptr<LevelMenuChallengeSave> save) {
    // A call while the popup is open or animating is ignored, `save` included, and the page stays
    // as it is.
    if (isAnimating || isActive) return;
    Show();
    showStory || IsStoryFirst() ? SwitchToStory() : ShowMinigame(std::move(save));
}

void UIPopupChapterMenuSwitch::DoHide(bool closeResultScreen) {
    // The engine is unloaded only if it is the current state, so the flag has no effect elsewhere.
    if (closeResultScreen && G::UI()->currentStateMenu == StateMenu::CoreGameEngine)
        G::CoreEngineLoader()->UnloadGameEngine();
    Hide();
}

void UIPopupChapterMenuSwitch::HideFinish() {
    Super::HideFinish();
    if (UIPanelMainMenuNew* home = UIPanelMainMenuNew::myInstance()) home->UpdatingUI();
    if (UIPanelMiniGame* ladder = UIPanelMiniGame::myInstance()) ladder->UpdateUI();
}

// ---- Its pages

void UIPopupChapterMenuSwitch::ShowPage(bool isStory) {
    // The button of the visible page is disabled, so only the other page can be chosen.
    StoryButton->interactable = !isStory;
    GamesButton->interactable = isStory;
    _UIPopupStory->object->SetActive(isStory);
    _UIPopupMiniGame->object->SetActive(!isStory);
}

void UIPopupChapterMenuSwitch::SwitchToStory() {
    _UIPopupStory->UpdatingUI();
    ShowPage(true);
    CheckTutorialStory();
}

void UIPopupChapterMenuSwitch::ShowMinigame(std::shared_ptr<LevelMenuChallengeSave> save) {
    const Chapter* chapter = G::Chapter().CurrentChapter();
    // Without a chapter there is no latest level to look up, so the story page takes over.
    if (!chapter) return SwitchToStory();
    if (!save) save = G::Data().UserData->GetLatestLevel(chapter->ID());
    // InitPopupContent takes no argument, so the level is handed to the loader before it runs.
    G::CoreEngineLoader()->SetChallenge(save);
    // From level 2 on the flag is set. At level 1 it keeps its value, so an earlier unlocking
    // isn't undone.
    if (save->Level >= 2) chapter->Save().HOUnlocked = true;
    _UIPopupMiniGame->InitPopupContent();
    ShowPage(false);
    _UIPopupMiniGame->CheckTutorial();
    CheckTutorialGames();
}
