/*
 * Ties the cover to the store's events while the component is enabled: a request closes it,
 * success or failure opens it. Two banners tell the player that the store is not ready or that its
 * answer is late.
 */
#include "economy/shop/StoreCover.h"

#include "accounts/ThirdPartyManager.h"
#include "menus/popups/UIPopupManager.h"

REGISTER_CLASS(StoreCover)

void StoreCover::Awake() {
    cover->OnTooLate +=
        Action(this, [] { G::Popup()->ShowNotificationBanner("String-Shop", "StoreCover_Late"); });
}

void StoreCover::OnEnable() {
    auto thirdParty = G::ThirdParty();
    if (!thirdParty) return;
    thirdParty->IAP.WhenReady({this, [](bool isReady) {
                                   if (!isReady)
                                       G::Popup()->ShowNotificationBanner("String-Shop", "StoreCover_Closed");
                               }});
    thirdParty->IAP.OnAsked += {this, &StoreCover::Close};
    thirdParty->IAP.OnPurchaseSuccess += {this, &StoreCover::Open};
    thirdParty->IAP.OnPurchaseFailed += {this, &StoreCover::Open};
}

void StoreCover::OnDisable() {
    // Opened before the check for the third party, so a purchase still waiting cannot leave the
    // cover shut.
    Open();
    auto thirdParty = G::ThirdParty();
    if (!thirdParty) return;
    thirdParty->IAP.OnAsked -= {this, &StoreCover::Close};
    thirdParty->IAP.OnPurchaseSuccess -= {this, &StoreCover::Open};
    thirdParty->IAP.OnPurchaseFailed -= {this, &StoreCover::Open};
}
