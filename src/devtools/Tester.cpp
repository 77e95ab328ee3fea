/*
 * Logs the user and the device once the engine is initialized, and a line when it has started,
 * after Initialize has subscribed to both events. The delay and the balance log are helpers for
 * the tests.
 */
#include "devtools/Tester.h"

#include "accounts/UserManager.h"
#include "core/engine/GameEngine.h"
#include "economy/player/PlayerManager.h"
#include "platform/app/Device.h"

REGISTER_CLASS(Tester)

void Tester::Initialize() {
    G::Engine()->OnInitialized += OnEngineInitialized;
    G::Engine()->OnStarted += OnEngineStarted;
}

void Tester::OnEngineInitialized(IEngine&) {
    LogResult("USER ############################## : \n", G::User());
    LogResult("DeviceID : ", Device::Identifier());
}

void Tester::OnEngineStarted(IEngine&) {
    CDebug::Log("[Tester].Initializer.GameEngine.Start");
}

// The callback runs after the wait and its log line. Both arguments are taken by value, so the
// coroutine keeps them while it is suspended.
Routine Tester::DoDelay(Seconds delay, Action callBack) {
    co_await Wait(delay);
    LogResult(delay.value, " second passed...");
    callBack();
}

void Tester::LogBalance() {
    const PlayerSave& player = G::Player().Save();
    LogResult("Exp[", player.TotalExp, "] : ", player.Exp, ", Money : ", player.Money, ", Key : ", player.Key,
              ", PlatinumKey : ", player.PlatinumKey, ", VivUziv : ", player.VivUziv);
}
