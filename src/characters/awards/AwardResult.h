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
           textRewardValue)

    void Show(int votesBefore, int votesAdded);
    Tween CountVotes();
    void ShowRise(int rank);  // to this place; the first three have a trophy
    Routine FlyRewards(RewardList rewards);

    Ref<CanvasGroup> canvasGroup;
    Ref<Text> textTotalVoteResult, textTotalVoteAdded;
    Ref<Image> imageTrophy;
    Ref<SceneObject> particleVoteResult;
    Ref<Image> imageReward;
    Ref<Text> textRewardValue;

protected:
    void Awake() override { rewardStart = imageReward->object->LocalPosition(); }

private:
    void ShowCount(double added);
    void FlyReward(const Reward& reward);

    Vector3 rewardStart;
    int votesBefore = 0, votesAdded = 0;
};
