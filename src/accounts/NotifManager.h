#pragma once

#include "accounts/IThirdParty.h"
#include "platform/base/Seconds.h"

// The notices that the phone shows while the game is closed. NotificationManager collects them.
class NotifManager : public IThirdParty {
public:
    void SendNotif(int id, const std::string& title, const std::string& message, Seconds notifTime);
    void CancelAllNotif();

    std::string ToText() const override { return "AndroidNotifManager"; }
};
