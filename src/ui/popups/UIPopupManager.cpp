#include "ui/popups/UIPopupManager.h"

#include "core/engine/G.h"

REGISTER_CLASS(UIPopupManager)

UIPopupManager* G::Popup() {
    return UIPopupManager::Instance();
}
