/*
 * Turns a store purchase into rewards in two steps. The purchase event only sets flags in the
 * save, and a later Update hands out the rewards and counts the claim. Since the flags are in the
 * save, the claim does not depend on the moment of purchase. Once the count reaches the maximum,
 * the pack is marked completed.
 */
#include "economy/shop/GameItemBundlePack.h"

#include <algorithm>

#include "accounts/ThirdPartyManager.h"
#include "economy/rewards/RewardFactory.h"
#include "economy/shop/GameItemBundleManager.h"
#include "economy/shop/GameItemManager.h"

GameItemBundlePack::GameItemBundlePack(std::shared_ptr<const GameItemBundlePackDB> itsRow)
    : row(std::move(itsRow)), save(G::Data().UserData->GetGameItemBundlePackSave(row->Id)) {
    CreateReward();
    IAPManager& store = G::ThirdParty()->IAP;
    store.OnPurchaseSuccess += {this, &GameItemBundlePack::OnGameItemPurchasedSuccess};
    store.OnPurchaseFailed += {this, &GameItemBundlePack::OnGameItemPurchasedFailed};
    CDebug::Log("[GameItemBundlePack].Create Pack ID ", ID());
}

void GameItemBundlePack::CreateReward() {
    listReward = RewardFactory::CreateRewardFromTemplate(rewardTemplateID(), false);
    for (const std::shared_ptr<Reward>& reward : listReward) {
        // Groups the rewards by type in order of first appearance: Money, Life, Money gives Money
        // with two and Life with one. Both lists share the same reward objects.
        auto group = std::ranges::find(dictReward, reward->Type, &std::pair<RewardType, RewardList>::first);
        if (group == dictReward.end()) group = dictReward.insert(group, {reward->Type, {}});
        group->second.push_back(reward);
    }
}

// ---- Bought in the store

void GameItemBundlePack::OnGameItemPurchasedSuccess(GameItem* item) {
    // The store reports every purchase to every pack, so each one picks out its own item here.
    if (!item || item->ID() != gameItemID() || item->RewardTemplateID().empty()) return;
    if (readyToClaim()) Update();  // or the pack that was bought a moment ago would be lost
    save->readyToClaim = true;
    // Cleared so that a pack claimed earlier can be claimed again.
    save->claimed = false;
    G::GameItemBundle().eventOnGameItemBundlePackBuySuccess(*this);
}

void GameItemBundlePack::OnGameItemPurchasedFailed(GameItem* item, const std::string&) {
    if (item && item->ID() == gameItemID()) G::GameItemBundle().eventOnGameItemBundlePackBuyFailed(*this);
}

// ---- Given with the next update

void GameItemBundlePack::Update() {
    if (!CheckCompleted() && ClaimReward()) G::GameItemBundle().eventOnGameItemBundlePackClaimed(*this);
}

bool GameItemBundlePack::CheckCompleted() {
    if (completed()) return true;
    // With a maximum of 2, the second claim raises the count to 2, and the next call marks the
    // pack completed.
    if (totalClaimed() < maxClaimNumber()) return false;
    save->completed = true;
    G::GameItemBundle().eventOnGameItemBundlePackCompleted(*this);
    return true;
}

bool GameItemBundlePack::ClaimReward() {
    if (claimed() || !readyToClaim()) return false;
    // The flags change before the rewards go out, so one purchase is not claimed twice.
    save->claimed = true;
    save->readyToClaim = false;
    ++save->totalClaimed;
    RewardFactory::FetchRewardFromList(listReward);
    return true;
}
