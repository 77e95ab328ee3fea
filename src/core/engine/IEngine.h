#pragma once

#include <string>
#include <vector>

#include "platform/base/Event.h"

class IEngine;
using Engines = std::vector<IEngine*>;
using EventEngine = Event<IEngine&>;               // the sender
using SubEngineEvent = Event<IEngine&, int, int>;  // the sender, how many are done, how many there are

// A part of the game that lives for the whole run, as the host sees it (GameEngine.h).
class IEngine {
public:
    virtual ~IEngine() = default;

    // Raised after the flags have changed.
    EventEngine OnInitialized, OnStarted, OnPaused, OnStopped, OnReset;

    bool Initialized() const { return isInitialized; }
    bool Started() const { return isStarted; }
    bool Paused() const { return isPaused; }
    virtual bool UpdateImmediately() const { return false; }  // updates begin before the start
    virtual bool UseUpdate() const { return false; }

    virtual void PreInit() = 0;
    virtual void StartInitializeEngine() = 0;
    virtual void StartEngine() = 0;
    virtual void PauseEngine() = 0;
    virtual void StopEngine() = 0;
    virtual void ResetEngine() = 0;
    virtual void UpdateTimeElapsed(double timeElapsed) = 0;  // seconds of game time, every frame

    virtual std::string ToString() const = 0;  // for log lines

protected:
    bool isInitialized = false, isStarted = false, isPaused = false;
};
