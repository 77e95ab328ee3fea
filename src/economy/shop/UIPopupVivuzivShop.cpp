/*
 * Shows the small shop as one card for each row of the database, below the player's balances. Show
 * makes or refreshes the cards and then has UpdateUI write the balances, which also follow
 * currency changes while the popup is enabled.
 */
#include "economy/shop/UIPopupVivuzivShop.h"

#include <utility>

#include "backend/GameDBEngine.h"
#include "core/records/db/GameDB.h"
#include "economy/player/CurrencyBalance.h"
#include "economy/player/CurrencyEngine.h"
#include "menus/UIManager.h"
#include "menus/status/UIStatus.h"
#include "platform/object/Template.h"

REGISTER_CLASS(UIPopupVivuzivShop)

void UIPopupVivuzivShop::DescribeMethods(MethodList& list) {
    list.Add("Show", With<Action>(&UIPopupVivuzivShop::Show), "callback");
}

void UIPopupVivuzivShop::Start() {
    closeButton->OnClick += {this, &UIPopupVivuzivShop::OnClickCloseButton};
    gameShopButton->OnClick += {this, &UIPopupVivuzivShop::OnClickVivuzivButton};
}

void UIPopupVivuzivShop::Show(Action callback) {
    // A call without a callback keeps the one that an earlier call has left waiting.
    if (callback) _callback = std::move(callback);
    UIPopup::Show();
    for (const auto& row : G::GameDB().DB->VivuzivShopItems) {
        // Looking up an unknown name adds an empty entry, which the next line fills. Later
        // openings find the card there and just give it the row anew.
        Ref<VivuzivShopItem>& card = vivuzivShopList[row->Name];
        if (!card) card = Instantiate(itemTemplate, container);
        card->InitVivuzivShopItem(row);
    }
    UpdateUI();
}

void UIPopupVivuzivShop::UpdateUI() {
    ShowBalances(textMoney, textVivuziv);
}

void UIPopupVivuzivShop::OnEnable() {
    // Paired with OnDisable, so that a popup enabled several times is not subscribed several
    // times.
    G::Currency().OnCurrencyChanged += {this, &UIPopupVivuzivShop::UpdateUI};
}

void UIPopupVivuzivShop::OnDisable() {
    G::Currency().OnCurrencyChanged -= {this, &UIPopupVivuzivShop::UpdateUI};
}

void UIPopupVivuzivShop::OnClickCloseButton() {
    if (!G::UI()->IsBlocked()) Hide();
}

void UIPopupVivuzivShop::OnClickVivuzivButton() {
    OnClickCloseButton();
    if (UIStatus* status = G::StatusBar()) status->UI_PressedVivuziv();
}

void UIPopupVivuzivShop::HideFinish() {
    std::exchange(_callback, {})();
    Super::HideFinish();
}
