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
    std::string GetImageName(const Chapter* chapter) const override;
    std::string BackgroundImageName() const;
    std::string ButtonImageName() const { return GetButtonImageName(nullptr); }
    std::string GetButtonImageName(const Chapter* chapter) const;
    void Reset() override { save->Reset(); }
    DroneSave& Save() const { return *save; }

protected:
    Table<AbilityLevelDB> AbilityLevels() const override;
    bool IsSelected() const override;
    int& SavedLevel() const override { return save->Level; }
    int LevelCount() const override;
    int ChapterCap(const Chapter& chapter) const override;
    void OnLevelReached() override;

private:
    Table<DroneLevelDB> Levels() const;

    std::shared_ptr<const DroneDB> row;
    SaveRow<DroneSave> save;
};
