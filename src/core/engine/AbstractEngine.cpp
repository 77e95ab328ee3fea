#include "core/engine/AbstractEngine.h"

#include "core/engine/CDebug.h"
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
