/*
 * A purchasable egg whose code, type, price and progress all sit in one shared save record; only
 * the reward list is built in memory.
 */
#pragma once

#include "economy/player/IPurchasable.h"
#include "economy/rewards/Reward.h"
#include "saves/DataManager.h"

// A bonus hidden in the story, found by sharing what one sees.
class EasterEgg : public RefTarget, public IPurchasable {
public:
    EasterEgg(const std::string& code, EasterEggType type);

    const std::string& Code() const { return save->Code; }
    EasterEggType Type() const { return save->Type; }
    std::string Name() const override { return save->Name; }
    ::CurrencyType CurrencyType() const override { return save->CurrencyType; }
    double Price() const override { return save->Price; }
    bool Bought() const override { return save->Bought; }
    // Sets the flag alone. The rewards are given by OnBuy.
    void SetBought(bool bought) override { save->Bought = bought; }
    bool IsClaimed() const { return save->IsClaimed; }
    const std::string& RewardTemplateID() const { return save->RewardTemplateId; }
    EasterEggSave& Save() const { return *save; }

    // Replaces the whole reward list and notes the template id in the save, so pointers into the
    // former list must not be kept.
    void SetReward(const std::string& rewardTemplateID);
    void OnBuy() override;
    void FetchReward();
    std::string ToString() const override;

    RewardList Rewards;

private:
    // Read by nearly all the getters, so it has to be set before any of them is called.
    std::shared_ptr<EasterEggSave> save;
};
