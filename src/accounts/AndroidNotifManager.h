#pragma once

#include "accounts/IThirdParty.h"
#include "core/engine/Logger.h"
#include "platform/base/Seconds.h"

// Local notifications, which the phone shows while the game is closed. NotificationManager collects them.
class AndroidNotifManager : public IThirdParty {
public:
    void RegisterNotif() {}  // this phone asks nobody whether it may
    void SendNotif(int id, const std::string& title, const std::string& message, Seconds notifTime);
    void CancelAllNotif();

    void Initialize() override { Log(" Initialized..."), ReportReady(); }
    void Start() override { Log(".Start"), IThirdParty::Start(); }
    void Stop() override { Log(".Stop"), IThirdParty::Stop(); }
    void Pause() override { Log(".Pause"), IThirdParty::Pause(); }
    void Reset() override { Log(".Reset"); }
    std::string ToString() const override { return Log.name; }

private:
    static constexpr Logger Log{"AndroidNotifManager"};
};
