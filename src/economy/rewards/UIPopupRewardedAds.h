/*
 * Declares a popup that lists what an ad would bring and holds one action until the player accepts
 * or closes it. The Show forms differ only in where the icons and amounts come from and meet in
 * ShowWithData.
 */
#pragma once

#include "economy/rewards/AdsRewardItem.h"
#include "menus/popups/UIPopup.h"
#include "platform/object/ObjectPool.h"
#include "platform/ui/Button.h"

// Offers a rewarded ad. Whoever asks for the offer also shows the ad, when the player accepts.
class UIPopupRewardedAds : public UIPopup {
public:
    CLASS(UIPopupRewardedAds, UIPopup)
    FIELDS(buttonWatch, buttonClose, textTitle, textDescription, rewardItemContainer, rewardItem)
    static void DescribeMethods(MethodList& list);

    using Icon = std::shared_ptr<Sprite>;
    using UIPopup::Show;
    void Show(std::string rewardTemplateId, std::string textKey, Action action);
    void Show(std::string textKey, Icon icon, std::string amount, Action action);
    // The entry at one index in both lists describes one reward.
    void ShowWithData(const std::string& description, const std::vector<Icon>& icons,
                      const std::vector<std::string>& amounts, Action action);
    void OnClickWatchButton();
    void Hide() override;
    void HideFinish() override;

    Ref<Button> buttonWatch, buttonClose;
    Ref<Text> textTitle, textDescription;
    Ref<SceneObject> rewardItemContainer;
    Ref<AdsRewardItem> rewardItem;  // instantiated for each reward

protected:
    void Awake() override;

private:
    ObjectPool<AdsRewardItem> _poolAdsRewardItem;
    // Set when the popup opens, and emptied on acceptance or in HideFinish.
    Action _callback;
};
