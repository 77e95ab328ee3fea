#include "economy/shop/StoreCover.h"

#include "accounts/ThirdPartyManager.h"
#include "ui/popups/UIPopupManager.h"

REGISTER_CLASS(StoreCover)

void StoreCover::OnEnable() {
    auto thirdParty = G::ThirdParty();
    if (!thirdParty) return;
    thirdParty->IAP.OnAsked += {this, &StoreCover::Close};
    thirdParty->IAP.OnPurchaseSuccess += {this, &StoreCover::Open};
    thirdParty->IAP.OnPurchaseFailed += {this, &StoreCover::Open};
}

void StoreCover::OnDisable() {
    Open();
    auto thirdParty = G::ThirdParty();
    if (!thirdParty) return;
    thirdParty->IAP.OnAsked -= {this, &StoreCover::Close};
    thirdParty->IAP.OnPurchaseSuccess -= {this, &StoreCover::Open};
    thirdParty->IAP.OnPurchaseFailed -= {this, &StoreCover::Open};
}

void StoreCover::Close() {
    cover->SetActive(true);
    timeLimit.Stop();
    timeLimit = StartRoutine(OpenLater());
}

void StoreCover::Open() {
    timeLimit.Stop();
    cover->SetActive(false);
}

Routine StoreCover::OpenLater() {
    co_await WaitReal(Seconds(secondsAtMost));
    cover->SetActive(false);
    G::Popup()->ShowNotificationBanner("String-Shop", "StoreCover_Late");
}
