#include "economy/missions/UIPopupDailyLogin.h"

REGISTER_CLASS(UIPopupDailyLogin)
