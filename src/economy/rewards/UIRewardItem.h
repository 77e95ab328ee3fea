#pragma once

#include "economy/rewards/Reward.h"
#include "platform/draw/Particles.h"
#include "platform/tween/Animator.h"
#include "platform/ui/Canvas.h"
#include "platform/ui/Image.h"
#include "platform/ui/Text.h"

// A reward that comes out of a chest, and then flies to the place where the player keeps such things.
class UIRewardItem : public Component {
public:
    CLASS(UIRewardItem, Component)
    FIELDS(rewardImage, rewardAmount, rewardName, infinity, particle, chestAnimator, canvasGroup)
    OPTIONAL(chestAnimator)

    // One for each reward. They will lie in a half circle round the middle of `container`, from the left to
    // the right; many take more of it. A shard stays in sight: it flies to `placeOfShards` alone.
    static std::vector<Ref<UIRewardItem>> FanOut(const RewardList& rewards, UIRewardItem* source,
                                                 SceneObject* container, Color particleColor,
                                                 SceneObject* placeOfShards);

    // It comes to rest so far from the chest, in this direction (degrees, 90 is up), after some seconds.
    void Init(std::shared_ptr<Sprite> sprite, Color particleColor, const std::string& amount, float angle,
              float distance, float waitTime, SceneObject* target);
    void SetReward(std::shared_ptr<Reward> reward);  // says its name
    void ShowAnimation();
    void MoveToTarget();

    std::shared_ptr<Reward> rewardData;
    float angle = 0, distance = 0, waitTime = 0;
    Ref<SceneObject> target;

    Ref<Image> rewardImage;
    Ref<Text> rewardAmount, rewardName;
    Ref<SceneObject> infinity;  // it works without limit for that time
    Ref<Particles> particle;
    Ref<Animator> chestAnimator;  // gets a trigger when the item has arrived
    Ref<CanvasGroup> canvasGroup;

protected:
    void OnEnable() override;

private:
    Routine ComeOut();
};
