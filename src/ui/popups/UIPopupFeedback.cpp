#include "ui/popups/UIPopupFeedback.h"

REGISTER_CLASS(UIPopupFeedback)

void UIPopupFeedback::OnArrived() {
    if (delay >= 0) return UIPopupBanner::OnArrived();
    isAnimating = false;
}
