// The tutorials of UIPopupChestRewards, for the first chests.

#include "backend/GameDBEngine.h"
#include "core/engine/MainThread.h"
#include "core/records/db/GameDB.h"
#include "devtools/Tester.h"
#include "hidden_object/screens/UIPopupChestRewards.h"
#include "menus/popups/UIPopupManager.h"
#include "menus/tutorial/TutorialData.h"
#include "story/managers/ChapterManager.h"

using enum TutorialType;
using namespace TutorialStepNames;

// Gives the first item of that type in list order, or null, which callers take to mean that the
// chest holds none.
UIRewardItem* UIPopupChestRewards::FindItem(RewardType type) const {
    for (const Ref<UIRewardItem>& item : listRewardItems)
        if (item->rewardData->Type == type) return item;
    return nullptr;
}

// A shard counts only if its row is found and enabled; otherwise the chest is treated as if it had
// no story to show.
UIRewardItem* UIPopupChestRewards::FindStory() const {
    UIRewardItem* item = FindItem(RewardType::Shard);
    if (!item) return nullptr;
    auto shard = FindRow(G::GameDB().DB->Shards, &ShardDB::FileName, item->rewardData->RewardValue);
    return shard && shard->IsEnabled ? item : nullptr;
}

// Only one of them shows: others are refused while it runs.
void UIPopupChestRewards::CheckTutorial() {
    if (_Color.starts_with("Commander")) return;
    // The order is the priority: the introduction comes before the key, and the key before the
    // shard.
    ShowIntroduction();
    ShowKey();
    ShowShard();
}

void UIPopupChestRewards::ShowIntroduction() {
    auto step = std::make_shared<TutorialData>(Tutorial_ChestReward_Introduction, Top, LayerHighlight);
    step->AddHighLightObject(ImageChest->object);
    step->IsEnableCloseLayer = true;
    // Goes on to what the chest holds. A key wins over a shard, and with neither of them the
    // reward is claimed at once.
    step->CallbackExecute = {this, [this] {
                                 if (FindItem(RewardType::Key)) return ShowKey();
                                 FindStory() ? ShowShard() : FetchReward();
                             }};
    G::Popup()->ShowTutorialWithData(step);
}

void UIPopupChestRewards::ShowKey() {
    UIRewardItem* key = FindItem(RewardType::Key);
    if (!key) return;
    auto step = std::make_shared<TutorialData>(Tutorial_ChestReward_Collect_Key, Top, LayerHighlight);
    step->AddHighLightObject(key->object);
    // The key is lit up to be seen, but the target is the claim button.
    step->SetHighLightTarget(claimButton->object);
    step->CallbackExecute = {this, &UIPopupChestRewards::ClaimKey};
    G::Popup()->ShowTutorialWithData(step);
}

void UIPopupChestRewards::ClaimKey() {
    FetchReward();
    const Chapter* chapter = G::Chapter().CurrentChapter();
    if (!chapter || chapter->Completed()) return;
    // Captures nothing, so it does not depend on this popup a second later. It is not reached
    // without a current chapter or when that chapter is completed.
    auto show = [] { G::Popup()->ShowPopupChapterMenuSwitch(true, nullptr); };
    MainThread::Instance()->ExecuteAsync(Tester::DoDelay(1_s, show));
}

void UIPopupChestRewards::ShowShard() {
    UIRewardItem* shard = FindStory();
    if (!shard) return;
    auto step = std::make_shared<TutorialData>(Tutorial_ChestReward_Show_Shard_1, Top, LayerHighlight);
    step->AddHighLightObject(shard->object);
    step->IsEnableCloseLayer = true;
    // The claim is a second step, started when this one exits.
    step->CallbackExit = {this, &UIPopupChestRewards::ShowShardClaim};
    G::Popup()->ShowTutorialWithData(step);
}

// Needs no check for the shard, as it is reached from ShowShard, which has made it.
void UIPopupChestRewards::ShowShardClaim() {
    auto step = std::make_shared<TutorialData>(Tutorial_ChestReward_Show_Shard_2, Top, LayerHighlight,
                                               claimButton->object);
    step->CallbackExecute = {this, &UIPopupChestRewards::FetchReward};
    G::Popup()->ShowTutorialWithData(step);
}
