#pragma once

#include <functional>

#include "core/engine/Singletons.h"

// Runs routines for code that has no scene object of its own. Everything happens on the main thread: what
// ends on another thread sets a flag, which a task here waits for.
class MainThread : public PersistentSingletonBehaviour<MainThread> {
public:
    CLASS(MainThread, Component)

    void ExecuteAsync(Routine routine);
    // In a later frame, after `delay` of game time; never within the call.
    void ExecuteAsync(Action action, Seconds delay = {});

    // Calls `onFinished` once `isDone` and `delay` of game time after it. `source` is for log lines.
    void WaitUntilExecuteAsync(std::string source, std::function<bool()> isDone, Action onFinished,
                               Seconds delay = {});
    Routine WaitUntilAsync(std::string source, std::function<bool()> isDone, Action onFinished,
                           Seconds delay = {});

    // Runs the routine synchronously to its end, without honouring its waits: never for one that waits for
    // something to happen.
    static void Execute(Routine routine);
    void WaitUntil(std::function<bool()> isDone, Action onFinished);

private:
    Routine ExecuteAfter(Action action, Seconds delay);
};
