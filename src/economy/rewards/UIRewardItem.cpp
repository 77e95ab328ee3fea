#include "economy/rewards/UIRewardItem.h"

#include <cmath>

#include "economy/rewards/RewardLook.h"
#include "platform/base/Angle.h"
#include "platform/text/Random.h"
#include "platform/ui/UiTween.h"

REGISTER_CLASS(UIRewardItem)

void UIRewardItem::OnEnable() {
    Random& random = Random::Shared();
    float x = float(random.Range(-50, 50)), y = float(random.Range(-50, 50));
    object->SetLocalPosition({x, y, 0});
    object->SetLocalScale({1, 1, 1});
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

void UIRewardItem::ShowAnimation() {
    particle->object->SetActive(true);
    StartRoutine(ComeOut());
}

Routine UIRewardItem::ComeOut() {
    co_await Wait(Seconds(waitTime));
    FadeTo(canvasGroup, 1, 0.5_s);
    float radians = angle / DegreesPerRadian;
    Vector3 place(distance * std::cos(radians), distance * std::sin(radians) - 75, 0);
    co_await MoveLocalTo(object, place, 0.5_s);
    if (chestAnimator) chestAnimator->SetTrigger("show");
}

void UIRewardItem::MoveToTarget() {
    particle->object->SetActive(false);
    FlyAway(canvasGroup, target);
}
