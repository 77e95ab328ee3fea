#pragma once

#include "economy/rewards/Reward.h"
#include "platform/ui/Image.h"
#include "platform/ui/Text.h"

// One reward of a day: its picture and how much.
class DailyRewardsItem : public Component {
public:
    CLASS(DailyRewardsItem, Component)
    FIELDS(rewardIcon, rewardAmountText)

    void Init(std::shared_ptr<Reward> reward);

    std::shared_ptr<Reward> _reward;
    Ref<Image> rewardIcon;
    Ref<Text> rewardAmountText;
};
