/*
 * Shows the rewards of a completed chapter, grants them on the first accepted tap and may lead on
 * to one more popup. ShowReward prepares an empty popup, ShowFinish renders the rewards once it
 * has appeared, and ShowButtons brings the close button a second later. The tap runs FetchReward,
 * which marks the chapter as rewarded and schedules the follow-up, while the items fly and the
 * popup hides after them. The follow-up waits in a routine on the main thread, outside this
 * object, until the home page is free.
 */
#include "story/screens/UIPopupChapterComplete.h"

#include <utility>

#include "backend/GameDBEngine.h"
#include "core/engine/MainThread.h"
#include "core/records/db/GameDB.h"
#include "core/records/save/UserData.h"
#include "dialogue/scene/UIDialogue.h"
#include "economy/player/PlayerManager.h"
#include "economy/rewards/RewardFactory.h"
#include "menus/UIManager.h"
#include "menus/popups/UIPopupManager.h"
#include "menus/status/UIStatus.h"
#include "menus/tutorial/TutorialManager.h"
#include "saves/DataManager.h"
#include "story/managers/ChapterManager.h"
#include "ui/effects/VFXManager.h"
#include "ui/localization/TableLocalizationManager.h"

REGISTER_CLASS(UIPopupChapterComplete)

static constexpr Seconds TimeToFly = 0.7_s;

void UIPopupChapterComplete::DescribeMethods(MethodList& list) {
    list.Add("Show", With<Chapter*>(&UIPopupChapterComplete::Show));
}

void UIPopupChapterComplete::Awake() {
    Super::Awake();
    closeButton->OnClick += {this, &UIPopupChapterComplete::ClickCloseBtn};
}

void UIPopupChapterComplete::Show(Chapter* completed) {
    if (completed && !completed->ChapterRewardGiven()) ShowReward(completed, {}, completed->PlayNumber() < 2);
}

// The next play begins at the beginning, also when the back key or the phone ends this before the last tap.
void UIPopupChapterComplete::ShowReward(Chapter* completed, Action onHidden, bool isFirstLoad) {
    // While the popup is open or animating the call is dropped, onHidden included, so it can't
    // replace the chapter or the callback of the first one.
    if (isAnimating || isActive) return;
    chapter = completed;
    if (chapter && !chapter->Started()) chapter->Reset();  // else it is being read again already
    callback = std::move(onHidden);
    firstLoad = isFirstLoad;
    claimed = false;
    Show();
    // Removes what an earlier chapter left. The new rewards are built in ShowFinish.
    ResetUI();
    closeButton->object->SetActive(false);
    const auto& arrows = TutorialDialogue_ResultPanelScroll_Arrow;
    G::Popup()->ShowTutorial(TutorialType::TutorialDialogue_ResultPanelScroll,
                             {arrows.begin(), arrows.end()});
}

bool UIPopupChapterComplete::ShowFinish() {
    if (!Super::ShowFinish()) return false;
    RenderUI();
    G::VFXManager()->ShowVFX(VFX::Firework_purple, {-650, 260, 0});
    G::VFXManager()->ShowVFX(VFX::Firework_red, {0, 260, 0});
    G::VFXManager()->ShowVFX(VFX::Firework_blue, {650, 260, 0});
    return true;
}

void UIPopupChapterComplete::UpdateUI() {
    ResetUI();
    RenderUI();
}

void UIPopupChapterComplete::ResetUI() {
    for (const Ref<UIRewardItem>& item : listRewardItems)
        if (item) item->object->Destroy();
    listRewardItems.clear();
    Rewards.clear();
    promotion->SetActive(false);
}

void UIPopupChapterComplete::RenderUI() {
    textDescription->SetText("UIPopupChapterResult_Title");
    textChapter->SetText(chapter ? chapter->Name() : "");
    // Relies on ResetUI having emptied Rewards: once the reward has been given nothing is created
    // here, so a redraw after the claim has no items to offer again.
    if (chapter && !chapter->ChapterRewardGiven())
        Rewards = RewardFactory::CreateRewardFromTemplate(chapter->ChapterCompleteRewardTemplateId(), false);
    listRewardItems = UIRewardItem::FanOut(Rewards, rewardItem, rewardContainer, Color::White, object);
    for (const Ref<UIRewardItem>& item : listRewardItems) item->ShowAnimation();
    StartRoutine(ShowButtons());
}

Routine UIPopupChapterComplete::ShowButtons() {
    co_await Wait(1_s);
    if (!isActive) co_return;  // the back key was quicker
    ShowPromotion();
    closeButton->object->SetActive(true);
}

// Here rather than in a popup of its own, which would meet the player at home.
void UIPopupChapterComplete::ShowPromotion() {
    if (!LevelRewards::AreWaiting()) return;
    int level = G::Player().Level();
    G::TableLocalization()->SetStringFormat(promotionText,
                                            {"String-UI-Popup", "UIPopupChapterResult_Promotion", {level}});
    promotion->SetActive(true);
    promotionRewards->Show(level);
}

// ---- The player takes them

void UIPopupChapterComplete::ClickCloseBtn() {
    // AcceptsInput is tested first, so a tap that it refuses doesn't use up the claim. The first
    // accepted tap sets `claimed`, and later ones return here.
    if (!AcceptsInput() || std::exchange(claimed, true)) return;
    // Granted before the items start to fly, so the rewards don't depend on the animation reaching
    // its end.
    FetchReward();
    for (const Ref<UIRewardItem>& item : listRewardItems) item->MoveToTarget();
    // Also when a tutorial begins meanwhile: there is no second tap.
    MainThread::Instance()->ExecuteAsync({this, &UIPopupChapterComplete::HideAfterCheckingBlock}, TimeToFly);
}

static bool IsLadderLeft(const Chapter& chapter) {
    // The limit itself is included: in chapter 01 a latest level of 14 still counts as left and 15
    // doesn't; in other chapters 29 does and 30 doesn't.
    int last = chapter.ChapterNumber() == "01" ? 14 : 29;
    return G::Data().UserData->GetLatestLevel(chapter.ID())->Level <= last;
}

static void ShowShard(std::shared_ptr<const ShardDB> shard) {
    const Chapter* chapter = G::Chapter().CurrentChapter();
    if (chapter && chapter->ChapterNumber() == "01" && IsLadderLeft(*chapter))
        chapter->Save().IsStoryModeSelected = false;
    G::Popup()->ShowPlayShardPopup(shard);
}

// Whoever has turned to another chapter meanwhile stays there.
static void ShowLevels(int chapterID) {
    const Chapter* chapter = G::Chapter().CurrentChapter();
    if (chapter && chapter->ID() == chapterID) G::Popup()->ShowPopupChapterMenuSwitch(false, nullptr);
}

static bool IsHomeFree() {
    return G::UI()->currentPanelMenuType == PanelMenuType::main && G::Popup()->Queue().IsFree() &&
           !G::Popup()->IsOfferOpen() && !G::StatusBar()->extraGO->IsActive();
}

// The popup will have gone with its scene by then. New faces may keep the player there for longer. What the
// player opens meanwhile comes first; whoever leaves home, or opens the same popup, stays there.
static Routine OpenAtHome(Seconds wait, const char* popup, Action open) {
    co_await Wait(wait);
    while (UIDialogue::myInstance()) co_await NextFrame();
    while (G::UI()->targetStateMenu == StateMenu::home && !G::Popup()->Queue().IsRequested(popup)) {
        // Nothing is awaited between the check and the opening, so home is still free when `open`
        // runs. It runs at most once, as the routine ends with it.
        if (IsHomeFree()) co_return open();
        co_await NextFrame();
    }
}

// At most one popup is scheduled. The platinum key takes precedence: with it the shard popup is
// left out, even when IsLadderLeft is false and nothing opens at all. The waits count from the
// tap: 0.7 + 2 = 2.7 seconds for the levels and 0.7 + 3 = 3.7 for the shard, both longer than the
// flight of the items.
static void ScheduleNextPopup(bool hasPlatinumKey, std::shared_ptr<const ShardDB> shard) {
    const Chapter* chapter = G::Chapter().CurrentChapter();
    if (hasPlatinumKey && chapter && IsLadderLeft(*chapter))
        MainThread::Instance()->ExecuteAsync(OpenAtHome(TimeToFly + 2_s, "UIPopupChapterMenuSwitch",
                                                        [id = chapter->ID()] { ShowLevels(id); }));
    if (!hasPlatinumKey && shard && shard->IsEnabled)
        MainThread::Instance()->ExecuteAsync(
            OpenAtHome(TimeToFly + 3_s, "UIPopupPlayShard", [shard] { ShowShard(shard); }));
}

// Atomic: a save holds all of it or nothing.
void UIPopupChapterComplete::FetchReward() {
    RewardFactory::FetchRewardFromList(Rewards);
    std::shared_ptr<const ShardDB> shard;
    bool hasPlatinumKey = false;
    for (const std::shared_ptr<Reward>& reward : Rewards) {
        hasPlatinumKey |= reward->Type == RewardType::PlatinumKey;
        if (reward->Type != RewardType::Shard) continue;
        // Each shard that is found is marked as collected, but a single variable holds the row:
        // with several shard rewards the last lookup decides about the popup.
        shard = FindRow(G::GameDB().DB->Shards, &ShardDB::FileName, reward->RewardValue);
        if (shard) G::Data().UserData->GetShardSave(shard->Id)->Collected = true;
    }
    // Show(Chapter*) and RenderUI read this flag: from now on the popup doesn't open again at home
    // for this play, nor are its rewards created again.
    if (chapter) chapter->Save().ChapterRewardGiven = true;
    ScheduleNextPopup(hasPlatinumKey, shard);
}

void UIPopupChapterComplete::HideFinish() {
    Super::HideFinish();
    // Emptied before it runs, so a callback that shows this popup again can store a new one
    // without having it wiped.
    std::exchange(callback, {})();
}
