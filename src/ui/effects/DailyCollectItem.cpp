/*
 * Shows a reward with a turning shine, then shrinks it, moves it to the target that Init stored
 * and fades it out.
 */
#include "ui/effects/DailyCollectItem.h"

#include "platform/ui/UiTween.h"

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
    Sequence way(object);
    way.Append(ScaleTo(object, 0.5f, 0.5_s));
    // The target's position is read now, so later movement of it is not followed.
    if (target) way.Append(MoveWorldTo(object, target->Position(), 0.3_s));
    way.Append(FadeTo(canvasGroup, 0, 0.2_s));
}
