/*
 * Starts routines for callers that own none: a given routine as it is, an action wrapped in a
 * routine that waits first, or an action held back until a condition is met. The asynchronous
 * entry points hand these to StartRoutine, whereas Execute steps a routine to its end within the
 * call.
 */
#include "core/engine/MainThread.h"

REGISTER_CLASS(MainThread)

void MainThread::ExecuteAsync(Routine routine) {
    if (routine) StartRoutine(std::move(routine));
}

void MainThread::ExecuteAsync(Action action, Seconds delay) {
    StartRoutine(ExecuteAfter(std::move(action), delay));
}

// Takes the action by value, as the coroutine goes on after its caller has returned, when a
// reference could dangle.
Routine MainThread::ExecuteAfter(Action action, Seconds delay) {
    co_await Wait(delay);
    action();
}

void MainThread::WaitUntilExecuteAsync(std::string source, std::function<bool()> isDone, Action onFinished,
                                       Seconds delay) {
    StartRoutine(WaitUntilAsync(std::move(source), std::move(isDone), std::move(onFinished), delay));
}

Routine MainThread::WaitUntilAsync(std::string source, std::function<bool()> isDone, Action onFinished,
                                   Seconds delay) {
    CDebug::Log("[MainThread].WaitUntilAsync.", source, "[", delay, "]...");
    // The :: picks the free function; without it the member WaitUntil of this class would be
    // found.
    co_await ::WaitUntil(isDone);
    co_await Wait(delay);
    CDebug::Log("[MainThread].WaitUntilAsync.", source, ".finished...");
    onFinished();
}

void MainThread::Execute(Routine routine) {
    if (!routine) return;
    std::string yielded;
    while (routine.Step(&yielded)) CDebug::Log("[MainThread].Waiting : ", yielded);
}

void MainThread::WaitUntil(std::function<bool()> isDone, Action onFinished) {
    CDebug::Log("[MainThread].WaitUntil...");
    Execute(WaitUntilAsync("WaitUntil", std::move(isDone), std::move(onFinished)));
    CDebug::Log("[MainThread].WaitUntil finished ...");
}
