/*
 * Writes the present state of a won level into its save row and the player's account, and can run
 * again while the level still goes on. Keep measures star and score against the copy of the row
 * from before this play, so a repeated call replaces its own earlier result. Rewards are held back
 * by the flags in the row, cash by the sum already paid. The findings stay in public fields for
 * whoever shows the result.
 */
#include "hidden_object/level/objectives/LevelOutcome.h"

#include <algorithm>

#include "core/records/save/UserData.h"
#include "economy/player/PlayerManager.h"
#include "economy/rewards/RewardFactory.h"
#include "hidden_object/level/GameHiddenObject.h"
#include "hidden_object/level/objectives/UIPanelChallengeConditionChecker.h"
#include "saves/DataManager.h"

// upper_bound finds the first bound above the rating, so its index is the number of bounds
// reached, which is the star. next[-1] relies on the first bound not lying above a positive
// rating. At the last star there is no next bound to divide by, so part is 0.
LevelOutcome::Step LevelOutcome::StepOf(float rating) {
    if (!(rating > 0)) return {};  // also when it is not a number
    const auto& from = UIPanelChallengeConditionChecker::StarsFrom;
    auto next = std::upper_bound(std::begin(from), std::end(from), rating);
    int star = int(next - std::begin(from));
    return {star, next == std::end(from) ? 0 : (rating - next[-1]) / (*next - next[-1])};
}

void LevelOutcome::Keep(const GameHiddenObject& level, UIPanelChallengeConditionChecker& checker) {
    // True only on the first call: if both copies say 4, CountPlay makes the kept one 5 and later
    // calls skip it.
    if (kept->NumPlayed == former.NumPlayed) CountPlay(*level.challenge);
    rating = checker.CalculateStarRating();
    if (!(rating > 0)) rating = 0;  // without stars there is none
    SaveStar();
    SaveScore(int(level.score));

    // What can still be missed is given at the end.
    bool isOver = !level.isStarted;
    GiveRewards(*level.challenge, isOver && level._numberObjectRemaining <= 0,
                isOver && checker.IsBonusEarned());
    // If the level has 100 cash at the first call and 130 at the second, the second one adds 30.
    cash = level.cash;
    if (cash > givenCash)
        G::Player().AddCurrencyValue(CurrencyType::Money, cash - std::exchange(givenCash, cash));
}

// The first pass is read from former, because GiveRewards sets the same flag in kept.
void LevelOutcome::CountPlay(const LevelMenuChallengeDB& row) {
    formerBest = former.Score;
    isFirstPass = !former.IsChallengePassRewardGiven;
    ++kept->NumPlayed;
    kept->ChallengeCompleted = true;
    // The next one counts as reached from now on.
    if (row.GetNextLevelMenuChallenge())
        G::Data().UserData->GetLevelMenuChallengeSave(kept->ChapterId, kept->Level + 1);
}

// With a former best of 500, calls with 600 and then 700 end at 700; a score of exactly 500 is no
// new best.
void LevelOutcome::SaveScore(int score) {
    isHighScore = score > former.Score;
    kept->Score = isHighScore ? score : former.Score;
    kept->OldHighScore = isHighScore ? score : former.OldHighScore;
}

// The best one stays.
void LevelOutcome::SaveStar() {
    StarRatings star = StarOf(rating);
    isBestStar = star != StarRatings::Null && star >= ParseEnum<StarRatings>(former.Star);
    kept->Star = isBestStar ? EnumName(star) : former.Star;
    kept->StarRating = isBestStar ? rating * 6 : former.StarRating;
}

// How much they bring says their quantity alone.
static RewardList RewardsOf(const std::string& templateId) {
    RewardList rewards = RewardFactory::CreateRewardFromTemplate(templateId);
    for (std::shared_ptr<Reward>& reward : rewards)
        if (EnumOf<CurrencyType>().FindIgnoreCase(EnumName(reward->Type)))
            reward = RewardFactory::CreateReward(reward->Type, reward->RewardQuantity);
    return rewards;
}

void LevelOutcome::GiveRewards(const LevelMenuChallengeDB& row, bool isPerfect, bool isBonusEarned) {
    // The references let the loop write straight to the flags in the row and to the public reward
    // lists.
    struct Kind {
        bool isEarned, &isGiven;
        const std::string& templateId;
        RewardList& rewards;
    };
    const Kind kinds[] = {
        {true, kept->IsChallengePassRewardGiven, row.ChallengePassRewardTemplateId, passRewards},
        {isPerfect, kept->IsChallengePerfectRewardGiven, row.ChallengePerfectRewardTemplateId,
         perfectRewards},
        {isBonusEarned, kept->IsChallengeBonusRewardGiven, row.ChallengeBonusRewardTemplateId, bonusRewards}};
    for (const Kind& kind : kinds) {
        // An empty template leaves its flag unset: nothing was given, so nothing is marked.
        if (!kind.isEarned || kind.isGiven || kind.templateId.empty()) continue;
        kind.isGiven = true;
        kind.rewards = RewardsOf(kind.templateId);
        RewardFactory::FetchRewardFromList(kind.rewards);
    }
}
