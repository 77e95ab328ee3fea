/*
 * Adds the drone's name, type and further images to the shared character model, and declares the
 * lookups that the model leaves to each kind of character.
 */
#pragma once

#include "hidden_object/meta/CharacterModel.h"

// The drones that carry what is found in a chapter's hidden-object levels.
class DroneData : public CharacterModel<DroneDB, DroneLevelDB, DroneSave> {
public:
    // The row must not be null, as the constructor reads its ID to find the save.
    explicit DroneData(std::shared_ptr<const DroneDB> row);

    const std::string& Name() const { return row->DroneName; }
    DroneType Type() const { return row->Type; }
    // Null stands for the current chapter. The text is empty when the level has no row.
    std::string BackgroundImageName() const { return TextOfLevel(&DroneLevelDB::BackgroundImage, nullptr); }
    std::string ButtonImageName() const { return GetButtonImageName(nullptr); }
    std::string GetButtonImageName(const Chapter* chapter) const {
        return TextOfLevel(&DroneLevelDB::ButtonImage, chapter);
    }

protected:
    Table<DroneLevelDB> Levels() const override;
    Table<AbilityLevelDB> AbilityLevels() const override;
    int SelectedID(const Chapter& chapter) const override;
    int ChapterCap(const Chapter& chapter) const override;
    void OnLevelReached() override;
};
