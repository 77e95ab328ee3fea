/*
 * Measures what coroutines cost while they wait, and when they come and go. Frames keeps 10,000 of
 * them in one list and times a step of the clock together with the resuming; the captures at the
 * end give it a distant time, a condition that stays false, or a wait that is over each frame.
 */
#include <benchmark/benchmark.h>

#include "platform/base/Time.h"
#include "platform/routine/Routine.h"

// Limits: 10,000 waiting routines cost under 0.2 ms a frame; starting and ending one costs under 200 ns.

namespace {

Routine WaitOnce(RoutineWait wait) {
    co_await wait;
}
Routine WaitEachFrame() {
    while (true) co_await NextFrame();
}

void Frames(benchmark::State& state, const std::function<Routine()>& make) {
    RoutineList host;
    for (int i = 0; i < 10000; ++i) host.Start(make());
    for (auto _ : state) {
        Time::Advance(1.0 / 60);
        Routines::ResumeDue();
    }
}

void StartAndEnd(benchmark::State& state) {
    RoutineList host;
    int count = 0;
    for (auto _ : state) {
        host.Start(WaitOnce(NextFrame()));
        // Resumes once per 1000 starts, so the fixed cost of a frame hardly shows in the figure
        // for one routine.
        if (++count % 1000) continue;
        Time::Advance(1.0 / 60);
        Routines::ResumeDue();
    }
}
BENCHMARK(StartAndEnd);

}  // namespace

BENCHMARK_CAPTURE(Frames, 10000_timed, [] { return WaitOnce(Wait(1e9_s)); })->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(Frames, 10000_until, [] {
    return WaitOnce(WaitUntil([] { return false; }));
})->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(Frames, 10000_resumed_each_frame, WaitEachFrame)->Unit(benchmark::kMillisecond);

BENCHMARK_MAIN();
