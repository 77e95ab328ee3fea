#pragma once

#include "economy/rewards/RewardItem.h"
#include "platform/object/ObjectPool.h"
#include "ui/framework/UILayout.h"

// The rewards of one kind in a pack, under the name of that kind.
class UIRewardPack : public UILayout {
public:
    CLASS(UIRewardPack, UILayout)
    FIELDS(prefabRewardItem, container, textHeader)

    void Init(RewardType type, const RewardList& rewards);
    void Show() override;
    void Reset() override;  // hides its items as well

    Ref<RewardItem> prefabRewardItem;
    Ref<SceneObject> container;
    Ref<Text> textHeader;

protected:
    void Awake() override;

private:
    ObjectPool<RewardItem> items;
};
