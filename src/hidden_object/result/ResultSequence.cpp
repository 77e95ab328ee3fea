// What the result screen tells, one after the other. All of it was given before.

#include <algorithm>
#include <cmath>

#include "audio/SoundManager.h"
#include "core/engine/CDebug.h"
#include "economy/rewards/RewardItem.h"
#include "economy/rewards/RewardLook.h"
#include "hidden_object/level/GameHiddenObject.h"
#include "hidden_object/level/units/StarItem.h"
#include "hidden_object/result/UIPanelHOResult.h"
#include "menus/status/UIStatus.h"
#include "menus/tutorial/UIPopupTutorial.h"
#include "platform/text/ParseNumber.h"
#include "platform/ui/UiTween.h"

// A step outlasts what happens in it: the ring fills for 0.2 s and spins empty for 0.2 s, so it is
// back at zero well before the next fill starts at 0.75 s.
static constexpr Seconds StepTime = 0.75_s, RingTime = 0.2_s, StarTime = 0.3_s;
static constexpr Color newBestColor = {0.61f, 0.18f, 0.27f, 0};  // fades in

// Runs from top to bottom, and each co_await holds back the lines after it. The cash on screen
// grows in three places: money among the pass rewards, money among the bonus rewards, then the
// level's own cash.
Routine UIPanelHOResult::DisplayAnimations() {
    // Not awaited: the score is saved while the counting goes on.
    if (outcome.isHighScore) SaveHighscore(_saveData->Score);
    co_await CountMoney(outcome.passRewards);
    co_await Wait(0.25_s);
    co_await ShowScoreAndStars();

    if (!outcome.perfectRewards.empty()) co_await WaitReal(0.25_s);
    ShowThings(outcome.perfectRewards, "All found!");
    if (!outcome.bonusRewards.empty()) {
        co_await WaitReal(0.25_s);
        CDebug::Log("GIVING REWARD! ");
        co_await CountMoney(outcome.bonusRewards);
        ShowThings(outcome.bonusRewards, "Bonus!");
    }
    co_await CountCash(outcome.cash * CashShare());
    // The money in this list was counted at the start, so ShowThings passes over it here. The
    // empty reason leaves the item's description alone.
    ShowThings(outcome.passRewards, "");

    // Cleared before the status bar is called, because chests wait for IsTelling() to become
    // false.
    isTelling = false;
    if (UIStatus* status = G::StatusBar()) status->SetupChestRewards();
    co_await Wait(0.5_s);
    blockInteractions = false;  // not before the buttons can be seen
    // Offered only when the waiting time is over and something was counted that could be paid
    // again.
    doubleCashReward->object->SetActive(MayDoubleCash() && shownCash > 0);
    for (size_t color = 0; color < starIcons.size(); ++color) {
        // AnimateStars changed the speed to suit its pace. The texts hold the final counts by now,
        // so a colour still at "0" goes dim and the others light up.
        starIcons[color]->speed = 1;
        starIcons[color]->SetTrigger(starTexts[color]->GetText() == "0" ? "dim" : "light");
    }
    FadeTo(parentButton, 1, 0.2_s);
    if (outcome.isHighScore) ShowNewBest();
    co_await Wait(0.3_s);
    newStarVFX->SetActive(outcome.isBestStar);
    if (outcome.isHighScore || outcome.isBestStar) G::Sound()->PlaySFX("SFX/level-up");
    // Releases the tutorials that were set up with IsWaiting. BeginTutorials does the same for
    // those that come after this point.
    UIPopupTutorial::SetTutorialDataIsWaitingFinished();
}

// The leaderboard shows once the player's new best is on it.
void UIPanelHOResult::SaveHighscore(int score) {
    // The ids are read when the answer arrives, not when saving begins, so the table loaded is
    // that of the level shown by then.
    auto onSaved = [this] { highscoreTable->LoadHighscore(_saveData->ChapterId, _saveData->Level, 0.25_s); };
    Leaderboards::Save(_saveData->ChapterId, _saveData->Level, score, {this, onSaved});
}

// In whole numbers until the end.
static Tween AdjustNumeric(double from, double to, Seconds duration, Text* target, const char* digits) {
    // Counting to 12.5 with two digits shows whole values up to 12.00 and jumps to 12.50 only when
    // the end value itself is reached.
    auto format = [=](double now) { return FormatNumber(now == to ? to : std::trunc(now), digits); };
    return CountTo(target, from, to, duration, format).SetEase(Ease::Linear);
}

// ---- Score and stars

Routine UIPanelHOResult::ShowScoreAndStars() {
    // The ring fills completely last times, and then once more up to part.
    auto [last, part] = LevelOutcome::StepOf(outcome.rating);
    // Without a level, the score and the star counts keep the zeros from InitDefaultValues.
    if (const GameHiddenObject* level = G::GameHiddenObject()) {
        std::vector<StarRatings> stars;
        for (SceneObject* star : level->collectedStars)
            if (star) stars.push_back(star->GetComponent<StarItem>()->starType);
        // The score, the stars and the ring run side by side for the same time: 3 full steps take
        // 2.25 s.
        AdjustNumeric(0, int(level->score), StepTime * last, scoreText, "0");
        StartRoutine(AnimateStars(stars, StepTime * last));
    }
    CDebug::Log("<color=red>STAR INDEX : ", last, ", fillAmount : ", part, "</color>");
    for (int star = 1; star <= last; ++star) {
        FillTo(circleStarBar, 1, RingTime).OnComplete({this, [this, star] { ReachStar(star); }});
        co_await Wait(StepTime);
    }
    if (part > 0) {
        // The smaller the part, the longer it takes: 0.5 fills in 0.4 s, 0.25 in 0.8 s. Nothing
        // waits for it, so the rating appears at once and the rewards go on.
        Seconds time = RingTime / part;
        auto log = [this, time] {
            CDebug::Log("<color=blue>FILL AMOUNT LAST : ", time.value, ", ", circleStarBar->fillAmount,
                        "</color>");
        };
        FillTo(circleStarBar, part, time).OnComplete({this, log});
    }
    // A rating of 0.75 reads 4.50.
    ratingText->SetText(FormatNumber(outcome.rating * 6, "f2"));
}

// Takes the stars by value, because it runs on after the caller's vector is gone. With no stars
// the loop is skipped and the quotient is not used.
Routine UIPanelHOResult::AnimateStars(std::vector<StarRatings> stars, Seconds duration) {
    Seconds each = duration / double(stars.size());
    for (StarRatings star : stars) {
        auto color = size_t(star);
        // The text itself is the counter. If it cannot be read as a number, it counts as 0.
        starTexts[color]->SetText(ToString(ParseInt(starTexts[color]->GetText()).value_or(0) + 1));
        starIcons[color]->SetTrigger("jump");
        // Five stars in 2.25 s get 0.45 s each, which makes the speed about 2.2.
        starIcons[color]->speed = float(1 / each.value);
        co_await Wait(each);
    }
}

// The ring is full: the next star takes its place in the middle.
void UIPanelHOResult::ReachStar(int star) {
    G::Sound()->PlaySFX("SFX/SFX_HO_ClickSuccess_0" + ToString(star));
    // Steps count from 1 and index 0 is the picture for no star, so starObject needs one entry
    // more than the highest step.
    SceneObject *former = starObject[size_t(star) - 1], *next = starObject[size_t(star)];
    auto hide = [former] {
        former->SetActive(false);
        // Opaque again while hidden, since InitDefaultValues only activates the first picture and
        // does not touch its alpha.
        former->GetComponent<CanvasGroup>()->alpha = 1;
    };
    FadeTo(former->GetComponent<CanvasGroup>(), 0, StarTime)
        .SetEase(Ease::InOutQuad)
        .OnComplete({former, hide});
    next->SetActive(true);
    next->SetLocalScale({2.5f, 2.5f, 1});
    next->GetComponent<CanvasGroup>()->alpha = 0;
    ScaleTo(next, 1, StarTime).SetEase(Ease::InOutQuad);
    FadeTo(next->GetComponent<CanvasGroup>(), 1, StarTime).SetEase(Ease::InOutQuad);

    CDebug::Log("<color=blue>SET TO ZERO</color>");
    circleRotateBar->SetActive(true);
    // The ring is emptied only when the spin ends. The rotation goes back to zero so that the next
    // spin starts from the same place.
    auto empty = [this] {
        circleRotateBar->SetActive(false);
        circleRotateBar->SetLocalRotation({});
        circleStarBar->fillAmount = 0;
    };
    RotateFullyTo(circleRotateBar, {0, 0, 350}, RingTime).OnComplete({this, empty});
}

// ---- Rewards

// What the level has earned counts less in each loop of the ladder, and when it is played again and again.
double UIPanelHOResult::CashShare() const {
    // Loop 0 pays in full, loop 1 pays 0.8, and from loop 5 on nothing is left, which CountCash
    // ignores. Replays pay in full up to NumPlayed 2, then a fifth less each time, down to 0.2
    // from 6 on. Loop 2 with NumPlayed 4 gives 0.6 * 0.6 = 0.36.
    double share = (5 - _saveData->CurrentLoop()) / 5.0;
    return outcome.isFirstPass ? share : share * (5 - std::clamp(_saveData->NumPlayed - 2, 0, 4)) / 5;
}

Routine UIPanelHOResult::CountMoney(RewardList rewards) {
    for (const std::shared_ptr<Reward>& reward : rewards)
        if (reward->Type == RewardType::Money) co_await CountCash(ShownAmount(*reward));
}

// shownCash changes only after the count has ended, so two counts must not overlap. CountMoney and
// DisplayAnimations therefore await each one.
Routine UIPanelHOResult::CountCash(double amount) {
    // Nothing to add means no sound and no delay.
    if (amount <= 0) co_return;
    coinSound->Play();
    co_await AdjustNumeric(shownCash, shownCash + amount, 0.5_s, cashRewardText, "0.00");
    ShowCash(shownCash + amount);
}

void UIPanelHOResult::ShowCash(double cash) {
    // The number and its text change together: the offer to double quotes the text, but the
    // payment uses the number.
    shownCash = cash;
    cashRewardText->SetText(FormatNumber(cash, "0.00"));
}

// What was given besides the cash that is counted up.
void UIPanelHOResult::ShowThings(const RewardList& rewards, const char* why) {
    for (const std::shared_ptr<Reward>& reward : rewards) {
        // Money among the perfect rewards was not counted up, so it gets an item of its own. The
        // list is recognised by its address: pass the member itself, as a copy would not match.
        bool isCounted = reward->Type == RewardType::Money && &rewards != &outcome.perfectRewards;
        auto free =
            std::ranges::find_if(rewardItems, [](SceneObject* item) { return !item->IsActiveSelf(); });
        // An inactive item is a free one. When none is left, the reward is not shown here.
        if (isCounted || reward->Type == RewardType::Exp || free == rewardItems.end()) continue;
        RewardItem& item = *(*free)->GetComponent<RewardItem>();
        item.InitWithReward(reward, false);
        if (*why) {
            item.textDescription->SetText(why);
            item.textDescription->object->SetActive(true);
        }
        PopOut(item.object, {});
        G::Sound()->PlaySFX("SFX/chime");
    }
}

// ---- The end

void UIPanelHOResult::ShowNewBest() {
    HighscoreText->SetText(ToString(_saveData->Score));
    newHighScoreText->object->SetActive(true);
    // Starts with alpha 0, so this must come before the fade below.
    newHighScoreText->color = newBestColor;
    // Begins only when the fade is over, as both change the same colour. It has no end of its own;
    // InitDefaultValues kills the tweens of this object.
    auto pulse = [this] {
        ColorTo(newHighScoreText, textEndColor, 0.4_s).SetLoops(Endless, LoopType::PingPong);
    };
    FadeTo(newHighScoreText, 1, 0.3_s).SetDelay(0.3_s).OnComplete({this, pulse});
}
