// What the started game spends on itself in a frame while nobody plays: all engines, the event queue, timers
// and job runners, each with something that waits. Limit: 0.05 ms. Drawing is measured in frame.cpp.

#include <benchmark/benchmark.h>

#include "LocalGame.h"
#include "core/engine/EventQueueEngine.h"
#include "core/engine/MainThreadJob.h"
#include "platform/base/Time.h"
#include "platform/object/Lifecycle.h"
#include "platform/routine/Routine.h"

static void IdleFrame(benchmark::State& state) {
    LocalGame game("bench-engines");
    game.Start();
    if (!G::Engine()->Started()) {
        state.SkipWithError("the game has not started");
        return;
    }
    MainThreadJob* jobs = MainThreadJob::CreateJob("bench", 10, false);
    for (int i = 0; i < 20; ++i) {
        jobs->ExecuteAsync([](Action) {});
        G::EventQueue().CallEvent("OnNobodyCares", {}, false);
    }
    for (auto _ : state) {
        Time::Advance(1.0 / 60);
        Lifecycle::RunUpdates();
        Routines::ResumeDue();
    }
    state.SetLabel(std::to_string(G::Engine()->EngineList().size()) + " engines, limit 0.05 ms");
}
BENCHMARK(IdleFrame)->Unit(benchmark::kMillisecond);

BENCHMARK_MAIN();
