#include "platform/object/Scenes.h"

#include <algorithm>

#include "platform/assets/Resources.h"
#include "platform/base/Log.h"
#include "platform/base/PerGame.h"
#include "platform/base/Time.h"
#include "platform/object/Lifecycle.h"
#include "platform/object/Template.h"
#include "platform/object/TreeCopy.h"

namespace {

struct PendingLoad {
    std::shared_ptr<SceneLoad> load;
    std::string name;
    LoadMode mode;
    std::shared_ptr<AssetLoad> file;
    long startedInFrame;
};

struct PendingUnload {
    std::shared_ptr<SceneLoad> unload;
    Ref<Scene> scene;
    long startedInFrame;
};

struct State {
    std::vector<std::unique_ptr<Scene>> scenes;
    std::unique_ptr<Scene> surviving;
    Ref<Scene> active;
    std::vector<PendingLoad> loads;
    std::vector<PendingUnload> unloads;
    Event<Scene*, LoadMode> onLoaded;
    Event<Scene*> onUnloaded;
};
PerGame<State> state;

}  // namespace

// ---- Which there are

Scene* Scenes::Make(std::string name) {
    auto scene = std::make_unique<Scene>();
    scene->name = std::move(name);
    state->scenes.push_back(std::move(scene));
    return state->scenes.back().get();
}

Scene* Scenes::Active() {
    if (!state->active) state->active = state->scenes.empty() ? Make("") : state->scenes.front().get();
    return state->active;
}

bool Scenes::SetActive(std::string_view name) {
    Scene* scene = Find(name);
    if (scene) state->active = scene;
    return scene;
}

Scene* Scenes::Find(std::string_view name) {
    for (auto& scene : state->scenes)
        if (scene->name == name) return scene.get();
    return nullptr;
}

Scene* Scenes::Surviving() {
    if (!state->surviving) {
        state->surviving = std::make_unique<Scene>();
        state->surviving->name = "Surviving";
    }
    return state->surviving.get();
}

std::vector<Scene*> Scenes::All() {
    std::vector<Scene*> all;
    for (auto& scene : state->scenes) all.push_back(scene.get());
    if (state->surviving) all.push_back(state->surviving.get());
    return all;
}

void Scenes::Move(SceneObject* object, Scene* scene) {
    if (!object || !scene || object->destroying) return;
    object->KeepWorldPlace([&] { object->Link(nullptr, scene); });
    object->Join();
}

Event<Scene*, LoadMode>& Scenes::OnLoaded() {
    return state->onLoaded;
}
Event<Scene*>& Scenes::OnUnloaded() {
    return state->onUnloaded;
}

// ---- Loading and unloading

std::shared_ptr<SceneLoad> Scenes::Load(std::string name, LoadMode mode) {
    auto load = std::make_shared<SceneLoad>();
    auto file = Resources::LoadLater("Scene", name);
    state->loads.push_back({load, std::move(name), mode, std::move(file), Time::FrameCount()});
    return load;
}

OperationPtr Scenes::Unload(Scene* scene) {
    auto unload = std::make_shared<SceneLoad>();
    state->unloads.push_back({unload, scene, Time::FrameCount()});
    return unload;
}

void Scenes::Empty(Scene* scene) {
    // Last hooks may add objects; one that does so without end shall not hold up the game.
    for (int round = 0; round < 10 && !scene->roots.empty(); ++round)
        for (SceneObject* root : scene->Roots())
            if (root->scene == scene && !root->parent) root->Destroy();
}

void Scenes::End(Scene* scene) {
    auto owner = [scene](const std::unique_ptr<Scene>& other) { return other.get() == scene; };
    if (std::none_of(state->scenes.begin(), state->scenes.end(), owner)) return;
    if (state->active == scene) {
        auto other = std::find_if_not(state->scenes.begin(), state->scenes.end(), owner);
        state->active = other == state->scenes.end() ? Make("") : other->get();
    }
    Empty(scene);
    state->onUnloaded.Raise(scene);

    auto place = std::find_if(state->scenes.begin(), state->scenes.end(), owner);
    scene->EndReferences();
    Lifecycle::FreeLater(place->release());
    state->scenes.erase(place);
}

void Scenes::Fill(Scene* scene, const SceneObject& content) {
    // All roots hang there before the first hook runs, and wake as one tree.
    SceneObject* copy = TreeCopy(content).Root();
    std::vector<Component*> components;
    for (SceneObject* root : copy->Children()) {
        root->Link(nullptr, scene);
        if (root->activeSelf) root->MarkActive(true, components);
    }
    delete copy;
    Lifecycle::Activate(components);
}

void Scenes::Finish(SceneLoad& load, const std::string& name, LoadMode mode, const Template* content) {
    if (!content) {
        load.error = "There is no scene " + name;
        Log::Error(load.error);
        load.done = true;
        return;
    }
    std::vector<Ref<Scene>> former;
    if (mode == LoadMode::Replace)
        for (auto& scene : state->scenes) former.push_back(scene.get());
    load.scene = Make(name);
    if (mode == LoadMode::Replace) state->active = load.scene;
    for (const Ref<Scene>& scene : former) End(scene);
    Fill(load.scene, *content->Root());
    state->onLoaded.Raise(load.scene, mode);
    load.done = true;
}

void Scenes::FinishLoads() {
    long now = Time::FrameCount();
    auto takeDue = [now](auto& pending, auto isDue) {
        auto due = std::stable_partition(pending.begin(), pending.end(), [&](auto& entry) {
            return entry.startedInFrame == now || !isDue(entry);
        });
        std::vector taken(due, pending.end());
        pending.erase(due, pending.end());
        return taken;
    };
    for (PendingUnload& due : takeDue(state->unloads, [](auto&) { return true; })) {
        End(due.scene);
        due.unload->done = true;
    }
    for (PendingLoad& pending : state->loads) pending.load->progress = pending.file->Progress() * 0.9f;
    for (PendingLoad& due : takeDue(state->loads, [](auto& load) { return load.file->IsDone(); }))
        Finish(*due.load, due.name, due.mode, due.file->Get<Template>().get());
}
