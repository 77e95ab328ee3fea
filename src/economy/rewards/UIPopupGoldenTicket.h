#pragma once

#include "economy/rewards/GoldenRewardActivateItem.h"
#include "economy/rewards/GoldenRewardItem.h"
#include "menus/popups/UIPopup.h"
#include "platform/ui/Slider.h"

// The golden ticket (a battle pass), to look at: a track of rewards, and a page over it that tells what the
// ticket brings. Nothing can be bought or won yet, so all that it shows stands in its template.
class UIPopupGoldenTicket : public UIPopup {
public:
    CLASS(UIPopupGoldenTicket, UIPopup)
    FIELDS(ribbonText, progressText, progressSlider, goalIcon, mainRewardContainer, timerText,
           mainCloseButton, activateButton, rewardItem, activatePanel, activateTitleText, activateDescText,
           activateRewardContainer, activateCloseButton, activateBuyButton, activatePriceText,
           activateRewards)

    void InitMainPanel();
    void OnClickActivateButton() { InitActivatePanel(); }
    void InitActivatePanel() { activatePanel->SetActive(true); }
    void OnClickActivateCloseButton() { activatePanel->SetActive(false); }
    void OnClickActivateBuyButton() {}

    // ---- The track
    Ref<Text> ribbonText, progressText, timerText;
    Ref<Slider> progressSlider;
    Ref<Image> goalIcon;
    Ref<SceneObject> mainRewardContainer;
    Ref<GoldenRewardItem> rewardItem;
    Ref<Button> mainCloseButton, activateButton;

    // ---- The page over it, which stays open or closed from one time to the next
    Ref<SceneObject> activatePanel;
    Ref<Text> activateTitleText, activateDescText, activatePriceText;
    Ref<SceneObject> activateRewardContainer;
    std::vector<Ref<GoldenRewardActivateItem>> activateRewards;
    Ref<Button> activateCloseButton, activateBuyButton;

protected:
    void Start() override;
};
