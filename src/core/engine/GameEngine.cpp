#include "core/engine/GameEngine.h"

#include "core/engine/MainThread.h"
#include "core/util/ODateTime.h"
#include "platform/app/Application.h"
#include "platform/assets/Resources.h"
#include "platform/base/Time.h"
#include "platform/ui/Input.h"

REGISTER_CLASS(GameEngine)

GameEngine* G::Engine() {
    return GameEngine::Instance();
}

void GameEngine::AddSubEngine(IEngine& engine) {
    Log("AddSubEngine : ", engine);
    engines.push_back(&engine);
    engine.OnInitialized += {this, &GameEngine::OnEngineInitialized};
    engine.OnStarted += {this, &GameEngine::OnEngineStarted};
    engine.OnPaused += {this, &GameEngine::OnEnginePaused};
    engine.OnStopped += {this, &GameEngine::OnEngineStopped};
    engine.OnReset += {this, &GameEngine::OnEngineReset};
}

// ---- Steps that all engines take

// One engine's error is its own: the others are called all the same.
void GameEngine::ForEachEngine(void (IEngine::*call)()) {
    for (IEngine* engine : std::vector(engines)) TryRun(engine->ToString(), [&] { (engine->*call)(); });
}

void GameEngine::Begin(LifecycleStep& step) {
    step = {true, engines};
}

// False when the engine is not pending in this step. How many are left stands between `done` and
// `end` in the log.
bool GameEngine::CompleteFor(LifecycleStep& step, IEngine& engine, const std::string& done,
                             const std::string& end) {
    auto found = std::find(step.pending.begin(), step.pending.end(), &engine);
    if (found == step.pending.end()) return false;
    step.pending.erase(found);
    Log("SubEngine '", engine, "' ", done, step.pending.size(), end);
    return true;
}

// ---- From the first step to the running game

void GameEngine::PreInit() {
    ForEachEngine(&IEngine::PreInit);
}

void GameEngine::InitializeEngine() {
    Log("start InitializeEngine : ", initializing.pending.size());
    if (isInitialized || initializing.isRunning) return;
    Begin(initializing);
    Log("InitializeEngine : ", engines.size());
    ForEachEngine(&IEngine::StartInitializeEngine);
}

// The last engine often completes within another engine's OnInitialized, whose other listeners then hear of
// it only after all engines have been started.
void GameEngine::OnEngineInitialized(IEngine& engine) {
    if (!CompleteFor(initializing, engine, "initialized... numOfProcess : ")) return;
    int total = int(engines.size()), left = int(initializing.pending.size());
    isInitialized = left == 0;
    OnSubEngineInitialized(engine, total - left, total);
    if (left > 0) return;
    Log("Main Engine Initialized... : ", left, ", ", total);
    initializing.isRunning = false;
    OnInitialized(*this);
    StartEngine();
}

void GameEngine::StartEngine() {
    isPaused = false;
    if (isStarted || starting.isRunning) return;
    Begin(starting);
    Log("StartEngine : ", engines.size());
    StartTime = ODateTime::Now().ticks;
    ForEachEngine(&IEngine::StartEngine);
}

void GameEngine::OnEngineStarted(IEngine& engine) {
    if (isPaused) Time::SetScale(0);  // it has set the time going, long after StartEngine
    if (!CompleteFor(starting, engine, "started... numOfProcess : ") || !starting.pending.empty()) return;
    Log("Main Engine Started...");
    starting.isRunning = false;
    isStarted = true;
    OnStarted(*this);
}

// ---- Pausing

void GameEngine::PauseEngine() {
    Log("PauseEngined game engine...");
    if (isPaused || pausing.isRunning) return;
    Log("PauseEngine...");
    starting = {};  // or the end of the pause would wait for those that never completed
    Begin(pausing);
    ForEachEngine(&IEngine::PauseEngine);
    Resources::ReleaseUnused();
    Time::SetScale(0);
    isPaused = true;
    isStarted = false;
    pausing.isRunning = false;
}

void GameEngine::OnEnginePaused(IEngine& engine) {
    if (!CompleteFor(pausing, engine, "paused... numOfProcess : ") || !pausing.pending.empty()) return;
    Log("Main Engine Paused...");
    isPaused = true;
    isStarted = false;
    OnPaused(*this);
}

void GameEngine::OnApplicationPause(bool paused) {
    Log("OnApplicationPause : ", paused, ", Initialized : ", isInitialized, ", Started : ", isStarted,
        ", Paused : ", isPaused);
    if (!isInitialized) return;
    if (paused)
        PauseEngine();
    else
        StartEngine();
}

void GameEngine::OnApplicationQuit() {
    if (isInitialized) PauseEngine();
}

// ---- Beginning anew

void GameEngine::StopEngine() {
    if (stopping.isRunning) return;
    Log("StopEngine...");
    Begin(stopping);
    ForEachEngine(&IEngine::StopEngine);
}

void GameEngine::OnEngineStopped(IEngine& engine) {
    if (!CompleteFor(stopping, engine, "stopped... NumOfProcess : ") || !stopping.pending.empty()) return;
    Log("Main Engine Stopped...");
    isStarted = false;
    stopping.isRunning = false;
    OnStopped(*this);
    if (resetting.isRunning) ResetStoppedEngines();
}

void GameEngine::ResetEngine() {
    if (resetting.isRunning) return;
    resetting.isRunning = true;
    if (isStarted)
        StopEngine();
    else
        ResetStoppedEngines();
}

void GameEngine::ResetStoppedEngines() {
    Log("ResetEngine...");
    Begin(resetting);
    ForEachEngine(&IEngine::ResetEngine);
}

void GameEngine::OnEngineReset(IEngine& engine) {
    std::string done = CDebug::Join("reset... Initialized : ", isInitialized, ", numOfProcess ");
    std::string end = CDebug::Join("[", initializing.isRunning, "]");
    if (!CompleteFor(resetting, engine, done, end) || !resetting.pending.empty()) return;
    Log("Main Engine Reset...");
    isInitialized = false;
    resetting.isRunning = initializing.isRunning = false;
    starting = {};  // those that are still pending are started again
    OnReset(*this);
    InitializeEngine();
}

// ---- Every frame

void GameEngine::Update() {
    UpdateTimeElapsed(Time::Delta());
    if (Input::WentDown("Escape")) CountBackKey();
}

// Every frame, so without the copied list and the texts that ForEachEngine makes.
void GameEngine::UpdateTimeElapsed(double timeElapsed) {
    for (size_t i = 0; i < engines.size(); ++i) {
        IEngine& engine = *engines[i];
        if (!engine.UseUpdate() || !engine.Initialized()) continue;
        if (!engine.UpdateImmediately() && !engine.Started()) continue;
        try {
            engine.UpdateTimeElapsed(timeElapsed);
        } catch (...) {
            Log::CurrentException(engine.ToString());
        }
    }
    OnUpdate(*this);
}

// The half second is game time: while the game stands still, any two presses count.
void GameEngine::CountBackKey() {
    if (click == 0) StartRoutine(ForgetBackKey());
    if (++click > 1) Quit("Quit the app?");
}

Routine GameEngine::ForgetBackKey() {
    co_await Wait(0.5_s);
    click = 0;
}

// ---- The end

void GameEngine::Quit(std::string reason) {
    OnQuit(reason, 0);
    EndAfterConfirmation(OnBeforeQuit, reason, {this, &GameEngine::QuitApplication});
}

void GameEngine::Restart(std::string reason) {
    OnRestart(reason, 0);
    EndAfterConfirmation(OnBeforeRestart, reason, {this, &GameEngine::RestartApplication});
}

// The end comes in a later frame, so that whoever agrees to it can finish first.
void GameEngine::EndAfterConfirmation(const EndRequest& before, const std::string& reason, Action end) {
    Action agree = [end] { MainThread::Instance()->ExecuteAsync(end); };
    if (before.HasSubscribers())
        before(reason, 0, agree);
    else
        agree();
}

void GameEngine::QuitApplication() {
    CDebug::LogNotice("[GameEngine].Quit Application ...");
    Application::Quit();
}

void GameEngine::RestartApplication() {
    CDebug::LogNotice("[GameEngine].Restart Application ...");
    Application::Restart();
}
