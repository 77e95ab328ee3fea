#pragma once

#include <functional>
#include <string>
#include <vector>

#include "platform/base/Seconds.h"

class Component;
class RefTarget;

// The update loop: runs the hooks of components. Called by the frame loop only.
class Lifecycle {
public:
    // Due Start hooks, then Update, then timed calls; by Component::Order, then by time of enabling.
    static void RunUpdates();
    static void RunLateUpdates();
    static void RunPause(bool paused);  // OnApplicationPause on every active component
    // OnApplicationQuit on every active component, then `onQuit`; afterwards IsQuitting.
    static void RunQuit(const std::function<void()>& onQuit = {});
    static bool IsQuitting();
    static void FreeDestroyed();  // the memory of what was destroyed in this frame

    static void DestroyAll();  // the end of a run: everything goes, surviving objects too

private:
    friend class Component;
    friend class SceneObject;
    friend class Scenes;

    static void Activate(const std::vector<Component*>& components);  // parents first
    static void Deactivate(const std::vector<Component*>& components);
    static void Add(Component& component);
    static void Remove(Component& component);
    static void CloseGaps();
    static void FreeLater(RefTarget* destroyed);
    static void Run(Component& component, const char* name, void (Component::*hook)());
    template <class Visit>
    static void ForEachActive(Visit&& visit);
};
