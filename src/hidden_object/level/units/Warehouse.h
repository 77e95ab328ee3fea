#pragma once

#include "hidden_object/level/units/AbstractCoreUnit.h"
#include "platform/ui/Text.h"

class ConveyorBeltItem;
class Drone;

// Where everything that was found ends. It takes the drones' loads and puts the things away one by one, which
// pays. Both go on in real time.
class Warehouse : public AbstractCoreUnit {
public:
    CLASS(Warehouse, AbstractCoreUnit)
    FIELDS(amountText, ProcessingBar, lockedImage, hintingObject)

    static Warehouse* myInstance();  // null outside of a level
    void Init() override;

    void OnPointerDown(PointerEvent event) override;  // unloads the selected drone, or the fullest one
    void TakeLoadOf(Drone& drone);                    // not while it is busy
    bool AddItemToWarehouse(ConveyorBeltItem* item);  // false when it is full
    void PayForItem();                                // one thing is put away, and counted off
    void AddFullDrone();                              // a bell calls the player until its unloading begins
    static float ProcessingFactor();                  // below 1 while the booster makes everything faster

    Routine UpdateCycle() override;

    std::vector<Ref<ConveyorBeltItem>> items;
    int capacity = 5;
    float processingSpeedSeconds = 3;  // for each thing
    bool isLocked = false;             // it throws away what it gets

    // ---- Set by its template
    Ref<Text> amountText;
    Ref<Image> ProcessingBar;
    Ref<SceneObject> lockedImage;
    Ref<SceneObject> hintingObject;  // a drone is full

protected:
    void OnEnable() override;

private:
    static inline Ref<Warehouse> current;

    bool HasRoom() const { return int(items.size()) < capacity; }
    void UpdateWarehouseAmount();
    void RemoveFullDrone(const Drone& drone);  // does nothing when it is not full
    void AddItemsOnWarehouse(Drone* drone);    // it waits for its turn
    static bool IsPaused();                    // the level is paused, or a tutorial runs
    Routine AwaitRoom();
    Routine UnloadDrones();
    Routine Unload(Ref<Drone> drone);
    void Store(ConveyorBeltItem* item);
    Routine ProcessItems();
    Routine ShowTutorialsWhenEmpty();
    float SecondsForItem() const { return ProcessingFactor() * processingSpeedSeconds; }

    std::vector<Ref<Drone>> droneQueue;
    int fullDrones = 0;                // those that the bell rings for
    double processingStartedTime = 0;  // real time
};
