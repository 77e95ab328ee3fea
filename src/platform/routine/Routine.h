#pragma once

#include <coroutine>
#include <exception>
#include <functional>
#include <memory>
#include <string>
#include <utility>

#include "platform/base/Seconds.h"
#include "platform/reflect/Variant.h"
#include "platform/routine/Operation.h"

// A function that runs over many frames:
//
//     Routine UIPopupReward::ShowStars(int count) {
//         for (int i = 0; i < count; ++i) {
//             ShowStar(i);
//             co_await Wait(0.2_s);
//         }
//     }
//     ...
//     StartRoutine(ShowStars(3));  // on the component that it shall end with
//
// Write routines as member functions and take parameters by value. Store a lambda in a local before a co_await
// that uses it. After every co_await the world may have moved on.
//
// One can wait for: NextFrame(), EndOfFrame(), Wait(s), WaitReal(s), WaitUntil(f), another routine, a running
// routine's handle, and an operation. `co_yield value` waits for the next frame and shows the value to whoever
// steps the routine by hand. Each wait ends in a later frame, never within the call.
class [[nodiscard]] Routine {
public:
    struct promise_type;
    using Coroutine = std::coroutine_handle<promise_type>;

    Routine() = default;
    Routine(Routine&& other) noexcept : coroutine(std::exchange(other.coroutine, {})) {}
    Routine& operator=(Routine&& other) noexcept {
        std::swap(coroutine, other.coroutine);
        return *this;
    }
    ~Routine();

    explicit operator bool() const { return bool(coroutine); }

    // Runs to the next wait without waiting for it; false when the routine has ended. Only for a routine that was
    // never started. `yielded` receives the text form of what it waits for or yields.
    bool Step(std::string* yielded = nullptr);

private:
    friend class Routines;
    friend struct RoutineAwaiter;
    explicit Routine(Coroutine coroutine) : coroutine(coroutine) {}
    Coroutine coroutine;
};

// A started routine. Stopping one that has ended, or none, is harmless.
class RoutineHandle {
public:
    bool IsRunning() const;
    void Stop();
    explicit operator bool() const { return IsRunning(); }
    bool operator==(const RoutineHandle&) const = default;

private:
    friend class Routines;
    uint32_t slot = 0;
    uint32_t generation = 0;
};

// What a routine can wait for.
struct RoutineWait {
    enum class Kind { NextFrame, EndOfFrame, GameTime, RealTime, Until, Routine, Operation };

    Kind kind = Kind::NextFrame;
    Seconds time;
    std::function<bool()> until;
    RoutineHandle routine;
    std::shared_ptr<const Operation> operation;
    std::string text;  // of a yielded value
};

inline RoutineWait NextFrame() { return {}; }
inline RoutineWait EndOfFrame() { return {.kind = RoutineWait::Kind::EndOfFrame}; }
inline RoutineWait Wait(Seconds time) { return {.kind = RoutineWait::Kind::GameTime, .time = time}; }
inline RoutineWait WaitReal(Seconds time) { return {.kind = RoutineWait::Kind::RealTime, .time = time}; }
inline RoutineWait WaitUntil(std::function<bool()> until) {
    return {.kind = RoutineWait::Kind::Until, .until = std::move(until)};
}

// The running routines of one host: they end when the host says so or is destroyed.
class RoutineList {
public:
    RoutineList() = default;
    RoutineList(const RoutineList&) = delete;
    ~RoutineList() { StopAll(); }

    // Runs it up to its first wait, inside the call.
    RoutineHandle Start(Routine routine);
    void StopAll();

private:
    friend class Routines;
    uint32_t first = 0;
};

// The frame loop's side.
class Routines {
public:
    static void ResumeDue();          // routines whose wait has ended, in the order they began to wait
    static void ResumeEndOfFrame();
    static int CountRunning();

private:
    friend class RoutineHandle;
    friend class RoutineList;
    friend struct RoutineAwaiter;
    struct Run;
    struct State;
    static State& Get();
};
