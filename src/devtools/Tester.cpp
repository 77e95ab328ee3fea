#include "devtools/Tester.h"

#include "accounts/UserManager.h"
#include "core/engine/GameEngine.h"
#include "economy/player/PlayerManager.h"
#include "platform/app/Device.h"

REGISTER_CLASS(Tester)

void Tester::Initialize() {
    G::Engine()->OnInitialized += {this, &Tester::OnEngineInitialized};
    G::Engine()->OnStarted += {this, &Tester::OnEngineStarted};
}

void Tester::OnEngineInitialized(IEngine&) {
    CDebug::Log("[Tester].User : ", G::User().UserID(), ", device : ", Device::Identifier());
}

void Tester::OnEngineStarted(IEngine&) {
    CDebug::Log("[Tester].Game Engine Started");
}

Routine Tester::DoDelay(Seconds delay, Action callBack) {
    co_await Wait(delay);
    Tell(delay.value, " second passed...");
    callBack();
}

void Tester::LogBalance() {
    const PlayerSave& player = G::Player().Save();
    Tell("Exp[", player.TotalExp, "] : ", player.Exp, ", Money : ", player.Money, ", Key : ", player.Key,
         ", PlatinumKey : ", player.PlatinumKey, ", VivUziv : ", player.VivUziv);
}
