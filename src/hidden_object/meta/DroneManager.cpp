#include "hidden_object/meta/DroneManager.h"

REGISTER_CLASS(DroneManager)

DroneManager& G::DroneManager() {
    return ::DroneManager::Instance();
}
