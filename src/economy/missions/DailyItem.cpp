/*
 * Shows one mission as a cell with its rewards. Init binds the mission and lets Fill build the
 * reward views, and UpdateUI then paints frames, button and claimed marks from the mission's
 * state. ButtonPressedClaim changes that state and paints again.
 */
#include "economy/missions/DailyItem.h"

#include "accounts/UserManager.h"
#include "economy/player/PlayerManager.h"
#include "ui/localization/TableLocalizationManager.h"

REGISTER_CLASS(DailyItem)

void DailyItem::Init(PlayerMission* mission, bool isActive) {
    object->SetActive(true);
    if (isActive)
        mission->Save().HasNFTAvatar = G::User().Save().NFTWalletConnected && G::Player().NFTActive();
    // The views are rebuilt only for another mission. A changed isActive alone would not resize
    // them, so a cell should keep to one value of it.
    if (Mission != mission) {
        Mission = mission;
        Fill(isActive);
    }
    UpdateUI();
}

void DailyItem::Fill(bool isActive) {
    dayText->SetText(Mission->Name());
    _poolDailyRewardItem.DestroyAll();  // they have grown, and would do so again
    _poolDailyRewardItem.Init("DailyRewardsItem", rewardItem, container);

    normalRewards.clear();
    nftRewards.clear();
    for (const std::shared_ptr<Reward>& reward : Mission->listReward) {
        if (reward->RewardCategory != RewardCategory::NFT)
            normalRewards.push_back(reward);
        else if (G::Player().NFTActive())
            nftRewards.push_back(reward);
    }
    for (const auto& reward : normalRewards) AddReward(reward, isActive);
    // Moved to the end after the usual rewards and before the NFT ones are added, so that it
    // stands between the two groups.
    nftBonusText->object->SetAsLastSibling();
    nftBonusText->object->SetActive(!nftRewards.empty());
    for (const auto& reward : nftRewards) {
        DailyRewardsItem* item = AddReward(reward, isActive);
        // Only the first NFT reward carries the label and the extra room. AddReward has already
        // scaled it: a height of 100 becomes 120 on the running day, then 135.
        if (reward != nftRewards.front()) continue;
        item->nftBonusText->object->SetActive(true);
        item->object->SetHeight(item->object->Size().y + 15);
    }
}

DailyRewardsItem* DailyItem::AddReward(const std::shared_ptr<Reward>& reward, bool isActive) {
    DailyRewardsItem* item = _poolDailyRewardItem.GetNewObject();
    item->Init(reward);
    item->object->SetActive(true);
    if (isActive) {
        item->object->SetSize(item->object->Size() * 1.2f);
        item->itemFrame->object->SetLocalScale({1.2f, 1.2f, 1});
    }
    return item;
}

void DailyItem::UpdateUI() {
    if (!Mission) return;
    bool hasBegun = Mission->TimerMission().State() != TimerState::None;
    dayText->color = hasBegun ? goldTextColor : blueTextColor;
    panelFrame->sprite = hasBegun ? goldFrame : blueFrame;
    circleFrame->sprite = hasBegun ? goldCircle : blueCircle;

    if (ButtonClaim) ButtonClaim->interactable = Mission->Started();
    selectedPanel->SetActive(Mission->RewardClaimed());
    checkIcon->SetActive(Mission->RewardClaimed());
}

void DailyItem::ButtonPressedClaim() {
    if (!Mission || !Mission->Started()) return;
    if (ButtonClaim) ButtonClaim->interactable = false;
    // Complete has to precede ClaimReward, which clears Started: a day neither started nor
    // completed would be started afresh at the next look at the chain.
    Mission->Complete();
    Mission->ClaimReward();
    UpdateUI();
}
