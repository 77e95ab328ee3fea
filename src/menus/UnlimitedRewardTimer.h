#pragma once

#include "core/records/BoosterType.h"
#include "core/records/RewardType.h"
#include "platform/text/DateTime.h"
#include "platform/ui/Image.h"
#include "platform/ui/Text.h"

class UnlimitedRewardTimer;

// One booster that may be used without limit, and how long still.
class UnlimitedRewardTimerItem : public Component {
public:
    CLASS(UnlimitedRewardTimerItem, Component)
    FIELDS(icon, textTimer)

    void Init(UnlimitedRewardTimer* parent, BoosterType type, DateTime until);

    BoosterType boosterType = BoosterType::timeFreeze;
    DateTime end;
    Ref<Image> icon;
    Ref<Text> textTimer;

protected:
    void OnEnable() override;

private:
    Routine UpdateTimerCo();

    Ref<UnlimitedRewardTimer> _parent;
    RoutineHandle timerCoroutine;
};

// Lists what the player may use without limit for a while. What has ended leaves the list and the save.
class UnlimitedRewardTimer : public Component {
public:
    CLASS(UnlimitedRewardTimer, Component)
    FIELDS(containerRT, prefabUnlimitedRewardTimerItem)

    void Show(SceneObject* container);  // moves there; with null it stays where it is
    void UpdateUI();
    UnlimitedRewardTimerItem* FindItem(RewardType rewardType, BoosterType type) const;

    Ref<SceneObject> containerRT;
    Ref<UnlimitedRewardTimerItem> prefabUnlimitedRewardTimerItem;
    std::vector<Ref<UnlimitedRewardTimerItem>> itemList;

private:
    void AddItem();
};
