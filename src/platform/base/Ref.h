#pragma once

#include <compare>
#include <cstdint>
#include <functional>
#include <string>
#include <type_traits>

// Anything that can be destroyed while others still remember it: scene objects, components, engines.
// Remember such a thing as Ref<T>, a weak reference: it is null from the moment the thing is destroyed.
class RefTarget {
public:
    RefTarget();
    RefTarget(const RefTarget&) : RefTarget() {}
    RefTarget& operator=(const RefTarget&) { return *this; }
    virtual ~RefTarget();

    // Turns every Ref to this into null, before the memory itself is freed.
    void EndReferences();
    bool HasEnded() const { return !IsCurrent(slot, generation); }

    virtual std::string ToString() const { return ""; }  // for log lines and texts

private:
    template <class T>
    friend class Ref;

    static bool IsCurrent(uint32_t slot, uint32_t generation) { return generations[slot] == generation; }

    static uint32_t* generations;  // one for each slot; slot 0 stands for null and never matches
    uint32_t slot = 0;
    uint32_t generation = 0;
};

[[noreturn]] void ThrowNullReference();

template <class U, class T>
concept PointsTo = std::is_convertible_v<U*, T*>;

// A weak reference. It converts to a plain pointer, which is null once the target is destroyed.
// Dereferencing null throws, which ends the running hook or callback but not the game.
template <class T>
class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    template <PointsTo<T> U>
    Ref(U* object) {
        if (!object) return;
        target = object;
        slot = object->slot;
        generation = object->generation;
    }
    template <PointsTo<T> U>
    Ref(const Ref<U>& other) : Ref(other.Get()) {}

    T* Get() const { return RefTarget::IsCurrent(slot, generation) ? target : nullptr; }
    operator T*() const { return Get(); }
    T* operator->() const { return &**this; }
    T& operator*() const {
        T* object = Get();
        if (!object) ThrowNullReference();
        return *object;
    }

    // Two Refs are equal when both are null or both refer to the same living thing.
    bool operator==(const Ref& other) const { return Get() == other.Get(); }
    template <PointsTo<const T> U>
    bool operator==(U* other) const {
        return Get() == other;
    }
    bool operator==(std::nullptr_t) const { return !Get(); }
    // A stable order for maps; it does not change when the target is destroyed.
    bool operator<(const Ref& other) const {
        return slot != other.slot ? slot < other.slot : generation < other.generation;
    }

private:
    template <class U>
    friend class Ref;
    friend struct std::hash<Ref<T>>;

    T* target = nullptr;
    uint32_t slot = 0;
    uint32_t generation = 1;
};

template <class T>
struct std::hash<Ref<T>> {
    size_t operator()(const Ref<T>& ref) const {
        return std::hash<uint64_t>()(uint64_t(ref.slot) << 32 | ref.generation);
    }
};
