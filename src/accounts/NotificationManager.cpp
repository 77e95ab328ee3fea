#include "accounts/NotificationManager.h"

#include "core/engine/G.h"

REGISTER_CLASS(NotificationManager)

NotificationManager* G::Notification() {
    return NotificationManager::Instance();
}
