/*
 * Picks one offer and opens the popup only if there is one. Show changes the kind through
 * NextDailyOfferType in the player's save and turns to the other kind if the first has nothing.
 * ShowCheapest does the search, sets foundItem and fills the card, from which Show then takes the
 * title.
 */
#include "economy/shop/UIPopupDailyOffer.h"

#include "accounts/ThirdPartyManager.h"
#include "economy/player/PlayerManager.h"
#include "economy/shop/GameItemManager.h"
#include "menus/popups/UIPopupManager.h"

REGISTER_CLASS(UIPopupDailyOffer)

bool UIPopupDailyOffer::IsReadyToShow() const {
    return Super::IsReadyToShow() && !G::Popup()->IsOfferOpen();
}

void UIPopupDailyOffer::Show() {
    foundItem = false;
    PlayerSave& save = G::Player().Save();
    bool isOneTimeFirst = save.NextDailyOfferType == "OneTimeOffer";
    // The turn changes before the search, so it also passes when nothing is found. Any value but
    // "OneTimeOffer", an empty one too, starts with the special offers.
    save.NextDailyOfferType = isOneTimeFirst ? "SpecialOffer" : "OneTimeOffer";

    if (isOneTimeFirst) ShowOneTimeOffer();
    if (!foundItem) ShowCurrencyTypeOffer(CurrencyType::SpecialOffer);
    if (!foundItem && !isOneTimeFirst) ShowOneTimeOffer();
    if (!foundItem) return;

    bool isOneTime = card->Item()->CurrencyType() == CurrencyType::OneTimeOffer;
    textTitle->SetText(isOneTime ? "One Time Offer" : "Special Offer");
    Super::Show();
}

void UIPopupDailyOffer::ShowOneTimeOffer() {
    ShowCheapest(CurrencyType::OneTimeOffer, [](const GameItem& item) { return item.TotalBought() == 0; });
}

void UIPopupDailyOffer::ShowCurrencyTypeOffer(CurrencyType type) {
    ShowCheapest(type, [](const GameItem& item) { return item.IsAvailable(); });
}

template <class Condition>
void UIPopupDailyOffer::ShowCheapest(CurrencyType type, Condition isOffered) {
    GameItem* cheapest = nullptr;
    // Only a lower price replaces the one found so far, so among equal prices the first in the
    // list wins.
    for (GameItem* item : G::GameItem().GetGameItemByCurrencyType(type))
        if (item->IsEnabled() && isOffered(*item) && (!cheapest || item->Price() < cheapest->Price()))
            cheapest = item;
    if (!cheapest) return;

    foundItem = true;
    card->object->SetActive(true);
    // Also in the middle of a fade or a tutorial: there is nothing left to look at.
    card->Init(cheapest, G::ThirdParty()->IAP.GetProductByName(cheapest->ProductID()),
               {this, &UIPopupDailyOffer::ForceHide});
}
