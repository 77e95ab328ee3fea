#pragma once

#include "hidden_object/meta/AbstractCharacter.h"

// A commander or drone with its row of the database, those of its levels, and its row of the player's save.
template <class Row, class LevelRow, class SavedRow>
class CharacterModel : public AbstractCharacter {
public:
    int ID() const override { return row->ID; }
    int UnlockAtGameLevel() const override { return row->UnlockAtGameLevel; }
    int UnlockAtChapterID() const override { return row->UnlockAtChapterID; }
    std::string GetImageName(const Chapter* chapter) const override {
        return TextOfLevel(&LevelRow::Image, chapter);
    }
    void Reset() override { save->Reset(); }
    SavedRow& Save() const { return *save; }

protected:
    CharacterModel(std::string type, Logger log, std::shared_ptr<const Row> row,
                   std::shared_ptr<SavedRow> save)
        : AbstractCharacter(std::move(type), log), row(std::move(row)), save(std::move(save)) {}

    virtual Table<LevelRow> Levels() const = 0;
    int& SavedLevel() const override { return save->Level; }
    int LevelCount() const override { return int(Levels().size()); }

    // Of the level that this chapter allows; without one: the current chapter.
    std::string TextOfLevel(std::string LevelRow::*text, const Chapter* chapter) const {
        auto shown = FindLevel(Levels(), GetLevel(chapter));
        return shown ? (*shown).*text : "";
    }

    const std::shared_ptr<const Row> row;

private:
    std::shared_ptr<SavedRow> save;
};
