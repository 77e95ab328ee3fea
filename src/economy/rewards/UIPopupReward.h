#pragma once

#include "economy/rewards/RewardItem.h"
#include "menus/popups/PopupData.h"
#include "menus/popups/UIPopup.h"
#include "platform/object/ObjectPool.h"
#include "platform/ui/Button.h"
#include "ui/widgets/ButtonText.h"

// Shows what the player has been given, one present after the other. It grants nothing itself.
class UIPopupReward : public UIPopup {
public:
    CLASS(UIPopupReward, UIPopup)
    FIELDS(buttonOK, buttonClose, textTitle, textDescription, rewardItem, containerItemReward)
    static void DescribeMethods(MethodList& list);

    using UIPopup::Show;
    void Show(PopupData data, std::vector<std::shared_ptr<Reward>> rewards);
    bool ShowFinish() override;
    void Hide() override;  // each way out accepts
    void HideFinish() override;
    void UpdateUI() override;

    Ref<ButtonText> buttonOK;
    Ref<Button> buttonClose;
    Ref<Text> textTitle, textDescription;
    Ref<RewardItem> rewardItem;  // instantiated for each reward
    Ref<SceneObject> containerItemReward;

protected:
    void Awake() override;

private:
    void PressedButtonClose() { Hide(); }
    void MakeItems(const RewardList& rewards);
    void PlaceItems();
    Routine Reveal();

    PopupData _popupData;
    ObjectPool<RewardItem> _poolRewardItem;
    std::vector<Ref<RewardItem>> presents;  // those with something to show
};
