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

    static Warehouse* myInstance();  // none outside of a level
    void Init() override;

    void OnPointerDown(PointerEvent event) override;  // unloads the selected or the fullest drone
    void AddItemsOnWarehouse(Drone* drone);
    bool AddItemToWarehouse(ConveyorBeltItem* item);  // false when it is full
    void UpdateWarehouseAmount();
    void AddFullDrone();  // a light calls the player
    void RemoveFullDrone();

    void Disable() override { isProcessing = false; }
    void Reset() override { isProcessing = false; }
    Routine UpdateCycle() override;

    std::vector<Ref<ConveyorBeltItem>> items;
    int capacity = 5;
    float processingSpeedSeconds = 3;  // for each thing
    bool isLocked = false;             // it throws away what it gets
    bool isProcessing = false;
    bool isUnloading = false;

    // ---- Set by its template
    Ref<Text> amountText;
    Ref<Image> ProcessingBar;
    Ref<SceneObject> lockedImage;
    Ref<SceneObject> hintingObject;  // a drone is full

protected:
    void OnEnable() override;
};
