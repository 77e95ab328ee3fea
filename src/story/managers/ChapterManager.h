#pragma once

#include <memory>
#include <vector>

#include "core/engine/AbstractEngine.h"
#include "story/model/Chapter.h"

// The chapters of all stories, and the one that is played.
class ChapterManager : public AbstractEngine<ChapterManager> {
public:
    CLASS(ChapterManager, PlainEngine)

    std::vector<std::unique_ptr<Chapter>> Chapters;  // in the order of the database
    std::vector<std::unique_ptr<SubChapter>> SubChapters;

    Chapter* CurrentChapter() const { return currentChapter; }  // none until the chapters are there
    void SetCurrentChapter(Chapter* chapter) { currentChapter = chapter; }
    Chapter* GetChapter(int id) const;  // none when there is no such chapter

    // Pays the price, unless forced. False without enough of the currency, which the player is told.
    bool UnlockChapter(Chapter* chapter, CurrencyType type, bool force);
    bool ForceUnlock(Chapter* chapter) { return UnlockChapter(chapter, CurrencyType::None, true); }
    Event<Chapter*> OnChapterUnlocked, OnChapterCompleted;
    bool ChapterStart(Chapter* chapter);  // makes it the current one. False when it is locked

    Engines Needs() override;

protected:
    void SetUp() override;

private:
    Chapter* currentChapter = nullptr;
};

namespace G {
ChapterManager& Chapter();
}
