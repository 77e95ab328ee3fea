#include "accounts/NotificationManager.h"

REGISTER_CLASS(NotificationManager)

NotificationManager* G::Notification() {
    return NotificationManager::Instance();
}
