/*
 * Brings an engine up in two stages, setting up and starting, each held back until the engines it
 * waits for have got there. PreInit has to come first, since it subscribes to their events; from
 * then on each such event tries the waiting stage again. The flags decide whether a try goes
 * through, so InitializeEngine may be called too early or twice.
 */
#include "core/engine/AbstractEngine.h"

#include <algorithm>
#include <utility>

#include "core/util/ODateTime.h"
#include "platform/base/Time.h"

REGISTER_CLASS(PlainEngine)

BaseEngine::BaseEngine() : executionStart(ODateTime::Now()) {}

static const std::string& NameOf(BaseEngine& engine) {
    return dynamic_cast<Reflected&>(engine).ClassName();
}

static bool AreAll(bool (IEngine::*state)() const, const Engines& engines) {
    // True for an empty list, so an engine that waits for nobody goes ahead at once.
    return std::ranges::all_of(engines, [state](const IEngine* engine) { return (engine->*state)(); });
}

void BaseEngine::PreInit() {
    isInitialized = isStarted = isPaused = false;
    auto self = dynamic_cast<RefTarget*>(this);
    auto start = [this] {
        // Only for a start that was asked for and held back; otherwise the restart of another
        // engine would start this one too.
        if (isStartPending) StartEngine();
    };
    for (IEngine* engine : Dependencies()) engine->OnInitialized += {self, [this] { InitializeEngine(); }};
    for (IEngine* engine : StartsAfter()) engine->OnStarted += {self, start};
}

// ---- Initializing

void BaseEngine::StartInitializeEngine() {
    executionStart = ODateTime::Now();
    InitializeEngine();
}

void BaseEngine::InitializeEngine() {
    if (isInitialized || isSettingUp) return;
    const std::string& name = NameOf(*this);
    CDebug::Log("Try to initialize ", name, "...");
    // With two dependencies, the event of the first ends here and that of the second gets through.
    if (!AreAll(&IEngine::Initialized, Dependencies())) return;
    isSettingUp = true;
    isReadyLater = false;
    if (!TryRun(name, [this] { SetUp(); }))
        isSettingUp = false;
    else if (!isReadyLater)
        Ready();
}

void BaseEngine::Ready() {
    if (!isSettingUp) return;
    isSettingUp = false;
    // A reset during the setup makes its result stale: SetUp has to run again before OnInitialized
    // is raised.
    if (std::exchange(isOutdated, false)) return InitializeEngine();
    CDebug::Log(NameOf(*this), " Initialized...");
    double seconds = (ODateTime::Now() - executionStart).TotalSeconds();
    CDebug::Log("[AbstractEngine].", *this, ".AbstractEngine.InitializeEngine : ", Format("{0:f2}", seconds));
    // Set before the event, because the handlers of dependent engines ask Initialized at once.
    isInitialized = true;
    OnInitialized(*this);
}

// ---- The other steps

void BaseEngine::StartEngine() {
    Engines others = StartsAfter();
    if (!others.empty()) CDebug::Log("Try to start ", NameOf(*this), "...");
    isStartPending = !AreAll(&IEngine::Started, others);
    if (isStartPending) return;
    Begin();
    CDebug::Log("[AbstractEngine].AbstractEngine.StartEngine...");
    isStarted = true;
    isPaused = false;
    Time::SetScale(1);
    OnStarted(*this);
}

void BaseEngine::PauseEngine() {
    CDebug::Log("[AbstractEngine].", *this, ".AbstractEngine.PauseEngine...");
    isPaused = true;
    isStarted = isStartPending = false;
    Time::SetScale(0);
    OnPaused(*this);
}

void BaseEngine::StopEngine() {
    CDebug::Log("[AbstractEngine].AbstractEngine.StopEngine...");
    isStarted = isStartPending = false;
    OnStopped(*this);
}

void BaseEngine::ResetEngine() {
    CDebug::Log("[AbstractEngine].AbstractEngine.ResetEngine...");
    isInitialized = isStartPending = false;
    isOutdated = isSettingUp;
    OnReset(*this);
}

void BaseEngine::UpdateTimeElapsed(double timeElapsed) {
    accumulated += timeElapsed;
    if (accumulated < UpdateInterval()) return;
    // The remainder is kept: at an interval of 0.1, a frame of 0.25 s updates once and leaves 0.15
    // for the next frame.
    accumulated -= UpdateInterval();
    UpdateEngine();
}
