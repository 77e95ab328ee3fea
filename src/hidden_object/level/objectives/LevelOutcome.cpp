#include "hidden_object/level/objectives/LevelOutcome.h"

#include <algorithm>

#include "core/records/save/UserData.h"
#include "economy/player/PlayerManager.h"
#include "economy/rewards/RewardFactory.h"
#include "hidden_object/level/GameHiddenObject.h"
#include "hidden_object/level/objectives/UIPanelChallengeConditionChecker.h"
#include "saves/DataManager.h"

LevelOutcome::Step LevelOutcome::StepOf(float rating) {
    if (!(rating > 0)) return {};  // also when it is not a number
    const auto& from = UIPanelChallengeConditionChecker::StarsFrom;
    auto next = std::upper_bound(std::begin(from), std::end(from), rating);
    int star = int(next - std::begin(from));
    return {star, next == std::end(from) ? 0 : (rating - next[-1]) / (*next - next[-1])};
}

void LevelOutcome::Pass(const LevelMenuChallengeDB& row, SaveRow<LevelMenuChallengeSave> levelSave) {
    *this = {};
    save.emplace(std::move(levelSave));
    hasNext = row.GetNextLevelMenuChallenge() != nullptr;
    SaveWay();
}

void LevelOutcome::SaveWay() {
    (*save)->ChallengeCompleted = true;
    // It counts as reached from now on.
    if (hasNext) G::Data().UserData->GetLevelMenuChallengeSave((*save)->ChapterId, (*save)->Level + 1);
}

void LevelOutcome::Keep(const GameHiddenObject& level, const UIPanelChallengeConditionChecker& checker) {
    rating = checker.CalculateStarRating();
    if (!(rating > 0)) rating = 0;  // without stars there is none
    cash = std::max(level.cash - float(checker.FailedPanel->PaidCash()), 0.0f);
    formerBest = (*save)->Score;
    isFirstPass = !(*save)->IsChallengePassRewardGiven;
    ++(*save)->NumPlayed;
    SaveWay();  // another save may have come from the cloud
    SaveStar();
    KeepScore(level);
    GiveRewards(*level.challenge, level._numberObjectRemaining <= 0, checker.IsBonusEarned());
    G::Player().AddCurrencyValue(CurrencyType::Money, cash);
    G::Data().SaveToCloud();
}

void LevelOutcome::KeepScore(const GameHiddenObject& level) {
    LevelMenuChallengeSave& kept = **save;
    int score = int(level.score);
    if (score <= kept.Score) return;
    kept.Score = kept.OldHighScore = score;
    isHighScore = true;
}

// The best one stays.
void LevelOutcome::SaveStar() {
    LevelMenuChallengeSave& kept = **save;
    StarRatings star = StarOf(rating);
    isBestStar = star != StarRatings::Null && star >= ParseEnum<StarRatings>(kept.Star);
    if (!isBestStar) return;
    kept.Star = EnumName(star);
    kept.StarRating = rating * 6;
}

void LevelOutcome::GiveRewards(const LevelMenuChallengeDB& row, bool isPerfect, bool isBonusEarned) {
    struct Kind {
        bool isEarned, &isGiven;
        const std::string& templateId;
        RewardList& rewards;
    };
    LevelMenuChallengeSave& kept = **save;
    const Kind kinds[] = {
        {true, kept.IsChallengePassRewardGiven, row.ChallengePassRewardTemplateId, passRewards},
        {isPerfect, kept.IsChallengePerfectRewardGiven, row.ChallengePerfectRewardTemplateId, perfectRewards},
        {isBonusEarned, kept.IsChallengeBonusRewardGiven, row.ChallengeBonusRewardTemplateId, bonusRewards}};
    for (const Kind& kind : kinds) {
        if (!kind.isEarned || kind.isGiven || kind.templateId.empty()) continue;
        kind.isGiven = true;
        kind.rewards = RewardFactory::CreateRewardFromTemplate(kind.templateId);
        RewardFactory::FetchRewardFromList(kind.rewards);
    }
}
