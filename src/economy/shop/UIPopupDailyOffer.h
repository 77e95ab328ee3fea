#pragma once

#include "economy/shop/GameShopItem.h"
#include "menus/popups/UIPopup.h"

// One offer for real money, the cheapest of its kind; the next time it is one of the other kind.
class UIPopupDailyOffer : public UIPopup {
public:
    CLASS(UIPopupDailyOffer, UIPopup)
    FIELDS(textTitle, card)

    void Show() override;
    bool IsReadyToShow() const override;  // not over the window of a bundle, which sells the same
    bool foundItem = false;               // whether the last Show had something to offer

    Ref<Text> textTitle;
    Ref<GameShopItem> card;

private:
    void ShowOneTimeOffer();
    void ShowCurrencyTypeOffer(CurrencyType type);
    template <class Condition>
    void ShowCheapest(CurrencyType type, Condition isOffered);
};
