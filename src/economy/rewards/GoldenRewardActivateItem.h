#pragma once

#include "platform/ui/Text.h"

// A reward that comes with the golden ticket, as a picture in one of three sizes.
class GoldenRewardActivateItem : public Component {
public:
    CLASS(GoldenRewardActivateItem, Component)
    FIELDS(rewardSmallIcon, rewardMediumIcon, rewardLargeIcon, amountText)

    void SetSmall() { ShowOnly(rewardSmallIcon); }
    void SetMedium() { ShowOnly(rewardMediumIcon); }
    void SetLarge() { ShowOnly(rewardLargeIcon); }

    Ref<SceneObject> rewardSmallIcon, rewardMediumIcon, rewardLargeIcon;
    Ref<Text> amountText;

private:
    void ShowOnly(SceneObject* icon);
};
