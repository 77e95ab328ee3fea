#include "economy/shop/GameItemManager.h"

REGISTER_CLASS(GameItemManager)

GameItemManager& G::GameItem() {
    return GameItemManager::Instance();
}
