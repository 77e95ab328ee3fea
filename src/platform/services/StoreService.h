#pragma once

#include "platform/base/Event.h"
#include "platform/reflect/TypeInfo.h"
#include "platform/services/ServiceResult.h"

struct StoreProduct {
    std::string id;
    std::string price;        // with its currency, as the player's country writes it
    std::string description;  // in the player's language

    FIELDS(id, price, description)
};

struct PurchaseResult {
    bool completed = false;
    std::string productId;
    std::string transactionId;
    std::string buyerId;        // as the game gave it
    std::string failureReason;  // a name: "UserCancelled"
};

// The app store, for in-app purchases.
class StoreService {
public:
    virtual ~StoreService() = default;

    // Once a run. The product list arrives or fails once; WhenReady tells.
    virtual void Initialize(std::vector<std::string> productIds) = 0;
    // Whether the list arrived. Calls back synchronously once that is known.
    virtual void WhenReady(Callback<bool> ready) = 0;

    virtual const std::vector<StoreProduct>& Products() const = 0;  // empty until ready
    const StoreProduct* Find(std::string_view id) const;

    // The store remembers who buys: it tells each device with its account of all purchases.
    virtual void Buy(std::string productId, std::string buyerId, Callback<PurchaseResult> done) = 0;
    // The game has given what was paid for, for good.
    virtual void Finish(std::string transactionId) = 0;
    // Purchases that were paid but not finished when an earlier run ended. Raised at each start until they
    // are.
    Event<PurchaseResult> OnUnfinished;
};
