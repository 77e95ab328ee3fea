/*
 * Creates reward items, moves them out to their places in a fan and later sends them to a target.
 * FanOut makes the items and gives them their angle, delay and target, but starts no movement.
 * ShowAnimation then runs ComeOut, and MoveToTarget is the last step. Init has to come before
 * these two, since they read the values it stores.
 */
#include "economy/rewards/UIRewardItem.h"

#include <cmath>

#include "economy/rewards/RewardLook.h"
#include "platform/base/Angle.h"
#include "platform/object/Template.h"
#include "platform/text/Random.h"
#include "platform/ui/UiTween.h"

REGISTER_CLASS(UIRewardItem)

static float FanAngle(int index, int count) {
    // Counts down from the left. Three rewards get a step of 180 / 2 = 90 and the angles -180,
    // -270 and -360: left, up and right. Eight get 270 / 7 = 38 in whole numbers, from -135 to
    // -401. A single one gets step 0, which avoids a division by zero.
    int width = count < 8 ? 180 : 270, start = count < 8 ? -180 : -135;
    return float(start - (count > 1 ? width / (count - 1) : 0) * index);
}

std::vector<Ref<UIRewardItem>> UIRewardItem::FanOut(const RewardList& rewards, UIRewardItem* source,
                                                    SceneObject* container, Color particleColor,
                                                    SceneObject* placeOfShards) {
    std::vector<Ref<UIRewardItem>> items;
    int count = int(rewards.size());
    for (int i = 0; i < count; ++i) {
        const Reward& reward = *rewards[i];
        bool isUnlimited = reward.Type == RewardType::UnlimitedBooster;
        UIRewardItem* item = Instantiate(source, container);
        // The delays spread over less than a second: four rewards wait 0, 0.25, 0.5 and 0.75.
        item->Init(ShownPicture(reward), isUnlimited ? Color::White : particleColor, ShownAmountText(reward),
                   FanAngle(i, count), 450, float(i) / float(count),
                   reward.Type == RewardType::Shard ? placeOfShards : PlaceInStatusBar(reward.Type));
        item->SetReward(rewards[i]);
        items.push_back(item);
    }
    return items;
}

void UIRewardItem::OnEnable() {
    Random& random = Random::Shared();
    float x = float(random.Range(-50, 50)), y = float(random.Range(-50, 50));
    object->SetLocalPosition({x, y, 0});
    object->SetLocalScale({1, 1, 1});
    // Unseen until ComeOut has waited for its turn and fades it in.
    canvasGroup->alpha = 0;
}

void UIRewardItem::Init(std::shared_ptr<Sprite> sprite, Color particleColor, const std::string& amount,
                        float newAngle, float newDistance, float newWaitTime, SceneObject* newTarget) {
    particle->color = particleColor;
    rewardImage->ShowSprite(std::move(sprite));
    rewardAmount->SetText(amount);
    angle = newAngle;
    distance = newDistance;
    waitTime = newWaitTime;
    target = newTarget;
}

void UIRewardItem::SetReward(std::shared_ptr<Reward> reward) {
    rewardData = std::move(reward);
    rewardName->SetText(ShownName(*rewardData));
    infinity->SetActive(rewardData->Type == RewardType::UnlimitedBooster);
}

void UIRewardItem::ShowAnimation() {
    particle->object->SetActive(true);
    StartRoutine(ComeOut());
}

Routine UIRewardItem::ComeOut() {
    co_await Wait(Seconds(waitTime));
    // Not awaited, so the fade and the move run together for the same half second.
    FadeTo(canvasGroup, 1, 0.5_s);
    float radians = angle / DegreesPerRadian;
    // The centre of the fan lies 75 below the container's origin: angle -270 at distance 450 ends
    // at about (0, 375).
    Vector3 place(distance * std::cos(radians), distance * std::sin(radians) - 75, 0);
    co_await MoveLocalTo(object, place, 0.5_s);
    if (chestAnimator) chestAnimator->SetTrigger("show");
}

void UIRewardItem::MoveToTarget() {
    particle->object->SetActive(false);
    FlyAway(canvasGroup, target);
}
