#pragma once

#include <string>

#include "platform/base/Callback.h"

// Repeats an action every `Interval` seconds of the time that its owner passes to Update. The action runs in
// a later frame; one that is on its way then runs even when the scheduler is stopped meanwhile.
class Scheduler {
public:
    Scheduler(std::string name, double interval, Action process);  // stopped at first

    void Start();
    void Pause();  // keeps the time since the last turn
    void Stop();   // forgets it
    // One turn a call at most: when several are due, the next calls make up for them.
    void Update(double seconds);

    std::string ToString() const;

    std::string Name;
    double Interval;
    double Delta = 0;  // since the last turn
    Action Process;
    bool Started = false;
};
