#include "hidden_object/meta/AbilityManager.h"

REGISTER_CLASS(AbilityManager)

AbilityManager& G::AbilityManager() {
    return ::AbilityManager::Instance();
}
