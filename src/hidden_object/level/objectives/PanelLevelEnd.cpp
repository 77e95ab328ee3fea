/*
 * Records a won ladder level in its save, pays out what it brings and shows the result with the
 * ways onward. Pass has to come first, since it stores the save that the other steps use without
 * testing for it. Keep then works out the rating, writes star and score, and gives rewards and
 * cash; Show reads the rating that Keep has left. The next button leads to the following level of
 * the chapter, the back button out of the level.
 */
#include "hidden_object/level/objectives/PanelLevelEnd.h"

#include <algorithm>

#include "core/records/save/UserData.h"
#include "economy/player/PlayerManager.h"
#include "economy/rewards/RewardFactory.h"
#include "hidden_object/level/CoreEngineLoader.h"
#include "hidden_object/level/GameHiddenObject.h"
#include "hidden_object/level/objectives/UIPanelChallengeConditionChecker.h"
#include "platform/text/Format.h"
#include "saves/DataManager.h"
#include "ui/localization/TableLocalizationManager.h"
#include "ui/menus/status/UIStatus.h"
#include "ui/popups/UIPopupManager.h"

REGISTER_CLASS(PanelLevelEnd)

void PanelLevelEnd::Awake() {
    nextButton->OnClick += {this, &PanelLevelEnd::GoOn};
    backButton->OnClick += {this, &PanelLevelEnd::GoBack};
}

void PanelLevelEnd::Pass(const LevelMenuChallengeDB& row, SaveRow<LevelMenuChallengeSave> levelSave) {
    save.emplace(std::move(levelSave));
    hasNext = row.GetNextLevelMenuChallenge() != nullptr;
    SaveWay();
}

// Both Pass and Keep call this, so it must do no harm when repeated; counting the play is
// therefore left to Keep.
void PanelLevelEnd::SaveWay() {
    (*save)->ChallengeCompleted = true;
    if (hasNext) NextSave();  // it counts as reached from now on
}

// Level 7 leads to level 8 of the same chapter. Use it only where hasNext holds.
std::shared_ptr<LevelMenuChallengeSave> PanelLevelEnd::NextSave() const {
    return G::Data().UserData->GetLevelMenuChallengeSave((*save)->ChapterId, (*save)->Level + 1);
}

// Run it once for a won level: each call counts another play and adds the whole cash again. The
// cloud save comes last so that it includes everything before it.
void PanelLevelEnd::Keep(GameHiddenObject& level, const UIPanelChallengeConditionChecker& checker) {
    rating = checker.CalculateStarRating();
    if (!(rating > 0)) rating = 0;  // without stars there is none
    ++(*save)->NumPlayed;
    SaveWay();  // another save may have come from the cloud
    SaveRating();
    KeepScore(level);
    GiveRewards(*level.challenge, level._numberObjectRemaining <= 0, checker);
    G::Player().AddCurrencyValue(CurrencyType::Money, level.cash);
    G::Data().SaveToCloud();
}

// May be called again when the score has grown. The comparison uses whole points, so 700.9 does
// not beat 700.
void PanelLevelEnd::KeepScore(const GameHiddenObject& level) {
    LevelMenuChallengeSave& kept = **save;
    if (int(level.score) > kept.Score) kept.Score = kept.OldHighScore = int(level.score);
}

void PanelLevelEnd::Show(GameHiddenObject& level) {
    if (UIStatus* status = G::StatusBar()) status->SetupChestRewards();

    G::TableLocalization()->SetStringFormat(levelText, {"String-Level", "LEVEL {0}", {(*save)->Level}});
    scoreText->SetText(FormatNumber(int(level.score), "n0"));
    cashText->SetText(FormatNumber(int(level.cash), "n0"));
    // A star lights as soon as its sixth is begun: a rating of 0.5 gives 3 and lights three, 0.55
    // gives 3.3 and lights four.
    for (size_t i = 0; i < stars.size(); ++i) stars[i]->SetActive(float(i) < rating * 6);
    nextButton->object->SetActive(hasNext);
    object->SetActive(true);
}

// The best one stays.
void PanelLevelEnd::SaveRating() {
    const auto& from = UIPanelChallengeConditionChecker::StarsFrom;
    // One less than the number of bounds reached is the value in StarRatings; -1 stands for no
    // star.
    int star = rating > 0 ? int(std::upper_bound(std::begin(from), std::end(from), rating) - from) - 1 : -1;
    LevelMenuChallengeSave& kept = **save;
    if (star < int(ParseEnum<StarRatings>(kept.Star))) return;
    kept.Star = EnumName(StarRatings(star));
    kept.StarRating = rating * 6;
}

void PanelLevelEnd::GiveRewards(const LevelMenuChallengeDB& row, bool isPerfect,
                                const UIPanelChallengeConditionChecker& checker) {
    struct Kind {
        bool isEarned, &isGiven;
        const std::string& rewards;
    };
    const Kind kinds[] = {
        {true, (*save)->IsChallengePassRewardGiven, row.ChallengePassRewardTemplateId},
        {isPerfect, (*save)->IsChallengePerfectRewardGiven, row.ChallengePerfectRewardTemplateId},
        {checker.IsBonusEarned(), (*save)->IsChallengeBonusRewardGiven, row.ChallengeBonusRewardTemplateId}};
    for (const Kind& kind : kinds) {
        // A reward is given once for each save row, however often the level is won.
        if (!kind.isEarned || kind.isGiven || kind.rewards.empty()) continue;
        kind.isGiven = true;
        RewardFactory::FetchRewardFromTemplate(kind.rewards);
    }
}

// Reached through the next button, which Show displays only when there is a next level.
void PanelLevelEnd::GoOn() {
    G::Popup()->ShowPopupChapterMenuSwitch(false, NextSave());
}

void PanelLevelEnd::GoBack() {
    G::CoreEngineLoader()->UnloadGameEngine();
}
