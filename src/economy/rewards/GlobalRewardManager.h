#pragma once

#include "core/engine/AbstractEngine.h"
#include "economy/rewards/GlobalReward.h"

// Looks out for the gifts that every player gets once.
class GlobalRewardManager : public AbstractEngine<GlobalRewardManager> {
public:
    CLASS(GlobalRewardManager, PlainEngine)

    std::vector<std::unique_ptr<::GlobalReward>> GlobalRewards;  // in the order of the database
    Event<std::vector<::GlobalReward*>> OnCompleted;             // to be claimed by the player

    bool UseUpdate() const override { return true; }
    Engines Dependencies() override;

protected:
    void SetUp() override;
    void UpdateEngine() override;
    double UpdateInterval() const override { return 0.5; }
};

namespace G {
GlobalRewardManager& GlobalReward();
}
