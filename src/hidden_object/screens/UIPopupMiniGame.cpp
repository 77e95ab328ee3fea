/*
 * Prepares a level for play: it says what the level asks and gives, lets the player arm boosters,
 * and leads to the game, the ladder or the shop. InitPopupContent is the centre. It chooses the
 * level, on which all else depends, fills the texts and panels, and ends in UpdateUI, which sets
 * what changes while the popup is open: slots, keys and buttons. Show, an unlock and the shop's
 * callback all go through it, so row and save are chosen anew each time. The row may be null, and
 * most steps allow for that.
 */
#include "hidden_object/screens/UIPopupMiniGame.h"

#include "accounts/TrackingManager.h"
#include "core/records/save/UserData.h"
#include "economy/player/PlayerManager.h"
#include "hidden_object/level/CoreEngineLoader.h"
#include "hidden_object/level/HOScriptableData.h"
#include "hidden_object/meta/BoosterManager.h"
#include "hidden_object/meta/DroneManager.h"
#include "menus/MenuNavigation.h"
#include "menus/UIManager.h"
#include "menus/popups/UIPopupManager.h"
#include "platform/text/Format.h"
#include "saves/DataManager.h"
#include "story/managers/ChapterManager.h"
#include "story/screens/FetchPicture.h"
#include "ui/localization/TableLocalizationManager.h"

REGISTER_CLASS(UIPopupMiniGame)

void UIPopupMiniGame::Awake() {
    Super::Awake();
    unlockButton->OnClick += {this, &UIPopupMiniGame::OnClickUnlockButton};
    playButton->OnClick += {this, &UIPopupMiniGame::OnClickPlayButton};
    playBlockedButton->OnClick += {this, &UIPopupMiniGame::OnClickPlayBlockedButton};
    ladderButton->OnClick += {this, &UIPopupMiniGame::OnClickLadderButton};
    vivuzivShopButton->OnClick += {this, &UIPopupMiniGame::OnClickVivuzivShopButton};
    showDetailsButton->OnClick += {this, &UIPopupMiniGame::OnClickShowDetails};
    for (BoosterSlot* slot : slots)
        slot->slotButton->OnClick += {this, [this, slot] {
                                          // The slot is asked after the press: the tutorial is
                                          // checked when the press has left it armed, not when it
                                          // has released it.
                                          slot->Press();
                                          if (slot->IsArmed()) CheckTutorialBooster(*slot, false);
                                      }};
}

void UIPopupMiniGame::OnEnable() {
    Super::OnEnable();
    unlimitedRewardTimer->UpdateUI();
    // ShowWay shows playBlockedButton by the number of lives, so a change in that number has to
    // refresh the buttons. OnDisable removes the same handler.
    ChallengeConditionCollectionDetails->Reset();
    // One may come back while the player waits for it here.
    if (Booster* lives = G::BoosterManager().GetBooster(BoosterType::lifes))
        lives->OnAmountChanged += {this, &UIPopupMiniGame::UpdateUI};
}

void UIPopupMiniGame::OnDisable() {
    if (Booster* lives = G::BoosterManager().GetBooster(BoosterType::lifes))
        lives->OnAmountChanged -= {this, &UIPopupMiniGame::UpdateUI};
    Super::OnDisable();
}

void UIPopupMiniGame::Show() {
    // The content comes first, so that the popup does not appear with the level it showed last
    // time.
    InitPopupContent();
    Super::Show();
}

// ---- What it says

void UIPopupMiniGame::InitPopupContent() {
    // Has to come first: everything below reads row and save.
    ChooseLevel();
    Chapter* chapter = G::Chapter().CurrentChapter();
    if (!chapter) return CDebug::LogNotice("[UIPopupMiniGame].No current chapter");
    chapter->Save().IsStoryModeSelected = false;

    // Drones are allowed unless the level has a DronesLocked condition; without a row there are
    // none. This is set before the loop over the slots, because IsOfUse reads it.
    isDroneChallengeMode = row && !row->getChallengeCondition(ConditionType::DronesLocked);
    G::BoosterManager().ResetActiveBoosters();
    for (size_t i = 0; i < slots.size(); ++i) {
        // Lets others find a slot by the type of its booster; the value is its index in slots.
        G::BoosterManager().BoosterSlotReference[slots[i]->type] = int(i);
        slots[i]->SetUsable(IsOfUse(slots[i]->type));
    }
    // A save at level 0 is announced as level 1.
    G::TableLocalization()->SetStringFormat(headerText,
                                            {"String-Level", "LEVEL {0}", {std::max(save->Level, 1)}});
    G::TableLocalization()->SetStringFormat(
        chapterText, {"String-UI-Main", "CHAPTER {0}", {G::UI()->GetChapterNumber(*chapter)}});
    aboutLevel->SetActive(row != nullptr);
    ShowDrones();
    row ? ShowLevel() : FetchPicture(room, "", roomLoading);
    UpdateUI();
}

// The drone booster needs a level with drones, and hintSuperGoggle any mode but a stealth one. A
// level without a GameMode condition allows the goggle, and so does a missing row.
bool UIPopupMiniGame::IsOfUse(BoosterType type) const {
    if (type == BoosterType::objectProcessingSpeedUp) return isDroneChallengeMode;
    if (type != BoosterType::hintSuperGoggle || !row) return true;
    auto mode = row->getChallengeCondition(ConditionType::GameMode);
    return !mode || !IsStealth(ParseEnum<GameMode>(mode->ConditionValue));  // hints show nothing there
}

void UIPopupMiniGame::ShowLevel() {
    ChallengeConditionCollection->SetConditions(*row, false);
    ChallengeConditionCollectionDetails->SetConditions(*row, true);
    // A bonus that the player already has is not promised again.
    rewardPanel->SetActive(!row->ChallengeBonusRewardTemplateId.empty() &&
                           !save->IsChallengeBonusRewardGiven);
    for (const auto& asked : row->getChallengeRewardConditions())
        PanelAbstractObjective::SayGoal(giftText, ParseEnum<ConditionType>(asked->ConditionType),
                                        asked->ConditionValue);
    bonusChallengesText->SetActive(row->IsLooping);
    difficultyGO->SetActive(!row->DifficultyNaming.empty());
    difficultyNaming->SetText(row->DifficultyNaming);
    FetchPicture(room, row->CoreEngineParameters + "-level", roomLoading, row->CoreEngineParameters);
}

// The loader's choice counts only when it has both save and row. If either is missing, both are
// replaced by the latest level of the chapter, so that they never come from different levels.
// Without a current chapter the loader's values stay, even when null.
void UIPopupMiniGame::ChooseLevel() {
    const CoreEngineLoader& loader = *G::CoreEngineLoader();
    save = loader.currentChallengeSave;
    row = loader.currentChallengeDB;
    const Chapter* chapter = G::Chapter().CurrentChapter();
    if ((save && row) || !chapter) return;
    save = G::Data().UserData->GetLatestLevel(chapter->ID());
    row = save->GetChallengeDB();
}

void UIPopupMiniGame::ShowDrones() {
    droneChallengePanel->SetActive(isDroneChallengeMode);
    DroneData* drone = G::DroneManager().GetSelectedDrone();
    if (!isDroneChallengeMode || !drone) return;
    // One drone unless the ability says otherwise. With a value of 2 and three images, places 0
    // and 1 are unlocked and filled, and place 2 stays off. droneBGUnlocked must be at least as
    // long as droneImage.
    int inUse = int(drone->GetAbilityValue("drone_droneInUse", 1));
    for (int i = 0; i < int(droneImage.size()); ++i) {
        droneBGUnlocked[i]->SetActive(i < inUse);
        if (i < inUse) FetchPicture(droneImage[i], drone->ButtonImageName());
    }
}

void UIPopupMiniGame::UpdateUI() {
    const Chapter* chapter = G::Chapter().CurrentChapter();
    // The lives can change at any time while the popup is enabled, so this may be called without a
    // chapter or a chosen level.
    if (!chapter || !save) return;
    for (BoosterSlot* slot : slots) slot->UpdateUI();
    platinumKeyAmountText->SetText(FormatNumber(G::Player().PlatinumKey(), "n0"));
    ShowWay(*chapter);
}

void UIPopupMiniGame::ShowWay(const Chapter& chapter) {
    // Past level 1 the chapter counts as open even without the flag. At level 1 without it, an
    // available chapter shows unlockButton and no playButton. In a locked loop, say at level 12,
    // isOpen is true and unlockButton is active together with playButton.
    bool isOpen = chapter.Save().HOUnlocked || save->Level > 1;
    bool isLoopLocked = row && row->IsLooping && !chapter.HOLoopsUnlocked();
    bool isAvailable = chapter.IsHOAvailable();
    comingSoonButton->object->SetActive(!isAvailable);
    playButton->object->SetActive(isAvailable && isOpen);
    // Depends on the lives alone and may be active along with playButton; OnClickPlayButton looks
    // at it before it starts anything.
    playBlockedButton->object->SetActive(!G::BoosterManager().HasBooster(BoosterType::lifes));
    unlockButton->object->SetActive(isAvailable && (!isOpen || isLoopLocked));
}

// ---- The way into the level

void UIPopupMiniGame::OnClickUnlockButton() {
    Chapter* chapter = G::Chapter().CurrentChapter();
    if (!Frame().AcceptsInput() || !chapter || !row) return;
    // Either unlock costs one platinum key. Without one the player is led to the shop, and nothing
    // is changed.
    if (G::Player().InsufficientCurrency(CurrencyType::PlatinumKey, 1)) return OnClickVivuzivShopButton();
    (row->IsLooping ? chapter->Save().HOLoopsUnlocked : chapter->Save().HOUnlocked) = true;
    G::Tracking()->TrackEventSpendVirtualCurrency(
        chapter->Name() + (row->IsLooping ? "_HOLoopsUnlocked" : "_HOUnlocked"), CurrencyType::PlatinumKey,
        1);
    G::Player().AddCurrencyValue(CurrencyType::PlatinumKey, -1);
    // The flag just set changes what ShowWay shows, so the whole content is built again. This also
    // resets the active boosters.
    InitPopupContent();
}

void UIPopupMiniGame::OnClickPlayButton() {
    if (!Frame().AcceptsInput() || !row) return;
    if (playBlockedButton->object->IsActive()) return OnClickPlayBlockedButton();  // a tutorial led here
    // The slots are equipped before the boosters are asked below, and both flags are set before
    // the loading starts. Hints count as unlimited with an active hintSuperGoggle or with
    // unlimited hints of their own.
    for (BoosterSlot* slot : slots) slot->Equip();
    const BoosterManager& boosters = G::BoosterManager();
    G::UI()->isUnlimitedLifeOnForHO = boosters.IsUnlimitedBoosterOn(BoosterType::lifes);
    G::UI()->isUnlimitedHintOnForHO =
        boosters.IsActive(BoosterType::hintSuperGoggle) || boosters.AreHintsUnlimited();
    CDebug::LogWarning("G.UI.isUnlimitedHintOnForHO: ", G::UI()->isUnlimitedHintOnForHO);
    G::CoreEngineLoader()->LoadGameEngine();
    Frame().Hide();
    G::Tracking()->DoTrackOnce("funnel__14_play_challenge_clicked");
}

void UIPopupMiniGame::OnClickPlayBlockedButton() {
    G::Popup()->ShowNotEnoughCurrencyPopup(CurrencyType::Life);
}

void UIPopupMiniGame::OnClickLadderButton() {
    if (!Frame().AcceptsInput()) return;
    Frame().Hide();
    OpenLadder();
}

void UIPopupMiniGame::OnClickVivuzivShopButton() {
    // The callback builds the content again, as a purchase may have changed the keys and boosters
    // on display, and then checks whether a booster tutorial is due.
    G::Popup()->ShowVivuzivShopPopup({this, [this] {
                                          InitPopupContent();
                                          CheckTutorialBooster();
                                      }});
}

void UIPopupMiniGame::OnClickShowDetails() {
    ChallengeConditionCollectionDetails->Show();
}
