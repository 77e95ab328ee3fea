#pragma once

#include "platform/services/FakeService.h"
#include "platform/services/StoreService.h"

// A store that gives everything away. It sells whatever it is asked for, at the prices in content/store.json.
// As nothing is ever paid, it forgets unfinished purchases.
class LocalStore : public StoreService, public FakeService {
public:
    std::vector<StoreProduct> catalogue;  // tests' own products, then those in the file

    void Initialize(std::vector<std::string> productIds) override;
    void WhenReady(Callback<bool> ready) override;
    const std::vector<StoreProduct>& Products() const override { return products; }
    void Buy(std::string productId, std::string buyerId, Callback<PurchaseResult> done) override;
    void Finish(std::string transactionId) override;

private:
    void ReadProducts();

    enum class State { New, Initializing, Ready, Failed } state = State::New;
    std::vector<StoreProduct> products;
    Event<bool> onReady;
};
