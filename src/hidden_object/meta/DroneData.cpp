#include "hidden_object/meta/DroneData.h"

#include "backend/GameDBEngine.h"
#include "core/records/db/GameDB.h"
#include "hidden_object/meta/DroneManager.h"
#include "story/managers/ChapterManager.h"

DroneData::DroneData(std::shared_ptr<const DroneDB> given)
    : AbstractCharacter("drone"),
      row(std::move(given)),
      save([id = row->ID](UserData& data) { return data.GetDroneSave(id); }) {}

std::string DroneData::GetImageName(const Chapter* chapter) const {
    return LevelRowOf(ID(), GetLevel(chapter), G::GameDB().DB->DroneLevels).Image;
}

std::string DroneData::BackgroundImageName() const {
    return LevelRowOf(ID(), level(), G::GameDB().DB->DroneLevels).BackgroundImage;
}

std::string DroneData::GetButtonImageName(const Chapter* chapter) const {
    return LevelRowOf(ID(), GetLevel(chapter), G::GameDB().DB->DroneLevels).ButtonImage;
}

Table<AbilityLevelDB> DroneData::AbilityLevels() const {
    return RowsOf<AbilityLevelDB>(ID(), G::GameDB().DB->DroneAbilityLevels);
}

bool DroneData::IsSelected() const {
    const Chapter* chapter = G::Chapter().CurrentChapter();
    return chapter && chapter->CurrentDroneId() == ID();
}

int DroneData::LevelCount() const {
    return int(RowsOf<DroneLevelDB>(ID(), G::GameDB().DB->DroneLevels).size());
}

int DroneData::ChapterCap(const Chapter& chapter) const {
    return chapter.MaxDroneLevel();
}

void DroneData::OnLevelReached() {
    G::DroneManager().eventDroneLevelUp(*this);
}
