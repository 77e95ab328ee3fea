/*
 * Registers the class UIPopupDailyLogin.
 */
#include "economy/UIPopupDailyLogin.h"

REGISTER_CLASS(UIPopupDailyLogin)
