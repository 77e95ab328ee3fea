#pragma once

#include <utility>

#include "platform/base/Event.h"

// An observable value: its subscribers are notified when it changes.
template <class T>
class Reactive {
public:
    Reactive(T initial = {}) : value(initial) {}
    Reactive(const Reactive&) = delete;
    Reactive& operator=(const Reactive&) = delete;

    const T& Get() const { return value; }
    operator const T&() const { return value; }

    void Set(T newValue) {
        if (newValue == value) return;
        value = newValue;
        hasChanged = true;
        if (isNotifying) return;  // set by a subscriber: the others shall get the two values in their order
        isNotifying = true;
        while (std::exchange(hasChanged, false)) changed.Raise(value);
        isNotifying = false;
    }
    Reactive& operator=(T newValue) {
        Set(newValue);
        return *this;
    }

    // Calls back immediately with the present value, then after every change, until `owner` is destroyed.
    template <class Owner, class F>
    void Subscribe(Owner* owner, F function) {
        Callback<T> callback(owner, function);
        changed += callback;
        callback(value);
    }
    void Unsubscribe(const Callback<T>& callback) { changed -= callback; }

private:
    T value;
    Event<T> changed;
    bool isNotifying = false, hasChanged = false;
};
