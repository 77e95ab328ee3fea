#pragma once

#include <array>
#include <memory>
#include <vector>

#include "core/records/db/StoryRows.h"
#include "core/util/TreeObject.h"
#include "economy/rewards/Reward.h"
#include "saves/DataManager.h"
#include "story/features/ChapterQuiz.h"
#include "story/model/SubChapter.h"

class Character;
class Episode;
struct ChapterRate;

// A chapter of the story. The chapter manager makes each one once, for the whole run.
class Chapter : public RefTarget {
public:
    explicit Chapter(std::shared_ptr<const ChapterDB> row);
    ~Chapter();

    int ID() const { return row->Id; }
    int EpisodeID() const { return row->EpisodeId; }
    const std::string& Name() const { return row->Name; }
    const std::string& ImageName() const { return row->ImageName; }
    const std::string& VFXName() const { return row->VFXName; }
    const std::string& PrefabFile() const { return row->PrefabFile; }  // its stage effects, often none
    const std::string& ChapterNumber() const { return row->ChapterNumber; }
    const std::string& ChapterCompleteRewardTemplateId() const {
        return row->ChapterCompleteRewardTemplateId;
    }
    std::string Quote() const;                                     // in the player's language
    bool IsAvailable() const { return row->IsAvailable; }          // released
    bool IsHOAvailable() const { return row->IsHOAvailable; }      // has a ladder of levels
    bool IsLoopAvailable() const { return row->IsLoopAvailable; }  // which goes on in a loop
    bool IsVisible() const { return row->IsVisible; }
    ChapterType Type() const { return row->Type; }
    int DefaultCommanderId() const { return row->DefaultCommanderId; }
    int DefaultDroneId() const { return row->DefaultDroneId; }
    // Always the default ones. Whom the player has assigned stays in Save().
    int CurrentCommanderId() const { return row->DefaultCommanderId; }
    int CurrentDroneId() const { return row->DefaultDroneId; }
    int MaxCommanderLevel() const { return row->MaxCommanderLevel; }
    int MaxDroneLevel() const { return row->MaxDroneLevel; }
    int MaxConveyorbeltLevel() const { return row->MaxConveyorbeltLevel; }
    int MaxWarehouseLevel() const { return row->MaxWarehouseLevel; }
    int64_t ChapterCashRewardInterval() const { return row->ChapterCashRewardInterval; }  // seconds

    // Read by name, written in Save().
    double Score() const { return save->Score; }
    int Rank() const { return save->Rank; }
    int NumberStar() const { return save->NumberStar; }
    int PlayNumber() const { return save->PlayNumber; }
    int NarratorOptionID() const { return save->NarratorOptionID; }
    int CharacterOptionID() const { return save->CharacterOptionID; }
    int LastSubChapterID() const { return save->LastSubChapterId; }
    const std::string& MirrorExpression() const { return save->MirrorExpression; }
    const std::vector<int>& ListSubChapterHistory() const { return save->ListSubChapterHistory; }
    bool Unlocked() const { return save->Unlocked; }
    bool Started() const { return save->Started; }
    bool Played() const { return save->Played; }  // if only its beginning
    bool Completed() const { return save->Completed; }
    bool InventoryCollected() const { return save->InventoryCollected; }
    bool FirstLoad() const { return save->FirstLoad; }  // not completed yet
    bool ChapterEntered() const { return save->ChapterEntered; }
    bool ChapterRewardGiven() const { return save->ChapterRewardGiven; }
    bool HOLoopsUnlocked() const { return save->HOLoopsUnlocked; }
    bool IsStoryModeSelected() const { return save->IsStoryModeSelected; }
    ChapterSave& Save() const { return *save; }

    // ---- Its progress
    void Unlock();  // with the sub-chapter where it begins
    void Start();
    void Complete();  // with its rewards
    void Reset();     // for another play
    Episode* GetEpisode() const;

    // ---- What it costs to unlock it
    CurrencyType GetUnlockCurrencyType(int index) const;          // None past the end
    CurrencyType GetUnlockCurrencyType(CurrencyType type) const;  // the same type, None if it cannot pay
    double GetUnlockPrice(CurrencyType currencyType) const;       // -1: not for this currency
    double GetUnlockPrice(int currencyTypeIndex) const;           // the same
    Table<ChapterUnlockPriceDB> Prices;

    // ---- Its sub-chapters
    void AddSubChapter(SubChapter* subChapter);       // also a bonus one that has just been unlocked
    std::vector<SubChapter*> SubChapters() const;     // in the order in which they are played
    std::vector<SubChapter*> AllSubChapters() const;  // with bonus ones and shards
    std::vector<std::string> DialogueFiles() const;   // of SubChapters
    // The one being played or to be played next. While a dialogue is played by the name of its file, that
    // one.
    SubChapter* CurrentSubChapter() const;
    void SetCurrentSubChapter(SubChapter* subChapter);  // also remembers it in the save
    void MoveNext();
    void MovePrevious();
    void MoveFirst();
    void MoveToLastSubChapter();  // that was played
    bool AvailableSubChapter();   // makes the first one that is not completed current; false: there is none
    bool IsStartOfSubChapter() const;               // it begins anew
    bool IsEndOfSubChapter() const;                 // the last one is completed
    bool IsEndOfSubChapterForChapterEnded() const;  // the last one is current
    SubChapter* FirstSubChapter = nullptr;
    std::vector<SubChapter*> BonusSubChapters, ShardSubChapters;  // linked or not

    // ---- Who and what is met in it
    void AddCharacter(Character& character);  // who is unlocked by it
    void AddQuiz(std::shared_ptr<ChapterQuiz> quiz);
    int NumOfInventory() const;  // options that give an icon
    double NumOfCollectedInventory() const;
    int GetNumOfCollectedInventory(int inventoryID) const;
    void CollectInventory();  // all icons are there: gives the platinum keys, once a play
    std::vector<Ref<Character>> Characters;
    TreeObject<ChapterQuiz> QuizList;

    // ---- Its rewards
    std::shared_ptr<Reward> ExpReward, MoneyReward, UnlockCharacterExpReward, UnlockCharacterMoneyReward,
        PlatinumKeyReward, PlatinumKeyReceivedExpReward, PlatinumKeyReceivedMoneyReward, ChapterCashReward;
    int NumOfCharacterUnlocked = 0;  // that were rewarded
    int NumOfPlatinumKeyReceived() const;
    double CalcFinishChapterExpReward() const { return ExpReward->CurrentRewardValue; }
    double CalcFinishChapterMoneyReward() const { return MoneyReward->CurrentRewardValue; }
    double CalcUnlockedCharacterExpReward() const { return UnlockCharacterExpReward->CurrentRewardValue; }
    double CalcUnlockedCharacterMoneyReward() const { return UnlockCharacterMoneyReward->CurrentRewardValue; }
    double CalcPlatinumKeyReward() const { return PlatinumKeyReward->CurrentRewardValue; }
    double CalcPlatinumKeyReceivedExpReward() const {
        return PlatinumKeyReceivedExpReward->CurrentRewardValue;
    }
    double CalcPlatinumKeyReceivedMoneyReward() const {
        return PlatinumKeyReceivedMoneyReward->CurrentRewardValue;
    }
    double CalcChoiceExpReward() const;
    double CalcChoiceMoneyReward() const;
    std::array<double, 2> CalcEasterEggRewardExpMoney(bool claiming = false) const;
    double CalcTotalExpReward() const;
    double CalcTotalMoneyReward() const;
    std::string GenerateStatistic() const;

    // ---- What was chosen in this play
    void LoadChoiceHistory();
    void AddChoiceHistory(int type, int subChapterId, const std::string& keldId, int choiceNumber);
    // Those of this sub-chapter and later ones, or the last one.
    void RemoveLastChoiceHistory(int lastSubChapterID = 0);
    Table<ChapterChoiceHistorySave> ChoiceHistories;

    // ---- What players think of it
    bool Rate(double rate, Callback<bool, Chapter*, double> callback);  // asynchronous
    bool IsRated() const;
    std::shared_ptr<::ChapterRate> ChapterRate;  // null until it has been fetched

    std::string ToString() const override;

private:
    void FetchCompletionRewards();
    void TrackCompletion() const;
    void PrintChoiceHistory() const;
    std::string LogPrefix() const { return CDebug::Join("[Chapter].[PlayNumber : ", PlayNumber(), "]."); }
    template <class... Parts>
    void Log(const Parts&... parts) const {
        if (CDebug::IsUsingDebugLog()) CDebug::Log(LogPrefix(), parts...);
    }

    std::shared_ptr<const ChapterDB> row;
    std::shared_ptr<ChapterSave> save;
    SubChapter* currentSubChapter = nullptr;
};
