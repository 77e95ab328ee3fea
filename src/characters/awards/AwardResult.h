#pragma once

#include "economy/rewards/Reward.h"
#include "platform/tween/Tween.h"
#include "platform/ui/Canvas.h"
#include "platform/ui/Image.h"
#include "platform/ui/Text.h"

// What came of a vote: the points count up, then each reward flies to the status bar, and the last one counts
// up. The player has all of it from the start.
class AwardResult : public Component {
public:
    CLASS(AwardResult, Component)
    FIELDS(canvasGroup, textTotalVoteResult, textTotalVoteAdded, imageTrophy, particleVoteResult, imageReward,
           textRewardValue, buttonRanking)

    void Show(int votesBefore, int votesAdded);
    Tween CountVotes();
    void ShowRise(int rank);  // to this place; the first three have a trophy
    Routine FlyRewards(RewardList rewards);
    void ShowWayOn();

    Ref<CanvasGroup> canvasGroup;
    Ref<Text> textTotalVoteResult, textTotalVoteAdded;
    Ref<Image> imageTrophy;
    Ref<SceneObject> particleVoteResult;
    Ref<Image> imageReward;     // flies
    Ref<Text> textRewardValue;  // how much the last one was
    Ref<SceneObject> buttonRanking;

private:
    void ShowCount(double votes);
    void FlyReward(RewardType type);

    int votesBefore = 0, votesAdded = 0;
    double votesCounted = 0;  // of those added
};
