/*
 * Keeps the loaded scenes and changes them in two steps: Load and Unload only queue an entry, and
 * FinishLoads completes what is due in a later frame. A finished load makes the scene, ends the
 * former ones if it replaces them, fills the new one with a copy of the file's tree and raises the
 * event. The functions share scenesState; the surviving scene stands apart from its list, so
 * neither a replacing load nor End reaches it.
 */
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
    // Null if the scene has ended before its turn, as when it is unloaded twice; End then matches
    // nothing and the unload still counts as done.
    Ref<Scene> scene;
    long startedInFrame;
};

struct ScenesState {
    std::vector<std::unique_ptr<Scene>> scenes;
    std::unique_ptr<Scene> surviving;
    Ref<Scene> active;
    std::vector<PendingLoad> loads;
    std::vector<PendingUnload> unloads;
    Event<Scene*, LoadMode> onLoaded;
    Event<Scene*> onUnloaded;
};
PerGame<ScenesState> scenesState;

}  // namespace

// ---- Which there are

Scene* Scenes::Make(std::string name) {
    auto scene = std::make_unique<Scene>();
    scene->name = std::move(name);
    scenesState->scenes.push_back(std::move(scene));
    return scenesState->scenes.back().get();
}

Scene* Scenes::Active() {
    if (!scenesState->active)
        scenesState->active = scenesState->scenes.empty() ? Make("") : scenesState->scenes.front().get();
    return scenesState->active;
}

bool Scenes::SetActive(std::string_view name) {
    Scene* scene = Find(name);
    if (scene) scenesState->active = scene;
    return scene;
}

Scene* Scenes::Find(std::string_view name) {
    for (auto& scene : scenesState->scenes)
        if (scene->name == name) return scene.get();
    return nullptr;
}

Scene* Scenes::Surviving() {
    if (!scenesState->surviving) {
        scenesState->surviving = std::make_unique<Scene>();
        scenesState->surviving->name = "Surviving";
    }
    return scenesState->surviving.get();
}

std::vector<Scene*> Scenes::All() {
    std::vector<Scene*> all;
    for (auto& scene : scenesState->scenes) all.push_back(scene.get());
    if (scenesState->surviving) all.push_back(scenesState->surviving.get());
    return all;
}

void Scenes::Move(SceneObject* object, Scene* scene) {
    if (!object || !scene || object->destroying) return;
    object->KeepWorldTransform([&] { object->Link(nullptr, scene); });
    object->Join();
}

Event<Scene*, LoadMode>& Scenes::OnLoaded() {
    return scenesState->onLoaded;
}
Event<Scene*>& Scenes::OnUnloaded() {
    return scenesState->onUnloaded;
}

// ---- Loading and unloading

std::shared_ptr<SceneLoad> Scenes::Load(std::string name, LoadMode mode) {
    auto load = std::make_shared<SceneLoad>();
    auto file = Resources::LoadAsync("Scene", name);
    scenesState->loads.push_back({load, std::move(name), mode, std::move(file), Time::FrameCount()});
    return load;
}

AsyncOperationPtr Scenes::Unload(Scene* scene) {
    auto unload = std::make_shared<SceneLoad>();
    scenesState->unloads.push_back({unload, scene, Time::FrameCount()});
    return unload;
}

// Goes over copies of the list, as Destroy changes it. The test passes over a root that a hook has
// meanwhile moved to another scene or under a parent.
void Scenes::Empty(Scene* scene) {
    // Last hooks may add objects; one that does so without end shall not hold up the game.
    for (int round = 0; round < 10 && !scene->roots.empty(); ++round)
        for (SceneObject* root : scene->Roots())
            if (root->scene == scene && !root->parent) root->Destroy();
}

void Scenes::End(Scene* scene) {
    auto owner = [scene](const std::unique_ptr<Scene>& other) { return other.get() == scene; };
    if (std::none_of(scenesState->scenes.begin(), scenesState->scenes.end(), owner)) return;
    // Another scene becomes active before the last hooks run, so root objects that they create do
    // not land in the scene that is ending.
    if (scenesState->active == scene) {
        auto other = std::find_if_not(scenesState->scenes.begin(), scenesState->scenes.end(), owner);
        scenesState->active = other == scenesState->scenes.end() ? Make("") : other->get();
    }
    Empty(scene);
    scenesState->onUnloaded.Raise(scene);

    // Searched for only now, as Make above may have reallocated the list. Lifecycle takes over the
    // released scene, so erase drops an empty pointer and frees nothing.
    auto found = std::find_if(scenesState->scenes.begin(), scenesState->scenes.end(), owner);
    scene->EndReferences();
    Lifecycle::FreeLater(found->release());
    scenesState->scenes.erase(found);
}

void Scenes::Fill(Scene* scene, const SceneObject& content) {
    // All roots hang there before the first hook runs, and wake as one tree.
    SceneObject* copy = TreeCopy(content).Root();
    std::vector<Component*> components;
    // The copied root merely holds the scene's roots. Link moves them out one by one, so the loop
    // needs a copy of the children, and the holder can be deleted below without them.
    for (SceneObject* root : copy->Children()) {
        root->Link(nullptr, scene);
        if (root->activeSelf) root->MarkActive(true, components);
    }
    delete copy;
    Lifecycle::Activate(components);
}

void Scenes::Finish(SceneLoad& load, const std::string& name, LoadMode mode, const Template* content) {
    // Checked first, so that a missing file leaves the present scenes as they are.
    if (!content) {
        load.error = "There is no scene " + name;
        Log::Error(load.error);
        load.done = true;
        return;
    }
    // Collected before Make, else the new scene would end too. With A and B loaded, replacing by C
    // makes C active and only then ends A and B.
    std::vector<Ref<Scene>> former;
    if (mode == LoadMode::Replace)
        for (auto& scene : scenesState->scenes) former.push_back(scene.get());
    load.scene = Make(name);
    if (mode == LoadMode::Replace) scenesState->active = load.scene;
    for (const Ref<Scene>& scene : former) End(scene);
    Fill(load.scene, *content->Root());
    scenesState->onLoaded.Raise(load.scene, mode);
    load.done = true;
}

void Scenes::FinishLoads() {
    long now = Time::FrameCount();
    // Takes the due entries out of the list, in their order, before any is carried out: hooks and
    // handlers may queue new ones meanwhile, which would upset a loop over the list itself.
    auto takeDue = [now](auto& pending, auto isDue) {
        auto due = std::stable_partition(pending.begin(), pending.end(), [&](auto& entry) {
            return entry.startedInFrame == now || !isDue(entry);
        });
        std::vector taken(due, pending.end());
        pending.erase(due, pending.end());
        return taken;
    };
    for (PendingUnload& due : takeDue(scenesState->unloads, [](auto&) { return true; })) {
        End(due.scene);
        due.unload->done = true;
    }
    for (PendingLoad& pending : scenesState->loads) pending.load->progress = pending.file->Progress() * 0.9f;
    // Of two replacing loads that are due together, the second ends the scene that the first has
    // just filled.
    for (PendingLoad& due : takeDue(scenesState->loads, [](auto& load) { return load.file->IsDone(); }))
        Finish(*due.load, due.name, due.mode, due.file->Get<Template>().get());
}
