/*
 * Dresses one flying reward with its picture and amount and spins the shine behind it; Init must
 * come before MoveToTarget, which flies to the target stored there.
 */
#include "economy/missions/DailyCollectItem.h"

#include "economy/rewards/RewardLook.h"

REGISTER_CLASS(DailyCollectItem)

void DailyCollectItem::Init(std::shared_ptr<Sprite> sprite, const std::string& value,
                            SceneObject* newTarget) {
    itemImage->sprite = std::move(sprite);
    rewardValue->SetText(value);
    target = newTarget;
    shine->SetActive(true);
    RotateTo(shine, 180, 5_s).SetEase(Ease::Linear).SetLoops(Endless);
}

void DailyCollectItem::MoveToTarget() {
    shine->SetActive(false);
    FlyAway(canvasGroup, target);
}
