#include "hidden_object/meta/BoosterManager.h"

#include "core/engine/G.h"

REGISTER_CLASS(BoosterManager)

BoosterManager& G::BoosterManager() {
    return ::BoosterManager::Instance();
}
