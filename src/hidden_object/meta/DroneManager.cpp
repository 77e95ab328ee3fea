#include "hidden_object/meta/DroneManager.h"

#include "backend/GameDBEngine.h"
#include "core/records/db/GameDB.h"

REGISTER_CLASS(DroneManager)

DroneManager& G::DroneManager() {
    return ::DroneManager::Instance();
}

void DroneManager::Begin() {
    Create(G::GameDB().DB->Drones);
}
