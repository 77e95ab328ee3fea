#pragma once

#include "core/engine/CDebug.h"
#include "platform/base/PerGame.h"
#include "platform/object/SceneSingleton.h"
#include "platform/object/Template.h"

// The one object of a class, made on first use. All but the plain kind are none while the game quits.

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

// Made from the template "Prefabs/" + its class name; survives scene changes.
template <class T>
class SingletonPrefab : public Component {
public:
    static T* Instance();
    static bool IsLoaded() { return instance; }

private:
    static inline Ref<T> instance;
};

template <class T>
T* SingletonPrefab<T>::Instance() {
    if (Lifecycle::IsQuitting()) return nullptr;
    if (instance) return instance;
    const std::string& name = T::StaticClass().name;
    CDebug::Log("SingletonPrefab create instance ", name);
    T* made = Instantiate<T>("Prefabs/" + name);
    if (!made) throw std::runtime_error(name + " needs its template Prefabs/" + name);
    made->object->KeepAcrossScenes();
    return instance = made;
}
