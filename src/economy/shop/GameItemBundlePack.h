#pragma once

#include "economy/rewards/Reward.h"
#include "saves/DataManager.h"

class GameItem;

// A part of a bundle offer, filled by buying its item.
class GameItemBundlePack : public RefTarget {
public:
    explicit GameItemBundlePack(std::shared_ptr<const GameItemBundlePackDB> row);

    int ID() const { return row->Id; }
    int gameItemBundleID() const { return row->GameItemBundleId; }
    int gameItemID() const { return row->GameItemId; }
    const std::string& rewardTemplateID() const { return row->RewardTemplateId; }
    int maxClaimNumber() const { return row->ClaimNumberMax; }
    bool completed() const { return save->completed; }
    bool readyToClaim() const { return save->readyToClaim; }
    bool claimed() const { return save->claimed; }
    int totalClaimed() const { return save->totalClaimed; }
    // It counts as complete some moments after the last one was paid.
    bool IsForSale() const { return !completed() && !readyToClaim() && totalClaimed() < maxClaimNumber(); }

    void Update();
    bool CheckCompleted();
    bool ClaimReward();
    void OnGameItemPurchasedSuccess(GameItem* item);
    void OnGameItemPurchasedFailed(GameItem* item, const std::string& reason);

    RewardList listReward;
    std::vector<std::pair<RewardType, RewardList>> dictReward;  // the same, grouped by type

private:
    void CreateReward();

    std::shared_ptr<const GameItemBundlePackDB> row;
    std::shared_ptr<GameItemBundlePackSave> save;
};
