#pragma once

#include "hidden_object/meta/AbstractCharacter.h"

// Who commands the hidden-object levels of a chapter.
class CommanderData : public AbstractCharacter {
public:
    explicit CommanderData(std::shared_ptr<const CommanderDB> row);

    int ID() const override { return row->ID; }  // also that of the character
    int UnlockAtGameLevel() const override { return row->UnlockAtGameLevel; }
    int UnlockAtChapterID() const override { return row->UnlockAtChapterID; }
    int MusicAlbumID() const { return row->MusicAlbumID; }
    int level() const override;
    int GetLevel(const Chapter* chapter) const override;
    int MaxLevel() const override;
    std::string ImageName() const override;
    std::string GetImageName(const Chapter* chapter) const override;
    bool CanLevelUp() const override;
    bool AbilitiesMaxed() const override;
    void LevelUp() override;
    void Reset() override { save->Reset(); }
    CommanderSave& Save() const { return *save; }

protected:
    const Table<AbilityLevelDB> AbilityLevels() const override;
    bool IsSelected() const override;

private:
    std::shared_ptr<const CommanderDB> row;
    SaveRow<CommanderSave> save;
};
