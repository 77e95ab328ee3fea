#include "hidden_object/meta/ConveyorBeltManager.h"

#include "core/engine/G.h"

REGISTER_CLASS(ConveyorBeltManager)

ConveyorBeltManager& G::ConveyorBeltManager() {
    return ::ConveyorBeltManager::Instance();
}
