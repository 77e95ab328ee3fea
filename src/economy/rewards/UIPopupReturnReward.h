#pragma once

#include "economy/rewards/UIRewardItem.h"
#include "menus/popups/UIPopup.h"
#include "platform/ui/Button.h"

// Welcomes a player who was away for some days with a present.
class UIPopupReturnReward : public UIPopup {
public:
    CLASS(UIPopupReturnReward, UIPopup)
    FIELDS(rewardContainer, claimButton, rewardItem)

    void Show() override;
    void Init() override;
    void OnClickClaimButton();

    std::vector<std::shared_ptr<Reward>> rewards;
    std::vector<Ref<UIRewardItem>> rewardItems;

    Ref<SceneObject> rewardContainer;
    Ref<Button> claimButton;
    Ref<UIRewardItem> rewardItem;  // instantiated for each reward

protected:
    void Start() override;
};
