#pragma once

#include "core/engine/CDebug.h"
#include "platform/base/PerGame.h"
#include "platform/object/SceneSingleton.h"
#include "platform/object/Template.h"

// The one object of a class, made on first use. All but the plain kind are null while the game quits.

template <class T>
class Singleton {
public:
    static T& Instance() {
        static PerGame<T> instance;
        return *instance;
    }
};

// On an object of its own that goes with its scene; the next use then makes a new one.
template <class T>
class SingletonBehaviour : public Component {
public:
    static T* Instance() { return SceneSingleton<T>::Get(); }
};

// The same on an object that survives scene changes.
template <class T>
class PersistentSingletonBehaviour : public Component {
public:
    static T* Instance() {
        bool isNew = !SceneSingleton<T>::Exists();
        T* instance = SceneSingleton<T>::Get();
        if (isNew && instance) instance->object->KeepAcrossScenes();
        return instance;
    }
};

// Fetches a template by name. False when that is not possible yet, or no more.
using TemplateFetcher = bool(const std::string& name, Callback<std::shared_ptr<Template>> onFetched);

// Made from the template (prefab) "Prefabs/" + its class name; survives scene changes.
template <class T>
class SingletonPrefab : public Component {
public:
    static T* Instance();  // raises an error when there is no such template
    // Then `fetch` looks for it elsewhere as well: null until it has arrived.
    static T* GetPrefabInstance(TemplateFetcher fetch);
    static bool IsLoaded() { return instance; }

private:
    static const std::string& Name() { return T::StaticClass().name; }
    static T* FindOrMake();
    static T* Make(const std::shared_ptr<Template>& source);

    static inline Ref<T> instance;
    static inline PerGame<bool> isFetching;
};

template <class T>
T* SingletonPrefab<T>::Instance() {
    if (Lifecycle::IsQuitting()) return nullptr;
    if (T* present = FindOrMake()) return present;
    throw std::runtime_error(Name() + " needs its template Prefabs/" + Name());
}

template <class T>
T* SingletonPrefab<T>::GetPrefabInstance(TemplateFetcher fetch) {
    if (Lifecycle::IsQuitting() || *isFetching) return nullptr;
    if (T* present = FindOrMake()) return present;
    Log::Error("There is no template Prefabs/" + Name() + ", the bundles are searched next");
    *isFetching = true;
    auto onFetched = [](std::shared_ptr<Template> found) {
        *isFetching = false;
        if (!instance) Make(found);
    };
    if (!fetch(Name(), onFetched)) *isFetching = false;
    return nullptr;
}

template <class T>
T* SingletonPrefab<T>::FindOrMake() {
    if (instance) return instance;
    return Make(Template::Load("Prefabs/" + Name()));
}

template <class T>
T* SingletonPrefab<T>::Make(const std::shared_ptr<Template>& source) {
    T* original = source && source->Root() ? source->Root()->GetComponent<T>() : nullptr;
    if (!original) return nullptr;
    CDebug::Log("SingletonPrefab create instance ", Name());
    // Its Awake runs only once `instance` is set, as it may well ask for it.
    SceneObject inactive;
    instance = Instantiate(original, &inactive);
    instance->object->KeepAcrossScenes();
    return instance;
}
