#pragma once

#include "platform/object/Component.h"

// Whatever can be shown and hidden: the base of all panels and popups.
//
// ShowStart and HideStart open a change and say whether they may; a class that fades calls ShowFinish and
// HideFinish when its fade has ended. While a change is under way, others are refused.
class UILayout : public Component {
public:
    CLASS(UILayout, Component)

    virtual void Show() { ShowStart(); }
    virtual bool ShowStart();
    virtual bool ShowFinish();
    virtual void Hide() { HideStart(); }
    virtual bool HideStart();
    virtual void HideFinish() { Reset(); }
    virtual void Reset();  // hidden immediately
    virtual void UpdateUI() {}
    virtual void UpdateLocalization() {}

    bool isAnimating = false;
    bool isActive = false;  // fully shown
    bool isInit = false;    // for classes that set themselves up once
};
