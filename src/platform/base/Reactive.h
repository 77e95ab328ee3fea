#pragma once

#include <utility>

#include "platform/base/Event.h"

// A value that tells its subscribers when it changes.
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
        hasNews = true;
        if (isTelling) return;  // set by a subscriber: the others shall hear the two values in their order
        isTelling = true;
        while (std::exchange(hasNews, false)) changed.Raise(value);
        isTelling = false;
    }
    Reactive& operator=(T newValue) {
        Set(newValue);
        return *this;
    }

    // Calls back at once with the present value, then after every change, until `owner` is destroyed.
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
    bool isTelling = false, hasNews = false;
};
