/*
 * Halts an animation while an active popup with a dimming layer is up, and otherwise runs it at
 * normal speed, also when there is no popup manager.
 */
#include "ui/effects/Ambience.h"

#include "ui/popups/UIPopupManager.h"

REGISTER_CLASS(Ambience)

static bool IsDimmed() {
    UIPopupManager* manager = G::Popup();
    if (!manager) return false;
    const std::vector<Ref<UIPopup>>& popups = manager->Queue().ListPopupActive;
    return std::any_of(popups.begin(), popups.end(), [](const Ref<UIPopup>& popup) {
        return popup && popup->object->IsActive() && popup->layerOpacity;
    });
}

void Ambience::Update() {
    if (State* state = GetState()) state->speed = IsDimmed() ? 0 : 1;
}
