/*
 * Keeps the start, the length and the finish in step, and works out the state and the spans from
 * now by comparing the two ends with the game clock on each call.
 */
#include "core/util/Timer.h"

#include "platform/reflect/Variant.h"
#include "platform/text/Rounding.h"

Timer::Timer(DateTime start, DateTime finish) {
    // The finish is recomputed from the rounded length, so it can differ from the one passed in by
    // up to half a second.
    if (start < finish) Start(start, RoundToEven((finish - start).TotalSeconds()));
}

void Timer::Start(DateTime start, double seconds) {
    StartTime = start;
    DurationInSecond = seconds;
    FinishTime = start.AddSeconds(seconds);
}

void Timer::AddDuration(double seconds) {
    DurationInSecond += seconds;
    FinishTime = FinishTime.AddSeconds(seconds);
}

TimerState Timer::State() const {
    if (!IsSet()) return TimerState::None;
    DateTime now = ODateTime::Now();
    // The start belongs to the window and the finish does not: from 10:00 to 11:00, the state is
    // Started at 10:00:00 and Finished at 11:00:00.
    if (now < StartTime) return TimerState::Delayed;
    return now < FinishTime ? TimerState::Started : TimerState::Finished;
}

TimeSpan Timer::Delay() const {
    return IsSet() ? StartTime - ODateTime::Now() : TimeSpan();
}

TimeSpan Timer::TimeElapsed() const {
    return -Delay();
}

TimeSpan Timer::TimeRemaining() const {
    return IsSet() ? FinishTime - ODateTime::Now() : TimeSpan();
}

std::string Timer::ToString() const {
    return "{Duration : " + ::ToString(DurationInSecond) + ", StartTime : '" +
           StartTime.ToString("HH:mm:ss") + "', FinishTime : '" + FinishTime.ToString("HH:mm:ss") +
           "', Delay : " + ::ToString(Delay().TotalSeconds()) +
           ", TimeElapsed : " + ::ToString(TimeElapsed().TotalSeconds()) +
           ", TimeRemaining : " + ::ToString(TimeRemaining().TotalSeconds()) +
           ", State : " + EnumName(State()) + "}";
}
