#pragma once

#include <vector>

#include "core/engine/Logger.h"
#include "core/engine/Singletons.h"
#include "platform/base/Seconds.h"

// A local notification. On the phone it replaces one that has the same ID.
struct NotifObject {
    int ID = 0;
    std::string Title, Message;
    double Delay = 0;  // seconds until it is shown
    FIELDS(ID, Title, Message, Delay)
};

ENUM(LocalNotificationType, FreeKey, Chapter)

// Collects the local notifications, which the phone shows while the game is closed, until they are handed
// over. Those that still wait go with their scene.
class NotificationManager : public SingletonBehaviour<NotificationManager> {
public:
    CLASS(NotificationManager, Component)

    // Ignored without a title or a message, and when one with this ID waits already. Keys are translated.
    void AddLocalNotification(const std::string& title, const std::string& message, Seconds delay, int id);
    void AddLocalNotification(LocalNotificationType type, Seconds delay);  // what there is to say of it
    void GenerateLocalNotification();                                      // hands them to the phone

private:
    static constexpr Logger Log{"[NotificationManager]."};

    std::vector<NotifObject> notifications;
};

namespace G {
NotificationManager* Notification();  // null while the game quits
}
