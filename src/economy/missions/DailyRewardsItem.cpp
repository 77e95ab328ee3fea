#include "economy/missions/DailyRewardsItem.h"

#include "platform/text/Format.h"
#include "ui/framework/UIManager.h"

REGISTER_CLASS(DailyRewardsItem)

void DailyRewardsItem::Init(std::shared_ptr<Reward> reward) {
    _reward = std::move(reward);
    rewardIcon->sprite = G::UI()->GetSpriteReward(_reward->Type);
    rewardAmountText->SetText(Format("{0:n0}", _reward->RewardValueInDouble * _reward->RewardQuantity));
}
