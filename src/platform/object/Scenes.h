#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "platform/base/Event.h"
#include "platform/object/SceneObject.h"
#include "platform/routine/AsyncOperation.h"

enum class LoadMode { Replace, Add };

class Scene : public RefTarget {
public:
    const std::string& Name() const { return name; }
    std::vector<SceneObject*> Roots() const { return roots; }  // in order

private:
    friend class Scenes;
    friend class SceneObject;
    friend class Lifecycle;
    std::string name;
    std::vector<SceneObject*> roots;
};

class SceneLoad : public AsyncOperation {
public:
    Ref<Scene> scene;  // null until done

private:
    friend class Scenes;
};

// The loaded scenes, read from content/scenes/NAME.json.
class Scenes {
public:
    // Takes at least until the next frame. Replacing destroys everything that does not survive scene changes.
    static std::shared_ptr<SceneLoad> Load(std::string name, LoadMode mode = LoadMode::Replace);
    static AsyncOperationPtr Unload(Scene* scene);

    static Scene* Active();  // new root objects go there; made empty when there is none
    static bool SetActive(std::string_view name);
    static Scene* Find(std::string_view name);
    static std::vector<Scene*> All();  // in hierarchy order; the one of the surviving objects last
    static Scene* Surviving();         // where objects live that survive scene changes
    static void Move(SceneObject* object, Scene* scene);  // it becomes a root object there

    // The objects exist and are enabled by now; the load reads as done only afterwards.
    static Event<Scene*, LoadMode>& OnLoaded();
    static Event<Scene*>& OnUnloaded();

    static void FinishLoads();  // called by the frame loop only

private:
    friend class Lifecycle;
    static Scene* Make(std::string name);
    static void Finish(SceneLoad& load, const std::string& name, LoadMode mode,
                       const class Template* content);
    static void Fill(Scene* scene, const SceneObject& content);
    static void End(Scene* scene);
    static void Empty(Scene* scene);
};
