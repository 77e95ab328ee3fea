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
    if (!current) current = this;
    Super::OnEnable();
    Init();
}

void Warehouse::Init() {
    Super::Init();
    const HOScriptableData& data = *HOScriptableData::myInstance();
    capacity = std::max(data.warehouseCapacity, 1);
    processingSpeedSeconds = data.warehouseProcessingSpeed;
    isLocked = data.warehouseLocked && !data.IsVeiled();
    lockedImage->SetActive(isLocked);
    lift->SetActive(!isLocked);
    if (tag) tag->SetActive(!data.IsVeiled());
    if (auto image = GetComponent<Image>()) image->SetEnabled(!isLocked);
    ProcessingBar->object->SetActive(false);
    UpdateWarehouseAmount();
    ShowFullDrones();
}

void Warehouse::UpdateWarehouseAmount() {
    amountText->SetText(std::to_string(items.size()) + "/" + std::to_string(capacity));
}

void Warehouse::ShowFullDrones() {
    HOScriptableData& data = *HOScriptableData::myInstance();
    hintingObject->SetActive(std::ranges::any_of(data.droneList, [&](const Ref<Drone>& drone) {
        return drone && !drone->isBusy && data.droneFull[drone->colorType];
    }));
}

float Warehouse::ProcessingFactor() {
    if (!G::BoosterManager().IsActive(BoosterType::objectProcessingSpeedUp)) return 1;
    Booster* booster = G::BoosterManager().GetBooster(BoosterType::objectProcessingSpeedUp);
    return float(ParseDouble(booster->GetValueAsString(), Culture::Invariant()).value_or(1));
}

bool Warehouse::IsHeldUp() {
    CoreGameEngine* level = CoreGameEngine::myInstance();
    return !level || level->isPaused || G::Tutorial().isTutorialRunning();
}

// Nobody has to watch how the rest is put away when everything is found, or enough of it.
bool Warehouse::IsHurried() const {
    const GameHiddenObject& level = *G::GameHiddenObject();
    return level.IsAllFound() || level.conditionChecker->IsEnoughFound();
}

Routine Warehouse::Work(float seconds) {
    constexpr double hurry = 0.2;
    double began = Time::RealNow();
    while (Time::RealNow() < began + (IsHurried() ? hurry : double(seconds))) co_await NextFrame();
}

// ---- Drones unload

void Warehouse::OnPointerDown(PointerEvent event) {
    Super::OnPointerDown(event);
    bool isAnyFull = false;
    for (const Ref<Drone>& drone : G::GameHiddenObject()->droneList) {
        if (!drone || drone->isLocked || drone->isBusy || drone->HasCapacity()) continue;
        TakeLoadOf(*drone);
        isAnyFull = true;
    }
    if (isAnyFull) return;  // the others may still carry more
    if (Drone* drone = G::GameHiddenObject()->GetSelectedOrFullestDrone()) TakeLoadOf(*drone);
}

void Warehouse::TakeLoadOf(Drone& drone) {
    if (drone.isBusy || drone.items.empty()) return;
    if (!isLocked) return AddItemsOnWarehouse(&drone);
    // These were counted off when they were found.
    while (!drone.items.empty()) drone.RemoveItem(drone.items.front());
    drone.UnloadingComplete();
    ShowFullDrones();
}

void Warehouse::AddItemsOnWarehouse(Drone* drone) {
    if (std::find(droneQueue.begin(), droneQueue.end(), drone) != droneQueue.end()) return;
    drone->PrepareUnloading();
    droneQueue.push_back(drone);
    ShowFullDrones();
    if (droneQueue.size() == 1) StartRoutine(UnloadDrones());
}

Routine Warehouse::UnloadDrones() {
    while (!droneQueue.empty()) {
        Ref<Drone> drone = droneQueue.front();
        while (drone && !drone->items.empty()) co_await Unload(drone);
        std::erase(droneQueue, drone);
        if (drone) drone->UnloadingComplete();
    }
}

// One load: as much as there is room for.
Routine Warehouse::Unload(Ref<Drone> drone) {
    while (!HasRoom() || IsHeldUp()) co_await NextFrame();
    drone->UnloadDrone();
    co_await Work(drone->unloadSpeedSeconds);
    while (IsHeldUp()) co_await NextFrame();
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
    if (items.size() == 1) StartRoutine(ProcessItems());
}

Routine Warehouse::ProcessItems() {
    HOScriptableData::myInstance()->warehouseFull = true;
    Register();
    while (!items.empty()) {
        while (IsHeldUp()) co_await NextFrame();
        processingStartedTime = Time::RealNow();
        co_await Work(SecondsForItem());
        while (IsHeldUp()) co_await NextFrame();
        items.erase(items.begin());
        UpdateWarehouseAmount();
        if (items.empty()) co_await TeachWhenEmpty();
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
    level->ReduceRemaining(1);
}

static bool IsNext(TutorialType type) {
    const TutorialManager& tutorial = G::Tutorial();
    return tutorial.isTutorialEnabled() && tutorial.CheckPreviousTutorialCompleted(type) &&
           tutorial.CheckTutorialIsAvailable(type);
}

// The lessons on drones end here, before the last thing is counted off, which may end the level.
Routine Warehouse::TeachWhenEmpty() {
    GameHiddenObject& level = *G::GameHiddenObject();
    if (IsNext(TutorialType::Tutorial_HO_Drone_1_5)) co_await level.ShowTutorial_HO_Drone_1_5();
    if (IsNext(TutorialType::Tutorial_HO_Drone_2_5)) co_await level.ShowTutorial_HO_Drone_2_5();
}

Routine Warehouse::UpdateCycle() {
    ShowTimeLeft(*ProcessingBar, processingStartedTime, SecondsForItem());
    co_return;
}
