#pragma once

#include "core/engine/Singletons.h"

// The notices that the phone shows while the game is closed.
class NotificationManager : public SingletonBehaviour<NotificationManager> {
public:
    CLASS(NotificationManager, Component)
};

namespace G {
NotificationManager* Notification();  // none while the game quits
}
