/*
 * Runs a store in which purchases succeed without payment. Initialize leads once from New through
 * Initializing to Ready or Failed and fills products with the IDs it was given, using the
 * catalogue for their details. WhenReady answers directly after that and collects callbacks before
 * it. Buy looks only among products, so nothing can be bought until the store is ready.
 */
#include "platform/services/LocalStore.h"

#include <algorithm>
#include <utility>

#include "platform/data/Files.h"
#include "platform/data/Folders.h"
#include "platform/reflect/Json.h"
#include "platform/text/Random.h"

static const StoreProduct* FindIn(const std::vector<StoreProduct>& products, std::string_view id) {
    auto found =
        std::find_if(products.begin(), products.end(), [&](const StoreProduct& p) { return p.id == id; });
    // Points into the vector, so it holds only until that changes. Of several products with the
    // same ID the first is found.
    return found == products.end() ? nullptr : &*found;
}

const StoreProduct* StoreService::Find(std::string_view id) const {
    return FindIn(Products(), id);
}

// Never the same again, also in later runs: the game remembers what it has handed out.
static std::string NewTransaction() {
    return "local-" + std::to_string(Random()());
}

void LocalStore::Initialize(std::vector<std::string> productIds) {
    // Only the first call counts, even after a failure, as nothing leads back to New.
    if (state != State::New) return;
    state = State::Initializing;
    Respond("Initialize", {productIds}, [=, this](const ServiceResult& result) {
        bool isOpen = result.Succeeded() && TryRun("store.json", [this] { ReadProducts(); });
        state = isOpen ? State::Ready : State::Failed;
        if (isOpen)
            for (const std::string& id : productIds) {
                const StoreProduct* known = FindIn(catalogue, id);
                // An ID that the catalogue lacks is sold all the same: "gems" becomes a product
                // with the ID "gems", the price "$0.99" and "gems" again as its last value.
                products.push_back(known ? *known : StoreProduct{id, "$0.99", id});
            }
        // Emptied before it is raised, so each callback runs once. State and products are set by
        // now, so callbacks can use the store.
        std::exchange(onReady, {}).Raise(isOpen);
    });
}

void LocalStore::ReadProducts() {
    std::optional<std::string> text = Files::Read(Folders::Content() + "/store.json");
    std::vector<StoreProduct> inFile;
    // Without a file the list is empty, and the catalogue keeps just what was put there before.
    ReadJson(Json::ParseContent(text.value_or("[]")), inFile);
    // Appended, so that a test's product wins over one in the file with the same ID.
    catalogue.insert(catalogue.end(), inFile.begin(), inFile.end());
}

void LocalStore::WhenReady(Callback<bool> ready) {
    if (state == State::Ready || state == State::Failed)
        ready(state == State::Ready);
    else
        onReady += ready;
}

void LocalStore::Buy(std::string productId, std::string buyerId, Callback<PurchaseResult> done) {
    Respond("Buy", {productId}, [=, this](const ServiceResult& result) {
        PurchaseResult purchase{.productId = productId, .buyerId = buyerId};
        // Success alone is not enough: an ID that was not given to Initialize ends as
        // "ProductUnavailable".
        purchase.completed = result.Succeeded() && Find(productId);
        if (purchase.completed)
            purchase.transactionId = NewTransaction();
        else if (result.IsCancelled())
            purchase.failureReason = "UserCancelled";
        else
            purchase.failureReason = result.Succeeded() ? "ProductUnavailable" : result.Error();
        done(purchase);
    });
}

void LocalStore::Finish(std::string transactionId) {
    Record("Finish", {transactionId});
}
