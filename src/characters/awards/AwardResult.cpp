/*
 * Plays the outcome of votes that have already been cast: the count, the trophy and the rewards.
 * Show has to come first, as it stores both numbers and hides what the later steps bring out.
 * CountVotes and FlyRewards are to be awaited one after the other, and ShowWayOn ends it with the
 * button that leads on.
 */
#include "characters/awards/AwardResult.h"

#include "backend/AssetBundleManager.h"
#include "economy/rewards/RewardLook.h"
#include "menus/status/UIStatus.h"
#include "platform/ui/UiTween.h"
#include "ui/framework/AnimationUtil.h"
#include "ui/localization/TableLocalizationManager.h"

REGISTER_CLASS(AwardResult)

void AwardResult::Show(int before, int added) {
    votesBefore = before;
    votesAdded = added;
    object->SetActive(true);
    imageTrophy->object->SetActive(false);
    particleVoteResult->SetActive(false);
    imageReward->object->SetActive(false);
    textRewardValue->SetText("0");
    buttonRanking->SetActive(false);
    // The ballot fades this text out after each count, so it has to be made visible again.
    textTotalVoteAdded->color.a = 1;
    ShowCount(0);
}

// ---- The votes

Tween AwardResult::CountVotes() {
    auto get = [this] { return votesCounted; };
    auto set = [this](double votes) { ShowCount(votes); };
    // Runs votesCounted from 0 to votesAdded at an even pace within a second; each step goes
    // through ShowCount.
    return TweenTo(this, get, set, votesAdded, 1_s).SetEase(Ease::Linear);
}

void AwardResult::ShowCount(double votes) {
    votesCounted = votes;
    // Both texts use the same whole number, so together they always give the same sum. With 100
    // votes before and 30 added, 12.7 counted shows 112 points and +18.
    int counted = int(votes);
    G::TableLocalization()->SetStringFormat(textTotalVoteResult,
                                            {"String-Ballot", "{0} points", {votesBefore + counted}});
    textTotalVoteAdded->SetText("+" + std::to_string(votesAdded - counted));
}

void AwardResult::ShowRise(int rank) {
    particleVoteResult->SetActive(true);
    // Any other place gets the particles but no trophy.
    if (rank < 1 || rank > 3) return;
    imageTrophy->sprite = G::AssetBundle()->GetSprite("Icon_SquirrelTrophy_" + std::to_string(rank));
    imageTrophy->object->SetActive(true);
    PopOut(imageTrophy->object, {});
}

// ---- The rewards

Routine AwardResult::FlyRewards(RewardList rewards) {
    for (const std::shared_ptr<Reward>& reward : rewards) {
        FlyReward(reward->Type);
        // All rewards share one icon. Its four steps of 0.5 seconds take 2 seconds, so it has
        // landed before the next one starts.
        co_await Wait(2.1_s);
    }
    if (!rewards.empty())
        AnimationUtil::AnimateScore(0, rewards.back()->RewardValueInDouble * votesAdded, textRewardValue);
}

static std::string PictureOf(RewardType type) {
    if (type == RewardType::Exp) return "Icon_XpRewards";
    return type == RewardType::Money ? "Icon_CashRewards" : "";
}

void AwardResult::FlyReward(RewardType type) {
    SceneObject* icon = imageReward->object;
    SceneObject* place = PlaceInStatusBar(type);
    // The status bar is refreshed only on landing, so that its number changes when the icon gets
    // there.
    auto land = [icon, type] {
        icon->SetActive(false);
        if (UIStatus* bar = G::StatusBar())
            type == RewardType::Exp ? bar->UpdatePlayerEXP() : bar->UpdatePlayerMoney();
    };

    imageReward->sprite = G::AssetBundle()->GetSprite(PictureOf(type));
    // Set before the jump is built: if the status bar has no place for this type, the icon's own
    // position is the target, and it comes down where it started.
    icon->SetPosition(textRewardValue->object->Position());
    icon->SetLocalScale({});
    icon->SetActive(true);
    Sequence(icon)
        .Append(ScaleTo(icon, 1.15f, 0.5_s))
        .Append(ScaleTo(icon, 1, 0.5_s))
        .Append(
            JumpLocalTo(icon, icon->Parent()->ToLocal((place ? place : icon)->Position()), -300, 1, 0.5_s))
        .Append(ScaleTo(icon, 0, 0.5_s))
        .OnComplete({icon, land});
}

void AwardResult::ShowWayOn() {
    buttonRanking->SetActive(true);
    PopOut(buttonRanking, {});
}
