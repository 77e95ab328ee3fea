#include "platform/routine/Routine.h"

#include <algorithm>
#include <vector>

#include "platform/base/Log.h"
#include "platform/base/PerGame.h"
#include "platform/base/Time.h"

using Kind = RoutineWait::Kind;

struct Routines::Waiter {
    Ref<Run> run;
    double due;  // in game or real time
    long frame;  // in which the wait began
    Kind kind;
};

struct Routines::State {
    std::vector<Waiter> waiting;  // in the order they began, as are the others
    std::vector<Waiter> forRoutines;
    std::vector<Waiter> forEndOfFrame;
    int running = 0;

    ~State() {
        for (auto* list : {&waiting, &forRoutines, &forEndOfFrame})
            for (size_t i = 0; i < list->size(); ++i)
                if (Run* run = (*list)[i].run) Stop(*run);
    }
};

Routines::State& Routines::Get() {
    static PerGame<State> state;
    return *state;
}

// ---- Starting, stepping, stopping

Routine::~Routine() {
    if (coroutine) coroutine.destroy();
}

bool Routine::Step(std::string* yielded) {
    if (!coroutine || coroutine.done()) return false;
    std::string unused;
    promise_type& run = coroutine.promise();
    run.yielded = yielded ? yielded : &unused;
    run.yielded->clear();
    Routines::Continue(run);
    run.yielded = nullptr;
    if (run.error) std::rethrow_exception(std::exchange(run.error, nullptr));
    return !coroutine.done();
}

RoutineHandle RoutineList::Start(Routine routine) {
    RoutineHandle handle;
    if (!routine) return handle;

    Routines::Run& run = std::exchange(routine.coroutine, {}).promise();
    handle.run = &run;
    run.host = this;
    run.next = first;
    if (first) first->previous = &run;
    first = &run;
    ++Routines::Get().running;
    Routines::Continue(run);
    Routines::Leave(run);
    return handle;
}

void RoutineList::StopAll() {
    while (first) Routines::Stop(*first);
}

void RoutineHandle::Stop() {
    if (RefTarget* target = run) Routines::Stop(static_cast<Routines::Run&>(*target));
}

int Routines::CountRunning() {
    return Get().running;
}

// Runs to the next wait or to the end, through all routines that are awaited on the way.
void Routines::Continue(Run& run) {
    run.isInside = true;
    do {
        run.goesOn = false;
        Run& current = *run.innermost;
        if (!current.HasLostSelf())
            Routine::Coroutine::from_promise(current).resume();
        else if (current.outer)
            current.ReturnToOuter();
        else if (run.host)
            Stop(run);
    } while (run.goesOn && !run.HasEnded());
}

// From now on it counts as ended; the frame stays as long as its code is running.
void Routines::Stop(Run& run) {
    run.EndReferences();
    --Get().running;
    if (run.next) run.next->previous = run.previous;
    (run.previous ? run.previous->next : run.host->first) = run.next;
    if (!run.isInside) Routine::Coroutine::from_promise(run).destroy();
}

void Routines::Leave(Run& run) {
    auto coroutine = Routine::Coroutine::from_promise(run);
    if (coroutine.done() && !run.HasEnded()) Stop(run);
    run.isInside = false;
    if (run.HasEnded()) coroutine.destroy();
}

// ---- Waiting

void Routines::ResumeDue() {
    State& state = Get();
    Resume(state.waiting);
    // Who waits for a routine goes on in the frame in which that one ends, and may itself be waited for.
    bool any = true;
    while (any) any = Resume(state.forRoutines);
}

void Routines::ResumeEndOfFrame() {
    std::vector<Waiter> waiters = std::exchange(Get().forEndOfFrame, {});
    for (const Waiter& waiter : waiters) {
        Run* run = waiter.run;
        if (!run) continue;
        Continue(*run);
        Leave(*run);
    }
}

// Resumes those whose wait is over, and says whether there were any. They may add to the list meanwhile.
bool Routines::Resume(std::vector<Waiter>& waiters) {
    size_t kept = 0;
    bool any = false;
    for (size_t i = 0; i < waiters.size(); ++i) {
        Waiter waiter = waiters[i];
        Run* run = waiter.run;
        if (!run) continue;
        if (!IsOver(waiter)) {
            waiters[kept++] = waiter;
            continue;
        }
        Continue(*run);
        Leave(*run);
        any = true;
    }
    waiters.resize(kept);
    return any;
}

bool Routines::IsOver(const Waiter& waiter) {
    constexpr double epsilon = 1e-9;  // sums of frame times fall a little short of round numbers
    if (waiter.frame == Time::FrameCount()) return false;
    switch (waiter.kind) {
        case Kind::Wait: return Time::Now() + epsilon >= waiter.due;
        case Kind::WaitReal: return Time::RealNow() + epsilon >= waiter.due;
        case Kind::Routine: return !waiter.run->wait->routine;
        case Kind::AsyncOperation:
            return !waiter.run->wait->operation || waiter.run->wait->operation->IsDone();
        case Kind::WaitUntil: break;
        default: return true;
    }

    Run& run = *waiter.run;
    if (run.innermost->HasLostSelf()) return true;  // the condition may use it
    bool holds = false;
    run.isInside = true;
    if (!TryRun("WaitUntil", [&] { holds = run.wait->until(); }) && !run.HasEnded()) Stop(run);
    bool goesOn = holds && !run.HasEnded();
    Leave(run);
    return goesOn;
}

void Routine::promise_type::BeginWait(const RoutineWait& newWait) {
    root->wait = &newWait;
    if (root->yielded && root->yielded->empty() && newWait.kind != Kind::NextFrame)
        *root->yielded = EnumName(newWait.kind);
    if (!root->host || root->HasEnded()) return;

    Routines::State& state = Routines::Get();
    double now = newWait.kind == Kind::WaitReal ? Time::RealNow() : Time::Now();
    auto& list = newWait.kind == Kind::EndOfFrame ? state.forEndOfFrame
                 : newWait.kind == Kind::Routine  ? state.forRoutines
                                                  : state.waiting;
    list.push_back({root, now + newWait.time.value, Time::FrameCount(), newWait.kind});
}

// ---- Routines within routines

void Routine::promise_type::Enter(promise_type& inner) {
    inner.outer = this;
    inner.root = root;
    root->innermost = &inner;
    root->goesOn = true;
}

void Routine::promise_type::ReturnToOuter() noexcept {
    if (!outer) return;
    root->innermost = outer;
    root->goesOn = true;
}

void Routine::promise_type::unhandled_exception() {
    // Nobody takes the error of a routine that was started, or stopped by now.
    if (root->host && (!outer || root->HasEnded()))
        Log::CurrentException("routine");
    else
        error = std::current_exception();
}

// ---- Memory of coroutine frames

namespace {

// A free list for each size, in steps of 64 bytes. Its frames stay with the program, whichever game is
// running.
constexpr size_t step = 64, sizes = 32;
struct FreeFrame {
    FreeFrame* next;
};
FreeFrame* freeFrames[sizes];

#ifdef __SANITIZE_ADDRESS__
constexpr bool keepsFrames = false;  // so that uses of a dead frame are found
#else
constexpr bool keepsFrames = true;
#endif

}  // namespace

void* Routine::promise_type::operator new(size_t size) {
    size_t index = (size + step - 1) / step;
    if (!keepsFrames || index >= sizes) return ::operator new(size);
    FreeFrame* frame = freeFrames[index];
    if (!frame) return ::operator new(step* index);
    freeFrames[index] = frame->next;
    return frame;
}

void Routine::promise_type::operator delete(void* frame, size_t size) {
    size_t index = (size + step - 1) / step;
    if (!keepsFrames || index >= sizes) return ::operator delete(frame);
    freeFrames[index] = new (frame) FreeFrame{freeFrames[index]};
}
