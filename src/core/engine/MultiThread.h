#pragma once

#include <atomic>
#include <functional>
#include <thread>

// Runs an action on a thread of its own. Destroying this waits for the action's end.
class MultiThread {
public:
    explicit MultiThread(std::function<void()> action);
    bool ThreadDone() const { return done; }

private:
    std::atomic<bool> done = false;
    std::jthread thread;
};
