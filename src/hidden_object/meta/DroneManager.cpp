/*
 * Creates the drones from their database table and looks them up by ID, with a warning in the log
 * for an unknown one.
 */
#include "hidden_object/meta/DroneManager.h"

REGISTER_CLASS(DroneManager)

DroneManager& G::DroneManager() {
    return ::DroneManager::Instance();
}

void DroneManager::Begin() {
    Create(G::GameDB().DB->Drones, "CreateDrones ", "RegisterDrone ");
}

DroneData* DroneManager::GetDrone(int id) const {
    DroneData* drone = Get(id);
    if (!drone) CDebug::LogWarning("[DroneManager].Drone not found ID ", id);
    return drone;
}
