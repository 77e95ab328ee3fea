#pragma once

#include <memory>

// A static whose value belongs to one run of the game. It is made on first use, and all of them end together,
// last made first, when the run ends; so each test starts with a fresh game.
//
//     static PerGame<InputState> state;
//     state->pointer = ...;
class PerGameBase {
public:
    static void EndAll();
    static int RunNumber();  // another one after each EndAll; any thread may ask

protected:
    void Register();  // called when the value has just been made
    virtual void End() = 0;
    ~PerGameBase() = default;
};

template <class T>
class PerGame : PerGameBase {
public:
    constexpr PerGame() = default;

    T& operator*() {
        if (!value) Make();
        return *value;
    }
    T* operator->() { return &**this; }
    bool Exists() const { return value != nullptr; }

private:
    void Make() {
        value = new T();
        Register();
    }
    void End() override {
        delete value;
        value = nullptr;
    }

    T* value = nullptr;  // plain, so that a late static destructor can still ask
};
