#include "economy/missions/DailyItem.h"

REGISTER_CLASS(DailyItem)

void DailyItem::Init(PlayerMission* mission, bool isActive) {
    object->SetActive(true);
    if (!hasPool) _poolDailyRewardItem.Init("DailyRewardsItem", rewardItem, container);
    hasPool = true;

    Mission = mission;
    dayText->SetText(Mission->Name());
    _poolDailyRewardItem.KillAll();
    for (const std::shared_ptr<Reward>& reward : Mission->listReward) {
        DailyRewardsItem* item = _poolDailyRewardItem.GetNewObject();
        item->Init(reward);
        item->object->SetLocalScale(isActive ? Vector3{1.2f, 1.2f, 1} : Vector3{1, 1, 1});
        item->object->SetActive(true);
    }
}
