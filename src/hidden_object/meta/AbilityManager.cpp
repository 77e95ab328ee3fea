#include "hidden_object/meta/AbilityManager.h"

#include "core/engine/G.h"

REGISTER_CLASS(AbilityManager)

AbilityManager& G::AbilityManager() {
    return ::AbilityManager::Instance();
}
