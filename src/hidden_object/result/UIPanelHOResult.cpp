/*
 * Fills the result screen of a ladder level, answers its buttons and leads on to a neighbouring
 * level, the chapter's popup or the workshop. ShowPopup copies the outcome and sets the display to
 * zero before OnShowFinish starts the routines for the sequence and the tutorials. Until the
 * sequence clears blockInteractions, the navigation buttons do nothing. _dbLevelMenuChallenge and
 * _saveData mirror the loader's current level, so a step to a neighbour changes the loader first
 * and reads them again afterwards. Answers from ads and finished upgrades may come much later and
 * check the state anew.
 */
#include "hidden_object/result/UIPanelHOResult.h"

#include "accounts/AdsManager.h"
#include "accounts/ThirdPartyManager.h"
#include "core/records/save/UserData.h"
#include "economy/player/PlayerManager.h"
#include "hidden_object/level/CoreEngineLoader.h"
#include "hidden_object/level/objectives/UIPanelChallengeConditionChecker.h"
#include "hidden_object/meta/AbilityManager.h"
#include "menus/MenuNavigation.h"
#include "menus/UIManager.h"
#include "menus/UIPanelFloatingMainMenu.h"
#include "menus/popups/UIPopupManager.h"
#include "menus/tutorial/TutorialManager.h"
#include "saves/DataManager.h"
#include "ui/localization/TableLocalizationManager.h"

REGISTER_CLASS(UIPanelHOResult)

void UIPanelHOResult::Awake() {
    Super::Awake();
    struct Binding {
        Button* button;
        void (UIPanelHOResult::*action)();
    };
    const Binding bindings[] = {{homeButton, &UIPanelHOResult::OnClickHome},
                                {closeButton, &UIPanelHOResult::OnClickHome},
                                {techUpgradeButton, &UIPanelHOResult::OnClickTechUpgradeMenu},
                                {ladderButton, &UIPanelHOResult::OnClickLadder},
                                {replayButton, &UIPanelHOResult::OnClickReplay},
                                {playButton, &UIPanelHOResult::OnClickPlay},
                                {continueButton, &UIPanelHOResult::OnClickContinue},
                                {previousButton, &UIPanelHOResult::OnClickPrevious},
                                {doubleCashReward, &UIPanelHOResult::OnClickDoubleCash}};
    for (const Binding& binding : bindings) binding.button->OnClick += {this, binding.action};
    OnPopupShowFinish += {this, &UIPanelHOResult::OnShowFinish};
}

// ---- It opens

void UIPanelHOResult::ShowPopup() {
    // A copy, because GoToNeighbourLevel drops the checker while the outcome is still kept here.
    // The checker must be set before this call.
    outcome = checker->outcome;
    blockInteractions = isTelling = true;
    UIPanelFloatingMainMenu& menu = *G::Popup()->floatingMainMenu;
    menu.Show();
    menu.panelStatus->OnShowHOResult();
    menu.panelStatus->OpenPanels(PanelType::HOResult);
    // Below the menu, whose strip and shops lie over it, and so below all popups.
    object->SetParent(menu.object->Parent(), Placement::KeepLocal);
    object->SetSiblingIndex(menu.object->SiblingIndex());

    // It is a place, not a popup: news and questions need not wait until it closes.
    ShowStart();
    G::UI()->AddAndroidQueue({this, &UIPopup::OnBackKey});
    // DisplayAnimations fades the buttons in at its end, and AbilityUpgradeFinishedCo takes full
    // alpha as the sign that the result has been seen.
    parentButton->alpha = 0;
    InitDefaultValues();
    // Must follow InitDefaultValues, which writes OldHighScore into the same text.
    HighscoreText->SetText(ToString(outcome.formerBest));
    LoadSaveDataNonAnim(!outcome.isHighScore);  // else once the new best is on the leaderboard
    G::CoreEngineLoader()->DisableGameEngine();
}

void UIPanelHOResult::OnEnable() {
    // OnDisable takes this off again with the same pair, so reports arrive only while the screen
    // is enabled.
    G::AbilityManager().eventUpgradeFinished += {this, &UIPanelHOResult::AbilityUpgradeFinished};
}

void UIPanelHOResult::OnShowFinish() {
    // Both run side by side. Tutorials that are ready early wait for the sequence to release them.
    StartRoutine(DisplayAnimations());
    StartRoutine(BeginTutorials());
}

// ---- The level that is shown

void UIPanelHOResult::InitDefaultValuesNoMiddle() {
    // These do not follow the loader by themselves: call this after each change of its level and
    // before anything that reads them.
    _dbLevelMenuChallenge = G::CoreEngineLoader()->currentChallengeDB;
    _saveData = G::CoreEngineLoader()->currentChallengeSave;
}

void UIPanelHOResult::InitDefaultValues() {
    InitDefaultValuesNoMiddle();
    for (Text* text : {scoreText.Get(), ratingText.Get()}) text->SetText("0");
    for (Text* count : starTexts) count->SetText("0");
    for (Animator* icon : starIcons) icon->SetTrigger("dim");
    HighscoreText->SetText(ToString(_saveData->OldHighScore));
    ShowCash(0);
    for (SceneObject* item : rewardItems) item->SetActive(false);
    for (SceneObject* part : {newHighScoreText->object, newStarVFX.Get(), doubleCashReward->object})
        part->SetActive(false);

    // Before the values are set: a ring that is still filling would overwrite the zero below, and
    // the pulse of a new best would never stop.
    for (SceneObject* part : {newHighScoreText->object, circleStarBar->object}) Tween::KillAll(part);
    circleStarBar->fillAmount = 0;
    circleRotateBar->SetActive(false);
    // Leaves only the picture for no star, from which ReachStar goes on.
    for (SceneObject* star : starObject) star->SetActive(star == starObject[0]);
}

void UIPanelHOResult::LoadSaveDataNonAnim(bool loadHighscore) {
    highscoreTable->Init(_saveData->ChapterId, _saveData->Level, 0.05_s, loadHighscore);
    SetChallenge();
}

void UIPanelHOResult::SetChallenge() {
    int level = _saveData->Level;
    challengeCompletedFailedText->SetText(_saveData->ChallengeCompleted ? "OBJECTIVE COMPLETED"
                                                                        : "OBJECTIVE");
    G::TableLocalization()->SetStringFormat(challengeLevelText, {"String-UI-Main", "Level {0}", {level}});
    previousLevelText->SetText(ToString(level - 1));
    nextLevelText->SetText(ToString(level + 1));
    previousButton->object->SetActive(level > 1);
    // Replay and play exclude each other: a completed level offers the first, an open one the
    // second.
    replayButton->object->SetActive(_saveData->ChallengeCompleted);
    playButton->object->SetActive(!_saveData->ChallengeCompleted);

    const LevelMenuChallengeDB& row = *_dbLevelMenuChallenge;
    UserData& game = *G::Data().UserData;
    // The save of the next level is looked up only if there is a row for that level. On the last
    // one the button stays hidden.
    continueButton->object->SetActive(
        row.GetNextLevelMenuChallenge() &&
        game.GetLevelMenuChallengeSave(_saveData->ChapterId, level + 1)->Unlocked(game));

    UIPanelChallengeConditionCollection::SayMainGoal(objectiveDescriptionText, row);
    // The checker is null once a neighbour is shown, since its results belong to the won level
    // alone.
    ChallengeConditionCollection->SetConditions(row, true, checker);
    objectivePanelImage->color =
        PanelAbstractObjective::ColorOf(ParseEnum<ConditionType>(row.MainConditionType));
}

// ---- Navigation

// Back to the page from which the level was opened. The loader closes the screen once nobody sees it.
void UIPanelHOResult::OnClickHome() {
    if (!blockInteractions) G::CoreEngineLoader()->UnloadGameEngine();
}

void UIPanelHOResult::OnClickTechUpgradeMenu() {
    if (blockInteractions) return;
    // The page and the panel are opened by the callback, after the unloading. It captures nothing
    // and so does not depend on this screen.
    G::CoreEngineLoader()->UnloadGameEngine([] {
        GoToPage(PanelMenuType::main);
        G::Popup()->ShowTechUpgradePanel();
    });
}

void UIPanelHOResult::OnClickLadder() {
    PressAfterTutorial(TutorialType::Tutorial_HOResult_LevelMenu, *ladderButton, OpenLadder);
}

void UIPanelHOResult::OnClickReplay() {
    PressAfterTutorial(TutorialType::Tutorial_HOResult_ButtonReplay, *replayButton,
                       {this, &UIPanelHOResult::OnClickPlay});
}

void UIPanelHOResult::OnClickPlay() {
    // Replay ends here as well, after its tutorial, so the block is tested a second time on that
    // way.
    if (!blockInteractions) G::Popup()->ShowPopupChapterMenuSwitch(false, _saveData);
}

void UIPanelHOResult::OnClickContinue() {
    if (blockInteractions) return;
    GoToNeighbourLevel(&CoreEngineLoader::SetNextChallenge);
    // Score, stars and cash of the won level stay in view, while OnClickPrevious resets them.
    InitDefaultValuesNoMiddle();
    // A completed level is shown at once. For one still to be played the popup opens first, and
    // the screen changes behind it half a second later.
    if (_saveData->ChallengeCompleted) return LoadSaveDataNonAnim(true);
    OnClickPlay();
    // Once the popup has faded in over it.
    CallAfter(this, 0.5_s, {this, [this] { LoadSaveDataNonAnim(true); }});
}

void UIPanelHOResult::OnClickPrevious() {
    if (blockInteractions) return;
    GoToNeighbourLevel(&CoreEngineLoader::SetPreviousChallenge);
    // The loader has moved already, so this reads the previous level and clears what was told of
    // the won one.
    InitDefaultValues();
    LoadSaveDataNonAnim(true);
}

// From the level that is shown: in the chapter's popup the player may have looked at others.
void UIPanelHOResult::GoToNeighbourLevel(void (CoreEngineLoader::*step)()) {
    checker = nullptr;
    // Puts the loader back before the step. If level 7 is shown and the player looked at level 3
    // in the popup, next must lead to 8 and not to 4.
    G::CoreEngineLoader()->SetChallenge(_saveData);
    (G::CoreEngineLoader()->*step)();
}

// ---- The cash once more

void UIPanelHOResult::OnClickDoubleCash() {
    if (G::Popup()->IsPopupActive()) return;  // the offer is on its way
    G::Popup()->ShowPopupHoResultDoubleCashRewardedAds(
        "UIPopupRewardedAds_ShowHoResultDoubleCashRewardedAds_Description",
        G::UI()->GetSpriteReward(RewardType::Money), "+" + cashRewardText->GetText(),
        {this, [this] {
             // The sum is fixed when the ad is requested: going to the previous level sets
             // shownCash to 0 before the answer comes.
             G::ThirdParty()->Ads.ShowAdmobRewardedAd(
                 {this, [this, cash = shownCash](AdsStatus status) { OnAdsGetDoubleCash(status, cash); }});
         }});
}

bool UIPanelHOResult::MayDoubleCash() const {
    return ODateTime::Now().ticks >= G::Player().Save().ChallengeDoubleCashReadyAt;
}

// It may come after the player has left.
void UIPanelHOResult::OnAdsGetDoubleCash(AdsStatus status, double cash) {
    CDebug::LogNotice("[HO Result->DoubleCash].Ads Shown : ", status);
    // On false nothing is paid, and the waiting time does not start.
    if (!G::Popup()->ExplainAdsStatus(status)) return;
    PlayerManager& player = G::Player();
    if (!MayDoubleCash()) return;  // it was given already
    // Set before the payment, so that a second answer fails the test above until the interval has
    // passed.
    player.Save().ChallengeDoubleCashReadyAt =
        ODateTime::Now().AddSeconds(double(player.ChallengeDoubleCashInterval())).ticks;
    player.AddCurrencyValue(CurrencyType::Advertisement, -1);
    player.AddCurrencyValue(CurrencyType::Money, cash);
    // The counted cash was given before, so only the same sum is added: 30 on screen pays another
    // 30 and then reads 60. The button goes, as shownCash now holds the doubled sum.
    ShowCash(cash * 2);
    doubleCashReward->object->SetActive(false);
}

// ---- An upgrade has finished

// Reported twice a second until it is collected.
void UIPanelHOResult::AbilityUpgradeFinished(Ability&) {
    // While handOff runs, further reports are ignored. One that arrives during a tutorial is
    // dropped, and a later report tries again.
    if (!handOff && !G::Tutorial().isTutorialRunning()) handOff = StartRoutine(AbilityUpgradeFinishedCo());
}

// The player first sees the result, and what else there is to see.
Routine UIPanelHOResult::AbilityUpgradeFinishedCo() {
    // Looks at the alpha after each wait, so at least half a second passes even if the buttons are
    // visible already.
    do co_await WaitReal(0.5_s);
    while (parentButton->alpha < 1);
    co_await WaitReal(0.25_s);
    auto isBusy = [] { return G::Popup()->IsPopupActive() || G::Tutorial().isTutorialRunning(); };
    // The inner loop waits until no popup or tutorial is open. If one has opened during the short
    // pause after it, the waiting starts over.
    do {
        while (isBusy()) co_await WaitReal(0.1_s);
        co_await WaitReal(0.25_s);
    } while (isBusy());  // the player has just opened something
    // A tutorial may have led to the workshop meanwhile.
    if (!G::AbilityManager().GetAbilityUpgraded().empty()) OnClickTechUpgradeMenu();
}

// ---- It closes

void UIPanelHOResult::Hide() {
    // A second call does nothing, so the menu and the status panel are told only once for each
    // showing.
    if (!object->IsActiveSelf()) return;
    UIPanelFloatingMainMenu& menu = *G::Popup()->floatingMainMenu;
    menu.panelStatus->OnHideHOResult();
    menu.Hide();
    Reset();
}

void UIPanelHOResult::OnDisable() {
    // The pair must equal the one added in OnEnable, or the handler stays registered.
    G::AbilityManager().eventUpgradeFinished -= {this, &UIPanelHOResult::AbilityUpgradeFinished};
}
