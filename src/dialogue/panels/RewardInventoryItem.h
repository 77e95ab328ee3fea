#pragma once

#include "platform/object/Component.h"
#include "platform/tween/Tween.h"
#include "platform/ui/Canvas.h"
#include "platform/ui/Image.h"
#include "platform/ui/Text.h"

class Inventory;

// The icon that an option has brought, rising below the line until the next tap.
class RewardInventoryItem : public Component {
public:
    CLASS(RewardInventoryItem, Component)
    FIELDS(canvasGroup, inventoryImageRT, inventoryImage, amountText, textMeaning, initPos, showPos,
           itemHeight)
    METHODS(ShowFade)

    void Init(Inventory* inventory, double amount);
    void MoveInto(SceneObject& line);  // it belongs to this one now
    void AnimateShow();
    void ShowFade();
    void AnimateHide();

    bool isShown = false;
    float itemHeight = 220;  // how far it rises, and how much taller boxes are meanwhile

    // ---- Its template
    Ref<CanvasGroup> canvasGroup;
    Ref<SceneObject> inventoryImageRT;
    Ref<Image> inventoryImage;
    Ref<Text> amountText, textMeaning;
    Vector2 initPos{0, -220}, showPos;  // of the icon: where it begins, and where it stays

private:
    Tween fade, rise;
    Ref<SceneObject> home;  // where it lies between the lines
};
