/*
 * Plain records of story progress, each the row type of a table in UserData, which finds a row by
 * its key and makes one with the initial values below when there is none. Progress runs from story
 * through episode and chapter to subchapter, and these are tied to each other by ids, not by
 * pointers. FIELDS names every data member of its struct, and reflection works from that list, so
 * a new member has to be added there as well.
 */
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "core/records/CurrencyType.h"
#include "core/util/ODateTime.h"
#include "platform/reflect/TypeInfo.h"

// How far the player is in the stories, and what was chosen and found there.

ENUM(EasterEggType, Share, ChapterQuote)

struct StorySave {
    int Id = 0;
    bool Unlocked = false;
    bool Started = false;
    bool Completed = false;
    bool isDisclaimerDisplayed = false;
    int LastEpisodeID = 0;

    FIELDS(Id, Unlocked, Started, Completed, isDisclaimerDisplayed, LastEpisodeID)
};

// The id alone finds the row, without the story it belongs to, so no two stories may share an
// episode id.
struct EpisodeSave {
    int Id = 0;
    bool Unlocked = false;
    bool Started = false;
    bool Completed = false;
    int LastChapterID = 0;

    FIELDS(Id, Unlocked, Started, Completed, LastChapterID)
};

struct ChapterSave {
    int Id = 0;
    double Score = 0;
    // Begins at -1, so a new row differs from one with rank 0.
    int Rank = -1;
    int NumberStar = 1;
    bool Unlocked = false;
    bool HOUnlocked = false;  // the ladder of its hidden-object levels
    bool HOExtraUnlocked = false;
    bool Started = false;
    bool Played = false;
    bool ChapterEntered = false;
    bool Completed = false;
    bool InventoryCollected = false;
    int LastSubChapterId = 0;
    int NarratorOptionID = 0;
    std::string MirrorExpression;
    int CharacterOptionID = 0;
    bool FirstLoad = true;
    int PlayNumber = 0;  // each play has its own choice history
    std::vector<int> ListSubChapterHistory;
    int CurrentCommanderId = 0;
    int CurrentDroneId = 0;
    int ShardsAmount = 0;
    bool ChapterRewardGiven = false;
    // The clock is read for each record made, so a new chapter carries the moment of its first
    // request, in ticks.
    int64_t ChapterCashRewardReadyAt = ODateTime::Now().ticks;
    bool IsStoryModeSelected = true;  // false: its hidden-object levels
    bool HOLoopsUnlocked = false;

    FIELDS(Id, Score, Rank, NumberStar, Unlocked, HOUnlocked, HOExtraUnlocked, Started, Played,
           ChapterEntered, Completed, InventoryCollected, LastSubChapterId, NarratorOptionID,
           MirrorExpression, CharacterOptionID, FirstLoad, PlayNumber, ListSubChapterHistory,
           CurrentCommanderId, CurrentDroneId, ShardsAmount, ChapterRewardGiven, ChapterCashRewardReadyAt,
           IsStoryModeSelected, HOLoopsUnlocked)
};

struct SubChapterSave {
    int Id = 0;
    bool Unlocked = false;
    bool Started = false;
    bool Completed = false;

    FIELDS(Id, Unlocked, Started, Completed)
};

// Subchapter and choice number together are the key: choice 1 of two subchapters makes two rows,
// each with its own count.
struct ChapterChoiceSave {
    int ChoiceNumber = 0;
    int SubChapterId = 0;
    int Count = 0;  // times taken
    bool Rewarded = false;

    FIELDS(ChoiceNumber, SubChapterId, Count, Rewarded)
};

// Where ChapterChoiceSave keeps one row per choice, this gets a new record at each request without
// an id, so the same choice can occur many times.
struct ChapterChoiceHistorySave {
    int Id = 0;
    int Type = 0;
    int ChapterId = 0;
    int PlayNumber = 0;
    int SubChapterId = 0;
    std::string KeldDialogueId;
    int ChoiceNumber = 0;

    FIELDS(Id, Type, ChapterId, PlayNumber, SubChapterId, KeldDialogueId, ChoiceNumber)
};

// An option of a dialogue that costs or gives something.
struct KeldDialogueSave {
    // Shared by the options of one dialogue; only together with ChoiceNumber does it name a row.
    std::string Id;
    int ChoiceNumber = 0;
    double Price = 0;
    ::CurrencyType CurrencyType = ::CurrencyType::None;
    int Value = 0;
    double NumOfInventory = 0;
    int InventoryId = 0;
    int ChapterId = 0;
    int SubChapterId = 0;
    bool Rewarded = false;
    bool Bought = false;

    FIELDS(Id, ChoiceNumber, Price, CurrencyType, Value, NumOfInventory, InventoryId, ChapterId, SubChapterId,
           Rewarded, Bought)
};

struct ChapterQuizSave {
    int Id = 0;
    bool Completed = false;  // in this play
    bool Bought = false;
    bool Rewarded = false;  // for its end, once

    FIELDS(Id, Completed, Bought, Rewarded)
};

struct ChapterQuestionSave {
    int Id = 0;
    int ChapterQuestionAnswerId = 0;

    FIELDS(Id, ChapterQuestionAnswerId)
};

struct ChapterQuestionAnswerSave {
    int Id = 0;
    bool Visible = true;  // still offered
    double Percentage = 0;

    FIELDS(Id, Visible, Percentage)
};

struct ShardSave {
    int Id = 0;
    bool Collected = false;
    bool Played = false;

    FIELDS(Id, Collected, Played)
};

struct EasterEggSave {
    std::string Code;
    EasterEggType Type = EasterEggType::Share;
    // Filled with the code when the row is made, and left alone by later requests.
    std::string Name;
    ::CurrencyType CurrencyType = ::CurrencyType::None;
    double Price = 0;
    bool Bought = false;
    bool IsClaimed = false;
    std::string RewardTemplateId;

    FIELDS(Code, Type, Name, CurrencyType, Price, Bought, IsClaimed, RewardTemplateId)
};
