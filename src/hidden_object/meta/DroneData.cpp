/*
 * Does for drones what CommanderData does for commanders, with the drones' own tables and save.
 */
#include "hidden_object/meta/DroneData.h"

#include "backend/GameDBEngine.h"
#include "core/records/db/GameDB.h"
#include "hidden_object/meta/DroneManager.h"
#include "story/model/Chapter.h"

DroneData::DroneData(std::shared_ptr<const DroneDB> given)
    : CharacterModel("drone", {"[DroneData]."}, given, G::Data().UserData->GetDroneSave(given->ID)) {}

Table<DroneLevelDB> DroneData::Levels() const {
    return FindRows(G::GameDB().DB->DroneLevels, &DroneLevelDB::ID, ID());
}

Table<AbilityLevelDB> DroneData::AbilityLevels() const {
    // The drone rows go into a new table of the common ability row, which the return type asks
    // for.
    auto rows = FindRows(G::GameDB().DB->DroneAbilityLevels, &DroneAbilityLevelDB::ID, ID());
    return {rows.begin(), rows.end()};
}

int DroneData::SelectedID(const Chapter& chapter) const {
    return chapter.CurrentDroneId();
}

int DroneData::ChapterCap(const Chapter& chapter) const {
    return chapter.MaxDroneLevel();
}

// Unlike a commander's new level, a drone's brings no chest here, just the event.
void DroneData::OnLevelReached() {
    G::DroneManager().eventDroneLevelUp(*this);
}
