/*
 * Ties each light's active state to a fullness flag, picked by colorType for a drone.
 */
#include "hidden_object/level/FullGlow.h"

REGISTER_CLASS(DroneFullGlow)
REGISTER_CLASS(WarehouseFullGlow)

void DroneFullGlow::Start() {
    HOData->droneFull[colorType].Subscribe(this, [this](bool isFull) { object->SetActive(isFull); });
}

void WarehouseFullGlow::Start() {
    HOData->warehouseFull.Subscribe(this, [this](bool isFull) { object->SetActive(isFull); });
}
