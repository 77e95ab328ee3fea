/*
 * Fills the one shared state of a level in stages, each of which builds on the one before. The
 * player's upgrades come first, then the values that a dialogue passes in, then the level's
 * conditions, which may overrule both. The drones come last, because their colours and pictures
 * depend on the final number in use. During play, things found ask here which drone should take
 * them.
 */
#include "hidden_object/level/HOScriptableData.h"

#include <algorithm>

#include "backend/AssetBundleManager.h"
#include "core/records/db/LadderRows.h"
#include "hidden_object/level/objectives/UIPanelChallengeConditionChecker.h"
#include "hidden_object/level/things/HiddenObject.h"
#include "hidden_object/level/units/ConveyorBelt.h"
#include "hidden_object/level/units/Drone.h"
#include "hidden_object/level/units/Warehouse.h"
#include "hidden_object/meta/BoosterManager.h"
#include "hidden_object/meta/CommanderManager.h"
#include "hidden_object/meta/ConveyorBeltManager.h"
#include "hidden_object/meta/DroneManager.h"
#include "hidden_object/meta/WarehouseManager.h"
#include "menus/UIManager.h"
#include "platform/base/PerGame.h"
#include "platform/text/ParseNumber.h"

REGISTER_CLASS(HOScriptableData)

static PerGame<std::shared_ptr<HOScriptableData>> instance;

const std::shared_ptr<HOScriptableData>& HOScriptableData::myInstance() {
    if (!*instance) Init(std::make_shared<HOScriptableData>());
    return *instance;
}

// The first one stays for good: a later call drops its argument, so references to the shared state
// remain valid.
void HOScriptableData::Init(std::shared_ptr<HOScriptableData> newInstance) {
    if (!*instance) *instance = std::move(newInstance);
}

void HOScriptableData::ResetHOData() {
    for (ObjectColorType color : {ObjectColorType::Cyan, ObjectColorType::Magenta, ObjectColorType::Yellow})
        droneFull[color] = false;
    warehouseFull = false;
}

// ---- From the player's upgrades

// A chapter without one of these plays with what a beginner has.
static double ValueOf(const TechUnit& unit, const char* type, double otherwise) {
    Ability* ability = unit.GetAbility(type);
    return ability ? ability->doubleValue() : otherwise;
}
static double ValueOf(const AbstractCharacter* character, const char* type, double otherwise) {
    return character ? character->GetAbilityValue(type, otherwise) : otherwise;
}

// Values passed in mean that a dialogue has started the level: they replace single upgrades, and
// the player's stocks do not count. The drone type is cleared first, or that of an earlier level
// would live on.
void HOScriptableData::LoadData(const std::optional<InitValues>& initValues) {
    TakeUpgrades();
    enableBackend = !initValues;
    droneType.clear();
    if (initValues) {
        Override(*initValues);
        G::UI()->isUnlimitedHintOnForHO = false;  // it was chosen for another level
    }
    droneAmount = std::max(droneAmount, 1);  // else nothing found would ever be taken

    // It may have to be downloaded: better now than when the drones are seen.
    if (std::string picture = PictureOfDrones(); !picture.empty())
        G::AssetBundle()->FetchSpriteAsync(picture);
}

void HOScriptableData::TakeUpgrades() {
    CommanderData* commander = G::CommanderManager().GetSelectedCommander();
    const WarehouseManager& warehouse = G::WarehouseManager();
    // Warehouse and commander add up before the fraction is cut off: 3 from the warehouse and 2
    // from the commander give 5. Without a commander the second part is 0.
    warehouseCapacity = int(ValueOf(warehouse, "warehouse_capacity", 3) +
                            ValueOf(commander, "commander_additionalWarehouseCapacity", 0));
    warehouseProcessingSpeed = float(ValueOf(warehouse, "warehouse_processingTime", 3));
    commanderExtraTime = float(ValueOf(commander, "commander_extraTime", 0));

    DroneData* drone = G::DroneManager().GetSelectedDrone();
    droneLevel = drone ? drone->level() : 0;
    droneAmount = int(ValueOf(drone, "drone_droneInUse", 1));
    droneCapacity = int(ValueOf(drone, "drone_capacity", 3));
    droneProcessingSpeed = float(ValueOf(drone, "drone_processingTime", 5));

    const ConveyorBeltManager& belt = G::ConveyorBeltManager();
    conveyorBeltCapacity = int(ValueOf(belt, "conveyorBelt_capacity", 3));
    hintedObjects = int(ValueOf(belt, "conveyorBelt_hintedObjects", 1));
    colorSwitchAmount = int(ValueOf(belt, "conveyorBelt_colorSwitch", 0));
    timeWindowExtraTime = float(ValueOf(belt, "conveyorBelt_objectTimeWindow", 0));
    Booster* torch = G::BoosterManager().GetBooster(BoosterType::hintTorchlight);
    hintAmount = torch ? torch->amount() : 0;
}

void HOScriptableData::Override(const InitValues& initValues) {
    // Writes only what is there and can be read as a number; otherwise the value from the upgrades
    // stays. The number takes the type of its field, so "2.5" becomes 2 for a capacity but stays
    // 2.5 for a time.
    auto take = [&](const char* key, auto& value) {
        auto found = initValues.find(key);
        if (found == initValues.end()) return;
        // Invariant, so that a decimal point is read alike whatever language the device is set to.
        std::optional<double> number = ParseDouble(found->second, Culture::Invariant());
        if (number) value = std::remove_reference_t<decltype(value)>(*number);
    };
    take("warehouseCapacity", warehouseCapacity);
    take("warehouseProcessingSpeed", warehouseProcessingSpeed);
    take("droneLevel", droneLevel);
    take("droneAmount", droneAmount);
    take("droneCapacity", droneCapacity);
    take("droneProcessingSpeed", droneProcessingSpeed);
    take("conveyorBeltCapacity", conveyorBeltCapacity);
    take("conveyorBeltObjectTimeWindow", timeWindowExtraTime);
    take("hintAmount", hintAmount);
    take("commanderExtraTime", commanderExtraTime);
    if (auto type = initValues.find("DroneType"); type != initValues.end()) droneType = type->second;
}

// ---- From the level's conditions

void HOScriptableData::PostDataLoad() {
    const auto& conditions = UIPanelChallengeConditionChecker::myInstance()->conditions;
    auto isSet = [&](ConditionType type) { return conditions.contains(type); };
    droneAutomation = isSet(ConditionType::DroneAutomation);
    warehouseAutomation = isSet(ConditionType::WarehouseAutomation);
    dronesLocked = isSet(ConditionType::DronesLocked);
    warehouseLocked = isSet(ConditionType::WarehouseLocked);
    persistentConveyorbelt = isSet(ConditionType::PersistentConveyorbelt);
    restackConveyorbeltMissedObjects = isSet(ConditionType::RestackConveyorbeltMissedObjects);

    // Whether drones are locked decides the mode, unless the level names one itself.
    gameMode = dronesLocked ? GameMode::HODefault : GameMode::DroneChallenge;
    if (isSet(ConditionType::GameMode))
        gameMode = ParseEnum(conditions.at(ConditionType::GameMode).goal, gameMode);
    // Has to wait until the mode is settled. It overrules both the level's lock on the drones and
    // the number that LoadData found, and InitDronesHO then makes all three colours available.
    if (IsStealthMode()) {
        dronesLocked = false;
        droneAmount = 3;  // whatever the player has
    }
    // They may have been enabled before the values were there.
    if (Warehouse* warehouse = Warehouse::myInstance()) warehouse->Init();
    if (ConveyorBelt* belt = ConveyorBelt::myInstance()) belt->Init();
}

// ---- Drones

void HOScriptableData::InitDronesHO(std::vector<Ref<Drone>> newDroneList) {
    constexpr ObjectColorType colors[] = {ObjectColorType::Cyan, ObjectColorType::Yellow,
                                          ObjectColorType::Magenta};
    // One colour for each drone in use, in this order: with 2 drones, things may be cyan or
    // yellow. More than 3 drones add no further colour.
    availableColorList.assign(colors, colors + std::min(droneAmount, 3));
    droneList = std::move(newDroneList);
    std::string picture = PictureOfDrones();
    // The first three are all initialised, but only those in use get the picture. With 1 in use,
    // the second and third keep what they have.
    for (size_t i = 0; i < droneList.size() && i < 3; ++i) {
        droneList[i]->Init();
        if (int(i) < droneAmount && !picture.empty())
            G::AssetBundle()->FetchSpriteAsync(picture, {droneList[i].Get(), &Drone::SetSprite});
    }
}

void HOScriptableData::RegisterDrone(Drone* drone) {
    // A drone that is already listed is not added again, so registering twice does no harm.
    if (std::find(droneList.begin(), droneList.end(), drone) == droneList.end()) droneList.push_back(drone);
}

// A drone type from the dialogue wins if a drone has that name; an unknown name falls back to the
// player's selected drone. The result is empty when there is none, and the callers then fetch
// nothing.
std::string HOScriptableData::PictureOfDrones() const {
    DroneData* shown = G::DroneManager().GetSelectedDrone();
    for (const auto& drone : G::DroneManager().GetAllDrone())
        if (!droneType.empty() && drone->Name() == droneType) shown = drone.get();
    return shown ? shown->ButtonImageName() : "";
}

// The colour match wins even while that drone is busy, as long as it has room; a drone of another
// colour must also be idle. Say cyan is busy with room left and yellow is idle: a cyan thing goes
// to cyan, a magenta one to yellow. Among several idle ones the last in the list is taken. When
// the level locks the drones, neither lock, room nor work matters.
Drone* HOScriptableData::GetFittingDrone(const HiddenObject& thing) const {
    Drone* fallback = nullptr;
    for (const Ref<Drone>& drone : droneList) {
        if (!drone || (drone->isLocked && !dronesLocked)) continue;
        bool hasRoom = dronesLocked || drone->HasCapacity();
        if (hasRoom && (dronesLocked || !drone->isBusy)) fallback = drone;
        if (hasRoom && drone->colorType == thing.colorType) return drone;
    }
    return fallback;
}
