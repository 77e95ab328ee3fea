#pragma once

#include <algorithm>
#include <functional>
#include <string>
#include <utility>
#include <vector>

#include "platform/object/Template.h"

// Copies of one template that are used again and again, for the items of lists and grids.
template <class T>
class ObjectPool {
public:
    // Makes `count` inactive copies, named `namePrefix` + " " + their number from 0.
    // Those of an earlier Init stay where they are, but are the pool's no more; call DestroyAll first to lose
    // them.
    void Init(std::string namePrefix, T* source, SceneObject* newParent, int count = 0) {
        items.clear();
        objectName = std::move(namePrefix);
        original = source;
        parent = newParent;
        for (int i = 0; i < count; ++i) Make();
    }

    // The first copy that is not active, or a new one. It comes inactive, and is yours once you activate it.
    T* GetNewObject() {
        for (const Ref<T>& item : items)
            if (item && !item->object->IsActiveSelf()) return item;
        return Make();
    }

    void KillAll() {
        for (const Ref<T>& item : ToArray())
            if (item) item->object->SetActive(false);
    }
    void DestroyAll() {
        std::vector<Ref<T>> all = std::exchange(items, {});
        for (auto item = all.rbegin(); item != all.rend(); ++item)
            if (*item) (*item)->object->Destroy();
    }
    int CountActiveObject() const {
        return int(std::count_if(items.begin(), items.end(),
                                 [](const Ref<T>& item) { return item && item->object->IsActiveSelf(); }));
    }
    void Iterate(const std::function<void(T&)>& visit, bool onlyActive = false) const {
        for (const Ref<T>& item : ToArray())
            if (item && (!onlyActive || item->object->IsActiveSelf())) visit(*item);
    }
    const std::vector<Ref<T>>& GetList() const { return items; }  // in the order they were made
    std::vector<Ref<T>> ToArray() const { return items; }         // to keep while the pool changes

private:
    T* Make() {
        if (!original) return nullptr;
        T* item = Instantiate(original.Get(), parent.Get());
        if (!item) return nullptr;
        item->object->name = objectName + " " + std::to_string(items.size());
        items.push_back(item);
        item->object->SetActive(false);
        return item;
    }

    std::vector<Ref<T>> items;
    Ref<T> original;
    std::string objectName;
    Ref<SceneObject> parent;
};
