#include "hidden_object/meta/ConveyorBeltManager.h"

REGISTER_CLASS(ConveyorBeltManager)

ConveyorBeltManager& G::ConveyorBeltManager() {
    return ::ConveyorBeltManager::Instance();
}
