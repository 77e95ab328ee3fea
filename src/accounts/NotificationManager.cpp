/*
 * Queues notices in `notifications` and hands them to the phone in one go. Titles and messages
 * wait as keys and are translated only in GenerateLocalNotification, just before they reach the
 * Notif adapter.
 */
#include "accounts/NotificationManager.h"

#include <algorithm>
#include <utility>

#include "accounts/ThirdPartyManager.h"
#include "economy/player/PlayerManager.h"
#include "ui/localization/TableLocalizationManager.h"

REGISTER_CLASS(NotificationManager)

NotificationManager* G::Notification() {
    return NotificationManager::Instance();
}

void NotificationManager::AddLocalNotification(const std::string& title, const std::string& message,
                                               Seconds delay, int id) {
    if (title.empty() || message.empty()) return;
    if (std::ranges::find(notifications, id, &NotifObject::ID) != notifications.end()) return;
    notifications.push_back({id, title, message, delay.value});
}

// Only a free key whose timer is running yields a notice; a Chapter is logged and nothing more.
// The ID is 0 each time, so a second free key is ignored while the first still waits.
void NotificationManager::AddLocalNotification(LocalNotificationType type, Seconds delay) {
    Log("AddLocalNotification : ", type, ", ", delay.value);
    bool isKeyOnItsWay = G::Player().KeyGeneratorTimer.State() == TimerState::Started;
    if (type == LocalNotificationType::FreeKey && isKeyOnItsWay)
        AddLocalNotification("Hey, you got a new key!", "Mirevale eagerly awaits your return!", delay, 0);
}

void NotificationManager::GenerateLocalNotification() {
    Log("GenerateLocalNotification...");
    TableLocalizationManager& texts = *G::TableLocalization();  // the phone knows nothing of them
    // The exchange empties the queue before the first notice is sent, so calling this again sends
    // none of them twice.
    for (const NotifObject& notification : std::exchange(notifications, {})) {
        Log("SendNotif : ", notification);
        G::ThirdParty()->Notif.SendNotif(notification.ID, texts.GetLocalizedString(notification.Title),
                                         texts.GetLocalizedString(notification.Message),
                                         Seconds(notification.Delay));
    }
}
