#pragma once

#include "economy/rewards/RewardItem.h"

// What new levels have brought, on the screens that tell of them.
class LevelRewards : public Component {
public:
    CLASS(LevelRewards, Component)
    FIELDS(items)

    static bool AreWaiting();  // to be told of
    void Show(int level);      // all up to it since the last time: some levels are reached together

    std::vector<Ref<RewardItem>> items;
};
