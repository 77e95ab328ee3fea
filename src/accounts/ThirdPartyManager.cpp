/*
 * Brings up the adapters of all third-party services and passes the engine's steps on to them.
 * SetUp lists and initializes them once; each reports back through OnInitialized, and the last
 * report makes this engine ready. An adapter that fails or stays silent too long is given up, so
 * that the others need not wait for it. Later steps reach only the usable ones, in the order of
 * `ThirdParties`.
 */
#include "accounts/ThirdPartyManager.h"

#include <algorithm>

#include "accounts/TrackingManager.h"
#include "backend/FirebaseManager.h"
#include "backend/GameDBEngine.h"
#include "core/util/GameUtil.h"

REGISTER_CLASS(ThirdPartyManager)

ThirdPartyManager* G::ThirdParty() {
    return ThirdPartyManager::Instance();
}

TrackingManager* G::Tracking() {
    // The tracker is a member of the manager and goes with it, so callers get null when there is
    // no manager.
    ThirdPartyManager* thirdParty = ThirdParty();
    return thirdParty ? &thirdParty->Tracking : nullptr;
}

static constexpr Seconds InitTimeout = 15_s;

void ThirdPartyManager::Awake() {
    CDebug::Log("THIRDPARTY AWAKE");
    G::GameDB().thirdPartyServices = this;
}

// ---- Getting ready

Engines ThirdPartyManager::Dependencies() {
    return {&G::Firebase()};
}

void ThirdPartyManager::PreInit() {
    BaseEngine::PreInit();
    // Inside this class the bare name means the member; the leading colons reach the class.
    ThirdPartyGo = ::ThirdPartyGo::Instance();
}

void ThirdPartyManager::SetUp() {
    ReadyLater();
    CDebug::Log("ThirdPartyManager.InitializeEngine : ", GameUtil::GetExecTime(executionStart));
    // `hasBegun` is never cleared, not even by a reset: a second run would list every adapter
    // twice and subscribe to it twice.
    if (!hasBegun) InitThirdParties();
    CompleteWhenAllAreReady();  // after a reset they still are
}

void ThirdPartyManager::InitThirdParties() {
    hasBegun = true;
    // All are listed before the first one begins, as many report ready synchronously.
    IThirdParty* const own[] = {&IAP, &Facebook, &ShareSocial, &Ads, &Tracking, &Google, &Native, &Notif};
    // Adapters that were added from outside beforehand stay ahead of these. If each were
    // initialized as soon as it was listed, IAP alone could satisfy CompleteWhenAllAreReady while
    // seven others had not begun.
    for (IThirdParty* adapter : own) AddThirdParty(*adapter);
    for (IThirdParty* adapter : ThirdParties)
        if (!TryRun(adapter->ToString(), [&] { adapter->Initialize(); })) adapter->GiveUp();
    // Not needed when all of them reported ready during the loop above.
    if (!isInitialized) StartRoutine(GiveUpTimedOut());
}

// A third-party service that never responds must not keep the player from the game.
Routine ThirdPartyManager::GiveUpTimedOut() {
    // Nothing cancels this wait. When all are ready by then, the loop below finds nobody to give
    // up.
    co_await WaitReal(InitTimeout);
    for (IThirdParty* adapter : ThirdParties) {
        if (adapter->Initialized()) continue;
        CDebug::LogError("[ThirdPartyManager].", *adapter, " does not answer: the game goes on without it");
        adapter->GiveUp();
    }
}

void ThirdPartyManager::AddThirdParty(IThirdParty& adapter) {
    adapter.OnInitialized += {this, &ThirdPartyManager::OnSubEngineInitialized};
    ThirdParties.push_back(&adapter);
}

void ThirdPartyManager::OnSubEngineInitialized(IThirdParty& adapter) {
    CDebug::Log("onSubEngineInitialized : ", adapter);
    for (const IThirdParty* other : ThirdParties)
        if (!other->Initialized()) CDebug::Log(*other, " still not yet initialized !!!");
    CompleteWhenAllAreReady();
}

void ThirdPartyManager::CompleteWhenAllAreReady() {
    // Reports may still come in after the engine is ready. The first check keeps them from calling
    // Ready and tracking the app's opening again.
    if (isInitialized || !std::ranges::all_of(ThirdParties, &IThirdParty::Initialized)) return;
    CDebug::Log("All third party has been initialized ...");
    Ready();
    Tracking.TrackAppOpen();
}

// ---- The steps of all engines, passed on

// One service's error is its own: the others are asked all the same.
template <class Step>
void ThirdPartyManager::ForEachUsable(Step step) {
    // Whether an adapter is usable is asked anew at each step, so one that was given up in the
    // meantime can drop out without leaving the list.
    for (IThirdParty* adapter : ThirdParties)
        if (adapter->Usable()) TryRun(adapter->ToString(), [&] { step(*adapter); });
}

void ThirdPartyManager::Begin() {
    CDebug::Log("ThirdPartyManager.StartEngine...");
    ForEachUsable([](IThirdParty& adapter) { adapter.Start(); });
}

// The adapters pause before the engine itself does; StopEngine and ResetEngine keep the same
// order.
void ThirdPartyManager::PauseEngine() {
    ForEachUsable([](IThirdParty& adapter) {
        adapter.Pause();
        CDebug::Log(adapter, " paused : ", adapter.Paused());
    });
    CDebug::Log("ThirdPartyManager.PauseEngine...");
    BaseEngine::PauseEngine();
}

void ThirdPartyManager::StopEngine() {
    ForEachUsable([](IThirdParty& adapter) {
        adapter.Stop();
        CDebug::Log(adapter, " stopped : ", !adapter.Started());
    });
    CDebug::Log("ThirdPartyManager.StopEngine...");
    BaseEngine::StopEngine();
}

void ThirdPartyManager::ResetEngine() {
    ForEachUsable([](IThirdParty& adapter) { adapter.Reset(); });
    CDebug::Log("ThirdPartyManager.ResetEngine...");
    BaseEngine::ResetEngine();
}

// The elapsed time is not passed on, so an adapter that needs it must measure it itself.
void ThirdPartyManager::UpdateTimeElapsed(double) {
    ForEachUsable([](IThirdParty& adapter) { adapter.Update(); });
}
