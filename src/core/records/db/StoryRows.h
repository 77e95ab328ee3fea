#pragma once

#include <string>

#include "core/records/CurrencyType.h"
#include "platform/reflect/TypeInfo.h"

// The story tree: stories hold episodes, these chapters, these sub-chapters, each played from one dialogue
// file. Then what chapters bring along: choices, quizzes, shards.
//
// IDs say where a thing belongs: story 1, episode 10101, chapter 1010102, sub-chapter 101010203.

ENUM(EpisodeType, Regular, Bonus)
ENUM(ChapterType, Normal, Bonus)
ENUM(QuizDifficult, None, Easy, Medium, Hard)

struct StoryDB {
    int Id = 0;
    std::string Name;  // key
    std::string ImageName;
    std::string HeaderImageName;
    double ExpReward = 0;
    double MoneyReward = 0;
    std::string Synopsis;        // key
    std::string StartTime;       // "yyyyMMdd HH:mm:ss"
    std::string StartTimeLabel;  // key; shown in place of the time left
    std::string PromotionText;   // key; {0} is the address
    std::string PromotionUrl;    // no promotion when empty
    bool IsAvailable = false;

    FIELDS(Id, Name, ImageName, HeaderImageName, ExpReward, MoneyReward, Synopsis, StartTime, StartTimeLabel,
           PromotionText, PromotionUrl, IsAvailable)
};

struct EpisodeDB {
    int Id = 0;
    std::string Name;  // key
    int StoryId = 0;
    ::EpisodeType EpisodeType = ::EpisodeType::Regular;
    double ExpReward = 0;
    double MoneyReward = 0;
    std::string ImageName;
    bool IsAvailable = false;

    FIELDS(Id, Name, StoryId, EpisodeType, ExpReward, MoneyReward, ImageName, IsAvailable)
};

struct ChapterDB {
    int Id = 0;
    std::string Name;  // shown as it is
    std::string ImageName;
    std::string VFXName;
    std::string ChapterCompleteRewardTemplateId;
    double ExpReward = 0;
    double MoneyReward = 0;
    double UnlockCharacterGalleryExpReward = 0;
    double UnlockCharacterGalleryMoneyReward = 0;
    double PlatinumKeyReward = 0;
    double PlatinumKeyReceivedExpReward = 0;
    double PlatinumKeyReceivedMoneyReward = 0;
    int EpisodeId = 0;
    std::string PrefabFile;  // the template with the chapter's own stage effects
    std::string Quote;       // key
    bool IsAvailable = false;
    bool IsHOAvailable = false;    // has a ladder of hidden-object levels
    bool IsLoopAvailable = false;  // and the ladder goes on in a loop
    bool IsVisible = false;
    ChapterType Type = ChapterType::Normal;
    int DefaultCommanderId = 0;
    int DefaultDroneId = 0;
    int MaxCommanderLevel = 0;
    int MaxDroneLevel = 0;
    int MaxWarehouseLevel = 0;
    int MaxConveyorbeltLevel = 0;
    double ChapterCashReward = 0;           // to be collected on the map,
    int64_t ChapterCashRewardInterval = 0;  // again after so many seconds
    std::string ChapterNumber;

    FIELDS(Id, Name, ImageName, VFXName, ChapterCompleteRewardTemplateId, ExpReward, MoneyReward,
           UnlockCharacterGalleryExpReward, UnlockCharacterGalleryMoneyReward, PlatinumKeyReward,
           PlatinumKeyReceivedExpReward, PlatinumKeyReceivedMoneyReward, EpisodeId, PrefabFile, Quote,
           IsAvailable, IsHOAvailable, IsLoopAvailable, IsVisible, Type, DefaultCommanderId, DefaultDroneId,
           MaxCommanderLevel, MaxDroneLevel, MaxWarehouseLevel, MaxConveyorbeltLevel, ChapterCashReward,
           ChapterCashRewardInterval, ChapterNumber)
};

struct SubChapterDB {
    int Id = 0;
    std::string Name;  // key
    int ChapterId = 0;
    std::string DialogueFile;
    std::string Type;  // "Normal", "Bonus" or "Shard"

    FIELDS(Id, Name, ChapterId, DialogueFile, Type)
};

// ---- Prices. A thing with several rows can be paid in any of their currencies.

struct EpisodeUnlockPriceDB {
    int EpisodeId = 0;
    ::CurrencyType CurrencyType = ::CurrencyType::None;
    double Price = 0;

    FIELDS(EpisodeId, CurrencyType, Price)
};

struct ChapterUnlockPriceDB {
    int ChapterId = 0;
    ::CurrencyType CurrencyType = ::CurrencyType::None;
    double Price = 0;

    FIELDS(ChapterId, CurrencyType, Price)
};

struct SubChapterUnlockPriceDB {
    int SubChapterId = 0;
    ::CurrencyType CurrencyType = ::CurrencyType::None;
    double Price = 0;

    FIELDS(SubChapterId, CurrencyType, Price)
};

// An answer in a dialogue that costs or gives something.
struct ChapterChoiceDB {
    int ChoiceNumber = 0;
    int SubChapterId = 0;
    double Price = 0;
    ::CurrencyType CurrencyType = ::CurrencyType::None;
    int InventoryId = 0;  // the icon it gives; 0 for none
    double InventoryQty = 0;
    std::string RewardTemplateId;

    FIELDS(ChoiceNumber, SubChapterId, Price, CurrencyType, InventoryId, InventoryQty, RewardTemplateId)
};

// ---- Quizzes

struct ChapterQuizDB {
    int Id = 0;
    std::string Name;
    QuizDifficult Difficult = QuizDifficult::None;
    std::string ImageName;
    std::string QuizRewardTemplateId;
    int ChapterId = 0;
    ::CurrencyType CurrencyType = ::CurrencyType::None;
    double Price = 0;

    FIELDS(Id, Name, Difficult, ImageName, QuizRewardTemplateId, ChapterId, CurrencyType, Price)
};

struct ChapterQuestionDB {
    int Id = 0;
    std::string Name;
    std::string Question;
    std::string ImageName;
    double Duration = 0;  // seconds
    bool CheckPoint = false;
    int ChapterQuizId = 0;

    FIELDS(Id, Name, Question, ImageName, Duration, CheckPoint, ChapterQuizId)
};

struct ChapterQuestionAnswerDB {
    int Id = 0;
    std::string Name;
    std::string Answer;
    int AnswerNumber = 0;
    bool CorrectAnswer = false;
    int ChapterQuestionId = 0;

    FIELDS(Id, Name, Answer, AnswerNumber, CorrectAnswer, ChapterQuestionId)
};

// The scoring of all quizzes.
struct QuestionDB {
    double Point = 0;  // for a correct answer
    int MaxCombo = 0;

    FIELDS(Point, MaxCombo)
};

// ---- Beside the chapters

// A picture on a story's timeline.
struct StoryBackgroundDB {
    int Id = 0;
    std::string Name;         // key
    std::string Image;        // "###" stands for the story's number in three digits
    std::string Description;  // key
    int Year = 0;
    int StoryId = 0;

    FIELDS(Id, Name, Image, Description, Year, StoryId)
};

// A short extra dialogue that is bought or won.
struct ShardDB {
    int Id = 0;
    int ChapterId = 0;
    std::string FileName;  // the dialogue; its last two digits say at which level it is won
    std::string ImageName;
    int Owner = 0;  // a commander
    int Level = 0;
    bool IsEnabled = false;
    double VivuzivPrice = 0;

    FIELDS(Id, ChapterId, FileName, ImageName, Owner, Level, IsEnabled, VivuzivPrice)
};
