#pragma once

#include "core/engine/IEngine.h"
#include "core/engine/Logger.h"
#include "core/engine/Singletons.h"

// The host of all engines. It takes them through their life cycle in the order in which they were added,
// waits until each step is complete for all, updates them in every frame, and handles pauses, the back key
// and the end of the game.
//
// Once all are initialized they are started; after a reset they are initialized and started again.
class GameEngine : public PersistentSingletonBehaviour<GameEngine>, public IEngine {
public:
    CLASS(GameEngine, Component)

    void AddSubEngine(IEngine& engine);
    const std::vector<IEngine*>& EngineList() const { return engines; }

    void PreInit() override;
    void InitializeEngine();
    void StartInitializeEngine() override { InitializeEngine(); }
    void StartEngine() override;  // also ends a pause
    void PauseEngine() override;
    void StopEngine() override;
    void ResetEngine() override;
    void UpdateTimeElapsed(double timeElapsed) override;

    // The reason is for the player. Where OnBeforeQuit or OnBeforeRestart has subscribers, the end waits
    // until one of them calls the given action.
    void Quit(std::string reason);
    void Restart(std::string reason);

    SubEngineEvent OnSubEngineInitialized;
    EventEngine OnUpdate;
    Event<std::string, double> OnQuit, OnRestart;  // reason, delay in seconds
    using EndRequest = Event<std::string, double, Action>;
    EndRequest OnBeforeQuit, OnBeforeRestart;

    int64_t StartTime = 0;  // ticks of the game clock at the latest start

    std::string ToString() const override { return ClassName(); }

protected:
    void Update() override;
    void OnApplicationPause(bool paused) override;
    void OnApplicationQuit() override;

private:
    static constexpr Logger Log{"[GameEngine]."};

    // A step that all engines take; `pending` are those that have not completed it.
    struct LifecycleStep {
        bool isRunning = false;
        std::vector<IEngine*> pending;
    };
    void Begin(LifecycleStep& step);
    void ForEachEngine(void (IEngine::*call)());
    bool CompleteFor(LifecycleStep& step, IEngine& engine, const std::string& done,
                     const std::string& end = "");

    void OnEngineInitialized(IEngine& engine);
    void OnEngineStarted(IEngine& engine);
    void OnEnginePaused(IEngine& engine);
    void OnEngineStopped(IEngine& engine);
    void OnEngineReset(IEngine& engine);
    void ResetStoppedEngines();

    void CountBackKey();
    Routine ForgetBackKey();
    void EndAfterConfirmation(const EndRequest& before, const std::string& reason, Action end);
    void QuitApplication();
    void RestartApplication();

    std::vector<IEngine*> engines;
    LifecycleStep initializing, starting, pausing, stopping, resetting;
    int click = 0;  // presses of the back key within half a second
};

namespace G {
GameEngine* Engine();  // null while the game quits
}
