#pragma once

#include "core/records/db/LadderRows.h"
#include "economy/rewards/Reward.h"
#include "saves/DataManager.h"

class GameHiddenObject;
class UIPanelChallengeConditionChecker;

// What a won level of the ladder brings. All of it is written down and given as soon as it is reached, so
// that nothing is lost whatever happens next. The result screen only tells of it.
class LevelOutcome {
public:
    LevelOutcome() = default;
    explicit LevelOutcome(std::shared_ptr<LevelMenuChallengeSave> save)
        : kept(std::move(save)), former(*kept) {}

    // How the level stands now, as if it ended here. Idempotent: each time it gives only what has been added
    // since the last.
    void Keep(const GameHiddenObject& level, UIPanelChallengeConditionChecker& checker);

    // The names of the stars by rating: none, Grey ... Fire are the steps 0 to 6. A rating exactly on the
    // bound between two has the higher one.
    struct Step {
        int star = 0;
        float part = 0;  // of the way to the next one
    };
    static Step StepOf(float rating);
    static StarRatings StarOf(float rating) { return StarRatings(StepOf(rating).star - 1); }

    // ---- What the result screen tells
    float rating = 0;  // 0 to 1; also 0 without any star
    int formerBest = 0;
    bool isHighScore = false;
    bool isBestStar = false;  // at least as good as before
    float cash = 0;           // that the level has earned
    bool isFirstPass = false;
    RewardList passRewards, perfectRewards, bonusRewards;  // that were given now; empty when there were none

private:
    void CountPlay(const LevelMenuChallengeDB& row);
    void SaveScore(int score);
    void SaveStar();
    void GiveRewards(const LevelMenuChallengeDB& row, bool isPerfect, bool isBonusEarned);

    std::shared_ptr<LevelMenuChallengeSave> kept;
    LevelMenuChallengeSave former;  // the same before this play
    float givenCash = 0;
};
