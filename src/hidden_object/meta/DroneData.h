#pragma once

#include "hidden_object/meta/AbstractCharacter.h"

// The drones that carry what is found in a chapter's hidden-object levels.
class DroneData : public AbstractCharacter {
public:
    explicit DroneData(std::shared_ptr<const DroneDB> row);

    int ID() const override { return row->ID; }
    int UnlockAtGameLevel() const override { return row->UnlockAtGameLevel; }
    int UnlockAtChapterID() const override { return row->UnlockAtChapterID; }
    const std::string& Name() const { return row->DroneName; }
    DroneType Type() const { return row->Type; }
    int level() const override;
    int GetLevel(const Chapter* chapter) const override;
    int MaxLevel() const override;
    std::string ImageName() const override;
    std::string GetImageName(const Chapter* chapter) const override;
    std::string BackgroundImageName() const;
    std::string ButtonImageName() const;
    std::string GetButtonImageName(const Chapter* chapter) const;
    bool CanLevelUp() const override;
    bool AbilitiesMaxed() const override;
    void LevelUp() override;
    void Reset() override { save->Reset(); }
    DroneSave& Save() const { return *save; }

protected:
    const Table<AbilityLevelDB> AbilityLevels() const override;
    bool IsSelected() const override;

private:
    std::shared_ptr<const DroneDB> row;
    SaveRow<DroneSave> save;
};
