// What the started game spends on itself in a frame while nobody plays: all engines, the event queue, timers
// and job runners, each with something that waits. Limit: 0.05 ms. Drawing is measured in frame.cpp.

#include <benchmark/benchmark.h>

#include <filesystem>

#include "Backend.h"
#include "core/engine/EventQueueEngine.h"
#include "core/engine/GameEngine.h"
#include "core/engine/MainThreadJob.h"
#include "platform/app/FrameLoop.h"
#include "platform/base/Time.h"
#include "platform/data/Folders.h"
#include "platform/object/Lifecycle.h"
#include "platform/object/Scenes.h"
#include "platform/routine/Routine.h"
#include "platform/web/WebScript.h"

static bool StartGame() {
    std::string folder = std::filesystem::temp_directory_path() / "bench-engines";
    std::filesystem::create_directories(folder);
    Folders::Persistent() = folder;
    Backend backend(std::make_shared<Content>(Folders::Content(), folder + "/packed"), folder + "/saved");
    WebScript script;
    script.Otherwise([&](const WebScript::Request& request) -> WebScript::Answer {
        Reply reply = backend.Answer(request.address.substr(request.address.rfind('/') + 1), request.body);
        return {.body = reply ? *reply : ""};
    });
    Scenes::Load("0_SceneInitial");
    for (int frame = 0; frame < 3600 && !G::Engine()->Started(); ++frame) FrameLoop::RunFrame(1.0 / 60);
    return G::Engine()->Started();
}

static void IdleFrame(benchmark::State& state) {
    if (!StartGame()) {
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
