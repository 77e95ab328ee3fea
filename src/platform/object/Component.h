#pragma once

#include <string>
#include <vector>

#include "platform/base/Event.h"
#include "platform/object/SceneObject.h"
#include "platform/reflect/Class.h"
#include "platform/routine/Routine.h"

// What a component means to the UI, which looks at all of them in every frame and has no time to ask each for
// its class.
enum class UIRole : unsigned char {
    None,
    Canvas,
    CanvasGroup,
    Clip,
    Graphic,
    WorldGraphic,
    Button,
    LayoutGroup,
    ContentFitter,
    LayoutElement
};

// A part of a scene object that holds behaviour. The update loop runs its hooks in this order:
//
//     Awake         once, inside the call that first makes the object active; content fields are set by now
//     OnEnable      each time the component becomes active
//     Start         once, before the first Update, never inside the call that made it active
//     Update        every frame, also at time scale 0
//     LateUpdate    every frame, after routines and tweens
//     OnDisable     each time it stops being active, and before its destruction
//     OnDestroy     once; only when Awake has run
//
// Nothing runs for an object that has never been active, so let accessors fetch what they need on first use.
class Component : public Reflected {
public:
    CLASS(Component, Reflected)
    Component();
    ~Component() override;

    SceneObject* object = nullptr;  // the object it belongs to; never null while the component lives
    UIRole role = UIRole::None;     // set by the constructors of the classes concerned

    bool IsEnabled() const { return enabled; }
    void SetEnabled(bool enabled);
    bool IsActiveAndEnabled() const;

    // Starts a coroutine. It ends when the object is deactivated or destroyed, not when only this component
    // is disabled.
    RoutineHandle StartRoutine(Routine routine);
    void StopAllRoutines();

    // A timer: calls a method from METHODS once after some game time, also when inactive by then.
    void CallLater(const std::string& method, Seconds delay);
    void CancelCall(std::string_view method);

    // Removes and destroys this component alone.
    void Destroy();

    template <class T>
    T* GetComponent() const {
        return object->GetComponent<T>();
    }

    using Reflected::ToString;
    std::string ToString() const override;  // "Name (Class)"

    virtual int Order() const { return 0; }  // lower ones update first

protected:
    virtual void Awake() {}
    virtual void OnEnable() {}
    virtual void Start() {}
    virtual void Update() {}
    virtual void LateUpdate() {}
    virtual void OnDisable() {}
    virtual void OnDestroy() {}
    virtual void OnApplicationPause(bool paused) { (void)paused; }
    virtual void OnApplicationQuit() {}

private:
    friend class SceneObject;
    friend class Lifecycle;
    friend class TreeCopy;

    void RunAwake();
    void UpdateActive();  // runs OnEnable or OnDisable when one is due
    void End();           // runs the last hooks, once

    bool enabled = true;
    bool awoken = false;
    bool active = false;  // OnEnable has run, OnDisable has not
    bool started = false;
    bool destroying = false;
    RoutineList routines;

    struct UpdateStage* stage = nullptr;  // Lifecycle's: where the active component stands in its lists
    size_t updateIndex = 0, startIndex = 0;
};

// ---- SceneObject's calls that need to know components

template <class T>
T* SceneObject::AddComponent() {
    auto component = new T();
    Attach(component);
    return component;
}

template <class T>
T* SceneObject::GetComponent() const {
    for (Component* component : components)
        if (auto found = dynamic_cast<T*>(component)) return found;
    return nullptr;
}

template <class T>
T* SceneObject::GetOrAddComponent() {
    T* present = GetComponent<T>();
    return present ? present : AddComponent<T>();
}

template <class T>
std::vector<T*> SceneObject::GetComponents() const {
    std::vector<T*> found;
    for (Component* component : components)
        if (auto fitting = dynamic_cast<T*>(component)) found.push_back(fitting);
    return found;
}

template <class T>
T* SceneObject::GetComponentInChildren(Inactive inactive) const {
    if (inactive == Inactive::Skip && !IsActive()) return nullptr;
    if (T* own = GetComponent<T>()) return own;
    for (SceneObject* child : children) {
        if (inactive == Inactive::Skip && !child->IsActiveSelf()) continue;
        if (T* found = child->GetComponentInChildren<T>(inactive)) return found;
    }
    return nullptr;
}

template <class T>
std::vector<T*> SceneObject::GetComponentsInChildren(Inactive inactive) const {
    std::vector<T*> found;
    Visit(inactive, [&](SceneObject& object) {
        for (T* component : object.GetComponents<T>()) found.push_back(component);
    });
    return found;
}

template <class T>
T* SceneObject::GetComponentInParents() const {
    for (const SceneObject* object = this; object; object = object->Parent())
        if (T* found = object->GetComponent<T>()) return found;
    return nullptr;
}
