#include "hidden_object/meta/DroneManager.h"

#include "core/engine/G.h"

REGISTER_CLASS(DroneManager)

DroneManager& G::DroneManager() {
    return ::DroneManager::Instance();
}
