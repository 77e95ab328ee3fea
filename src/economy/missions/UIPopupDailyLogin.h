#pragma once

#include "economy/missions/DailyCollectAnimation.h"
#include "menus/popups/UIPopup.h"

// The rewards for coming back each day: a row of days, of which the running one can be claimed.
class UIPopupDailyLogin : public UIPopup {
public:
    CLASS(UIPopupDailyLogin, UIPopup)
    FIELDS(parentCanvas, textMoney, textVivuziv, textButtonClose, closeButton, buyVivuzivButton,
           ContainerDailyItem, activeDailyItem, listDailyItem, dailyCollectAnimation, catchTheDroneGO,
           droneCaughtGO, droneButton, connectNFTHintGO, prefabDailyItem, light)

    void Show() override;
    void UpdateUI() override;  // also begins the next day when it is time

    // Each of them claims the day first, if that is still to be done.
    void ClickClose();
    void OnClickAddVivuziv();
    void OnBackKey() override { ClickClose(); }
    void ClickDrone();

    void OnMissionRewardClaimed(PlayerMission& mission);
    void OnMissionEnd(PlayerMission& mission);
    void HideFinish() override;

    Action Callback;  // a moment after it has hidden

    Ref<CanvasGroup> parentCanvas;  // all of it, for fades that do not close it
    Ref<Text> textMoney, textVivuziv, textButtonClose;
    Ref<Button> closeButton, buyVivuzivButton, droneButton;
    Ref<SceneObject> ContainerDailyItem;
    Ref<DailyItem> activeDailyItem;             // the running day
    std::vector<Ref<DailyItem>> listDailyItem;  // the others, as many as are mostly needed
    Ref<DailyItem> prefabDailyItem;             // for more days
    Ref<SceneObject> light;                     // shines behind the running day
    Ref<DailyCollectAnimation> dailyCollectAnimation;
    Ref<SceneObject> catchTheDroneGO, droneCaughtGO;
    Ref<SceneObject> connectNFTHintGO;

protected:
    void Awake() override;
    void OnEnable() override;
    void Update() override;
    void LateUpdate() override;
    void OnDisable() override;

private:
    using Days = std::vector<PlayerMission*>;
    bool ShowsInOrder(const Days& days) const;
    void PlaceCells(const Days& days);
};
