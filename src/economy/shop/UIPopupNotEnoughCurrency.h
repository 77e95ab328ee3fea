#pragma once

#include "core/records/CurrencyType.h"
#include "menus/popups/UIPopup.h"
#include "platform/text/DateTime.h"
#include "platform/ui/Button.h"
#include "platform/ui/Text.h"

// The player has too little of something: to the shop, or a rewarded ad that brings some.
class UIPopupNotEnoughCurrency : public UIPopup {
public:
    CLASS(UIPopupNotEnoughCurrency, UIPopup)
    FIELDS(title, currencyIcon, IconCurrencyToBuy, IconCurrencyAds, description, goToShopButton,
           goToShopButtonText, adsOffer, AdsDescText, watchAdButton, watchAdButtonText, disabledAdGO,
           disabledAdButtonTimerText, closeButton)
    static void DescribeMethods(MethodList& list);

    using UIPopup::Show;
    void Show(CurrencyType currencyType, Action callback);  // called when it has closed
    void OnClickGoToShop();
    void OnShowPopupRewardedAds();
    void HideFinish() override;

    Ref<Text> title, description;
    Ref<Image> currencyIcon, IconCurrencyToBuy, IconCurrencyAds;
    Ref<Button> goToShopButton, watchAdButton, closeButton;
    Ref<Text> goToShopButtonText, watchAdButtonText, AdsDescText;
    Ref<SceneObject> adsOffer;      // not shown for what no ad brings
    Ref<SceneObject> disabledAdGO;  // covers the button while the player has to wait
    Ref<Text> disabledAdButtonTimerText;

protected:
    void Awake() override;

private:
    void FillTexts();
    void FillAdsOffer();
    Routine CountDown(DateTime readyAt);

    CurrencyType _type = CurrencyType::None;
    Action _callback;
    RoutineHandle _timerCo;
};
