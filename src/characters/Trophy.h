#pragma once

#include "core/records/db/CharacterRows.h"
#include "economy/rewards/Requirement.h"
#include "economy/rewards/Reward.h"
#include "saves/DataManager.h"

// A goal that players can reach. Its rewards come at that moment; claiming it is only a pleasure.
class Trophy : public RefTarget {
public:
    explicit Trophy(std::shared_ptr<const TrophyDB> row);

    int ID() const { return row->Id; }
    std::string Name() const;  // both in the player's language
    std::string Desc() const;
    const std::string& ImageName() const { return row->ImageName; }
    const std::string& Expression() const { return row->Expression; }
    int TargetValue() const { return row->TargetValue; }
    int InventoryID() const { return row->InventoryId; }  // the icon that it is about
    bool Unlocked() const { return save->Unlocked; }
    bool Claimed() const { return save->Claimed; }
    bool IsClaimable() const { return Unlocked() && !Claimed(); }
    int CurrentValue() const;  // on the way to TargetValue

    // When the game starts: what is reached counts as unlocked, without rewards.
    void Begin();
    void Update();       // unlocks it, with its rewards, once the goal is reached
    void fetchReward();  // once ever
    bool ClaimTrophy();  // false while it is locked, and when it was claimed already
    std::string ToString() const override;

    std::shared_ptr<Reward> ExpReward, PlatinumKeyReward, TimeTravelReward;
    std::shared_ptr<ExpressionRequirement> Requirement;

private:
    std::shared_ptr<const TrophyDB> row;
    std::shared_ptr<TrophySave> save;
};
