#pragma once

#include <algorithm>
#include <map>
#include <string>
#include <vector>

#include "platform/services/LocalStore.h"

// What a store knows of who has paid. It outlives the game.
struct Cashbox {
    std::string name = "order ";                 // what its transactions begin with
    std::map<std::string, PurchaseResult> paid;  // by transaction
    std::vector<std::string> finished;
};

// Tells at each start of what was paid and never finished, as real ones do.
class RememberingStore : public LocalStore {
public:
    explicit RememberingStore(Cashbox& itsBox) : box(itsBox) {}

    void Buy(std::string productId, std::string buyerId, Callback<PurchaseResult> done) override {
        LocalStore::Buy(productId, buyerId, [this, done](PurchaseResult result) {
            if (result.completed) {
                // A name of its own: the random numbers of each game begin anew.
                result.transactionId = box.name + std::to_string(box.paid.size());
                box.paid[result.transactionId] = result;
            }
            done(result);
        });
    }

    void Finish(std::string transactionId) override {
        box.finished.push_back(transactionId);
        LocalStore::Finish(transactionId);
    }

    void ReportUnfinished() {
        for (const auto& [transaction, purchase] : std::map(box.paid))
            if (IsReported(transaction)) OnUnfinished(purchase);
    }

protected:
    virtual bool IsReported(const std::string& transaction) {
        return std::ranges::count(box.finished, transaction) == 0;
    }

    Cashbox& box;
};
