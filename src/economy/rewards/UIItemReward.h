#pragma once

#include "economy/rewards/Reward.h"
#include "platform/tween/Tween.h"
#include "platform/ui/Image.h"
#include "platform/ui/Text.h"

// A reward as a small icon whose amount counts up when its screen says so.
class UIItemReward : public Component {
public:
    CLASS(UIItemReward, Component)
    FIELDS(imageIcon, imageReward, textQuantity)

    void InitWithReward(std::shared_ptr<Reward> reward, int itemID);
    void AnimateValue();

    double rewardQuantity = 0;
    int itemID = -1;

    Ref<Image> imageIcon;
    Ref<Image> imageReward;  // what it lies on
    Ref<Text> textQuantity;

private:
    std::shared_ptr<Reward> reward;
    Tween count;
};
