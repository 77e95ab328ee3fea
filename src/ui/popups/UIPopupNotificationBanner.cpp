#include "ui/popups/UIPopupNotificationBanner.h"

REGISTER_CLASS(UIPopupNotificationBanner)
