#include "platform/object/Lifecycle.h"

#include <map>
#include <memory>

#include "platform/base/PerGame.h"
#include "platform/object/Component.h"
#include "platform/object/Scenes.h"
#include "platform/object/TimedCalls.h"

// The active components of one Component::Order, by time of enabling. One that leaves a list leaves a gap, so
// that hooks may enable and disable anything while the list is gone through.
struct UpdateStage {
    std::vector<Component*> updates;
    std::vector<Component*> starts;  // those whose Start hook has not run yet
    size_t nextStart = 0;
};

namespace {

struct LifecycleState {
    std::map<int, UpdateStage> stages;
    std::vector<std::unique_ptr<RefTarget>> destroyed;
    bool isQuitting = false;
};
PerGame<LifecycleState> lifecycleState;

}  // namespace

// The text of where it happened is only made when something went wrong: hooks run by the ten thousand.
void Lifecycle::Run(Component& component, const char* name, void (Component::*hook)()) {
    try {
        (component.*hook)();
    } catch (...) {
        Log::CurrentException(component.ToString() + "." + name);
    }
}

void Lifecycle::Activate(const std::vector<Component*>& components) {
    for (Component* component : components) component->RunAwake();
    for (Component* component : components) component->UpdateActive();
}

void Lifecycle::Deactivate(const std::vector<Component*>& components) {
    for (Component* component : components) component->routines.StopAll();
    for (Component* component : components) component->UpdateActive();
}

void Lifecycle::Add(Component& component) {
    UpdateStage& stage = lifecycleState->stages[component.Order()];
    component.stage = &stage;
    component.updateIndex = stage.updates.size();
    stage.updates.push_back(&component);
    if (component.started) return;
    component.startIndex = stage.starts.size();
    stage.starts.push_back(&component);
}

void Lifecycle::Remove(Component& component) {
    component.stage->updates[component.updateIndex] = nullptr;
    if (!component.started) component.stage->starts[component.startIndex] = nullptr;
    component.stage = nullptr;
}

static Component* TakeNextToStart() {
    for (auto& [order, stage] : lifecycleState->stages) {
        while (stage.nextStart < stage.starts.size())
            if (Component* next = stage.starts[stage.nextStart++]) return next;
        stage.starts.clear();
        stage.nextStart = 0;
    }
    return nullptr;
}

template <class Visit>
void Lifecycle::ForEachActive(Visit&& visit) {
    // Components that are enabled meanwhile wait for the next pass.
    std::vector<std::pair<UpdateStage*, size_t>> present;
    for (auto& [order, stage] : lifecycleState->stages) present.emplace_back(&stage, stage.updates.size());
    for (auto [stage, count] : present)
        for (size_t i = 0; i < count; ++i)
            if (Component* component = stage->updates[i]) visit(*component);
}

// Only between passes, which count on indexes that stay the same.
void Lifecycle::CloseGaps() {
    for (auto& [order, stage] : lifecycleState->stages) {
        size_t count = 0;
        for (Component* component : stage.updates) {
            if (!component) continue;
            component->updateIndex = count;
            stage.updates[count++] = component;
        }
        stage.updates.resize(count);
    }
}

void Lifecycle::RunUpdates() {
    CloseGaps();
    while (Component* next = TakeNextToStart()) {
        next->started = true;
        Run(*next, "Start", &Component::Start);
    }
    ForEachActive([](Component& component) {
        if (component.started) Run(component, "Update", &Component::Update);
    });
    TimedCalls::RunDue();
}

void Lifecycle::RunLateUpdates() {
    ForEachActive([](Component& component) {
        if (component.started) Run(component, "LateUpdate", &Component::LateUpdate);
    });
}

void Lifecycle::RunPause(bool paused) {
    ForEachActive([=](Component& component) {
        TryRun(component.ClassName(), [&] { component.OnApplicationPause(paused); });
    });
}

void Lifecycle::RunQuit(const std::function<void()>& onQuit) {
    if (lifecycleState->isQuitting) return;
    ForEachActive(
        [](Component& component) { Run(component, "OnApplicationQuit", &Component::OnApplicationQuit); });
    if (onQuit) TryRun("quitting", onQuit);
    lifecycleState->isQuitting = true;
}

bool Lifecycle::IsQuitting() {
    return lifecycleState->isQuitting;
}

void Lifecycle::FreeLater(RefTarget* destroyed) {
    lifecycleState->destroyed.emplace_back(destroyed);
}

void Lifecycle::FreeDestroyed() {
    // What is freed may hold the last reference to something that destroys more.
    while (!lifecycleState->destroyed.empty()) std::exchange(lifecycleState->destroyed, {}).clear();
}

void Lifecycle::DestroyAll() {
    lifecycleState->isQuitting = true;  // so that no last hook brings a scene singleton back
    for (Scene* scene : Scenes::All()) Scenes::Empty(scene);
    FreeDestroyed();
}
