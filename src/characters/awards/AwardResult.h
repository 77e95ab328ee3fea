#pragma once

#include "economy/rewards/Reward.h"
#include "platform/tween/Tween.h"
#include "platform/ui/Canvas.h"
#include "platform/ui/Image.h"
#include "platform/ui/Text.h"

// What came of a vote: the points count up, then each reward flies to the status bar. The player has all of
// it from the start.
class AwardResult : public Component {
public:
    CLASS(AwardResult, Component)
    FIELDS(canvasGroup, textTotalVoteResult, textTotalVoteAdded, imageTrophy, particleVoteResult, imageReward,
           imagesRewardWon, textRewardValue, buttonRanking)

    void Show(int votesBefore, int votesAdded);
    Tween CountVotes();
    void ShowRise(int rank);  // to this place; the first three have a trophy
    Routine FlyRewards(RewardList rewards);
    void ShowWayOn();

    Ref<CanvasGroup> canvasGroup;
    Ref<Text> textTotalVoteResult, textTotalVoteAdded;
    Ref<Image> imageTrophy;
    Ref<SceneObject> particleVoteResult;
    Ref<Image> imageReward;                   // flies
    std::vector<Ref<Image>> imagesRewardWon;  // one of each for every reward; they stay
    std::vector<Ref<Text>> textRewardValue;
    Ref<SceneObject> buttonRanking;

private:
    void ShowCount(double votes);
    void ShowReward(size_t index, const Reward& reward);
    void FlyReward(const Image& won, RewardType type);

    int votesBefore = 0, votesAdded = 0;
    double votesCounted = 0;  // of those added
};
