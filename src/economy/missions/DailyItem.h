#pragma once

#include "economy/missions/DailyRewardsItem.h"
#include "economy/missions/PlayerMission.h"
#include "platform/object/ObjectPool.h"
#include "platform/ui/Button.h"

// One day of the daily login, with its rewards.
class DailyItem : public Component {
public:
    CLASS(DailyItem, Component)
    FIELDS(dayText, panelFrame, circleFrame, goldFrame, blueFrame, goldCircle, blueCircle, goldTextColor,
           blueTextColor, selectedPanel, checkIcon, ButtonClaim, container, rewardItem, nftBonusText)
    OPTIONAL(ButtonClaim)  // of the running day alone
    METHODS(ButtonPressedClaim)

    void Init(PlayerMission* mission, bool isActive);  // the running day shows its rewards larger
    void UpdateUI();
    void ButtonPressedClaim();  // once; a day that is not open gives nothing

    Ref<PlayerMission> Mission;
    RewardList normalRewards, nftRewards;
    ObjectPool<DailyRewardsItem> _poolDailyRewardItem;

    Ref<Text> dayText;
    Ref<Image> panelFrame, circleFrame;
    std::shared_ptr<Sprite> goldFrame, goldCircle;  // once the day has begun
    std::shared_ptr<Sprite> blueFrame, blueCircle;  // before
    Color goldTextColor, blueTextColor;
    Ref<SceneObject> selectedPanel, checkIcon;  // claimed
    Ref<Button> ButtonClaim;
    Ref<SceneObject> container;
    Ref<DailyRewardsItem> rewardItem;  // instantiated for each reward
    Ref<Text> nftBonusText;            // between the usual rewards and those for a wallet

private:
    void Fill(bool isActive);
    DailyRewardsItem* AddReward(const std::shared_ptr<Reward>& reward, bool isActive);
};
