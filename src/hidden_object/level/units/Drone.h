#pragma once

#include <map>

#include "core/util/ObjectColorType.h"
#include "hidden_object/level/units/AbstractCoreUnit.h"
#include "platform/ui/Text.h"

class ConveyorBeltItem;
class HiddenObject;

// Carries what was found to the warehouse; things of its own colour pay more. In stealth mode a tap makes it
// reveal things instead, and then it recharges. A long press colours the whole belt like it.
class Drone : public AbstractCoreUnit {
public:
    CLASS(Drone, AbstractCoreUnit)
    FIELDS(colorType, DroneImage, UnloadBar, DroneSelectedIcon, amountText, lockedImage, rechargeTime,
           boltTemplate, RocketExplosion)
    METHODS(DroneClickedCallback)

    void Init() override;
    void SetSprite(std::shared_ptr<Sprite> sprite);

    // ---- Its load
    bool HasCapacity() const { return int(items.size()) < capacity; }
    void RemoveItem(ConveyorBeltItem* item);
    void SelectDrone();

    // Takes the thing, or those that wait when there is none, as many as fit. In stealth mode it reveals
    // hidden ones.
    void Use(HiddenObject* hiddenobject = nullptr);
    void OnPointerDown(PointerEvent event) override;
    void DroneClickedCallback();  // for a control or an animation: the belt takes one thing more

    // ---- At the warehouse
    void PrepareUnloading();  // waits for its turn
    void UnloadDrone();
    void UnloadingComplete();

    // ---- The bolt between it and a thing. Without a duration it stays until it is removed.
    void CreateLightning(SceneObject* target, bool colorMatches, std::optional<Seconds> duration = {});
    void RemoveLightning(SceneObject* target);

    Routine UpdateCycle() override;

    std::vector<Ref<ConveyorBeltItem>> items;
    int capacity = 3;
    float unloadSpeedSeconds = 5;
    bool isBusy = false;       // waits at the warehouse or unloads there
    bool isLocked = false;     // not in this level
    bool isAutomated = false;  // goes to the warehouse by itself when it is full

    // ---- Set by its template
    ObjectColorType colorType = ObjectColorType::None;
    Ref<Image> DroneImage, UnloadBar, DroneSelectedIcon;
    Ref<Text> amountText;
    Ref<SceneObject> lockedImage;
    float rechargeTime = 5;
    Ref<SceneObject> boltTemplate, RocketExplosion;

protected:
    void OnEnable() override;

private:
    bool AddItem(ConveyorBeltItem* item);  // false when it is full or has it already
    void UpdateDroneCapacity();
    void Load(HiddenObject* given);
    bool Take(HiddenObject& thing);
    void AnnounceFull();
    void WorkAlone();
    Routine SwitchColors(PointerEvent press);
    void FlyTo(Vector3 position, Seconds duration);
    void FlyToShelf(Vector2 part);  // of its width and height
    void FlyHome(Seconds duration);
    Routine RemoveLightningLater(Ref<SceneObject> target, Seconds duration);

    // ---- Reveals, in DroneReveals.cpp
    void Reveal();
    void FollowRecharge();
    Routine ShowAll(std::vector<Ref<HiddenObject>> targets);
    Routine FireMissile(Ref<HiddenObject> target, std::vector<Ref<HiddenObject>> targets);
    Routine ShowHintDelayed(Seconds delay, Ref<HiddenObject> thing);
    void Burst(SceneObject* parent, Vector3 localPosition, float scale);

    Ref<Image> myImage;                                       // takes the taps
    double unloadStartedTime = -INFINITY;                     // real time
    double _rechargeEnd = 0;                                  // game time
    std::map<Ref<SceneObject>, Ref<SceneObject>> lightnings;  // by what they lead to
    RoutineHandle longPress;
    std::optional<Vector3> cage;  // where the bird sits
    Tween flight;
};
