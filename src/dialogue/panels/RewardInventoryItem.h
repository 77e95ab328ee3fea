#pragma once

#include "platform/object/Component.h"

class Inventory;

// The icon that an option has brought, rising below the line until the next tap.
class RewardInventoryItem : public Component {
public:
    CLASS(RewardInventoryItem, Component)
    METHODS(ShowFade)

    void Init(Inventory* inventory);
    void AnimateShow();
    void ShowFade();
    void AnimateHide();

    bool isShown = false;
    float itemHeight = 220;  // how far it rises, and how much taller boxes are meanwhile
};
