#pragma once

#include "hidden_object/meta/CharacterModel.h"

// Who commands the hidden-object levels of a chapter. Its ID is also that of the character.
class CommanderData : public CharacterModel<CommanderDB, CommanderLevelDB, CommanderSave> {
public:
    explicit CommanderData(std::shared_ptr<const CommanderDB> row);

    int MusicAlbumID() const { return row->MusicAlbumID; }

protected:
    Table<CommanderLevelDB> Levels() const override;
    Table<AbilityLevelDB> AbilityLevels() const override;
    int SelectedID(const Chapter& chapter) const override;
    int ChapterCap(const Chapter& chapter) const override;
    void OnLevelReached() override;
};
