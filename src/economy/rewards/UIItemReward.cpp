/*
 * Shows a reward's icon with the label at 0, and counts the label up once AnimateValue is called.
 * InitWithReward must come first, as AnimateValue does nothing without a reward.
 */
#include "economy/rewards/UIItemReward.h"

#include "economy/rewards/CollectionRewards.h"
#include "economy/rewards/RewardLook.h"
#include "menus/UIManager.h"

REGISTER_CLASS(UIItemReward)

// Whatever travels in time looks the same.
static RewardType ShownType(const Reward& reward) {
    auto item = dynamic_cast<const ActiveItemReward*>(&reward);
    bool travels =
        item && item->Item() && item->Item()->EventHandler().find("TimeTravel") != std::string::npos;
    return travels ? RewardType::TimeTravel : reward.Type;
}

void UIItemReward::InitWithReward(std::shared_ptr<Reward> newReward, int newItemID) {
    // A count still running for the previous reward would overwrite the 0 set below.
    count.Kill();
    reward = std::move(newReward);
    itemID = newItemID;
    RewardType type = ShownType(*reward);
    CDebug::LogNotice("UIItemReward.InitWithReward : ", *reward, ", rType : ", type);
    // An active item that travels in time gets the general time travel picture instead of its own.
    imageIcon->ShowSprite(type == reward->Type ? ShownPicture(*reward) : G::UI()->GetSpriteReward(type));
    textQuantity->SetText("0");
    rewardQuantity = ShownAmount(*reward);
}

void UIItemReward::AnimateValue() {
    count.Kill();
    if (reward) count = CountUp(textQuantity, *reward);
}
