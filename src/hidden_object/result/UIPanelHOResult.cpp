#include "hidden_object/result/UIPanelHOResult.h"

#include <algorithm>
#include <utility>

#include "accounts/AdsManager.h"
#include "accounts/ThirdPartyManager.h"
#include "core/records/save/UserData.h"
#include "economy/player/PlayerManager.h"
#include "hidden_object/level/CoreEngineLoader.h"
#include "hidden_object/level/objectives/UIPanelChallengeConditionChecker.h"
#include "hidden_object/meta/AbilityManager.h"
#include "menus/Doors.h"
#include "menus/UIManager.h"
#include "menus/UIPanelFloatingMainMenu.h"
#include "menus/popups/UIPopupManager.h"
#include "menus/tutorial/TutorialManager.h"
#include "saves/DataManager.h"
#include "ui/framework/NotifBadge.h"
#include "ui/localization/TableLocalizationManager.h"

REGISTER_CLASS(UIPanelHOResult)

void UIPanelHOResult::Awake() {
    Super::Awake();
    struct Way {
        Button* button;
        void (UIPanelHOResult::*action)();
    };
    const Way ways[] = {{homeButton, &UIPanelHOResult::OnClickHome},
                        {closeButton, &UIPanelHOResult::OnClickHome},
                        {techUpgradeButton, &UIPanelHOResult::OnClickTechUpgradeMenu},
                        {ladderButton, &UIPanelHOResult::OnClickLadder},
                        {replayButton, &UIPanelHOResult::OnClickReplay},
                        {playButton, &UIPanelHOResult::OnClickPlay},
                        {continueButton, &UIPanelHOResult::OnClickContinue},
                        {previousButton, &UIPanelHOResult::OnClickPrevious},
                        {doubleCashReward, &UIPanelHOResult::OnClickDoubleCash},
                        {skipButton, &UIPanelHOResult::Skip}};
    for (const Way& way : ways) way.button->OnClick += {this, way.action};
    OnPopupShowFinish += {this, &UIPanelHOResult::OnShown};
}

// ---- It opens

void UIPanelHOResult::ShowPopup(LevelOutcome won) {
    outcome = std::move(won);
    blockInteractions = true;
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
    parentButton->alpha = 0;
    ShowLevel();
    ShowBest(outcome.formerBest);
}

void UIPanelHOResult::OnEnable() {
    G::AbilityManager().eventUpgradeFinished += {this, &UIPanelHOResult::ShowFinishedUpgrades};
    G::AbilityManager().eventAbilityLevelUp += {this, &UIPanelHOResult::ShowFinishedUpgrades};
    ShowFinishedUpgrades();
}

// The level can no longer be seen.
void UIPanelHOResult::OnShown() {
    G::CoreEngineLoader()->DisableGameEngine();
    if (outcome.isHighScore) SaveHighscore();
    sequence = StartRoutine(DisplayAnimations());
    CheckTutorial();
}

// The player climbs on the board once the new best was told.
void UIPanelHOResult::SaveHighscore() {
    int chapter = _saveData->ChapterId, level = _saveData->Level;
    auto onSaved = [this, chapter, level] {
        if (!blockInteractions && _saveData->Level == level) highscoreTable->LoadHighscore(chapter, level);
    };
    Leaderboards::Save(chapter, level, _saveData->Score, {this, onSaved});
}

// ---- The level that is shown

// That of the loader.
void UIPanelHOResult::ShowLevel() {
    _dbLevelMenuChallenge = G::CoreEngineLoader()->currentChallengeDB;
    _saveData = G::CoreEngineLoader()->currentChallengeSave;
    ClearResult();
    ShowBest(_saveData->OldHighScore);
    highscoreTable->LoadHighscore(_saveData->ChapterId, _saveData->Level, 0.05_s);
    SetChallenge();
}

void UIPanelHOResult::SetChallenge() {
    int level = _saveData->Level;
    challengeCompletedFailedText->SetText(_saveData->ChallengeCompleted ? "OBJECTIVE COMPLETED"
                                                                        : "OBJECTIVE");
    G::TableLocalization()->SetStringFormat(challengeLevelText, {"String-UI-Main", "Level {0}", {level}});
    previousLevelText->SetText(ToText(level - 1));
    nextLevelText->SetText(ToText(level + 1));
    previousButton->object->SetActive(level > 1);
    continueButton->object->SetActive(HasNext());
    replayButton->object->SetActive(_saveData->ChallengeCompleted);
    playButton->object->SetActive(!_saveData->ChallengeCompleted);
    // The second level invites to it.
    techUpgradeButton->object->SetActive(level > 1 ||
                                         !G::Tutorial().CheckTutorialIsAvailable(TutorialType::TutorialHO_4));
    ShowObjective();
}

bool UIPanelHOResult::HasNext() const {
    if (!_saveData->ChallengeCompleted || !_dbLevelMenuChallenge->GetNextLevelMenuChallenge()) return false;
    UserData& game = *G::Data().UserData;
    return game.GetLevelMenuChallengeSave(_saveData->ChapterId, _saveData->Level + 1)->Unlocked(game);
}

void UIPanelHOResult::ShowObjective() {
    const LevelMenuChallengeDB& row = *_dbLevelMenuChallenge;
    UIPanelChallengeConditionCollection::SayMainGoal(objectiveDescriptionText, row);
    objectivePanelImage->color =
        PanelAbstractObjective::ColorOf(ParseEnum<ConditionType>(row.MainConditionType));

    ChallengeConditionCollection->SetConditions(
        row, true, IsWonLevel() ? UIPanelChallengeConditionChecker::myInstance() : nullptr);
}

// It sleeps behind the screen.
bool UIPanelHOResult::IsWonLevel() const {
    const auto* checker = UIPanelChallengeConditionChecker::myInstance();
    return checker && checker->save == _saveData;
}

// ---- The ways on

// Back to the page from which the level was opened. The loader closes the screen once nobody sees it.
void UIPanelHOResult::OnClickHome() {
    if (!blockInteractions) G::CoreEngineLoader()->UnloadGameEngine();
}

void UIPanelHOResult::OnClickTechUpgradeMenu() {
    if (!blockInteractions) G::Popup()->ShowTechUpgradePanel();
}

void UIPanelHOResult::OnClickLadder() {
    PressAfterLesson(TutorialType::Tutorial_HOResult_LevelMenu, *ladderButton, OpenLadder);
}

void UIPanelHOResult::OnClickReplay() {
    PressAfterLesson(TutorialType::Tutorial_HOResult_ButtonReplay, *replayButton,
                     {this, &UIPanelHOResult::OpenLevel});
}

void UIPanelHOResult::OnClickPlay() {
    if (!blockInteractions) OpenLevel();
}

void UIPanelHOResult::OpenLevel() {
    G::Popup()->ShowPopupChapterMenuSwitch(false, _saveData);
}

void UIPanelHOResult::OnClickContinue() {
    if (blockInteractions) return;
    ShowLevelBeside(&CoreEngineLoader::SetNextChallenge);
    if (!_saveData->ChallengeCompleted) OpenLevel();
}

void UIPanelHOResult::OnClickPrevious() {
    if (!blockInteractions) ShowLevelBeside(&CoreEngineLoader::SetPreviousChallenge);
}

// On the ladder, with what the player has reached there so far.
void UIPanelHOResult::ShowLevelBeside(void (CoreEngineLoader::*step)()) {
    CoreEngineLoader& loader = *G::CoreEngineLoader();
    loader.SetChallenge(_saveData);  // the chapter's popup may have led to others
    (loader.*step)();
    ShowLevel();
    for (Animator* icon : starIcons) icon->SetTrigger("dim");
    IsWonLevel() ? ShowAllAtOnce() : ShowRating(std::max(_saveData->StarRating, 0.0f) / 6);
}

// ---- The cash once more

void UIPanelHOResult::OnClickDoubleCash() {
    if (blockInteractions || G::Popup()->IsPopupActive()) return;  // the offer is on its way
    G::Popup()->ShowPopupHoResultDoubleCashRewardedAds(
        "UIPopupRewardedAds_ShowHoResultDoubleCashRewardedAds_Description",
        G::UI()->GetSpriteReward(RewardType::Money), "+" + cashRewardText->GetText(),
        {this, [this] {
             G::ThirdParty()->Ads.ShowAdmobRewardedAd(
                 {this, [this, cash = shownCash](AdsStatus status) { OnAdsGetDoubleCash(status, cash); }});
         }});
}

static int64_t NextDoubleCash() {
    return ODateTime::Now().AddSeconds(double(G::Player().ChallengeDoubleCashInterval())).ticks;
}

bool UIPanelHOResult::MayDoubleCash() const {
    return ODateTime::Now().ticks >= G::Player().Save().ChallengeDoubleCashReadyAt;
}

// It may come after the player has left.
void UIPanelHOResult::OnAdsGetDoubleCash(AdsStatus status, double cash) {
    CDebug::LogNotice("[HO Result->DoubleCash].Ads Shown : ", status);
    if (!G::Popup()->ExplainAdsStatus(status)) return;
    PlayerManager& player = G::Player();
    if (!MayDoubleCash()) return;  // it was given already
    player.Save().ChallengeDoubleCashReadyAt = NextDoubleCash();
    player.AddCurrencyValue(CurrencyType::Advertisement, -1);
    player.AddCurrencyValue(CurrencyType::Money, cash);
    told.isDoubled = true;
    ShowCash(cash * 2);
    doubleCashReward->object->SetActive(false);
}

// ---- Upgrades that have finished

void UIPanelHOResult::ShowFinishedUpgrades() {
    upgradesNotif->SetUnread(int(G::AbilityManager().GetAbilityUpgraded().size()));
}

// ---- It closes

void UIPanelHOResult::Hide() {
    if (!object->IsActiveSelf()) return;
    UIPanelFloatingMainMenu& menu = *G::Popup()->floatingMainMenu;
    menu.panelStatus->OnHideHOResult();
    menu.Hide();
    Reset();
}

void UIPanelHOResult::OnDisable() {
    G::AbilityManager().eventUpgradeFinished -= {this, &UIPanelHOResult::ShowFinishedUpgrades};
    G::AbilityManager().eventAbilityLevelUp -= {this, &UIPanelHOResult::ShowFinishedUpgrades};
}
