#include "menus/popups/UIPopupNotificationBanner.h"

#include "menus/UIManager.h"
#include "menus/popups/UIPopupFeedback.h"
#include "menus/popups/UIPopupManager.h"

REGISTER_CLASS(UIPopupNotificationBanner)

bool UIPopupNotificationBanner::IsReadyToShow() const {
    return Super::IsReadyToShow() && !G::UI()->IsBlocked() && !G::Popup()->Cover().IsShown();
}

// Either of the two can come first, and both slide.
void UIPopupNotificationBanner::Update() {
    float below = 0;
    auto feedback = G::Popup()->Popup<UIPopupFeedback>();
    if (feedback && feedback->object->IsActiveSelf()) {
        const SceneObject& slip = *feedback->bannerRT;
        below = std::max(0.0f, showingPosY - (slip.LocalPosition().y - slip.Size().y));
    }
    float arrived = (hidingPosY - bannerRT->LocalPosition().y) / (hidingPosY - showingPosY);
    object->SetAnchoredPosition({object->AnchoredPosition().x, -below * arrived});
}
