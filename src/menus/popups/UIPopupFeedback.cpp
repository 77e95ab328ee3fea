/*
 * Keeps a feedback banner with a negative delay on the screen until the player has moved on.
 * OnEnable notes the popup beneath it, Update watches that popup and whether the text could be
 * read, and OnPlayerGoesOn hides it after a press or a scene change.
 */
#include "menus/popups/UIPopupFeedback.h"

#include "menus/popups/UIPopupManager.h"
#include "menus/tutorial/TutorialManager.h"
#include "platform/object/Scenes.h"
#include "platform/ui/Button.h"

REGISTER_CLASS(UIPopupFeedback)

void UIPopupFeedback::Awake() {
    Super::Awake();
    Scenes::OnLoaded() += {this, &UIPopupFeedback::OnPlayerGoesOn};
    Button::OnAnyPressed() += {this, &UIPopupFeedback::OnPlayerGoesOn};
}

void UIPopupFeedback::OnEnable() {
    Super::OnEnable();
    const std::vector<Ref<UIPopup>>& open = G::Popup()->Queue().ListPopupActive;
    // The last entry of the list, provided it is still active; otherwise null, and Update has
    // nothing to watch.
    below = !open.empty() && open.back() && open.back()->object->IsActive() ? open.back() : nullptr;
}

void UIPopupFeedback::OnArrived() {
    if (delay >= 0) return UIPopupBanner::OnArrived();
    // A delay of -1 ends here. With isAnimating cleared, IsReadyToShow lets the next text take its
    // place.
    isAnimating = wasSeen = false;
}

void UIPopupFeedback::Update() {
    if (below && !below->object->IsActive()) return Hide();
    if (!isAnimating && !G::Popup()->Cover().IsShown()) wasSeen = true;
}

// A press can both say something and lead to another screen: then the text is read there.
void UIPopupFeedback::OnPlayerGoesOn() {
    if (object->IsActiveSelf() && !isAnimating && wasSeen && !G::Tutorial().isTutorialRunning()) Hide();
}
