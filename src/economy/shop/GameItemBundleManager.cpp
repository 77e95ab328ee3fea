/*
 * Builds the bundles and packs from the game database and keeps them up to date. SetUp lists the
 * bundles that are within their time and not completed, and takes the first as the current one.
 * Packs are kept for all bundles, grouped by bundle ID. UpdateEngine then drives both, and bundles
 * look up their packs here to see whether they are complete.
 */
#include "economy/shop/GameItemBundleManager.h"

#include <set>

#include "accounts/ThirdPartyManager.h"
#include "backend/GameDBEngine.h"
#include "core/records/db/GameDB.h"
#include "economy/player/PlayerManager.h"
#include "economy/shop/GameItemManager.h"

REGISTER_CLASS(GameItemBundleManager)

GameItemBundleManager& G::GameItemBundle() {
    return GameItemBundleManager::Instance();
}

Engines GameItemBundleManager::Dependencies() {
    // The constructors of bundles and packs read the save through G::Data, and packs also hook
    // into the store of G::ThirdParty, so these have to be ready before SetUp.
    return {&G::Player(), G::ThirdParty(), &G::GameItem(), &G::Data()};
}

void GameItemBundleManager::SetUp() {
    CreateGameItemBundles();
    CreateGameItemBundlePacks();
}

void GameItemBundleManager::CreateGameItemBundles() {
    listGameItemBundle.clear();
    for (const auto& row : G::GameDB().DB->GameItemBundles) {
        auto bundle = std::make_unique<::GameItemBundle>(row);
        bool isTimeValid = bundle->TimeValid();
        CDebug::Log("[GameItemBundleManager].gameItemBundleData timevalid ", isTimeValid);
        if (!isTimeValid) continue;
        CDebug::Log("[GameItemBundleManager].gameItemBundleData completed ", bundle->completed());
        if (!bundle->completed()) listGameItemBundle.push_back(std::move(bundle));
    }
    // Set anew after each rebuild, since clearing the list destroyed the bundle it named. Row
    // order in the database decides which one is first.
    currentGameItemBundle = listGameItemBundle.empty() ? nullptr : listGameItemBundle.front().get();
    CDebug::Log("[GameItemBundleManager].Total available GameItemBundle[", listGameItemBundle.size(), "]");
}

// Also those of bundles that are not on offer: what they hold may have been paid for.
void GameItemBundleManager::CreateGameItemBundlePacks() {
    dictGameItemBundlePack.clear();
    std::set<int> known;
    for (const auto& row : G::GameDB().DB->GameItemBundlePacks) {
        // Two packs over one row of the save would each give what was bought once.
        if (known.insert(row->Id).second)
            dictGameItemBundlePack[row->GameItemBundleId].push_back(
                std::make_unique<GameItemBundlePack>(row));
        else
            CDebug::LogError("[GameItemBundleManager].Two packs have the Id ", row->Id);
    }
    for (const auto& [bundleID, packs] : dictGameItemBundlePack)
        for (const auto& pack : packs)
            CDebug::Log("[GameItemBundleManager].CreateGameItemBundlePack ", bundleID, " ", pack->ID());
    CDebug::LogWarning("[GameItemBundleManager].Dict GameItemBundlesPack[", dictGameItemBundlePack.size(),
                       "] ##########\n");
}

// The pointers are borrowed: the map owns the packs, and they last until it is cleared. An unknown
// ID gives an empty list.
std::vector<GameItemBundlePack*> GameItemBundleManager::GetGameItemBundlePack(int bundleID) const {
    std::vector<GameItemBundlePack*> packs;
    auto found = dictGameItemBundlePack.find(bundleID);
    if (found == dictGameItemBundlePack.end()) return packs;
    for (const auto& pack : found->second) packs.push_back(pack.get());
    return packs;
}

GameItemBundlePack* GameItemBundleManager::GetCurrentGameItemBundlePack(int gameItemID) const {
    if (!currentGameItemBundle) return nullptr;
    // Searches the current bundle only; the same item in a pack of another bundle is not found.
    for (GameItemBundlePack* pack : GetGameItemBundlePack(currentGameItemBundle->ID()))
        if (pack->gameItemID() == gameItemID) return pack;
    return nullptr;
}

void GameItemBundleManager::UpdateEngine() {
    // Bundles go first, so they see a pack's change one round later. A pack that may be claimed
    // once is claimed in round one and marked completed in round two, and its bundle notices in
    // round three.
    for (const auto& bundle : listGameItemBundle) bundle->Update();
    for (const auto& [bundleID, packs] : dictGameItemBundlePack)
        for (const auto& pack : packs) pack->Update();
}
