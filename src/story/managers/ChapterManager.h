#pragma once

#include "core/engine/AbstractEngine.h"
#include "story/model/Chapter.h"

// The chapters of all stories, the one that is played, and the player's progress through it.
class ChapterManager : public AbstractEngine<ChapterManager> {
public:
    CLASS(ChapterManager, PlainEngine)

    static constexpr int PrologueID = 1010100, ChapterOneID = 1010101;

    std::vector<std::unique_ptr<::Chapter>> Chapters;  // in the order of the database
    std::vector<std::unique_ptr<SubChapter>> SubChapters;

    // While a dialogue is played by the name of its file: the name. Its chapter and sub-chapter then count as
    // the current ones.
    std::string subChapterFileName;
    SubChapter* FindPlayedFile() const;  // the sub-chapter of that name
    SubChapter* FindFile(const std::string& dialogueFile) const;

    // ---- Finding chapters. All return null when there is no such one.

    ::Chapter* CurrentChapter() const;
    SubChapter* CurrentSubChapter() const;       // of the current chapter
    void SetCurrentChapter(::Chapter* chapter);  // also remembers it in the save
    ::Chapter* ActiveChapter() const;            // where the story goes on
    ::Chapter* GetChapter(int id) const;
    SubChapter* GetSubChapter(int id) const;
    std::shared_ptr<ChapterSave> GetChapterSave(int id) const;
    int NextVisibleChapter(int chapterID = -1) const;  // an ID, or 0; -1: after the current one
    int PreviousVisibleChapter() const;
    ::Chapter* GetNextChapter(int chapterID = 0) const;  // 0: the visible one after the current one
    ::Chapter* GetPreviousChapter(int chapterID = 0) const;
    int CalcTotalCompleted(const std::vector<::Chapter*>& chapters) const;

    // ---- Playing (ChapterFlow.cpp)

    void ContinueStory();
    bool ChapterStart(::Chapter* chapter);  // makes it the current one. False when it is locked
    bool ChapterStart(int chapterID);
    void SubChapterStart();
    void SubChapterComplete();  // and on to the next one, or the end of the chapter
    void MoveNext();
    void SubChapterCompleteAndGoTo(int subChapterNumber);
    void GotoSubChapter(int subChapterID);
    void SubChapterHistoryNext();
    void SubChapterHistoryPrev();
    void ChapterComplete();
    void FinishChapter(int chapterID);
    // Makes it the current one, without starting it. False when there is no such chapter.
    bool GoToChapter(int chapterID, bool isChapterNumber = false);
    bool GoToNextChapter(bool useChapterNumber);
    bool GoToPrevChapter(bool useChapterNumber);
    int indexSubChapterHistory = 0;

    Event<::Chapter*> OnChapterStarted, OnChapterUnlocked, OnChapterCompleted;
    Event<SubChapter*> OnNextSubChapter, OnPrevSubChapter;
    Event<> OnAllChapterCompleted;
    Event<::Chapter*> OnFetchReward;  // the rewards of a completed chapter are to be shown

    // ---- Unlocking and choosing (ChapterPurchases.cpp)

    // Pays the price, unless forced. False without enough of the currency, which the player is told.
    bool UnlockChapter(::Chapter* chapter, CurrencyType type, bool force);
    bool UnlockChapter(::Chapter* chapter, int priceIndex, bool force);
    template <class Price>
    bool UnlockChapter(int id, Price price, bool force) {
        return Exists(GetChapter(id), "Chapter", id) && UnlockChapter(GetChapter(id), price, force);
    }
    template <class Price>
    bool UnlockCurrentChapter(Price price, bool force) {
        ChooseCurrentChapter();
        return CurrentChapter() && UnlockChapter(CurrentChapter(), price, force);
    }
    bool ForceUnlock(::Chapter* chapter) { return UnlockChapter(chapter, 0, true); }
    bool ForceUnlock(int chapterID) { return UnlockChapter(chapterID, 0, true); }
    bool ForceUnlock() { return UnlockCurrentChapter(0, true); }
    bool Unlockable(::Chapter* chapter) const;
    bool UnlockBonusSubChapter(SubChapter* subChapter, CurrencyType type, bool force);
    bool UnlockBonusSubChapter(SubChapter* subChapter, int priceIndex, bool force);
    bool UnlockBonusSubChapter(int id, CurrencyType type, bool force) {
        return UnlockBonusSubChapter(GetSubChapter(id), type, force);
    }
    bool UnlockBonusSubChapter(int id, int priceIndex, bool force) {
        return Exists(GetSubChapter(id), "SubChapter", id) &&
               UnlockBonusSubChapter(GetSubChapter(id), priceIndex, force);
    }

    std::string GenerateKeldID(int nodeID) const;  // names a node of the current dialogue in the save
    std::string GenerateKeldChoiceID(int nodeID, int choiceNumber) const;
    bool CheckChoiceHasChoosed(const std::string& keldID, int choiceNumber) const;
    bool ChooseChoice(const ChapterChoice& choice, const std::string& keldID, int num);
    bool ChooseChoice(SubChapter* subChapter, const std::string& keldID, int choiceNumber, double unitPrice,
                      CurrencyType currencyType, int num, int inventoryID = 0, double numOfInventory = 0);
    template <class... Rest>
    bool ChooseChoice(int subChapterID, const std::string& keldID, const Rest&... rest) {
        return GetSubChapter(subChapterID) && ChooseChoice(GetSubChapter(subChapterID), keldID, rest...);
    }
    // Keeps an option as the player's latest choice in its sub-chapter. How the chapter ends may depend on
    // it, so it counts in each play, and again for whoever has travelled back.
    void RecordChoice(const KeldDialogue& option);

    // ---- What players think of them, and which icons they chose most (ChapterRatings.cpp)

    bool Rate(::Chapter* chapter, double rate);
    bool Rate(int chapterID, double rate) { return Rate(GetChapter(chapterID), rate); }
    Event<::Chapter*, double, bool> OnRate;                                         // whether it was received
    void FetchChapterRate(int chapterID = 0, Callback<ChapterRate> callback = {});  // 0: of all
    void FetchChapterRate(::Chapter* chapter, Callback<ChapterRate> callback);

    using HistoryResult = std::vector<std::pair<std::string, int>>;  // types of icons, and how many
    HistoryResult CalculateHistoryResult(int chapterID) const;
    HistoryResult CalculateHistoryResult(int chapterID, int playNumber) const;
    std::string GetBestChoiceType(int chapterID) const;  // "none" when nothing was chosen
    std::string GetBestChoiceType(int chapterID, int playNumber) const;
    std::string GetBestChoiceType(const Table<ChapterChoiceHistorySave>& choices) const;

    Engines Dependencies() override;
    void PreInit() override;

protected:
    void SetUp() override;

private:
    void AddChapter(const std::shared_ptr<const ChapterDB>& row);
    void AddSubChapter(::Chapter& chapter, const std::shared_ptr<const SubChapterDB>& row);
    void ChooseCurrentChapter();  // the one that the save names, or the first of the current episode

    void PlayNow(SubChapter* subChapter);
    void StepInHistory(int step);
    void RaiseCompleted(::Chapter& chapter);
    bool GoToNeighbour(bool useChapterNumber, int step);
    static bool Exists(const RefTarget* found, const char* what, int id);
    void BuyChoice(KeldDialogue& option);

    Ref<::Chapter> currentChapter;
};

namespace G {
ChapterManager& Chapter();
}
