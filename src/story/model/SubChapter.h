#pragma once

#include <memory>
#include <vector>

#include "core/records/db/StoryRows.h"
#include "saves/DataManager.h"
#include "story/model/ChapterChoice.h"
#include "story/model/KeldDialogue.h"

ENUM(SubChapterType, Normal, Bonus, Shard)

// A part of a chapter, told by one dialogue file. Those that belong to the way through the chapter are a
// linked list in the order in which they are played: bonus ones once they are unlocked, shards never.
class SubChapter : public RefTarget {
public:
    explicit SubChapter(std::shared_ptr<const SubChapterDB> row);

    int ID() const { return row->Id; }
    int ChapterID() const { return row->ChapterId; }
    const std::string& DialogueFile() const { return row->DialogueFile; }
    std::string Name() const;  // in the player's language
    SubChapterType Type() const;
    bool Unlocked() const;  // always, while the player travels in time
    bool Started() const { return save->Started; }
    bool Completed() const { return save->Completed; }
    SubChapterSave& Save() const { return *save; }

    bool Unlock();
    void Start();
    void Complete();
    void Reset();  // for another play

    // ---- What it costs to unlock a bonus one
    CurrencyType GetUnlockCurrencyType(int index) const;     // None past the end
    double GetUnlockPrice(CurrencyType currencyType) const;  // -1: not for this currency
    double GetUnlockPrice(int currencyTypeIndex) const;      // the same
    Table<SubChapterUnlockPriceDB> Prices;

    // ---- The way through the chapter
    SubChapter* Prev = nullptr;
    SubChapter* Next = nullptr;
    void AddNode(SubChapter& subChapter);  // inserts it in order, unless it is linked already
    SubChapter* GetFirstSubChapter();
    int Count() const;  // of all that are linked
    std::string GetStringNodes() const;

    // ---- What can be chosen in it
    void AddChoice(std::unique_ptr<ChapterChoice> choice);    // with the rewards of its template
    ChapterChoice* GetChapterChoice(int choiceNumber) const;  // often null
    // An option of a dialogue as the player took it, created on first use.
    KeldDialogue& GetKeldDialogue(const std::string& keldID, int choiceNumber);
    bool IsFree(const ChapterChoice& choice, const std::string& keldID);  // also once it was paid
    // Notes that an option was taken; ChapterManager asks for the price. False when it was taken before.
    bool ChooseChoice(const std::string& keldID, int choiceNumber, double price, CurrencyType currencyType,
                      int num, int inventoryID, double numOfInventory);
    void FetchReward();  // of all that was chosen
    std::vector<std::unique_ptr<ChapterChoice>> Choices;
    std::vector<std::unique_ptr<KeldDialogue>> KeldDialogues;

    std::string ToString() const override;

private:
    void InsertAfter(SubChapter* previous, SubChapter* next);

    std::shared_ptr<const SubChapterDB> row;
    std::shared_ptr<SubChapterSave> save;
};
