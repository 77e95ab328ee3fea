/*
 * Hands notifications to the native service, which wants a moment where callers give a delay.
 */
#include "accounts/AndroidNotifManager.h"

#include "platform/services/Services.h"
#include "platform/text/DeviceClock.h"

void AndroidNotifManager::SendNotif(int id, const std::string& title, const std::string& message,
                                    Seconds notifTime) {
    // With a notifTime of 90 at 12:00:00, this is 12:01:30.
    DateTime at = DeviceClock::Now() + TimeSpan::FromSeconds(notifTime.value);
    Services::Native().Notify({.id = id, .title = title, .text = message, .at = at});
}

void AndroidNotifManager::CancelAllNotif() {
    Services::Native().CancelNotifications();
}
