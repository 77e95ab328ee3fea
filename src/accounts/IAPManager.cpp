#include "accounts/IAPManager.h"

#include <utility>

#include "accounts/Receipts.h"
#include "accounts/UserManager.h"
#include "backend/FirebaseManager.h"
#include "backend/GameDBEngine.h"
#include "backend/records/AffiliateRequests.h"
#include "core/engine/EventQueueEngine.h"
#include "core/records/db/GameDB.h"
#include "core/records/save/UserData.h"
#include "economy/shop/GameItemManager.h"
#include "menus/UIPanelFloatingMainMenu.h"
#include "menus/popups/UIPopupManager.h"
#include "platform/data/Preferences.h"
#include "platform/services/Services.h"
#include "saves/ArchivedSaves.h"
#include "ui/widgets/BusyIndicator.h"

// ---- The store

// What it had received is gone with it: the next player must not get that again.
static void FinishPurchasesOfDeletedAccount() {
    if (!G::Firebase().isFirebaseAccountDeleted) return;
    for (const std::shared_ptr<ReceiptSave>& receipt : G::Data().UserData->Player.Receipts)
        if (!receipt->ProductId.empty()) Services::Store().Finish(receipt->Id);
}

// The items come later than this, as they wait for the third-party services.
void IAPManager::Initialize() {
    Services::Store().OnUnfinished += {this, &IAPManager::OnPurchaseResult};
    G::Data().OnReceiptsInCloud += {this, &IAPManager::FinishPurchases};
    G::User().OnLoggedOut += {this, FinishPurchasesOfDeletedAccount};
    G::GameItem().OnInitialized += {this, &IAPManager::RequestProducts};
    if (G::GameItem().Initialized()) RequestProducts();
    ReportReady();
}

void IAPManager::RequestProducts() {
    std::vector<std::string> products;
    for (const GameItem* item : G::GameItem().GetGameItemWithProductID())
        products.push_back(item->ProductID());
    Services::Store().Initialize(products);
}

const StoreProduct* IAPManager::GetProductByName(const std::string& productId) const {
    return Services::Store().Find(productId);
}

void IAPManager::WhenReady(Callback<bool> ready) {
    Services::Store().WhenReady(std::move(ready));
}

// ---- A purchase

// Before the next tap, which would buy something else as well. It ends by itself: the store may never
// respond.
static void ShowBusyIndicator() {
    UIPopupManager* popups = G::Popup();
    if (popups && popups->floatingMainMenu)
        popups->floatingMainMenu->panelLoadingSG->GetComponent<BusyIndicator>()->Show();
}

void IAPManager::Buy(const std::string& productId) {
    if (!beingBought.insert(productId).second) return;
    G::EventQueue().CallEvent("OnProgressStart");
    ShowBusyIndicator();
    // What a guest has paid for is for whoever plays: nobody can ever sign in as that guest again.
    std::string buyerId = G::User().IsGuestUser() ? "" : G::User().UserID();
    bool isAsked = TryRun("the store", [&] {
        Services::Store().Buy(productId, buyerId, {this, &IAPManager::OnPurchaseResult});
    });
    if (!isAsked) OnPurchaseResult({.productId = productId, .failureReason = "the store does not work"});
}

void IAPManager::OnPurchaseResult(PurchaseResult purchase) {
    beingBought.erase(purchase.productId);
    if (purchase.completed) return paid.push_back(std::move(purchase));
    fireOnPurchaseFailed(G::GameItem().GetGameItemByID(purchase.productId), purchase.failureReason);
}

// Given only while the game is whole, and to a save that stays: one that is about to be replaced by that of
// the cloud would take the goods with it, and so would an account that is being deleted.
void IAPManager::Update() {
    if (!G::GameItem().Started() || !G::Data().KeepsChanges() || G::Firebase().isFirebaseAccountDeleted)
        return;
    Receipts::GiveDue();
    for (const PurchaseResult& purchase : std::exchange(paid, {})) Give(purchase);
}

static bool IsForThisPlayer(const std::string& buyerId) {
    return buyerId.empty() || buyerId == G::User().UserID() || ArchivedSaves::WasDeletedHere(buyerId);
}

void IAPManager::Give(const PurchaseResult& purchase) {
    G::EventQueue().CallEvent("OnProgressFinish");
    const std::string& id = purchase.transactionId;
    const GameItem* item = G::GameItem().GetGameItemByID(purchase.productId);
    if (!item) return CDebug::LogError("[IAPManager].No item has the product ", purchase.productId);
    if (G::Data().UserData->HasReceived(id)) {
        Log("Was given before : ", id);
    } else if (ArchivedSaves::HasReceived(id) || !IsForThisPlayer(purchase.buyerId)) {
        return Log("Belongs to another player : ", id);
    } else {
        Log("OnPurchaseSuccess");
        Receipts::Add({.Id = id, .ProductId = purchase.productId});
        conversion(id, item->Price(), "GBP");
    }
    unfinished.insert(id);
    G::Data().SaveToCloud();
}

// Only then, as a save that is on the device alone may be lost. Until then the store reports the purchase at
// each start.
void IAPManager::FinishPurchases(const std::vector<std::string>& inCloud) {
    // Nobody can sign in as this guest again: what only the cloud has would be lost with the next sign-in.
    if (unfinished.empty() || (G::User().IsGuestUser() && !Preferences::FlushAndWait())) return;
    for (const std::string& id : inCloud)
        if (unfinished.erase(id)) Services::Store().Finish(id);
}

void IAPManager::fireOnPurchaseSuccess(GameItem* item) {
    Log("OnPurchaseSuccess");
    G::EventQueue().CallEvent("OnProgressFinish");
    OnPurchaseSuccess(item);
}

void IAPManager::fireOnPurchaseFailed(GameItem* item, const std::string& error) {
    Log("OnPurchaseFailed : ", error);
    G::EventQueue().CallEvent("OnProgressFinish");
    OnPurchaseFailed(item, error);
}

void IAPManager::conversion(const std::string& transactionID, double price, const std::string& currency) {
    Log("conversion : ", transactionID, " ", price);
    ConversionRequest request;
    request.UserId = G::User().UserID();
    request.OrderId = transactionID;
    request.Amount = price * G::GameDB().DB->Affiliate.ConversionAmount / 100;
    request.Currency = currency;
    CDebug::Log("[Affiliate].conversion : ", request);
    auto onResponse = [](const APIResult& response) {
        CDebug::Log("[Affiliate].conversion resp : ", response);
    };
    APITools::InvokeAPIAsync<void>(request, {this, onResponse});
}
