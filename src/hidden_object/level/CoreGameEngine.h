#pragma once

#include <map>
#include <optional>
#include <string>

#include "platform/object/Component.h"
#include "platform/ui/Pointer.h"

class AbstractCoreUnit;

// What a dialogue says of the level that it starts, by name: "TimeLimitSeconds" and so on.
using InitValues = std::map<std::string, std::string>;

// The base of a level's controller: its game loop, its units, its score and cash. It sits on the module's
// root and registers with the loader as soon as it is enabled.
//
// The loop runs one cycle a frame, in which each unit does a step of its own. After a pause one cycle runs
// with `isPaused` still set, so that the units can move their times on.
class CoreGameEngine : public Component, public PointerDownHandler, public PointerUpHandler {
public:
    CLASS(CoreGameEngine, Component)

    static CoreGameEngine* myInstance();  // of the level that is loaded; null outside of one

    // ---- The life of a level
    // `initValues` only when a dialogue has started it. The callback runs once the level can be started.
    virtual void InitGame(Action OnModuleLoadingFinished, const std::optional<InitValues>& initValues);
    virtual void StartGame();
    virtual void PauseGame();
    virtual void ContinueGame() { isPaused = false; }
    virtual void StopGame();
    virtual void GameOver() { StopGame(); }
    virtual void ExitGame() { StopGame(); }
    virtual void FinishGame();  // leaves the level
    virtual void ResetGame();   // a fresh copy takes its place

    // ---- Units
    virtual void RegisterCoreUnit(AbstractCoreUnit* unit);
    virtual void UnregisterCoreUnit(AbstractCoreUnit* unit);  // from the next cycle on

    // ---- Earnings. Both tell how much it was after the multipliers; penalties have none.
    float AddScore(float amount, SceneObject* origin);  // a number floats up there; null: nowhere
    float AddCash(float amount);

    void OnPointerDown(PointerEvent) override {}
    void OnPointerUp(PointerEvent) override {}

    bool isPaused = false;
    bool isStarted = false;
    float score = 0;
    float cash = 0;
    double _lastTime = 0;  // game time at the end of the last cycle

protected:
    void OnEnable() override;
    virtual Routine GameLoop();
    virtual Routine UpdateCycle();

    Action OnLoadingFinished;

private:
    static inline Ref<CoreGameEngine> current;

    float ScoreFactor() const;

    bool isResuming = false;                       // the cycle after a pause runs
    std::vector<Ref<AbstractCoreUnit>> coreUnits;  // visited from the last one down
    std::vector<Ref<AbstractCoreUnit>> unregisterCoreUnitList;
};
