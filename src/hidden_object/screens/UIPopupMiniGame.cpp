#include "hidden_object/screens/UIPopupMiniGame.h"

#include "accounts/TrackingManager.h"
#include "core/records/Ladder.h"
#include "core/records/save/UserData.h"
#include "economy/player/PlayerManager.h"
#include "hidden_object/level/CoreEngineLoader.h"
#include "hidden_object/level/HOScriptableData.h"
#include "hidden_object/meta/BoosterManager.h"
#include "hidden_object/meta/DroneManager.h"
#include "menus/Doors.h"
#include "menus/UIManager.h"
#include "menus/popups/UIPopupManager.h"
#include "platform/text/Format.h"
#include "saves/DataManager.h"
#include "story/managers/ChapterManager.h"
#include "story/screens/FetchPicture.h"
#include "ui/localization/TableLocalizationManager.h"
#include "ui/widgets/LabelOf.h"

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
                                          slot->Press();
                                          if (slot->IsArmed()) CheckTutorialBooster(*slot, false);
                                      }};
}

void UIPopupMiniGame::OnEnable() {
    Super::OnEnable();
    unlimitedRewardTimer->UpdateUI();
}

void UIPopupMiniGame::Show() {
    InitPopupContent();
    Super::Show();
}

// ---- What it says

void UIPopupMiniGame::InitPopupContent() {
    ChooseLevel();
    Chapter* chapter = G::Chapter().CurrentChapter();
    if (!chapter) return CDebug::LogNotice("[UIPopupMiniGame].No current chapter");
    chapter->Save().IsStoryModeSelected = false;

    G::BoosterManager().ResetActiveBoosters();
    for (size_t i = 0; i < slots.size(); ++i) {
        G::BoosterManager().BoosterSlotReference[slots[i]->type] = int(i);
        slots[i]->SetUsable(row && IsUseful(slots[i]->type));
    }
    G::TableLocalization()->SetStringFormat(headerText,
                                            {"String-Level", "LEVEL {0}", {std::max(save->Level, 1)}});
    G::TableLocalization()->SetStringFormat(
        chapterText, {"String-UI-Main", "CHAPTER {0}", {G::UI()->GetChapterNumber(*chapter)}});
    aboutLevel->SetActive(row != nullptr);
    ShowDrones();
    row ? ShowLevel() : FetchPicture(room, "", roomLoading);
    UpdateUI();
}

void UIPopupMiniGame::ShowLevel() {
    UIPanelChallengeConditionCollection::SayMainGoal(goalText, *row);
    ChallengeConditionCollection->SetConditions(*row, false);
    ChallengeConditionCollectionDetails->SetConditions(*row, true);
    ChallengeConditionCollectionDetails->Reset();
    ShowGift();
    bonusChallengesText->SetActive(row->IsLooping);
    difficultyGO->SetActive(!row->DifficultyNaming.empty());
    difficultyNaming->SetText(row->DifficultyNaming);
    FetchPicture(room, row->CoreEngineParameters + "-level", roomLoading, row->CoreEngineParameters);
}

void UIPopupMiniGame::ChooseLevel() {
    const CoreEngineLoader& loader = *G::CoreEngineLoader();
    save = loader.currentChallengeSave;
    row = loader.currentChallengeDB;
    const Chapter* chapter = G::Chapter().CurrentChapter();
    if ((save && row) || !chapter) return;
    save = G::Data().UserData->GetLatestLevel(chapter->ID());
    row = save->GetChallengeDB();
}

// What it asks for; or else the key, for which the player may have come.
void UIPopupMiniGame::ShowGift() {
    auto conditions = row->getChallengeRewardConditions();
    bool isGiven = row->ChallengeBonusRewardTemplateId.empty() || save->IsChallengeBonusRewardGiven;
    bool hasKey = !save->IsChallengeChestRewardGiven && HoldsInChest(*row, RewardType::Key);
    rewardPanel->SetActive(!isGiven || (conditions.empty() && hasKey));
    giftText->object->Parent()->SetActive(!conditions.empty() || hasKey);
    if (conditions.empty()) return giftText->SetText("Level_HasKey");
    const LevelMenuChallengeConditionDB& first = *conditions.front();
    PanelAbstractObjective::SayGoal(giftText, ParseEnum<ConditionType>(first.ConditionType),
                                    UIPanelChallengeConditionCollection::GoalOf(first, *row));
}

bool UIPopupMiniGame::HasDrones() const {
    return !row->getChallengeCondition(ConditionType::DronesLocked);
}

bool UIPopupMiniGame::IsVeiled() const {
    auto mode = row->getChallengeCondition(ConditionType::GameMode);
    return mode && HOScriptableData::IsVeiledMode(ParseEnum<GameMode>(mode->ConditionValue));
}

bool UIPopupMiniGame::IsUseful(BoosterType type) const {
    if (type == BoosterType::objectProcessingSpeedUp) return HasDrones();
    return type != BoosterType::hintSuperGoggle || !IsVeiled();  // nobody gives hints where things hide
}

void UIPopupMiniGame::ShowDrones() {
    bool hasDrones = row && HasDrones();
    droneChallengePanel->SetActive(hasDrones);
    DroneData* drone = G::DroneManager().GetSelectedDrone();
    if (!hasDrones || !drone) return;
    bool isVeiled = IsVeiled();
    droneChallengePanel->Find("label")->GetComponent<Text>()->SetText(
        isVeiled ? "Paper birds give hints" : "Paper birds carry your finds");
    int inUse =
        isVeiled ? HOScriptableData::DronesWhereVeiled : int(drone->GetAbilityValue("drone_droneInUse", 1));
    for (int i = 0; i < int(droneImage.size()); ++i) {
        droneBGUnlocked[i]->SetActive(i < inUse);
        if (i < inUse) FetchPicture(droneImage[i], drone->ButtonImageName());
    }
}

void UIPopupMiniGame::UpdateUI() {
    const Chapter* chapter = G::Chapter().CurrentChapter();
    if (!chapter || !save) return;
    for (BoosterSlot* slot : slots) slot->UpdateUI();
    platinumKeyAmountText->SetText(FormatNumber(G::Player().PlatinumKey(), "n0"));
    ShowWay(*chapter);
}

void UIPopupMiniGame::ShowWay(const Chapter& chapter) {
    bool isOpen = chapter.Save().HOUnlocked || save->Level > 1;
    bool isLoopLocked = row && row->IsLooping && !chapter.HOLoopsUnlocked();
    bool isAvailable = chapter.IsHOAvailable();
    bool isForSale = isAvailable && (!isOpen || isLoopLocked);
    bool hasLife = G::BoosterManager().HasBooster(BoosterType::lifes);
    comingSoonButton->object->SetActive(!isAvailable);
    playButton->object->SetActive(isAvailable && isOpen);
    playBlockedButton->object->SetActive(isAvailable && isOpen && !hasLife);
    unlockButton->object->SetActive(isForSale);
    earnKeyHint->SetActive(isForSale && G::Player().PlatinumKey() < 1);
    PlaceUnlocking(isForSale && isOpen);
}

// Its place is that of the play button. The loop can be played before it is bought, too: then it stands above
// the other buttons, which stay where the player is used to them.
void UIPopupMiniGame::PlaceUnlocking(bool isAbove) {
    unlockButton->object->SetHeight(isAbove ? 90 : 146);
    unlockButton->object->SetAnchoredPosition({0, isAbove ? 260.0f : 0});
    LabelOf(unlockButton)->SetText(isAbove ? "Keep bonus rounds" : "Open all levels");
    motto->SetActive(!isAbove);
    for (SceneObject* note : {droneChallengePanel.Get(), earnKeyHint.Get()})
        note->SetAnchoredPosition({0, isAbove ? -92.0f : -166});
}

// ---- The way into the level

void UIPopupMiniGame::OnClickUnlockButton() {
    Chapter* chapter = G::Chapter().CurrentChapter();
    if (!Frame().MayAnswer() || !chapter || !row) return;
    if (G::Player().InsufficientCurrency(CurrencyType::PlatinumKey, 1)) return OnClickVivuzivShopButton();
    if (!row->IsLooping) return Unlock();
    G::Popup()->AddPopup({.type = PopupType::Confirmation,
                          .sDescription = "UIPopupConfirmation_LoopToLadder",
                          .sOptionYES = "TextYes",
                          .sOptionNO = "TextNo",
                          .callbackAccept = {this, &UIPopupMiniGame::Unlock}});
}

void UIPopupMiniGame::Unlock() {
    Chapter* chapter = G::Chapter().CurrentChapter();
    bool& isUnlocked = row->IsLooping ? chapter->Save().HOLoopsUnlocked : chapter->Save().HOUnlocked;
    if (isUnlocked) return;
    // The question may have waited while the key went elsewhere.
    if (G::Player().InsufficientCurrency(CurrencyType::PlatinumKey, 1)) return OnClickVivuzivShopButton();
    isUnlocked = true;
    G::Tracking()->TrackEventSpendVirtualCurrency(
        chapter->Name() + (row->IsLooping ? "_HOLoopsUnlocked" : "_HOUnlocked"), CurrencyType::PlatinumKey,
        1);
    G::Player().AddCurrencyValue(CurrencyType::PlatinumKey, -1);
    InitPopupContent();
}

void UIPopupMiniGame::OnClickPlayButton() {
    if (!Frame().MayAnswer() || !row) return;
    if (playBlockedButton->object->IsActive()) return OnClickPlayBlockedButton();  // a lesson led here
    for (BoosterSlot* slot : slots) slot->TakeAlong();
    const BoosterManager& boosters = G::BoosterManager();
    G::UI()->isUnlimitedLifeOnForHO = boosters.IsUnlimitedBoosterOn(BoosterType::lifes);
    G::UI()->isUnlimitedHintOnForHO = boosters.IsActive(BoosterType::hintSuperGoggle) ||
                                      boosters.IsUnlimitedBoosterOn(BoosterType::hintTorchlight) ||
                                      boosters.IsUnlimitedBoosterOn(BoosterType::hintGoggle);
    G::CoreEngineLoader()->LoadGameEngine();
    Frame().Hide();
    G::Tracking()->DoTrackOnce("funnel__14_play_challenge_clicked");
}

void UIPopupMiniGame::OnClickPlayBlockedButton() {
    G::Popup()->ShowNotEnoughCurrencyPopup(CurrencyType::Life, {this, &UIPopupMiniGame::UpdateUI});
}

void UIPopupMiniGame::OnClickLadderButton() {
    if (!Frame().MayAnswer()) return;
    Frame().Hide();
    OpenLadder();
}

void UIPopupMiniGame::OnClickVivuzivShopButton() {
    G::Popup()->ShowVivuzivShopPopup({this, [this] {
                                          InitPopupContent();
                                          CheckTutorialBooster();
                                      }});
}

void UIPopupMiniGame::OnClickShowDetails() {
    ChallengeConditionCollectionDetails->Show();
}
