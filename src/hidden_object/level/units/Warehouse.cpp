/*
 * Moves things from the drones into a store of limited size, and from there out again one by one
 * for points and cash. Drones wait in droneQueue and UnloadDrones serves the front one, while
 * ProcessItems works on the front of items. Each of these routines is started when its list grows
 * from empty to one entry, and ends when it finds the list empty. They meet at the capacity:
 * unloading has to wait until processing has made room. Both hold back while the level is paused
 * or a tutorial runs.
 */
#include "hidden_object/level/units/Warehouse.h"

#include <algorithm>

#include "hidden_object/level/GameHiddenObject.h"
#include "hidden_object/level/HOScriptableData.h"
#include "hidden_object/level/objectives/UIPanelChallengeConditionChecker.h"
#include "hidden_object/level/units/ConveyorBeltItem.h"
#include "hidden_object/level/units/Drone.h"
#include "hidden_object/meta/BoosterManager.h"
#include "hidden_object/meta/WarehouseManager.h"
#include "menus/tutorial/TutorialManager.h"
#include "platform/base/Time.h"
#include "platform/text/ParseNumber.h"

REGISTER_CLASS(Warehouse)

Warehouse* Warehouse::myInstance() {
    return current;
}

void Warehouse::OnEnable() {
    // The first one stays the current one for as long as it is there.
    if (!current) current = this;
    Super::OnEnable();
    Init();
}

void Warehouse::Init() {
    Super::Init();
    const HOScriptableData& data = *HOScriptableData::myInstance();
    // At least 1, because without any place AwaitRoom would never end and the queue would stand
    // still.
    capacity = std::max(data.warehouseCapacity, 1);
    processingSpeedSeconds = data.warehouseProcessingSpeed;
    isLocked = data.warehouseLocked && !data.IsStealthMode();
    lockedImage->SetActive(isLocked);
    if (auto image = GetComponent<Image>()) image->SetEnabled(!isLocked);
    ProcessingBar->object->SetActive(false);
    UpdateWarehouseAmount();
}

void Warehouse::UpdateWarehouseAmount() {
    amountText->SetText(std::to_string(items.size()) + "/" + std::to_string(capacity));
}

void Warehouse::AddFullDrone() {
    hintingObject->SetActive(++fullDrones > 0);
}

// Goes by the mark for the drone's colour, so one that was sent off half empty does not lower the
// count that others have raised.
void Warehouse::RemoveFullDrone(const Drone& drone) {
    if (HOScriptableData::myInstance()->droneFull[drone.colorType])
        hintingObject->SetActive(--fullDrones > 0);
}

float Warehouse::ProcessingFactor() {
    if (!G::BoosterManager().IsActive(BoosterType::objectProcessingSpeedUp)) return 1;
    Booster* booster = G::BoosterManager().GetBooster(BoosterType::objectProcessingSpeedUp);
    // A value that is not a number leaves the speed as it is.
    return float(ParseDouble(booster->GetValueAsString(), Culture::Invariant()).value_or(1));
}

bool Warehouse::IsPaused() {
    CoreGameEngine* level = CoreGameEngine::myInstance();
    // No level counts as paused, so the routines wait instead of reaching for it.
    return !level || level->isPaused || G::Tutorial().isTutorialRunning();
}

// ---- Drones unload

void Warehouse::OnPointerDown(PointerEvent event) {
    Super::OnPointerDown(event);
    if (Drone* drone = G::GameHiddenObject()->GetSelectedOrFullestDrone()) TakeLoadOf(*drone);
}

void Warehouse::TakeLoadOf(Drone& drone) {
    if (drone.isBusy || drone.items.empty()) return;
    if (!isLocked) return AddItemsOnWarehouse(&drone);
    // These were counted off when they were found.
    while (!drone.items.empty()) drone.RemoveItem(drone.items.front());
    RemoveFullDrone(drone);
    drone.UnloadingComplete();
}

void Warehouse::AddItemsOnWarehouse(Drone* drone) {
    // A drone can stand in the queue once only; a second entry would have it unload again when it
    // is already empty.
    if (std::find(droneQueue.begin(), droneQueue.end(), drone) != droneQueue.end()) return;
    drone->PrepareUnloading();
    droneQueue.push_back(drone);
    if (droneQueue.size() == 1) StartRoutine(UnloadDrones());
}

Routine Warehouse::AwaitRoom() {
    while (!HasRoom() || IsPaused()) co_await NextFrame();
}

Routine Warehouse::UnloadDrones() {
    while (!droneQueue.empty()) {
        // A reference of its own, since the queue's storage can move when another drone joins
        // during the waits.
        Ref<Drone> drone = droneQueue.front();
        co_await AwaitRoom();
        RemoveFullDrone(*drone);
        while (!drone->items.empty()) co_await Unload(drone);
        // Taken out only after its last thing. Until then a drone that arrives finds the queue
        // occupied and does not start a second routine.
        droneQueue.erase(droneQueue.begin());
        drone->UnloadingComplete();
    }
}

// One load: as much as there is room for.
Routine Warehouse::Unload(Ref<Drone> drone) {
    // Needed for each load, not just the first. A drone with 3 things and room for 2 leaves two,
    // waits here until one place is free, and then spends its unloading time again for the third.
    co_await AwaitRoom();
    drone->UnloadDrone();
    // This time runs on during a pause. The loop after it only keeps the things from being stored
    // before the pause is over.
    co_await WaitReal(Seconds(drone->unloadSpeedSeconds));
    while (IsPaused()) co_await NextFrame();
    while (!drone->items.empty() && HasRoom()) {
        ConveyorBeltItem* item = drone->items.front();
        drone->RemoveItem(item);
        Store(item);
    }
}

// ---- Things are put away

bool Warehouse::AddItemToWarehouse(ConveyorBeltItem* item) {
    if (!HasRoom()) return false;
    Store(item);
    return true;
}

void Warehouse::Store(ConveyorBeltItem* item) {
    items.push_back(item);
    UpdateWarehouseAmount();
    // With more than one the routine is already at work and reaches the new thing in its turn.
    if (items.size() == 1) StartRoutine(ProcessItems());
}

Routine Warehouse::ProcessItems() {
    HOScriptableData::myInstance()->warehouseFull = true;
    Register();
    while (!items.empty()) {
        while (IsPaused()) co_await NextFrame();
        processingStartedTime = Time::RealNow();
        co_await WaitReal(Seconds(SecondsForItem()));
        while (IsPaused()) co_await NextFrame();
        // The thing keeps its place until its time is up, so it counts against the capacity while
        // it is processed.
        items.erase(items.begin());
        UpdateWarehouseAmount();
        if (items.empty()) co_await ShowTutorialsWhenEmpty();
        PayForItem();
    }
    HOScriptableData::myInstance()->warehouseFull = false;
    ProcessingBar->object->SetActive(false);
    Unregister();
}

void Warehouse::PayForItem() {
    GameHiddenObject* level = G::GameHiddenObject();
    Ability* cash = G::WarehouseManager().GetAbility("warehouse_cashPerObject");
    level->AddScore(20, ProcessingBar->object);
    level->AddCash(cash ? cash->floatValue() : 0);
    if (!isLocked) UIPanelChallengeConditionChecker::myInstance()->AddWarehouseObject(1);
    // Comes last, since it may end the level; points, cash and the challenge are booked by then.
    level->ReduceRemaining(1);
}

static bool IsNext(TutorialType type) {
    const TutorialManager& tutorial = G::Tutorial();
    return tutorial.isTutorialEnabled() && tutorial.CheckPreviousTutorialCompleted(type) &&
           tutorial.CheckTutorialIsAvailable(type);
}

// The tutorials on drones end here, before the last thing is counted off, which may end the level.
Routine Warehouse::ShowTutorialsWhenEmpty() {
    GameHiddenObject& level = *G::GameHiddenObject();
    if (IsNext(TutorialType::Tutorial_HO_Drone_1_5)) co_await level.ShowTutorial_HO_Drone_1_5();
    if (IsNext(TutorialType::Tutorial_HO_Drone_2_5)) co_await level.ShowTutorial_HO_Drone_2_5();
}

Routine Warehouse::UpdateCycle() {
    ShowTimeLeft(*ProcessingBar, processingStartedTime, SecondsForItem());
    co_return;
}
