#pragma once

#include "accounts/IThirdParty.h"

class GameItem;
struct StoreProduct;

// Sells the shop's items for real money, and gives them when they are paid.
class IAPManager : public IThirdParty {
public:
    void Buy(const std::string& productId);
    const StoreProduct* GetProductByName(const std::string& productId) const;  // none: not sold

    Event<GameItem*> OnPurchaseSuccess;  // it has been given
    Event<GameItem*, std::string> OnPurchaseFailed;

    std::string ToText() const override { return "IAPManager"; }
};
