/*
 * Shows one of three icons of a reward and hides the other two.
 */
#include "economy/rewards/GoldenRewardActivateItem.h"

REGISTER_CLASS(GoldenRewardActivateItem)

void GoldenRewardActivateItem::ShowOnly(SceneObject* icon) {
    for (SceneObject* each : {rewardSmallIcon.Get(), rewardMediumIcon.Get(), rewardLargeIcon.Get()})
        each->SetActive(each == icon);
}
