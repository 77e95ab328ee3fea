// What the result screen tells, one after the other. All of it was given before, so a tap leads to the end at
// once without losing anything.

#include <algorithm>
#include <cmath>
#include <numeric>

#include "audio/SoundManager.h"
#include "core/records/save/UserData.h"
#include "economy/rewards/RewardItem.h"
#include "economy/rewards/RewardLook.h"
#include "hidden_object/level/GameHiddenObject.h"
#include "hidden_object/level/units/StarItem.h"
#include "hidden_object/result/UIPanelHOResult.h"
#include "menus/status/UIStatus.h"
#include "menus/tutorial/UIPopupTutorial.h"
#include "platform/text/Format.h"
#include "platform/ui/UiTween.h"

static constexpr Seconds StepTime = 0.75_s, RingTime = 0.2_s, StarTime = 0.3_s, CashTime = 0.5_s,
                         ItemTime = 0.25_s;
static constexpr Color newBestColor = {0.61f, 0.18f, 0.27f, 0};  // fades in

Routine UIPanelHOResult::DisplayAnimations() {
    skipButton->object->SetActive(true);
    ReadResult();
    co_await ShowScoreAndStars();
    co_await ShowRewards();
    ShowAllAtOnce();
}

void UIPanelHOResult::Skip() {
    if (!sequence.IsRunning()) return;
    sequence.Stop();
    ShowAllAtOnce();
}

// The level sleeps below the screen, and goes when the player does.
void UIPanelHOResult::ReadResult() {
    told = {};
    if (const GameHiddenObject* level = G::GameHiddenObject()) {
        told.score = int(level->score);
        for (SceneObject* star : level->collectedStars)
            if (star) told.stars.push_back(star->GetComponent<StarItem>()->starType);
    }
    for (const RewardList* list : {&outcome.passRewards, &outcome.perfectRewards, &outcome.bonusRewards})
        for (const std::shared_ptr<Reward>& reward : *list) {
            if (reward->Type == RewardType::Money && list != &outcome.perfectRewards)
                told.cash.push_back(ShownAmount(*reward));
            else if (reward->Type != RewardType::Exp)
                told.rewards.push_back(reward);
        }
    told.cash.push_back(outcome.cash * CashShare());
    told.rewards.resize(std::min(told.rewards.size(), rewardItems.size()));
}

// What the level has earned counts less in each loop of the ladder, and when it is played again and again.
double UIPanelHOResult::CashShare() const {
    double share = (5 - _saveData->CurrentLoop()) / 5.0;
    return outcome.isFirstPass ? share : share * (5 - std::clamp(_saveData->NumPlayed - 2, 0, 4)) / 5;
}

void UIPanelHOResult::ClearResult() {
    StopMotion();
    for (Text* count : starTexts) count->SetText("0");
    for (SceneObject* item : rewardItems) item->SetActive(false);
    for (SceneObject* part :
         {RewardsContainer.Get(), newStarVFX.Get(), newHighScoreText->object, doubleCashReward->object})
        part->SetActive(false);
    ShowScore(0);
    ShowCash(0);
    ShowRating(0);
}

// Whole numbers on the way.
Tween UIPanelHOResult::CountUp(double from, double to, Seconds duration,
                               void (UIPanelHOResult::*show)(double)) {
    auto write = [this, to, show](double now) { (this->*show)(now == to ? to : std::trunc(now)); };
    return TweenTo(
               RewardsContainer, [from] { return from; }, write, to, duration)
        .SetEase(Ease::Linear);
}

// ---- Score and stars

Routine UIPanelHOResult::ShowScoreAndStars() {
    auto [last, part] = LevelOutcome::StepOf(outcome.rating);
    CountUp(0, told.score, StepTime * last, &UIPanelHOResult::ShowScore);
    CountUp(0, double(told.stars.size()), StepTime * last, &UIPanelHOResult::JumpStars);
    for (int star = 1; star <= last; ++star) {
        FillTo(circleStarBar, 1, RingTime).OnComplete({this, [this, star] { ReachStar(star); }});
        co_await Wait(StepTime);
    }
    if (part > 0) FillTo(circleStarBar, part, std::min(RingTime / part, StepTime));
    ratingText->SetText(FormatNumber(outcome.rating * 6, "f2"));
}

void UIPanelHOResult::ShowScore(double score) {
    scoreText->SetText(FormatNumber(score, "n0"));
}

// So many of the collected stars have landed, and the next one jumps.
void UIPanelHOResult::JumpStars(double landed) {
    size_t jumping = std::min(size_t(landed) + 1, told.stars.size());
    for (; told.starsShown < jumping; ++told.starsShown) {
        auto color = size_t(told.stars[told.starsShown]);
        starIcons[color]->speed =
            told.stars.size() / float(StepTime.value * LevelOutcome::StepOf(outcome.rating).star);
        starIcons[color]->SetTrigger("jump");
        CountStars(color, told.starsShown + 1);
    }
}

int UIPanelHOResult::CountStars(size_t color, size_t among) {
    auto count = std::count(told.stars.begin(), told.stars.begin() + among, StarRatings(color));
    starTexts[color]->SetText(FormatNumber(count));
    return int(count);
}

// The ring is full: the next star takes its place in the middle.
void UIPanelHOResult::ReachStar(int star) {
    G::Sound()->PlaySFX("SFX/SFX_HO_ClickSuccess_0" + FormatNumber(star));
    ratingText->SetText(FormatNumber(star, "f2"));
    SceneObject *former = starObject[star - 1], *next = starObject[star];
    FadeTo(former->GetComponent<CanvasGroup>(), 0, StarTime).SetEase(Ease::InOutQuad);
    next->SetActive(true);
    next->SetLocalScale({2.5f, 2.5f, 1});
    next->GetComponent<CanvasGroup>()->alpha = 0;
    ScaleTo(next, 1, StarTime).SetEase(Ease::InOutQuad);
    FadeTo(next->GetComponent<CanvasGroup>(), 1, StarTime).SetEase(Ease::InOutQuad);

    circleRotateBar->SetActive(true);
    auto empty = [this] {
        circleRotateBar->SetActive(false);
        circleRotateBar->SetLocalRotation({});
        circleStarBar->fillAmount = 0;
    };
    RotateFullyTo(circleRotateBar, {0, 0, 350}, RingTime).OnComplete({this, empty});
}

void UIPanelHOResult::ShowRating(float rating) {
    auto [reached, part] = LevelOutcome::StepOf(rating);
    for (int star = 0; star < int(starObject.size()); ++star) {
        starObject[star]->SetActive(star == reached);
        starObject[star]->SetLocalScale({1, 1, 1});
        starObject[star]->GetComponent<CanvasGroup>()->alpha = 1;
    }
    circleRotateBar->SetActive(false);
    circleRotateBar->SetLocalRotation({});
    circleStarBar->fillAmount = part;
    ratingText->SetText(FormatNumber(rating * 6, "f2"));
}

// ---- Rewards

Routine UIPanelHOResult::ShowRewards() {
    RewardsContainer->SetActive(true);
    co_await Wait(ItemTime);
    for (double amount : told.cash) {
        if (amount <= 0) continue;
        G::Sound()->PlaySFX("SFX/coins");
        co_await CountUp(shownCash, shownCash + amount, CashTime, &UIPanelHOResult::ShowCash);
    }
    for (size_t i = 0; i < told.rewards.size(); ++i) {
        G::Sound()->PlaySFX("SFX/chime");
        ShowReward(i);
        PopOut(rewardItems[i], {});
        co_await Wait(ItemTime);
    }
}

void UIPanelHOResult::ShowCash(double cash) {
    shownCash = cash;
    cashRewardText->SetText(FormatNumber(cash, "n0"));
}

void UIPanelHOResult::ShowReward(size_t index) {
    RewardItem& item = *rewardItems[index]->GetComponent<RewardItem>();
    item.InitWithReward(told.rewards[index], false);
    bool isPerfect = std::ranges::count(outcome.perfectRewards, told.rewards[index]);
    if (isPerfect || std::ranges::count(outcome.bonusRewards, told.rewards[index])) {
        item.textDescription->SetText(isPerfect ? "All found!" : "Bonus!");
        item.textDescription->object->SetActive(true);
    }
    rewardItems[index]->SetLocalScale({1, 1, 1});
}

// ---- The end

void UIPanelHOResult::StopMotion() {
    for (SceneObject* part :
         {RewardsContainer.Get(), circleStarBar->object, circleRotateBar.Get(), newHighScoreText->object})
        Tween::KillAll(part);
    for (const auto* parts : {&starObject, &rewardItems})
        for (SceneObject* part : *parts) Tween::KillAll(part);
}

void UIPanelHOResult::ShowAllAtOnce() {
    StopMotion();
    ShowScore(told.score);
    ShowRating(outcome.rating);
    for (size_t color = 0; color < starIcons.size(); ++color) {
        starIcons[color]->speed = 1;
        starIcons[color]->SetTrigger(CountStars(color, told.stars.size()) > 0 ? "light" : "dim");
    }
    RewardsContainer->SetActive(true);
    ShowCash(std::accumulate(told.cash.begin(), told.cash.end(), 0.0));
    for (size_t i = 0; i < told.rewards.size(); ++i) ShowReward(i);
    ShowWaysOn();
}

void UIPanelHOResult::ShowWaysOn() {
    skipButton->object->SetActive(false);
    if (UIStatus* status = G::StatusBar()) status->SetupChestRewards();
    ShowDoubleCash();
    // Not before: whoever skips twice, or just when it ends by itself, would leave.
    auto end = [this] {
        blockInteractions = false;
        UIPopupTutorial::SetTutorialDataIsWaitingFinished();
    };
    FadeTo(parentButton, 1, 0.2_s).SetDelay(0.3_s).OnComplete({this, end});

    if (outcome.isHighScore) ShowNewBest();
    if (outcome.isBestStar && outcome.rating > 0) newStarVFX->SetActive(true);
    if (outcome.isHighScore || newStarVFX->IsActiveSelf()) G::Sound()->PlaySFX("SFX/level-up");
}

// Nobody has one before the first win.
void UIPanelHOResult::ShowBest(int score) {
    HighscoreText->SetText(FormatNumber(score, "n0"));
    HighscoreText->object->SetActive(score > 0);
}

void UIPanelHOResult::ShowNewBest() {
    ShowBest(told.score);
    highscoreTable->LoadHighscore(_saveData->ChapterId, _saveData->Level);
    newHighScoreText->object->SetActive(true);
    newHighScoreText->color = newBestColor;
    auto pulse = [this] {
        ColorTo(newHighScoreText, textEndColor, 0.4_s).SetLoops(Endless, LoopType::BackAndForth);
    };
    FadeTo(newHighScoreText, 1, 0.3_s).SetDelay(0.3_s).OnComplete({this, pulse});
}

void UIPanelHOResult::ShowDoubleCash() {
    doubleCashReward->object->SetActive(MayDoubleCash() && !told.isDoubled && shownCash > 0);
}
