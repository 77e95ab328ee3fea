#include "hidden_object/meta/DroneData.h"

#include "backend/GameDBEngine.h"
#include "core/records/db/GameDB.h"
#include "hidden_object/meta/DroneManager.h"
#include "story/managers/ChapterManager.h"

DroneData::DroneData(std::shared_ptr<const DroneDB> given)
    : AbstractCharacter("drone"),
      row(std::move(given)),
      save([id = row->ID](UserData& data) { return data.GetDroneSave(id); }) {}

Table<DroneLevelDB> DroneData::Levels() const {
    return FindRows(G::GameDB().DB->DroneLevels, &DroneLevelDB::ID, ID());
}

std::string DroneData::GetImageName(const Chapter* chapter) const {
    auto shown = FindLevel(Levels(), GetLevel(chapter));
    return shown ? shown->Image : "";
}

std::string DroneData::BackgroundImageName() const {
    auto shown = FindLevel(Levels(), level());
    return shown ? shown->BackgroundImage : "";
}

std::string DroneData::GetButtonImageName(const Chapter* chapter) const {
    auto shown = FindLevel(Levels(), GetLevel(chapter));
    return shown ? shown->ButtonImage : "";
}

Table<AbilityLevelDB> DroneData::AbilityLevels() const {
    auto rows = FindRows(G::GameDB().DB->DroneAbilityLevels, &DroneAbilityLevelDB::ID, ID());
    return {rows.begin(), rows.end()};
}

bool DroneData::IsSelected() const {
    const Chapter* chapter = G::Chapter().CurrentChapter();
    return chapter && chapter->CurrentDroneId() == ID();
}

int DroneData::LevelCount() const {
    return int(Levels().size());
}

int DroneData::ChapterCap(const Chapter& chapter) const {
    return chapter.MaxDroneLevel();
}

void DroneData::OnLevelReached() {
    G::DroneManager().eventDroneLevelUp(*this);
}
