#include "menus/popups/UIPopupNotificationBanner.h"

#include "dialogue/panels/UIDialogueNarative.h"
#include "dialogue/scene/UIDialogue.h"
#include "menus/UIManager.h"
#include "menus/popups/UIPopupFeedback.h"
#include "menus/popups/UIPopupManager.h"

REGISTER_CLASS(UIPopupNotificationBanner)

bool UIPopupNotificationBanner::IsReadyToShow() const {
    return Super::IsReadyToShow() && !G::UI()->IsBlocked() && !G::Popup()->Cover().IsShown();
}

// So far the narrator's box reaches into its place.
float UIPopupNotificationBanner::Narrated() const {
    UIDialogue* dialogue = UIDialogue::myInstance();
    if (!dialogue || !dialogue->dialogueNarative->IsOnStage()) return 0;
    const SceneObject &box = *dialogue->dialogueNarative->containerTop, &screen = *object->Parent();
    Rect place = box.LocalRect();
    auto fromTop = [&](float y) {
        return screen.LocalRect().y + screen.Size().y - screen.ToLocal(box.ToWorld({0, y, 0})).y;
    };
    bool isAtTop = fromTop(place.y + place.height) < -showingPosY + bannerRT->Size().y;
    return isAtTop ? fromTop(place.y) + showingPosY : 0;
}

// Either of the two can come first, and both slide.
void UIPopupNotificationBanner::Update() {
    float below = Narrated();
    auto feedback = G::Popup()->Popup<UIPopupFeedback>();
    if (feedback && feedback->object->IsActiveSelf()) {
        const SceneObject& slip = *feedback->bannerRT;
        below = std::max(below, showingPosY - (slip.LocalPosition().y - slip.Size().y));
    }
    float arrived = (hidingPosY - bannerRT->LocalPosition().y) / (hidingPosY - showingPosY);
    object->SetAnchoredPosition({object->AnchoredPosition().x, -below * arrived});
}
