/*
 * Holds a banner back while the interface is blocked or the loading cover shows.
 */
#include "ui/popups/UIPopupNotificationBanner.h"

#include "ui/framework/UIManager.h"
#include "ui/popups/UIPopupManager.h"

REGISTER_CLASS(UIPopupNotificationBanner)

bool UIPopupNotificationBanner::IsReadyToShow() const {
    return Super::IsReadyToShow() && !G::UI()->IsBlocked() && !G::Popup()->Cover().IsShown();
}
