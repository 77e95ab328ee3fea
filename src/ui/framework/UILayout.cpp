/*
 * Guards showing and hiding with two flags: `isAnimating` refuses a new change while one runs, and
 * `isActive` refuses to show what is shown or hide what is hidden.
 */
#include "ui/framework/UILayout.h"

REGISTER_CLASS(UILayout)

bool UILayout::ShowStart() {
    if (isAnimating || isActive) return false;
    isAnimating = true;
    object->SetActive(true);
    return true;
}

bool UILayout::ShowFinish() {
    if (isActive) return false;
    isAnimating = false;
    isActive = true;
    return true;
}

bool UILayout::HideStart() {
    if (isAnimating || !isActive) return false;
    isAnimating = true;
    return true;
}

void UILayout::Reset() {
    isAnimating = isActive = false;
    object->SetActive(false);
}
