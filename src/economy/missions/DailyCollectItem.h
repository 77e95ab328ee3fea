#pragma once

#include "platform/ui/Canvas.h"
#include "platform/ui/Image.h"
#include "platform/ui/Text.h"

// A reward on its way to where the player keeps such things.
class DailyCollectItem : public Component {
public:
    CLASS(DailyCollectItem, Component)
    FIELDS(itemImage, shine, rewardValue, canvasGroup)

    void Init(std::shared_ptr<Sprite> sprite, const std::string& value, SceneObject* newTarget);
    void MoveToTarget();  // takes a second

    Ref<Image> itemImage;
    Ref<SceneObject> shine;  // turns behind it until it leaves
    Ref<Text> rewardValue;
    Ref<CanvasGroup> canvasGroup;
    Ref<SceneObject> target;
};
