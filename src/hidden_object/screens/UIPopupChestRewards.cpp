/*
 * Runs one chest from its opening to the claim or an early end. InitChestRewards picks whose chest
 * it is, takes it under a new parent and lays out the rewards; Show starts the animation, and
 * OpenChest offers the claim button after a delay. FetchReward marks the chest as given and starts
 * the flight of the rewards, and HideFinish puts the object back under its old parent. The flag
 * claimed guards the whole course: it is false only between a successful InitChestRewards and the
 * claim or Leave.
 */
#include "hidden_object/screens/UIPopupChestRewards.h"

#include <utility>

#include "audio/SoundManager.h"
#include "backend/GameDBEngine.h"
#include "core/engine/MainThread.h"
#include "core/records/db/GameDB.h"
#include "core/records/save/UserData.h"
#include "economy/rewards/RewardFactory.h"
#include "economy/rewards/RewardLook.h"
#include "hidden_object/level/CoreEngineLoader.h"
#include "hidden_object/meta/CommanderChests.h"
#include "hidden_object/result/UIPanelHOResult.h"
#include "menus/MenuNavigation.h"
#include "menus/UIManager.h"
#include "menus/UIMenu.h"
#include "menus/UIPanelFloatingMainMenu.h"
#include "menus/popups/UIPopupManager.h"
#include "menus/status/UIStatus.h"
#include "platform/ui/UiTween.h"
#include "saves/DataManager.h"
#include "story/managers/ChapterManager.h"

REGISTER_CLASS(UIPopupChestRewards)

static constexpr Seconds TimeToOpen = 3_s, TimeToFly = 0.7_s;

// One slot shared by all instances. InitChestRewards fills it once it knows that the chest is
// still to be given, and HideFinish empties it.
static Ref<UIPopupChestRewards>& Opened() {
    static Ref<UIPopupChestRewards> opened;
    return opened;
}

UIPopupChestRewards* UIPopupChestRewards::myInstance() {
    return Opened();
}

void UIPopupChestRewards::DescribeMethods(MethodList& list) {
    // Show is overloaded, so the parameter types have to be spelled out to choose the one that
    // takes a chest.
    list.Add(
        "Show",
        With<std::string, std::shared_ptr<LevelMenuChallengeSave>, std::string, SceneObject*, std::string>(
            &UIPopupChestRewards::Show));
    list.Add("ShowRewardsAnimation", &UIPopupChestRewards::ShowRewardsAnimation);
}

void UIPopupChestRewards::Awake() {
    Super::Awake();
    claimButton->OnClick += {this, &UIPopupChestRewards::FetchReward};
}

// ---- The chest

void UIPopupChestRewards::Show(std::string rewardTemplateId, std::shared_ptr<LevelMenuChallengeSave> save,
                               std::string color, SceneObject* newParent, std::string title) {
    // A request that comes while a chest is open is dropped. Otherwise it would replace mySave,
    // and the claim would mark the wrong chest.
    if (isAnimating || isActive) return;
    InitChestRewards(rewardTemplateId, std::move(save), color, newParent, title);
    if (!claimed) Show();
}

// With neither a level's save nor a waiting commander's chest, the answer is true, so that nothing
// opens. SetGiven relies on this: it may be called only after IsGiven has returned false, because
// it uses commanderChest without a check.
bool UIPopupChestRewards::IsGiven() const {
    if (!mySave) return !commanderChest || commanderChest->IsClaimed;
    return mySave->IsChallengeChestRewardGiven;
}

void UIPopupChestRewards::SetGiven() {
    (mySave ? mySave->IsChallengeChestRewardGiven : commanderChest->IsClaimed) = true;
}

void UIPopupChestRewards::InitChestRewards(const std::string& rewardTemplateId,
                                           std::shared_ptr<LevelMenuChallengeSave> save,
                                           const std::string& color, SceneObject* newParent,
                                           const std::string& title) {
    mySave = std::move(save);
    commanderChest = mySave ? nullptr : CommanderChests::FindWaiting(rewardTemplateId);
    claimed = IsGiven();
    if (claimed) return;
    Opened() = this;
    if (newParent) {
        // Both are read before SetParent, which changes them. HideFinish needs them to put the
        // popup back in its old place among its siblings.
        oldParent = object->Parent();
        oldSiblingsIndex = object->SiblingIndex();
        object->SetParent(newParent, Placement::KeepLocal);
    }
    _Color = color;
    claimButtonTitle->SetText("CLAIM");
    ImageChest->sprite = Pictures().at(0);
    burst->color = ParticleColor();
    CheckStatus();

    // The items of the chest before are still in the list, as closing does not remove them.
    for (const Ref<UIRewardItem>& item : listRewardItems)
        if (item) item->object->Destroy();
    Rewards = RewardFactory::CreateRewardFromTemplate(rewardTemplateId, false);
    listRewardItems = UIRewardItem::FanOut(Rewards, rewardItem, rewardsContainer, burst->color, object);
    // Only the first reward gives its name to the chest; a template without rewards leaves the
    // name blank.
    chestRewardName->SetText(Rewards.empty() ? "" : Rewards.front()->RewardName);
    chestRewardTitle->SetText(title);
}

// Compares the whole colour, while ParticleColor looks only at its end. "Commander_Gold" therefore
// gets the pictures of commanderStatus, but the particles of gold, at index 2. Each list needs two
// pictures: 0 is the closed chest, 1 the open one.
const std::vector<std::shared_ptr<Sprite>>& UIPopupChestRewards::Pictures() const {
    if (_Color == "Bronze") return bronzeStatus;
    if (_Color == "Silver") return silverStatus;
    if (_Color == "Gold") return goldStatus;
    return commanderStatus;
}

Color UIPopupChestRewards::ParticleColor() const {
    constexpr const char* metals[] = {"Bronze", "Silver", "Gold", "Platinum"};
    for (size_t i = 0; i < std::size(metals); ++i)
        if (_Color.ends_with(metals[i])) return particleColor.at(i);
    return Color::White;
}

void UIPopupChestRewards::CheckStatus() {
    UIStatus* status = G::StatusBar();
    // A commander's chest is not on that way.
    panelProgress->SetActive(!_Color.starts_with("Commander") && status &&
                             status->panelProgressChestRT->IsActive() &&
                             status->chests->content->IsActiveSelf());
    // This also covers a missing status bar: the panel was then just switched off, and status is
    // not touched below.
    if (!panelProgress->IsActiveSelf()) return;
    statusProgressBar->fillAmount = status->imageChestBar->fillAmount;

    struct Slot {
        SceneObject* item;
        Image* chest;
        const std::vector<std::shared_ptr<Sprite>>& pictures;
    };
    const Slot slots[] = {{bronzeItem, bronzeChestImage, bronzeStatus},
                          {silverItem, silverChestImage, silverStatus},
                          {goldItem, goldChestImage, goldStatus}};
    for (size_t i = 0; i < std::size(slots); ++i) {
        const ButtonChestItem& shown = *status->chestRewardButtons.at(i);
        slots[i].item->SetActive(shown.object->IsActiveSelf());
        slots[i].item->SetLocalPosition(shown.object->LocalPosition());
        // isOpened serves as the index: false takes picture 0, true picture 1.
        slots[i].chest->sprite = slots[i].pictures.at(shown.isOpened);
    }
}

void UIPopupChestRewards::Show() {
    // Hidden until OpenChest brings it back three seconds later. OnBackKey looks at this button,
    // so the back key cannot claim before then either.
    claimButton->object->SetActive(false);
    Super::Show();
    // The status bar has them too, but small.
    for (const auto& picture : Pictures()) ImageChest->Prepare(*picture);
    chestAnimator->SetTrigger(_Color);
    StartRoutine(OpenChest());
}

// Reachable by name through DescribeMethods. It swaps in the open picture and lets the rewards
// appear in the same moment.
void UIPopupChestRewards::ShowRewardsAnimation() {
    ImageChest->sprite = Pictures().at(1);
    for (const Ref<UIRewardItem>& item : listRewardItems) item->ShowAnimation();
}

Routine UIPopupChestRewards::OpenChest() {
    co_await Wait(TimeToOpen);
    claimButton->object->SetActive(true);
    PopOut(claimButton->object, {});
    CheckTutorial();
}

// ---- The player takes what is in it

void UIPopupChestRewards::OnBackKey() {
    if (claimButton->object->IsActive() && AcceptsInput()) FetchReward();
}

// Whoever has bought it, or found it in the list, may have read it by now.
static void CollectShard(const std::string& fileName) {
    // A file name without a row in the table is ignored. A shard that is not enabled is still
    // marked as collected, but no popup offers to play it.
    auto shard = FindRow(G::GameDB().DB->Shards, &ShardDB::FileName, fileName);
    if (!shard) return;
    ShardSave& save = *G::Data().UserData->GetShardSave(shard->Id);
    save.Collected = true;
    if (shard->IsEnabled && !save.Played) G::Popup()->ShowPlayShardPopup(shard);
}

static void ShowStory() {
    GoToPage(PanelMenuType::main);
    G::Popup()->ShowPopupChapterMenuSwitch(true, nullptr);
}

// To the one that the key opens, also when the player has turned to another page. Whoever has begun something
// else meanwhile stays there.
static void LeadTo(int chapterID) {
    // Inside a level the player counts as waiting while the result panel is up, elsewhere while
    // the menu is at home or on its way there. Even then, an overlay or an open popup keeps the
    // chapter from changing.
    bool isInLevel = G::CoreEngineLoader()->loaderSceneActive;
    bool isWaiting = isInLevel ? G::Popup()->floatingMainMenu->HOResult->object->IsActive()
                               : G::UI()->targetStateMenu == StateMenu::home;
    if (!isWaiting || G::Popup()->Overlay().IsShown() || G::Popup()->IsPopupActive()) return;
    if (!G::Chapter().GoToChapter(chapterID)) return;
    // The level has to be unloaded first, so ShowStory is handed to the unloading instead of being
    // called here.
    isInLevel ? G::CoreEngineLoader()->UnloadGameEngine(ShowStory) : ShowStory();
}

// Null when it has been opened already: the player would only be taken away from the levels.
static const Chapter* FindChapterForKey() {
    // Needs a completed current chapter and a next one that is available but not yet unlocked.
    const Chapter* chapter = G::Chapter().CurrentChapter();
    if (!chapter || !chapter->Completed()) return nullptr;
    const Chapter* next = G::Chapter().GetNextChapter(chapter->ID());
    return next && next->IsAvailable() && !next->Unlocked() ? next : nullptr;
}

// All in one step, so that a save holds all of it or nothing. The button, the back key and tutorials lead
// here: only the first of them counts.
void UIPopupChestRewards::FetchReward() {
    if (std::exchange(claimed, true)) return;
    SetGiven();
    for (const Ref<UIRewardItem>& item : listRewardItems) {
        Reward& reward = *item->rewardData;
        TryRun("a reward", [&] { reward.FetchReward(); });
        item->MoveToTarget();
        if (reward.Type == RewardType::Shard) CollectShard(reward.RewardValue);
        const Chapter* next = reward.Type == RewardType::Key ? FindChapterForKey() : nullptr;
        if (next) {
            // Due 3.7 seconds after the claim, three seconds after the popup is told to hide. The
            // player may have moved on by then, which is why LeadTo checks the situation anew. The
            // chapter is kept by its ID, not by pointer.
            MainThread::Instance()->ExecuteAsync([id = next->ID()] { LeadTo(id); }, TimeToFly + 3_s);
            break;
        }
    }
    G::Popup()->ShowUnlimitedRewardTimer();
    G::Sound()->PlaySFX("SFX/coins");

    CheckStatus();
    claimButton->object->SetActive(false);
    chestAnimator->SetTrigger("claimed");
    FadeTo(background, 0, 0.2_s);
    // Also when a tutorial begins meanwhile: there is no second tap.
    MainThread::Instance()->ExecuteAsync({this, &UIPopupChestRewards::HideAfterCheckingBlock}, TimeToFly);
}

void UIPopupChestRewards::HideFinish() {
    Super::HideFinish();
    Opened() = nullptr;
    // Nothing to restore when the popup was opened without a new parent. Clearing oldParent at the
    // end keeps a second call from moving the object again.
    if (!oldParent) return;
    object->SetParent(oldParent, Placement::KeepLocal);
    object->SetSiblingIndex(oldSiblingsIndex);
    oldParent = nullptr;
}

// What holds it has closed. The chest is opened again later.
void UIPopupChestRewards::OnDisable() {
    // Still active itself means that a parent was switched off, not the popup. The rest is put off
    // to Leave.
    if (object->IsActiveSelf() && MainThread::Instance())
        MainThread::Instance()->ExecuteAsync({this, &UIPopupChestRewards::Leave});
}

void UIPopupChestRewards::Leave() {
    // Leave runs later than OnDisable, and the popup may have been hidden properly in between.
    if (!object->IsActiveSelf()) return;
    // Blocks a late FetchReward. The mark in the save is not touched, so a chest that was not
    // claimed stays due, and SetupChestRewards lets the status bar set up its chests again.
    claimed = true;
    HideFinish();
    if (UIStatus* status = G::StatusBar()) status->SetupChestRewards();
}
