#pragma once

#include <set>
#include <vector>

#include "accounts/IThirdParty.h"
#include "core/engine/Logger.h"
#include "platform/services/StoreService.h"

class GameItem;

// In-app purchases: sells the shop's items for real money, and grants them once they are paid.
class IAPManager : public IThirdParty {
public:
    // Ends in one of the two events. Nothing while the same product is being bought already.
    void Buy(const std::string& productId);
    const StoreProduct* GetProductByName(const std::string& productId) const;  // null: not sold
    void WhenReady(Callback<bool> ready);  // whether the products came; synchronously when that is known

    Event<GameItem*> OnPurchaseSuccess;  // it has been given
    Event<GameItem*, std::string> OnPurchaseFailed;

    // What these do without a purchase: end the busy indicator, and tell the screens.
    void fireOnPurchaseSuccess(GameItem* item);
    void fireOnPurchaseFailed(GameItem* item, const std::string& error);
    // Tells the server of a sale, for those who brought the player.
    void conversion(const std::string& transactionID, double price, const std::string& currency);

    void Initialize() override;
    void Update() override;
    std::string ToString() const override { return "IAPManager"; }

private:
    static constexpr Logger Log{"[IAPManager]."};

    void RequestProducts();
    void OnPurchaseResult(PurchaseResult purchase);
    void Give(const PurchaseResult& purchase);
    void FinishPurchases(const std::vector<std::string>& inCloud);

    std::set<std::string> beingBought;  // products
    std::vector<PurchaseResult> paid;   // not looked at yet
    std::set<std::string> unfinished;   // transactions whose goods are not in the cloud yet
};
