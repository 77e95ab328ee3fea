#pragma once

#include "economy/missions/DailyRewardsItem.h"
#include "economy/missions/PlayerMission.h"
#include "platform/object/ObjectPool.h"

// One day of the daily login, with its rewards.
class DailyItem : public Component {
public:
    CLASS(DailyItem, Component)
    FIELDS(dayText, container, rewardItem)

    void Init(PlayerMission* mission, bool isActive);  // the active day is shown larger

    Ref<PlayerMission> Mission;
    ObjectPool<DailyRewardsItem> _poolDailyRewardItem;
    Ref<Text> dayText;
    Ref<SceneObject> container;
    Ref<DailyRewardsItem> rewardItem;  // copied for each reward

private:
    bool hasPool = false;
};
