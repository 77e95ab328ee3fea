#pragma once

#include <memory>
#include <string>

#include "platform/reflect/TypeInfo.h"

struct LevelMenuChallengeDB;
struct UserData;

// What the player reached in one level of a chapter's ladder. `Level` counts on through the loops, past the
// levels that the database knows.
struct LevelMenuChallengeSave {
    int Level = 1;
    int ChapterId = 0;
    int NumPlayed = 0;
    int Score = 0;  // the best one
    std::string Star = "Null";
    float StarRating = -1;
    int OldHighScore = 0;
    bool ChallengeCompleted = false;
    bool IsChallengePassRewardGiven = false;
    bool IsChallengePerfectRewardGiven = false;
    bool IsChallengeBonusRewardGiven = false;
    bool IsChallengeChestRewardGiven = false;

    FIELDS(Level, ChapterId, NumPlayed, Score, Star, StarRating, OldHighScore, ChallengeCompleted,
           IsChallengePassRewardGiven, IsChallengePerfectRewardGiven, IsChallengeBonusRewardGiven,
           IsChallengeChestRewardGiven)

    // Its place on the ladder: core/records/Ladder.cpp.
    std::shared_ptr<LevelMenuChallengeDB> GetChallengeDB() const;  // null when the database has no such level
    // Creates the previous level's row when there is none yet.
    bool Unlocked(UserData& userData) const;
    int CurrentLoop() const;  // 0 to 4
    void Reset();
};
