#pragma once

#include "platform/object/Component.h"

// Shows by two marks on which sides of a scroll view there is more to see.
class UIScrollViewHelper : public Component {
public:
    CLASS(UIScrollViewHelper, Component)
    FIELDS(indicatorUpper, indicatorBottom, isVerticalScrolling)

    Ref<SceneObject> indicatorUpper, indicatorBottom;
    bool isVerticalScrolling = false;

protected:
    void LateUpdate() override;
};
