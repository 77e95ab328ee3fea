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
    std::string GetImageName(const Chapter* chapter) const override;
    void Reset() override { save->Reset(); }
    CommanderSave& Save() const { return *save; }

protected:
    Table<AbilityLevelDB> AbilityLevels() const override;
    bool IsSelected() const override;
    int& SavedLevel() const override { return save->Level; }
    int LevelCount() const override;
    int ChapterCap(const Chapter& chapter) const override;
    void OnLevelReached() override;

private:
    Table<CommanderLevelDB> Levels() const;

    std::shared_ptr<const CommanderDB> row;
    SaveRow<CommanderSave> save;
};
