/*
 * Registers GameItemBundleManager and makes its instance available through G.
 */
#include "economy/GameItemBundleManager.h"

#include "core/engine/G.h"

REGISTER_CLASS(GameItemBundleManager)

GameItemBundleManager& G::GameItemBundle() {
    return GameItemBundleManager::Instance();
}
