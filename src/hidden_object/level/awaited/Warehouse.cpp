// Stands in until the real Warehouse.cpp is there.
#include "hidden_object/level/units/Warehouse.h"
#include "hidden_object/level/units/ConveyorBeltItem.h"
REGISTER_CLASS(Warehouse)
static Ref<Warehouse> current;
Warehouse* Warehouse::myInstance() { return current; }

void Warehouse::OnEnable() { current = this; }
void Warehouse::Init() { Super::Init(); }
void Warehouse::OnPointerDown(PointerEvent) {}
// Takes nothing over, so the drone's items remain with the drone.
void Warehouse::AddItemsOnWarehouse(Drone*) {}
// Accepts every item and always answers true; there is no limit and no check for one that is
// already stored.
bool Warehouse::AddItemToWarehouse(ConveyorBeltItem* item) { items.push_back(item); return true; }
void Warehouse::UpdateWarehouseAmount() {}
void Warehouse::AddFullDrone() {}
void Warehouse::RemoveFullDrone() {}
Routine Warehouse::UpdateCycle() { co_return; }
