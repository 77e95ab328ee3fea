#include "hidden_object/meta/BoosterManager.h"

REGISTER_CLASS(BoosterManager)

BoosterManager& G::BoosterManager() {
    return ::BoosterManager::Instance();
}
