// Stands in until the real Drone.cpp is there.
#include "hidden_object/level/units/Drone.h"
#include "hidden_object/level/GameHiddenObject.h"
#include "hidden_object/level/units/ConveyorBeltItem.h"
REGISTER_CLASS(Drone)

void Drone::Init() { Super::Init(); }
void Drone::SetSprite(std::shared_ptr<Sprite>) {}
// False means full: the item was not taken, and the caller still has to place it.
bool Drone::AddItem(ConveyorBeltItem* item) { if (!HasCapacity()) return false; items.push_back(item); return true; }
// Removing an item that is not aboard changes nothing.
void Drone::RemoveItem(ConveyorBeltItem* item) { std::erase(items, item); }
void Drone::UpdateDroneCapacity() {}
// The flag is set even without a level; with one, the drone also becomes its selected drone.
void Drone::SelectDrone() { isSelected = true; if (auto level = G::GameHiddenObject()) level->currentlySelectedDrone = this; }
// Clears only the drone's own flag; the level's currentlySelectedDrone still points to whichever
// drone was selected last.
void Drone::DeselectDrone() { isSelected = false; }
void Drone::Use(HiddenObject*) {}
void Drone::OnPointerDown(PointerEvent) {}
void Drone::PrepareUnloading() {}
void Drone::UnloadDrone() {}
void Drone::UnloadingComplete() {}
void Drone::CreateLightning(SceneObject*, bool, std::optional<Seconds>) {}
void Drone::RemoveLightning(SceneObject*) {}
void Drone::Register() { Super::Register(); }
void Drone::Unregister() { Super::Unregister(); }
Routine Drone::UpdateCycle() { co_return; }
void Drone::OnEnable() {}
