#include "characters/awards/AwardResult.h"

#include "backend/AssetBundleManager.h"
#include "core/util/Extensions.h"
#include "economy/player/CurrencyEngine.h"
#include "economy/rewards/RewardLook.h"
#include "platform/ui/UiTween.h"
#include "ui/framework/AnimationUtil.h"
#include "ui/framework/UIAnimation.h"
#include "ui/localization/TableLocalizationManager.h"

REGISTER_CLASS(AwardResult)

void AwardResult::Show(int before, int added) {
    votesBefore = before;
    votesAdded = added;
    object->SetActive(true);
    imageTrophy->object->SetActive(false);
    particleVoteResult->SetActive(false);
    imageReward->object->SetActive(false);
    textRewardValue->SetText("");
    textTotalVoteAdded->color.a = 1;
    ShowCount(0);
}

// ---- The votes

Tween AwardResult::CountVotes() {
    auto shown = std::make_shared<double>(0);
    auto show = [this, shown](double added) { ShowCount(*shown = added); };
    return TweenTo(
               this, [shown] { return *shown; }, show, votesAdded, 1_s)
        .SetEase(Ease::Linear);
}

void AwardResult::ShowCount(double added) {
    int counted = int(added);
    G::TableLocalization()->SetStringFormat(textTotalVoteResult,
                                            {"String-Ballot", "{0} points", {votesBefore + counted}});
    textTotalVoteAdded->SetText("+" + FormatNumber(votesAdded - counted, "n0"));
}

void AwardResult::ShowRise(int rank) {
    particleVoteResult->SetActive(true);
    if (rank < 1 || rank > 3) return;
    imageTrophy->sprite = G::AssetBundle()->GetSprite("Icon_SquirrelTrophy_" + std::to_string(rank));
    imageTrophy->object->SetActive(true);
    PopOut(imageTrophy->object, {});
}

// ---- The rewards

Routine AwardResult::FlyRewards(RewardList rewards) {
    for (std::shared_ptr<Reward> reward : rewards) {
        FlyReward(*reward);
        co_await Wait(2.1_s);
    }
}

static std::string PictureOf(RewardType type) {
    if (type == RewardType::Exp) return "Icon_XpRewards";
    return type == RewardType::Money ? "Icon_CashRewards" : "";
}

static CurrencyType CurrencyOf(RewardType type) {
    return type == RewardType::Exp ? CurrencyType::Exp : CurrencyType::Money;
}

void AwardResult::FlyReward(const Reward& reward) {
    SceneObject* icon = imageReward->object;
    SceneObject* place = PlaceInStatusBar(reward.Type);
    Vector3 target = place ? icon->Parent()->ToLocal(place->Position()) : rewardStart;
    auto land = [icon, type = CurrencyOf(reward.Type)] {
        icon->SetActive(false);
        G::Currency().GoOn(type);
    };

    imageReward->sprite = G::AssetBundle()->GetSprite(PictureOf(reward.Type));
    icon->SetLocalPosition(rewardStart);
    icon->SetLocalScale({});
    icon->SetActive(true);
    AnimationUtil::AnimateScore(0, reward.RewardValueInDouble * votesAdded, textRewardValue);
    Sequence(icon)
        .Append(ScaleTo(icon, 1.15f, 0.5_s))
        .Append(ScaleTo(icon, 1, 0.5_s))
        .Append(JumpLocalTo(icon, target, -300, 1, 0.5_s))
        .Append(ScaleTo(icon, 0, 0.5_s))
        .OnComplete({icon, land});
}
