/*
 * Plain records hold what a save keeps of rewards, shop items, missions and chests, and FIELDS
 * names the members that are saved. Shop items and bundles go back to their starting state through
 * Reset, which leaves their ID alone. Because that Reset is virtual, a caller holding a pointer to
 * the base record also clears what a derived record adds.
 */
#pragma once

#include <cstdint>
#include <string>

#include "core/util/ODateTime.h"
#include "platform/reflect/TypeInfo.h"

// Rewards, and what the shop and the daily missions remember.

struct GlobalRewardSave {
    int Id = 0;
    bool Completed = false;
    bool Rewarded = false;

    FIELDS(Id, Completed, Rewarded)
};

struct GameItemSave {
    int ID = 0;
    int totalBought = 0;

    FIELDS(ID, totalBought)

    virtual ~GameItemSave() = default;
    virtual void Reset() { totalBought = 0; }
};

struct GameItemBundleSave {
    int ID = 0;
    bool completed = false;
    bool claimed = false;
    bool watched = false;

    FIELDS(ID, completed, claimed, watched)

    virtual ~GameItemBundleSave() = default;
    virtual void Reset() { completed = claimed = watched = false; }
};

struct GameItemBundlePackSave : GameItemBundleSave {
    using Super = GameItemBundleSave;

    bool readyToClaim = false;
    int totalClaimed = 0;

    FIELDS(readyToClaim, totalClaimed)

    void Reset() override {
        // The base call clears completed, claimed and watched; without it a reset pack would still
        // count as claimed.
        Super::Reset();
        readyToClaim = false;
        totalClaimed = 0;
    }
};

struct PlayerMissionSave {
    int Id = 0;
    bool Started = false;
    bool Completed = false;
    bool Failed = false;
    bool RewardClaimed = false;
    double TotalRewardClaimed = 0;
    int64_t TimeStart = ODateTime::Epoch.ticks;
    int64_t TimeCompleted = ODateTime::Epoch.ticks;
    bool HasNFTAvatar = false;

    FIELDS(Id, Started, Completed, Failed, RewardClaimed, TotalRewardClaimed, TimeStart, TimeCompleted,
           HasNFTAvatar)
};

// A chest that the player has earned, see CommanderChests.
struct ChestRewardSave {
    std::string ChapterId;
    std::string LevelId;
    std::string Id;
    std::string RewardTemplateId;
    bool IsClaimed = false;

    FIELDS(ChapterId, LevelId, Id, RewardTemplateId, IsClaimed)

    ChestRewardSave() = default;
    // Id is the chapter and the level joined: "1010102" and "3" give "10101023".
    ChestRewardSave(const std::string& chapterId, const std::string& levelId, const std::string& templateId)
        : ChapterId(chapterId), LevelId(levelId), Id(chapterId + levelId), RewardTemplateId(templateId) {}
    void Reset() {
        IsClaimed = false;
        // Built again from its two parts, which also fills the Id of a chest that was
        // default-constructed and got its members afterwards.
        Id = ChapterId + LevelId;
    }
};
