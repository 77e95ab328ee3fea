#pragma once

#include "platform/object/Component.h"
#include "platform/object/Lifecycle.h"
#include "platform/object/Scenes.h"

// The one component of its class. A scene may hold it; else it is made on first use, on an object of the
// class's name, and made again after it was destroyed with its scene.
//
//     G::Popup()  is  SceneSingleton<UIPopupManager>::Get()
//
// Null while the game quits, so what runs then, OnDisable and OnDestroy too, has to accept that.
template <class T>
class SceneSingleton {
public:
    static T* Get() {
        if (Lifecycle::IsQuitting()) return nullptr;
        if (T* present = Find()) return present;
        // Known before its Awake runs, which may well ask for it.
        SceneObject* object = SceneObject::Create(T::StaticClass().name);
        object->SetActive(false);
        T* made = object->AddComponent<T>();
        instance = made;
        object->SetActive(true);
        return made;
    }
    static bool Exists() { return !Lifecycle::IsQuitting() && Find(); }

private:
    static T* Find() {
        if (instance) return instance;
        for (Scene* scene : Scenes::All())
            for (SceneObject* root : scene->Roots())
                if (T* found = root->GetComponentInChildren<T>(Inactive::Include)) return instance = found;
        return nullptr;
    }

    static inline Ref<T> instance;  // null in the next run, as everything is destroyed at the end of one
};
