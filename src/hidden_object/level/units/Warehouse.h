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
    FIELDS(amountText, ProcessingBar, lift, lockedImage, hintingObject, tag)
    OPTIONAL(tag)

    static Warehouse* myInstance();  // none outside of a level
    void Init() override;

    void OnPointerDown(PointerEvent event) override;  // unloads all full drones, or else one that is not
    void TakeLoadOf(Drone& drone);                    // not while it is busy
    bool AddItemToWarehouse(ConveyorBeltItem* item);  // false when it is full
    void PayForItem();                                // one thing is put away, and counted off
    void ShowFullDrones();            // a light calls the player while one waits for the next tap
    static float ProcessingFactor();  // below 1 while the booster makes everything faster

    Routine UpdateCycle() override;

    std::vector<Ref<ConveyorBeltItem>> items;
    int capacity = 5;
    float processingSpeedSeconds = 3;  // for each thing
    bool isLocked = false;             // it throws away what it gets

    // ---- Set by its template
    Ref<Text> amountText;
    Ref<Image> ProcessingBar;
    Ref<SceneObject> lift, lockedImage;  // one of them is on
    Ref<SceneObject> tag;                // holds the text; not in levels in which nobody brings anything
    Ref<SceneObject> hintingObject;      // a drone is full

protected:
    void OnEnable() override;

private:
    static inline Ref<Warehouse> current;

    bool HasRoom() const { return int(items.size()) < capacity; }
    void UpdateWarehouseAmount();
    void AddItemsOnWarehouse(Drone* drone);  // it waits for its turn
    static bool IsHeldUp();                  // the level is paused, or teaches
    Routine UnloadDrones();
    Routine Unload(Ref<Drone> drone);
    void Store(ConveyorBeltItem* item);
    Routine ProcessItems();
    bool IsHurried() const;
    Routine Work(float seconds);
    Routine TeachWhenEmpty();
    float SecondsForItem() const { return ProcessingFactor() * processingSpeedSeconds; }

    std::vector<Ref<Drone>> droneQueue;
    double processingStartedTime = 0;  // real time
};
