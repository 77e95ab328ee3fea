#include "accounts/IAPManager.h"

#include <algorithm>
#include <utility>

#include "accounts/UserManager.h"
#include "backend/GameDBEngine.h"
#include "backend/records/AffiliateRequests.h"
#include "core/engine/EventQueueEngine.h"
#include "core/records/db/GameDB.h"
#include "core/records/save/UserData.h"
#include "economy/shop/GameItemManager.h"
#include "platform/data/Preferences.h"
#include "platform/services/Services.h"

template <class... Parts>
static void Log(const Parts&... parts) {
    CDebug::Log("[IAPManager].", parts...);
}

// ---- The store

// The items come later than this, as they wait for the outside services.
void IAPManager::Initialize() {
    Services::Store().OnUnfinished += {this, &IAPManager::OnAnswer};
    G::GameItem().OnInitialized += {this, &IAPManager::AskForProducts};
    if (G::GameItem().Initialized()) AskForProducts();
    ReportReady();
}

void IAPManager::AskForProducts() {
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

void IAPManager::Buy(const std::string& productId) {
    OnAsked();
    if (!beingBought.insert(productId).second) return;
    bool isAsked = Guarded("the store", [&] {
        Services::Store().Buy(productId, {this, &IAPManager::OnAnswer});
    });
    if (!isAsked) OnAnswer({.productId = productId, .failureReason = "the store does not work"});
}

void IAPManager::OnAnswer(PurchaseResult purchase) {
    beingBought.erase(purchase.productId);
    if (purchase.completed)
        paid.push_back(std::move(purchase));
    else
        fireOnPurchaseFailed(G::GameItem().GetGameItemByID(purchase.productId), purchase.failureReason);
}

// Given only while the game is whole, and to a save that stays: one that is about to be replaced by that of
// the cloud would take the goods with it.
void IAPManager::Update() {
    if (paid.empty() || !G::Data().KeepsChanges()) return;
    for (const PurchaseResult& purchase : std::exchange(paid, {})) Give(purchase);
}

void IAPManager::Give(const PurchaseResult& purchase) {
    std::vector<std::string>& given = G::Data().UserData->Player.GivenPurchases;
    if (std::ranges::count(given, purchase.transactionId) > 0) {
        G::EventQueue().CallEvent("OnProgressFinish");
        Log("Was given before : ", purchase.transactionId);
    } else if (GameItem* item = G::GameItem().GetGameItemByID(purchase.productId)) {
        // In one step with the goods: a save holds both or neither.
        given.push_back(purchase.transactionId);
        GiveItem(*item, purchase.transactionId);
    } else {
        G::EventQueue().CallEvent("OnProgressFinish");
        return CDebug::LogError("[IAPManager].No item has the product ", purchase.productId);
    }

    G::Data().Save();
    // Otherwise the store reports it again at the next start, when another save may have taken this one's
    // place.
    if (Preferences::FlushAndWait() && !DataManager::IsCloudUnseen())
        Services::Store().Finish(purchase.transactionId);
    G::Data().SaveToCloud();
}

void IAPManager::GiveItem(GameItem& item, const std::string& transactionId) {
    item.BuySuccess();
    Guarded("a paid item", [&] { item.FetchReward(); });
    conversion(transactionId, item.Price(), "GBP");
    fireOnPurchaseSuccess(&item);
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
    auto onReply = [](const APIResult& reply) { CDebug::Log("[Affiliate].conversion resp : ", reply); };
    APITools::InvokeAPIAsync<void>(request, {this, onReply});
}
