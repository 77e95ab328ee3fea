#pragma once

#include <map>

#include "core/util/ObjectColorType.h"
#include "hidden_object/level/units/AbstractCoreUnit.h"
#include "platform/ui/Text.h"

class ConveyorBeltItem;
class HiddenObject;

// Carries what was found to the warehouse; things of its own colour pay more. In veiled levels a tap makes it
// show hidden things instead, and then it recharges. A long press colours the whole belt like it.
class Drone : public AbstractCoreUnit {
public:
    CLASS(Drone, AbstractCoreUnit)
    FIELDS(colorType, DroneImage, UnloadBar, DroneSelectedIcon, amountText, lockedImage, rechargeTime,
           boltTemplate, RocketExplosion)

    void Init() override;
    void SetSprite(std::shared_ptr<Sprite> sprite);

    // ---- Its load
    bool HasCapacity() const { return int(items.size()) < capacity; }
    bool AddItem(ConveyorBeltItem* item);  // false when it is full or has it already
    void RemoveItem(ConveyorBeltItem* item);
    void UpdateDroneCapacity();
    void SelectDrone();
    void DeselectDrone();

    // Takes the thing, or those that wait when there is none; in veiled levels it shows hidden ones.
    void Use(HiddenObject* hiddenobject = nullptr);
    void OnPointerDown(PointerEvent event) override;

    // ---- At the warehouse
    void PrepareUnloading();  // waits for its turn
    void UnloadDrone();
    void UnloadingComplete();

    // ---- The bolt between it and a thing. Without a duration it stays until it is removed.
    void CreateLightning(SceneObject* target, bool colorMatches, std::optional<Seconds> duration = {});
    void RemoveLightning(SceneObject* target);

    void Register() override;
    void Unregister() override;
    Routine UpdateCycle() override;

    std::vector<Ref<ConveyorBeltItem>> items;
    int capacity = 3;
    float unloadSpeedSeconds = 5;
    bool isSelected = false;  // the player used it last
    bool isBusy = false;      // waits at the warehouse or unloads there
    bool isUnloading = false;
    bool isLocked = false;  // not in this level
    bool isAutomated = false;

    // ---- Set by its template
    ObjectColorType colorType = ObjectColorType::None;
    Ref<Image> DroneImage, UnloadBar, DroneSelectedIcon;
    Ref<Text> amountText;
    Ref<SceneObject> lockedImage;
    float rechargeTime = 5;
    Ref<SceneObject> boltTemplate, RocketExplosion;

protected:
    void OnEnable() override;
};
