#include "ui/framework/UILayout.h"

REGISTER_CLASS(UILayout)

void UILayout::Awake() {
    isAnimating = isActive = isInit = false;
}

bool UILayout::ShowStart() {
    if (isAnimating || isActive) return false;
    object->SetActive(true);  // first, as waking up clears the flags
    isAnimating = true;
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
