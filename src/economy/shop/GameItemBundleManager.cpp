#include "economy/shop/GameItemBundleManager.h"

REGISTER_CLASS(GameItemBundleManager)

GameItemBundleManager& G::GameItemBundle() {
    return GameItemBundleManager::Instance();
}
