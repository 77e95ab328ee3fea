#pragma once

#include <map>
#include <optional>

#include "core/util/ObjectColorType.h"
#include "hidden_object/level/CoreGameEngine.h"
#include "platform/assets/Asset.h"
#include "platform/base/Reactive.h"

class Drone;
class HiddenObject;

ENUM(GameMode, HODefault, DroneChallenge, SeekAndDestroy, Memory)
inline bool IsStealth(GameMode mode) {
    return mode == GameMode::SeekAndDestroy || mode == GameMode::Memory;
}

// The state of the running level, which its units share and displays observe. There is one in the whole game;
// each level fills it anew.
class HOScriptableData : public DataAsset {
public:
    CLASS(HOScriptableData, DataAsset)

    static const std::shared_ptr<HOScriptableData>& myInstance();
    static void Init(std::shared_ptr<HOScriptableData> newInstance);  // unless there is one

    // ---- When a level is set up, in this order
    void ResetHOData();
    void LoadData(const std::optional<InitValues>& initValues);  // what the player's upgrades give
    void PostDataLoad();  // what the level's conditions set; warehouse and belt follow
    void InitDronesHO(std::vector<Ref<Drone>> newDroneList);
    void RegisterDrone(Drone* drone);  // one more

    bool IsStealthMode() const { return IsStealth(gameMode); }

    // Where a found thing goes by itself: to the drone of its colour, else to another one in use. None while
    // all are busy or full; where all are locked, they take everything.
    Drone* GetFittingDrone(const HiddenObject& thing) const;

    Event<> OnHintUsed;
    void OnEventHintUsed() { OnHintUsed.Raise(); }  // for each thing that a hint lights up

    // ---- Observable values
    Reactive<int> starRating;    // of the running combo: 0, or 4 to 6
    Reactive<int> comboCounter;  // grows with each combo
    std::map<ObjectColorType, Reactive<bool>> droneFull;
    Reactive<bool> warehouseFull;

    // ---- From the player's upgrades
    int warehouseCapacity = 0;
    float warehouseProcessingSpeed = 0;  // seconds for each thing
    int droneLevel = 0;                  // of the selected one
    int droneAmount = 0;                 // in use, 1 to 3
    int droneCapacity = 0;
    float droneProcessingSpeed = 0;  // seconds for each load
    int conveyorBeltCapacity = 0;
    int hintAmount = 0;
    float commanderExtraTime = 0;   // seconds on top of the clock
    int hintedObjects = 1;          // by each hint
    int colorSwitchAmount = 0;      // left in this level
    float timeWindowExtraTime = 0;  // seconds that the best stars last longer
    std::array<float, 6> starPercentageDurations{5.01f, 6.51f, 7.81f, 8.51f, 9.21f, 10};  // the belt's stages

    // ---- From the level's conditions
    GameMode gameMode = GameMode::HODefault;
    bool droneAutomation = false;
    bool warehouseAutomation = false;  // it works by itself in any case
    bool dronesLocked = false;
    bool warehouseLocked = false;
    bool persistentConveyorbelt = false;
    bool restackConveyorbeltMissedObjects = false;

    bool enableBackend = true;  // the player's stocks count; not in levels that a dialogue starts
    std::vector<ObjectColorType> availableColorList;  // that things may have
    std::vector<Ref<Drone>> droneList;

private:
    void TakeUpgrades();
    void Override(const InitValues& initValues);
    std::string PictureOfDrones() const;

    std::string droneType;  // whose picture the drones show; empty: the player's
};
