/*
 * Registers GameItemManager and makes its instance available through G.
 */
#include "economy/GameItemManager.h"

#include "core/engine/G.h"

REGISTER_CLASS(GameItemManager)

GameItemManager& G::GameItem() {
    return GameItemManager::Instance();
}
