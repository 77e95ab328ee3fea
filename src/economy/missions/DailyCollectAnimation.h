#pragma once

#include "economy/missions/DailyCollectItem.h"
#include "economy/missions/DailyItem.h"
#include "platform/tween/Tween.h"
#include "platform/ui/Button.h"

class UIPopupDailyLogin;

// The end of the daily login: the day that was claimed stands large, its money and Vivuziv fly to the status
// bar, and the popup closes.
class DailyCollectAnimation : public Component {
public:
    CLASS(DailyCollectAnimation, Component)
    FIELDS(covered, activeDailyItem, claimButton, collectItem, itemsParent, cashImage, vivuzivImage)
    OPTIONAL(claimButton)

    void Init(DailyItem* active, UIPopupDailyLogin* newController);  // plays it for this day
    void Show();
    void Hide();  // immediately; the popup then stays

    void ClearItems();
    void ProcessReward(const DailyRewardsItem& item);
    void OnCollectItems();

    Ref<CanvasGroup> covered;        // what lies below; else it would shine through as all fades out
    Ref<DailyItem> activeDailyItem;  // the large one
    Ref<Button> claimButton;
    Ref<DailyCollectItem> collectItem;  // instantiated for each that flies
    std::vector<Ref<DailyCollectItem>> listCollect;
    Ref<SceneObject> itemsParent;
    std::shared_ptr<Sprite> cashImage, vivuzivImage;
    Ref<UIPopupDailyLogin> controller;

private:
    void SendItems();

    Sequence closing{nullptr};
};
