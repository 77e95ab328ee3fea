#include <benchmark/benchmark.h>

#include "platform/object/Lifecycle.h"
#include "platform/object/Scenes.h"
#include "platform/object/Template.h"

// Instantiates a template (a prefab) a thousand times, awake and below one parent. The limit is 5 ms.
static void Copies(benchmark::State& state, const char* text) {
    std::shared_ptr<Template> original = Template::Read(text, "original");
    SceneObject* parent = SceneObject::Create("parent");
    for (auto _ : state) {
        for (int i = 0; i < 1000; ++i) Instantiate(original, parent);
        state.PauseTiming();
        for (SceneObject* child : parent->Children()) child->Destroy();
        Lifecycle::RunUpdates();
        Lifecycle::FreeDestroyed();
        state.ResumeTiming();
    }
}
BENCHMARK_CAPTURE(Copies, FiveComponents,
                  R"({"Image": {}, "Button": {}, "CanvasGroup": {}, "RowGroup": {}, "ContentFitter": {}})")
    ->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(Copies, ButtonWithLabel, R"({"Image": {}, "Button": {}, "CanvasGroup": {},
    "children": [{"name": "icon", "Image": {}}, {"name": "label", "Text": "Leave"}]})")
    ->Unit(benchmark::kMillisecond);

// Ten thousand objects that move in every frame, and are then asked where they are.
static void Move(benchmark::State& state) {
    SceneObject* parent = SceneObject::Create("parent");
    std::vector<SceneObject*> objects;
    for (int i = 0; i < 10000; ++i) objects.push_back(SceneObject::Create("object", parent));
    float x = 0;
    for (auto _ : state) {
        ++x;
        for (SceneObject* object : objects) object->SetAnchoredPosition({x, 0});
        for (SceneObject* object : objects) benchmark::DoNotOptimize(object->LocalToWorld());
    }
    parent->Destroy();
    Lifecycle::FreeDestroyed();
}
BENCHMARK(Move)->Unit(benchmark::kMicrosecond);

// The hooks of a frame for ten thousand components that have nothing to do.
static void IdleFrame(benchmark::State& state) {
    SceneObject* parent = SceneObject::Create("parent");
    std::shared_ptr<Template> original = Template::Read(R"({"Image": {}})", "original");
    for (int i = 0; i < 10000; ++i) Instantiate(original, parent);
    for (auto _ : state) {
        Lifecycle::RunUpdates();
        Lifecycle::RunLateUpdates();
    }
    parent->Destroy();
    Lifecycle::FreeDestroyed();
}
BENCHMARK(IdleFrame)->Unit(benchmark::kMicrosecond);

BENCHMARK_MAIN();
