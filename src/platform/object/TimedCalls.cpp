/*
 * Keeps the waiting calls of a game in one list sorted by due time, from which the update loop
 * takes and runs those that are due.
 */
#include "platform/object/TimedCalls.h"

#include <algorithm>
#include <vector>

#include "platform/base/Log.h"
#include "platform/base/PerGame.h"
#include "platform/base/Time.h"

namespace {

struct TimedCall {
    Ref<RefTarget> owner;
    std::string name;
    double due;
    long madeInFrame;
    std::function<void()> call;

    // The frame check keeps a call with a delay of zero from running in the frame that made it,
    // even when RunDue() is at work.
    bool IsDue() const { return due <= Time::Now() && madeInFrame < Time::FrameCount(); }
};

PerGame<std::vector<TimedCall>> calls;  // by due time

}  // namespace

void TimedCalls::Add(RefTarget* owner, std::string name, Seconds delay, std::function<void()> call) {
    TimedCall added{owner, std::move(name), Time::Now() + delay.value, Time::FrameCount(), std::move(call)};
    // upper_bound puts calls with equal due times in the order in which they were added.
    auto position = std::upper_bound(calls->begin(), calls->end(), added.due,
                                     [](double due, const TimedCall& other) { return due < other.due; });
    calls->insert(position, std::move(added));
}

void TimedCalls::Cancel(RefTarget* owner, std::string_view name) {
    std::erase_if(*calls, [&](const TimedCall& call) { return call.owner == owner && call.name == name; });
}

void TimedCalls::RunDue() {
    // One at a time, because each may add and cancel others.
    while (true) {
        auto next =
            std::find_if(calls->begin(), calls->end(), [](const TimedCall& call) { return call.IsDue(); });
        if (next == calls->end()) return;
        // Taken out before it runs, since the call may change the list and so invalidate `next`.
        TimedCall running = std::move(*next);
        calls->erase(next);
        if (running.owner) TryRun(running.name, running.call);
    }
}
