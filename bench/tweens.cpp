/*
 * Times the tween system under two loads: 10,000 objects with two endless tweens apiece, advanced
 * frame by frame, and a single tween that is started and killed in each iteration.
 */
#include <benchmark/benchmark.h>

#include "platform/base/Time.h"
#include "platform/ui/Image.h"
#include "platform/ui/UiTween.h"

// 10,000 pictures that move and fade without end: about a millisecond a frame.
static void MoveAndFade(benchmark::State& state) {
    std::vector<std::unique_ptr<SceneObject>> objects;
    for (int i = 0; i < 10000; ++i) {
        SceneObject* object = objects.emplace_back(std::make_unique<SceneObject>("picture")).get();
        Image* image = object->AddComponent<Image>();
        MoveTo(object, {40, 0}, 1_s).SetEase(Ease::InOutQuad).SetLoops(Endless, LoopType::BackAndForth);
        FadeTo(image, 0.2f, 1_s).SetLoops(Endless, LoopType::BackAndForth);
    }
    for (auto _ : state) {
        // One iteration is one frame at 60 per second; the objects are built before the timed
        // loop.
        Time::Advance(1.0 / 60);
        Tween::UpdateAll();
    }
}
BENCHMARK(MoveAndFade)->Unit(benchmark::kMillisecond);

static void StartAndKill(benchmark::State& state) {
    SceneObject object("object");
    for (auto _ : state) {
        // The object outlives the loop, so only the tween is made anew.
        MoveTo(&object, {40, 0}, 1_s).Kill();
        Tween::UpdateAll();
    }
}
BENCHMARK(StartAndKill);

BENCHMARK_MAIN();
