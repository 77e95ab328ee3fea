/*
 * Late in each frame the scroll position decides which marks show: at 0.95 only indicatorBottom,
 * at 0.5 both.
 */
#include "ui/widgets/UIScrollViewHelper.h"

#include "platform/ui/ScrollView.h"

REGISTER_CLASS(UIScrollViewHelper)

void UIScrollViewHelper::LateUpdate() {
    Vector2 position = GetComponent<ScrollView>()->NormalizedPosition();
    float value = isVerticalScrolling ? position.y : position.x;
    indicatorUpper->SetActive(value <= 0.9f);
    indicatorBottom->SetActive(value >= 0.1f);
}
