/*
 * Gives access to the one popup manager and to the queue and cover, components of its own object.
 */
#include "ui/popups/UIPopupManager.h"

#include "core/engine/G.h"

REGISTER_CLASS(UIPopupManager)

UIPopupManager* G::Popup() {
    return UIPopupManager::Instance();
}

PopupQueue& UIPopupManager::Queue() {
    return *GetComponent<PopupQueue>();
}

LoadingCover& UIPopupManager::Cover() {
    return *GetComponent<LoadingCover>();
}
