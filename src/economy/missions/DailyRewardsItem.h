#pragma once

#include "economy/rewards/Reward.h"
#include "platform/ui/Image.h"
#include "platform/ui/Text.h"

// One reward of a day: its picture and how much.
class DailyRewardsItem : public Component {
public:
    CLASS(DailyRewardsItem, Component)
    FIELDS(itemFrame, rewardIcon, rewardAmountText, nftBonusText, infinityIcon, grayscale, goldTextColor,
           blueTextColor)

    void Init(std::shared_ptr<Reward> reward);
    void SetGrayscale(bool isGray);  // for those that a wallet would bring

    std::shared_ptr<Reward> _reward;
    Ref<Image> itemFrame, rewardIcon, infinityIcon;
    Ref<Text> rewardAmountText, nftBonusText;
    std::shared_ptr<Material> grayscale;
    Color goldTextColor, blueTextColor;

private:
    std::string AmountText() const;
};
