/*
 * Holds a banner back while the screen is blocked or covered, and lowers it while something else
 * occupies the top. Update takes the larger reach of the feedback banner and the narration, as
 * measured by ReachOf, and shifts its own object down by it.
 */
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

// How far something at the top of the screen reaches into this one's place.
float UIPopupNotificationBanner::ReachOf(const SceneObject& above) const {
    const SceneObject& screen = *object->Parent();
    Rect place = above.LocalRect(), all = screen.LocalRect();
    auto fromTop = [&](float y) { return all.y + all.height - screen.ToLocal(above.ToWorld({0, y, 0})).y; };
    // With showingPosY -20 and a banner 100 high, something whose top edge lies less than 120
    // below the screen's top counts; if its bottom edge lies at 150, the reach is 130.
    bool isAtTop = fromTop(place.y + place.height) < bannerRT->Size().y - showingPosY;
    return isAtTop ? std::max(0.0f, fromTop(place.y) + showingPosY) : 0;
}

// Either of them can come first, and all slide.
void UIPopupNotificationBanner::Update() {
    float below = 0;
    auto feedback = G::Popup()->Popup<UIPopupFeedback>();
    if (feedback && feedback->object->IsActiveSelf()) below = ReachOf(*feedback->bannerRT);
    UIDialogue* dialogue = UIDialogue::myInstance();
    if (dialogue && dialogue->dialogueNarative->IsOnStage())
        below = std::max(below, ReachOf(*dialogue->dialogueNarative->containerTop));
    // 0 at hidingPosY and 1 at showingPosY, so the shift grows with the slide instead of jumping.
    // The two positions must differ.
    float arrived = (hidingPosY - bannerRT->LocalPosition().y) / (hidingPosY - showingPosY);
    object->SetAnchoredPosition({object->AnchoredPosition().x, -below * arrived});
}
