#pragma once

#include <coroutine>
#include <exception>
#include <functional>
#include <memory>
#include <string>
#include <utility>

#include "platform/base/Seconds.h"
#include "platform/reflect/Variant.h"
#include "platform/routine/AsyncOperation.h"

// A coroutine, a function that runs over many frames:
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
// Write routines as member functions and take parameters by value. Store a lambda in a local before a
// co_await that uses it. After every co_await the world may have moved on. Only the routine's own object is
// sure to be there: when it is destroyed, the routine ends too, whatever it was started on.
//
// One can wait for: NextFrame(), EndOfFrame(), Wait(s), WaitReal(s), WaitUntil(f), another routine, a running
// routine's handle, and an operation. `co_yield value` waits for the next frame and shows the value to
// whoever steps the routine by hand. Each wait ends in a later frame, never within the call; only
// EndOfFrame() can end in the same one.
//
// `co_await ShowStars(3)` runs the other routine as a part of this one: its first step immediately, and this
// one goes on in the frame in which it ends. An error inside reaches this one like any exception. At the top
// it is logged.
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

    // Runs to the next wait without waiting for it; false when the routine has ended. Only for a routine that
    // was never started. `yielded` receives the text form of what it yields, or the name of the wait.
    bool Step(std::string* yielded = nullptr);

private:
    friend class RoutineList;
    explicit Routine(Coroutine coroutine) : coroutine(coroutine) {}
    Coroutine coroutine;
};

// A started routine. Stopping one that has ended, or an empty handle, is harmless. One that stops itself, or
// destroys what it runs on, still runs to its next wait.
class RoutineHandle {
public:
    bool IsRunning() const { return run.Get(); }
    void Stop();
    explicit operator bool() const { return IsRunning(); }
    bool operator==(const RoutineHandle&) const = default;

private:
    friend class RoutineList;
    Ref<RefTarget> run;
};

// What a routine can wait for.
struct RoutineWait {
    MEMBER_ENUM(Kind, NextFrame, EndOfFrame, Wait, WaitReal, WaitUntil, Routine, AsyncOperation)

    RoutineWait(Kind kind = Kind::NextFrame, Seconds time = {}) : kind(kind), time(time) {}
    RoutineWait(std::function<bool()> until) : kind(Kind::WaitUntil), until(std::move(until)) {}
    RoutineWait(RoutineHandle routine) : kind(Kind::Routine), routine(routine) {}
    RoutineWait(std::shared_ptr<const AsyncOperation> operation)
        : kind(Kind::AsyncOperation), operation(std::move(operation)) {}

    Kind kind;
    Seconds time;
    std::function<bool()> until;
    RoutineHandle routine;
    std::shared_ptr<const AsyncOperation> operation;
};

inline RoutineWait NextFrame() {
    return {};
}
inline RoutineWait EndOfFrame() {  // after drawing
    return RoutineWait::Kind::EndOfFrame;
}
inline RoutineWait Wait(Seconds time) {
    return {RoutineWait::Kind::Wait, time};
}
inline RoutineWait WaitReal(Seconds time) {
    return {RoutineWait::Kind::WaitReal, time};
}
inline RoutineWait WaitUntil(std::function<bool()> until) {  // asked once a frame
    return until;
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
    Routine::promise_type* first = nullptr;
};

// The scheduler of all routines, called by the frame loop only.
class Routines {
public:
    static void ResumeDue();  // routines whose wait has ended, in the order they began to wait
    static void ResumeEndOfFrame();
    static int CountRunning();

private:
    friend class Routine;
    friend class RoutineHandle;
    friend class RoutineList;
    using Run = Routine::promise_type;
    struct State;
    struct Waiter;

    static State& Get();
    static void Continue(Run& run);
    static void Stop(Run& run);
    static void Leave(Run& run);
    static bool IsOver(const Waiter& waiter);
    static bool Resume(std::vector<Waiter>& waiters);
};

// ---- How the compiler's coroutines become routines

// The state of one routine. Those that it awaits run as part of it: the outermost is the `root`, which alone
// is started, stopped and waited for.
struct Routine::promise_type : RefTarget {
    struct WaitAwaiter {
        RoutineWait wait;
        bool await_ready() { return false; }
        void await_suspend(Coroutine self) { self.promise().BeginWait(wait); }
        void await_resume() {}
    };
    struct NestedAwaiter {
        Routine inner;
        bool await_ready() { return !inner; }
        void await_suspend(Coroutine self) { self.promise().Enter(inner.coroutine.promise()); }
        void await_resume() {
            if (inner && inner.coroutine.promise().error)
                std::rethrow_exception(inner.coroutine.promise().error);
        }
    };
    struct EndAwaiter {
        bool await_ready() noexcept { return false; }
        void await_suspend(Coroutine self) noexcept { self.promise().ReturnToOuter(); }
        void await_resume() noexcept {}
    };

    promise_type() = default;
    // Gets what the routine is called with, first the object that it is a member of.
    template <class First, class... Others>
    explicit promise_type(First& first, Others&...) {
        using Self = std::remove_cvref_t<First>;  // GCC 12 gives it as a reference type
        if constexpr (std::is_base_of_v<RefTarget, Self>) {
            self = const_cast<Self*>(&first);
            hasSelf = true;
        }
    }

    Routine get_return_object() { return Routine(Coroutine::from_promise(*this)); }
    std::suspend_always initial_suspend() { return {}; }
    EndAwaiter final_suspend() noexcept { return {}; }
    void return_void() {}
    void unhandled_exception();

    template <class T>
    requires std::is_constructible_v<RoutineWait, T> WaitAwaiter await_transform(T&& what) {
        return {RoutineWait(std::forward<T>(what))};
    }
    // Takes the awaited routine over, as it runs only once. It lives in the expression, and with it in this
    // routine's frame.
    NestedAwaiter await_transform(Routine routine) { return {std::move(routine)}; }
    template <class T>
    WaitAwaiter yield_value(T&& value) {
        if (root->yielded) *root->yielded = Variant(std::forward<T>(value)).ToString();
        return {};
    }

    // Frames come and go by the thousand, so their memory is kept for the next one.
    static void* operator new(size_t size);
    static void operator delete(void* frame, size_t size);

    void BeginWait(const RoutineWait& wait);
    void Enter(promise_type& inner);
    void ReturnToOuter() noexcept;
    bool HasLostSelf() const { return hasSelf && !self; }

    Ref<RefTarget> self;
    bool hasSelf = false;

    promise_type* root = this;
    promise_type* outer = nullptr;
    std::exception_ptr error;  // for the outer one

    // The root's alone
    promise_type* innermost = this;
    const RoutineWait* wait = nullptr;  // lies in the innermost's frame
    std::string* yielded = nullptr;     // set while stepped by hand
    RoutineList* host = nullptr;        // null unless started
    promise_type* previous = nullptr;   // among the host's
    promise_type* next = nullptr;
    bool isInside = false;  // its code, or its WaitUntil, is running: the frame must stay
    bool goesOn = false;    // another routine of the chain has its turn without waiting
};
