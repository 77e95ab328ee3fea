#pragma once

#include "economy/rewards/Reward.h"
#include "platform/tween/Tween.h"
#include "platform/ui/Canvas.h"
#include "platform/ui/Image.h"
#include "platform/ui/Text.h"

// A reward as icon and amount, which can count up.
class RewardItem : public Component {
public:
    CLASS(RewardItem, Component)
    FIELDS(icon, imageMusicAlbum, textDescription, quantityLabel, canvasGroup, panelQuantity, panelLoading,
           infinity, nameText)
    OPTIONAL(nameText)

    void InitWithReward(std::shared_ptr<Reward> reward, bool willAnimate);  // experience hides the item
    void InitWithInventory(int inventoryID, double value);
    void AnimateScore();
    void KillAnimateScore();
    void AnimateShowWink();
    void AnimateScaleUp(Action onComplete);

    std::shared_ptr<Reward> reward;
    double quantity = 0;
    bool isAnimated = false;

    Ref<Image> icon, imageMusicAlbum;
    Ref<Text> textDescription, quantityLabel;
    Ref<Text> nameText;  // where there is room for it
    Ref<CanvasGroup> canvasGroup;
    Ref<SceneObject> panelQuantity, panelLoading;
    Ref<SceneObject> infinity;  // it works without limit for that time

private:
    void Clear();
    void ShowPicture(std::shared_ptr<Sprite> picture);
    void FetchCover();

    Tween tween;  // the count
    Tween wink;
};
