/*
 * Ties a feedback text to the screen it speaks about: it hides when the popup below it goes or,
 * once it was seen, when another scene loads.
 */
#include "ui/popups/UIPopupFeedback.h"

#include "platform/object/Scenes.h"
#include "ui/popups/UIPopupManager.h"

REGISTER_CLASS(UIPopupFeedback)

void UIPopupFeedback::Awake() {
    Super::Awake();
    Scenes::OnLoaded() += {this, &UIPopupFeedback::OnSceneLoaded};
}

void UIPopupFeedback::OnEnable() {
    Super::OnEnable();
    const std::vector<Ref<UIPopup>>& open = G::Popup()->Queue().ListPopupActive;
    // Only the popup opened last counts, and only while active; otherwise the text depends on no
    // popup.
    below = !open.empty() && open.back() && open.back()->object->IsActive() ? open.back() : nullptr;
}

void UIPopupFeedback::OnArrived() {
    // A delay of 0 or more leaves the rest to the banner. A negative one only marks the slide as
    // finished and starts the wait for `wasSeen`.
    if (delay >= 0) return UIPopupBanner::OnArrived();
    isAnimating = wasSeen = false;
}

void UIPopupFeedback::Update() {
    if (below && !below->object->IsActive()) return Hide();
    if (!isAnimating && !G::Popup()->Cover().IsShown()) wasSeen = true;
}

// A press can both say something and lead to another screen: then the text is read there.
void UIPopupFeedback::OnSceneLoaded() {
    if (object->IsActiveSelf() && !isAnimating && wasSeen) Hide();
}
