#include "core/engine/AbstractEngine.h"

#include <algorithm>

#include "core/util/ODateTime.h"
#include "platform/base/Time.h"

REGISTER_CLASS(PlainEngine)

BaseEngine::BaseEngine() : executionStart(ODateTime::Now()) {}

void BaseEngine::PreInit() {
    isInitialized = isStarted = isPaused = false;
}

void BaseEngine::StartInitializeEngine() {
    executionStart = ODateTime::Now();
    InitializeEngine();
}

void BaseEngine::WaitFor(std::initializer_list<IEngine*> engines) {
    awaited = engines;
    auto self = dynamic_cast<RefTarget*>(this);
    for (IEngine* engine : engines) engine->OnInitialized += {self, [this] { InitializeEngine(); }};
}

bool BaseEngine::CanInitialize() const {
    return !isInitialized &&
           std::all_of(awaited.begin(), awaited.end(), [](IEngine* engine) { return engine->Initialized(); });
}

void BaseEngine::InitializeEngine() {
    double seconds = (ODateTime::Now() - executionStart).TotalSeconds();
    CDebug::Log("[AbstractEngine].", *this, ".AbstractEngine.InitializeEngine : ", Format("{0:f2}", seconds));
    isInitialized = true;
    OnInitialized(*this);
}

void BaseEngine::StartEngine() {
    CDebug::Log("[AbstractEngine].AbstractEngine.StartEngine...");
    isStarted = true;
    isPaused = false;
    Time::SetScale(1);
    OnStarted(*this);
}

void BaseEngine::PauseEngine() {
    CDebug::Log("[AbstractEngine].", *this, ".AbstractEngine.PauseEngine...");
    isPaused = true;
    isStarted = false;
    Time::SetScale(0);
    OnPaused(*this);
}

void BaseEngine::StopEngine() {
    CDebug::Log("[AbstractEngine].AbstractEngine.StopEngine...");
    isStarted = false;
    OnStopped(*this);
}

void BaseEngine::ResetEngine() {
    CDebug::Log("[AbstractEngine].AbstractEngine.ResetEngine...");
    isInitialized = false;
    OnReset(*this);
}

void BaseEngine::UpdateTimeElapsed(double timeElapsed) {
    accumulated += timeElapsed;
    if (accumulated < UpdateInterval()) return;
    accumulated -= UpdateInterval();
    UpdateEngine();
}
