#pragma once

#include "core/records/Table.h"
#include "platform/reflect/TypeInfo.h"

ENUM(StarRatings, Null = -1, Grey, Green, Yellow, Purple, Water, Fire)

ENUM(ConditionType, None, ObjectsSelected, ObjectsInWarehouse, Score, Cash, StarRating,
     MissedBeltObjectsAllowed, ObjectsCorrectColor, ColorsInRow, ClickMistakesAllowed, MaxHintsAllowed,
     ComboMistakesAllowed, DroneAutomation, WarehouseAutomation, DronesLocked, WarehouseLocked,
     PersistentConveyorbelt, RestackConveyorbeltMissedObjects, GameMode)

// What a level asks for: to pass it, or to earn its bonus reward.
struct LevelMenuChallengeConditionDB {
    int ChapterId = 0;
    int Level = 0;
    std::string LevelMenuChallengeId;
    std::string ConditionType;  // a ConditionType
    std::string ConditionValue;

    FIELDS(ChapterId, Level, LevelMenuChallengeId, ConditionType, ConditionValue)
};
using LevelMenuChallengePassConditionDB = LevelMenuChallengeConditionDB;
using LevelMenuChallengeBonusRewardConditionDB = LevelMenuChallengeConditionDB;

// A level of a chapter's ladder. The regular levels come first; where the chapter allows it, the looping ones
// follow, which repeat without end.
struct LevelMenuChallengeDB {
    int ChapterId = 0;
    int Level = 0;
    std::string CoreEngineName;  // the module that plays the level
    std::string CoreEngineParameters;
    std::string MainConditionType;  // a ConditionType
    int NumberObjectsAvailable = 0;
    int NumberObjectsShown = 0;  // at once
    int TimeLimitSeconds = 0;
    int MaxAvailableScore = 0;
    std::string ChallengePassRewardTemplateId;
    std::string ChallengePerfectRewardTemplateId;
    std::string ChallengeBonusRewardTemplateId;
    std::string ChallengeChestRewardTemplateId;
    bool IsLooping = false;
    std::string DifficultyNaming;  // no label when empty

    FIELDS(ChapterId, Level, CoreEngineName, CoreEngineParameters, MainConditionType, NumberObjectsAvailable,
           NumberObjectsShown, TimeLimitSeconds, MaxAvailableScore, ChallengePassRewardTemplateId,
           ChallengePerfectRewardTemplateId, ChallengeBonusRewardTemplateId, ChallengeChestRewardTemplateId,
           IsLooping, DifficultyNaming)

    // The way along the ladder: core/records/Ladder.cpp.
    // Rows of the same chapter; null where the ladder ends. The last regular row also closes each loop, so
    // who goes back in a loop asks for the save's level less one instead of the previous row.
    std::shared_ptr<LevelMenuChallengeDB> GetLevelMenuChallenge(int level) const;  // by a save's level
    std::shared_ptr<LevelMenuChallengeDB> GetNextLevelMenuChallenge() const;
    std::shared_ptr<LevelMenuChallengeDB> GetPreviousLevelMenuChallenge() const;
    bool HasNextNonLoopingLevel() const;
    bool HasNextLevel() const { return true; }
    bool HasPreviousLevel() const { return Level > 1; }

    Table<LevelMenuChallengePassConditionDB> getChallengeConditions() const;
    std::shared_ptr<LevelMenuChallengePassConditionDB> getChallengeCondition(ConditionType type) const;
    Table<LevelMenuChallengeBonusRewardConditionDB> getChallengeRewardConditions() const;
    std::shared_ptr<LevelMenuChallengeBonusRewardConditionDB> getChallengeRewardCondition(
        ConditionType type) const;
};

// A level's entry in the leaderboard.
struct LevelHighscore {
    int Highscore = 0;
    std::string PlayerName;
    std::string PlayerImage;
    std::string UserId;

    FIELDS(Highscore, PlayerName, PlayerImage, UserId)
};
