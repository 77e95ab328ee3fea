/*
 * Sets up the game's upgrade, story and item engines on small tables written here, without a
 * server or a full start. The constructor fills the database and prepares the engines once; Begin
 * then marks the engines they depend on as initialized and starts the commanders and drones.
 * TakeSaved goes through Begin again with other user data, which lets a test check what survives a
 * save. Time moves on only as far as a test asks with Pass or Upgrade, on top of the device's
 * clock.
 */
#include "support/MetaGame.h"

#include "accounts/ThirdPartyManager.h"
#include "backend/GameDBEngine.h"
#include "core/records/db/GameDB.h"
#include "economy/player/StatisticEngine.h"
#include "hidden_object/meta/ActiveItemManager.h"
#include "hidden_object/meta/BoosterManager.h"
#include "hidden_object/meta/CommanderManager.h"
#include "hidden_object/meta/ConveyorBeltManager.h"
#include "hidden_object/meta/DroneManager.h"
#include "hidden_object/meta/WarehouseManager.h"
#include "platform/reflect/Json.h"
#include "platform/text/DeviceClock.h"
#include "story/managers/EpisodeManager.h"
#include "story/managers/StoryManager.h"
#include "support/MarkInitialized.h"
#include "ui/localization/LocalizationManager.h"

// Everything that can be upgraded has three levels. Commander 1 takes both of its abilities along to level 3.
static const char* const Tables = R"({
"Stories": [{"Id": 1}],
"Episodes": [{"Id": 1, "StoryId": 1}],
"Chapters": [
    {"Id": 1, "EpisodeId": 1, "DefaultCommanderId": 1, "DefaultDroneId": 1, "MaxCommanderLevel": 2, "MaxDroneLevel": 1,
     "MaxWarehouseLevel": 1, "MaxConveyorbeltLevel": 1},
    {"Id": 2, "EpisodeId": 1, "DefaultCommanderId": 1, "DefaultDroneId": 2, "MaxCommanderLevel": 9, "MaxDroneLevel": 9,
     "MaxWarehouseLevel": 9, "MaxConveyorbeltLevel": 9},
    {"Id": 3, "EpisodeId": 1, "DefaultCommanderId": 7, "DefaultDroneId": 7}],
"Abilities": [
    {"AbilityType": "warehouse_capacity", "ValueType": "Int"},
    {"AbilityType": "warehouse_processingTime", "ValueType": "Double"},
    {"AbilityType": "warehouse_cashPerObject", "ValueType": "Int"},
    {"AbilityType": "conveyorBelt_capacity", "ValueType": "Int"},
    {"AbilityType": "conveyorBelt_objectTimeWindow", "ValueType": "Int"},
    {"AbilityType": "conveyorBelt_hintedObjects", "ValueType": "Int"},
    {"AbilityType": "conveyorBelt_colorSwitch", "ValueType": "Int"},
    {"AbilityType": "drone_capacity", "ValueType": "Int"},
    {"AbilityType": "commander_extraTime", "ValueType": "Int"},
    {"AbilityType": "commander_timeFreeze", "ValueType": "Int", "IsPassiveAbility": true}],
"AbilityPrices": [
    {"AbilityType": "warehouse_capacity", "Level": 2, "Currency": "Money", "Value": 50},
    {"AbilityType": "warehouse_capacity", "Level": 2, "Currency": "Vivuziv", "Value": 3},
    {"AbilityType": "warehouse_capacity", "Level": 3, "Currency": "Money", "Value": 70}],
"TechUpgradeSpeedUpPrices": [
    {"UpgradeDuration": 60, "UpgradePriceVC": 1}, {"UpgradeDuration": 600, "UpgradePriceVC": 2},
    {"UpgradeDuration": 3600, "UpgradePriceVC": 6}],
"TechUpgradeLevels": [
    {"TechUpgradeType": "Warehouse", "Level": 1, "ImageName": "shed"}, {"TechUpgradeType": "Warehouse", "Level": 2},
    {"TechUpgradeType": "Warehouse", "Level": 3}, {"TechUpgradeType": "Warehouse", "Level": 4},
    {"TechUpgradeType": "Conveyorbelt", "Level": 1}, {"TechUpgradeType": "Conveyorbelt", "Level": 2},
    {"TechUpgradeType": "Conveyorbelt", "Level": 3}, {"TechUpgradeType": "Conveyorbelt", "Level": 4}],
"Commanders": [{"ID": 1}, {"ID": 2}],
"CommanderLevels": [
    {"ID": 1, "Level": 1, "Image": "one"},
    {"ID": 1, "Level": 2, "Image": "two", "CommanderUpgradeRewardTemplateId": "chest"},
    {"ID": 1, "Level": 3, "Image": "three", "CommanderUpgradeRewardTemplateId": "chest"}],
"RewardTemplates": [{"Id": "chest", "RewardType": "Money", "Value": "100", "Quantity": 1}],
"Drones": [{"ID": 1}, {"ID": 2}],
"DroneLevels": [{"ID": 1, "Level": 1}, {"ID": 1, "Level": 2}, {"ID": 2, "Level": 1}],
"Boosters": [
    {"BoosterType": "hintTorchlight", "Name": "Torch", "ValueType": "Int", "Value": "1"},
    {"BoosterType": "objectProcessingSpeedUp", "ValueType": "Double", "Value": "0.50"},
    {"BoosterType": "instantProcessing", "ValueType": "Int", "Value": "3"}],
"BoosterPrices": [{"BoosterType": "hintTorchlight", "Currency": "Money", "Value": 40}],
"ActiveItems": [
    {"Id": 1, "Name": "Clock", "EventHandler": "TimeTravelEvent"},
    {"Id": 2, "Name": "Hour", "Duration": 3600, "Price": 10, "CurrencyType": "Vivuziv",
     "EventHandler": "TimeTravelValue", "InitNumOfItem": 2},
    {"Id": 3, "Name": "Gift", "Duration": 60, "Trigger": "Player.Money >= 1000"}]
})";

// Adds one row for each value, with levels from 1: {"5", "10", "15"} makes level 1 worth 5 and
// level 3 worth 15. The first level takes no time and each later one 3000 seconds, which Upgrade
// relies on. `owner` says whose ability it is and counts only in tables whose rows have an ID.
template <class Row>
static void AddLevels(Table<Row>& table, const std::string& type, std::vector<std::string> values,
                      int owner = 0) {
    for (size_t i = 0; i < values.size(); ++i) {
        auto row = std::make_shared<Row>();
        row->AbilityType = type;
        row->Level = int(i) + 1;
        row->UpgradeTime = i == 0 ? 0 : 3000;
        row->Value = values[i];
        if constexpr (requires { row->ID; }) row->ID = owner;
        table.push_back(row);
    }
}

// The engines that are prepared with PreInit and later reset with ResetEngine, in this order. An
// engine added here takes part in both. The database, the save data and the third-party engine are
// not among them; Begin only marks those as initialized.
static Engines MetaEngines() {
    return {&G::Player(),
            &G::Story(),
            &G::Episode(),
            &G::Chapter(),
            &G::Statistic(),
            &G::ActiveItem(),
            &G::AbilityManager(),
            &G::CommanderManager(),
            &G::DroneManager(),
            &G::WarehouseManager(),
            &G::ConveyorBeltManager(),
            &G::BoosterManager()};
}

MetaGame::MetaGame() {
    // A set date comes before all else, so that times which the tables or engines take from the
    // clock are the same in every run.
    SetDate("20240510 12:00:00");
    G::GameDB().DB = std::make_shared<GameDB>(ReadJson<GameDB>(Tables));
    GameDB& db = *G::GameDB().DB;
    // A language without any texts, made current so that code which looks up a text finds a
    // language there.
    G::Localization().Languages.emplace_back().Data.emplace();
    G::Localization().CurrentLanguage = &G::Localization().Languages.back();
    // Commander and drone abilities are left out because their levels depend on the owner and
    // stand in tables of their own, filled below. The others get the same three values whatever
    // their ValueType is.
    for (const auto& ability : db.Abilities)
        if (!ability->AbilityType.starts_with("commander") && !ability->AbilityType.starts_with("drone"))
            AddLevels(db.AbilityLevels, ability->AbilityType, {"1", "1.50", "2.00"});
    // The last argument is the ID of the commander, or of the drone further down. Commander 2 has
    // a single level of extra time, worth 50, and drone 1 has a capacity of 2 that grows to 3.
    AddLevels(db.CommanderAbilityLevels, "commander_extraTime", {"5", "10", "15"}, 1);
    AddLevels(db.CommanderAbilityLevels, "commander_timeFreeze", {"8", "9", "10"}, 1);
    AddLevels(db.CommanderAbilityLevels, "commander_extraTime", {"50"}, 2);
    AddLevels(db.DroneAbilityLevels, "drone_capacity", {"2", "3"}, 1);
    AddLevels(db.DroneAbilityLevels, "drone_capacity", {"4"}, 2);

    // Comes after the tables and the language, so that an engine can already use them in PreInit.
    for (IEngine* engine : MetaEngines()) engine->PreInit();
    Begin();
}

// Shared by a new game and by one that took over a save. MarkInitialized also calls each engine's
// OnInitialized, so this has to follow PreInit or ResetEngine. As GoTo(1) is part of it, a test
// that had gone elsewhere must go there again after TakeSaved.
void MetaGame::Begin() {
    MarkInitialized(G::GameDB());
    MarkInitialized(G::Data());
    MarkInitialized(*G::ThirdParty());
    GoTo(1);
    G::CommanderManager().StartEngine();
    G::DroneManager().StartEngine();
}

// Moves the device's clock without waiting, and runs no frame itself. Fractions of a second are
// possible.
void MetaGame::Pass(double seconds) {
    DeviceClock::Advance(TimeSpan::FromSeconds(seconds));
}

// The text is a snapshot: what the player does afterwards does not change it, so it can be given
// to TakeSaved later to return to this state.
std::string MetaGame::Saved() {
    return WriteJson(*G::Data().UserData);
}

// Puts a new UserData object in place before the engines are reset, so that they do not pick up
// the old one again. References that a test took from the former user data no longer belong to the
// game's save. The tables and the clock stay as they are.
void MetaGame::TakeSaved(const std::string& save) {
    G::Data().UserData = std::make_shared<UserData>(ReadJson<UserData>(save));
    for (IEngine* engine : MetaEngines()) engine->ResetEngine();
    Begin();
}

// Goes through purchase, waiting and level-up for each level. From level 1, two rounds lead to
// level 3 and move the clock on by 6000 seconds.
void MetaGame::Upgrade(Ability& ability, int levels) {
    while (levels-- > 0) {
        // Set in each round, so that the upgrade does not depend on what the player owns. A
        // purchase that is refused for another reason still throws.
        ability.isFree = true;
        if (ability.BuyUpgrade() != PurchaseState::success) throw std::runtime_error("cannot upgrade");
        // As long as the UpgradeTime that AddLevels gives each level above the first. If one of
        // the two changes, the other has to follow, or LevelUp comes before the time is over.
        Pass(3000);
        ability.LevelUp();
    }
}

// Throws with the id in its message where the manager gives null, so a misspelt id shows up at
// once and callers can use the reference without a check.
Ability& MetaGame::Get(const std::string& id) const {
    Ability* ability = G::AbilityManager().GetAbility(id);
    if (!ability) throw std::runtime_error("no ability " + id);
    return *ability;
}
