#pragma once

#include "core/util/ODateTime.h"
#include "platform/reflect/Enum.h"

ENUM(TimerState, None, Delayed, Started, Finished)

// A time window by the game clock, such as an upgrade that runs for an hour. It needs no updates: its state
// follows from the time. Saves keep its two ends as ticks.
class Timer {
public:
    Timer() = default;  // not set
    // The length is rounded to whole seconds. Not set unless `start` comes first.
    Timer(DateTime start, DateTime finish);

    void Start(double seconds) { Start(ODateTime::Now(), seconds); }
    void Start(DateTime start, double seconds);
    void AddDuration(double seconds);  // moves the finish
    void ReduceDuration(double seconds) { AddDuration(-seconds); }
    void Reset() { *this = Timer(); }
    void init() { Reset(); }

    TimerState State() const;
    // All zero while it is not set.
    TimeSpan Delay() const;          // until the start; below zero afterwards
    TimeSpan TimeElapsed() const;    // since the start
    TimeSpan TimeRemaining() const;  // until the finish; below zero afterwards
    TimeSpan TimeTotal() const { return FinishTime - StartTime; }

    std::string ToString() const;

    double DurationInSecond = 0;
    DateTime StartTime = ODateTime::Epoch;  // the epoch: not set
    DateTime FinishTime = ODateTime::Epoch;

private:
    bool IsSet() const { return StartTime != ODateTime::Epoch; }
};
