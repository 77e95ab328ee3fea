/*
 * Keeps the running tweens of a game and moves them each frame. Start adds a record to the list,
 * UpdateAll advances it, and Seek finds the loop and the time within it, from which Write sets the
 * target. Tween is the handle through which the game sets options, and without a record its
 * setters do nothing. While the list is walked no entry is removed: Kill ends a record but leaves
 * it there, Take leaves a null, and CloseGaps clears both away after the walk.
 */
#include "platform/tween/Tween.h"

#include <algorithm>
#include <cmath>

#include "platform/base/PerGame.h"
#include "platform/base/Time.h"
#include "platform/object/Component.h"
#include "platform/tween/TweenRecord.h"

struct TweenRecord::State {
    // In the order they were made. One is null when a sequence took it.
    std::vector<std::unique_ptr<TweenRecord>> tweens;
    bool hasGaps = false;  // null or ended tweens

    void CloseGaps();
};

TweenRecord::State& TweenRecord::Get() {
    static PerGame<State> state;
    return *state;
}

void TweenRecord::State::CloseGaps() {
    // Cleared first, so that a Kill from something freed below sets it again for the next frame.
    if (!std::exchange(hasGaps, false)) return;
    // Freed last, because their callbacks may hold things that use tweens.
    std::vector<std::unique_ptr<TweenRecord>> ended;
    size_t kept = 0;
    // Keeps the order: from A, null, B, the B is swapped into the second place and the null cut
    // off.
    for (auto& tween : tweens) {
        if (tween && tween->HasEnded())
            ended.push_back(std::move(tween));
        else if (tween)
            std::swap(tweens[kept++], tween);
    }
    tweens.resize(kept);
}

// Out of the running tweens, into a sequence.
std::unique_ptr<TweenRecord> TweenRecord::Take(TweenRecord* record) {
    State& state = Get();
    // Nearly always it has just been made.
    auto found =
        std::find_if(state.tweens.rbegin(), state.tweens.rend(), [&](auto& t) { return t.get() == record; });
    if (found == state.tweens.rend()) return nullptr;
    state.hasGaps = true;
    return std::move(*found);
}

// ---- One tween

TweenRecord& TweenRecord::Start(const RefTarget* target, const TweenProperty* property, TweenNumbers to,
                                Seconds duration) {
    auto record = std::make_unique<TweenRecord>();
    record->target = const_cast<RefTarget*>(target);
    // Tells a tween made without a target from one whose target has gone.
    record->hasTarget = target;
    // Lets KillAll and the like reach a component's tweens through its object too.
    if (auto component = dynamic_cast<const Component*>(target)) record->object = component->object;
    record->property = property;
    record->to = to;
    record->duration = std::max(duration.value, 0.0);
    record->madeInFrame = Time::FrameCount();
    Get().tweens.push_back(std::move(record));
    // The list may move its pointers as it grows, but the record stays in place, so this reference
    // holds.
    return *Get().tweens.back();
}

Tween TweenRecord::Handle() {
    Tween tween;
    tween.record = this;
    return tween;
}

void TweenRecord::Advance(double seconds) {
    time += seconds;
    // Still in its delay: a delay of 0.5 starts `time` at -0.5, and the target is neither read nor
    // written before 0.
    if (time + epsilon < 0) return;
    Seek(std::max(time, 0.0));
    // Asks HasEnded first, because a callback during the seek may have killed the tween.
    if (!HasEnded() && !IsEndless() && time + epsilon >= Length()) Finish();
}

void TweenRecord::Seek(double newTime, bool callSteps) {
    // The end belongs to the last loop at its full length, not to the start of one more. With 3
    // loops of 2 seconds, 5 is 1 second into loop 2, and 6 is the end of loop 2.
    if (!IsEndless() && newTime + epsilon >= Length())
        return SeekInLoop(std::max(loops, 1) - 1, duration, callSteps);
    int loop = int(newTime / duration);
    SeekInLoop(loop, newTime - loop * duration, callSteps);
}

// Puts the target where it is `within` seconds into a loop.
void TweenRecord::SeekInLoop(int loop, double within, bool callSteps) {
    // Reads the starting value at the first seek, not when the tween is made, so a step in a
    // sequence begins where the steps before it left the target.
    if (!std::exchange(hasBegun, true) && property) property->read(*this);
    if (property) Write(loop, within);
    if (!extras) return;
    if (extras->isSequence) SeekSteps(loop, within, callSteps);
    if (!HasEnded()) extras->onUpdate();
}

void TweenRecord::Write(int loop, double within) {
    // The comparison also covers a duration of 0, which would else divide 0 by 0.
    float part = within >= duration ? 1 : float(within / duration);
    // Turned round before the ease, so the way back follows the same curve: a part of 0.25 becomes
    // 0.75.
    if (IsLoopBackwards(loop)) part = 1 - part;
    float t = Evaluate(ease, part);
    if (property->shape) return property->write(*this, property->shape(*this, t));
    // Writes the end value itself, free of the rounding errors of the sum below.
    if (t == 1) return property->write(*this, to);

    TweenNumbers numbers;
    // From 10 to 20, t = 0.25 gives 12.5. Eases that overshoot give a t outside 0 to 1, and so
    // numbers beyond both ends.
    for (size_t i = 0; i < numbers.size(); ++i) numbers[i] = from[i] + (to[i] - from[i]) * t;
    property->write(*this, numbers);
}

void TweenRecord::Finish() {
    // Comes before the callback, which thus finds this tween ended and can start another. The
    // record and its extras last until CloseGaps.
    Kill();
    if (extras && !HasLostTarget()) extras->onComplete();
}

void TweenRecord::Complete() {
    if (HasLostTarget()) return Kill();
    bool endless = IsEndless();
    // Jumps to the end without the calls of a sequence. An endless tween goes to the end of its
    // present loop, so one of 2 seconds at time 5 ends loop 2, and is then killed without
    // onComplete.
    SeekInLoop(endless ? int(std::max(time, 0.0) / duration) : std::max(loops, 1) - 1, duration, false);
    if (HasEnded()) return;
    endless ? Kill() : Finish();
}

void TweenRecord::Kill() {
    EndReferences();
    Get().hasGaps = true;
    if (!extras) return;
    // The steps are not in the running list, so they have to be ended from here.
    for (Step& step : extras->steps) step.tween->Kill();
}

template <class Visit>
void TweenRecord::VisitSteps(const RefTarget* owner, Visit visit) {
    if (HasEnded()) return;
    if (target && (target == owner || object == owner)) visit(*this);
    if (!extras) return;
    // Goes by index, because a callback may append steps. A sequence without a target is not
    // visited itself, but its steps are.
    for (size_t i = 0; i < extras->steps.size(); ++i) extras->steps[i].tween->VisitSteps(owner, visit);
}

template <class Visit>
void TweenRecord::VisitAll(const RefTarget* owner, Visit visit) {
    auto& tweens = Get().tweens;
    size_t count = tweens.size();  // without those that callbacks add
    for (size_t i = 0; i < count; ++i)
        if (tweens[i]) tweens[i]->VisitSteps(owner, visit);
}

// ---- The handle

Tween& Tween::SetEase(Ease ease) {
    if (record) record->ease = ease;
    return *this;
}
Tween& Tween::SetDelay(Seconds delay) {
    // Join reads this once, so a delay set on a step afterwards does not move it.
    if (record) record->time = -delay.value;
    return *this;
}
Tween& Tween::SetLoops(int count, LoopType type) {
    if (!record) return *this;
    record->loops = count;
    record->loopType = type;
    return *this;
}
Tween& Tween::SetRealTime(bool realTime) {
    if (record) record->realTime = realTime;
    return *this;
}
Tween& Tween::OnUpdate(Action callback) {
    if (record) record->GetExtras().onUpdate = std::move(callback);
    return *this;
}
Tween& Tween::OnComplete(Action callback) {
    if (record) record->GetExtras().onComplete = std::move(callback);
    return *this;
}

bool Tween::IsRunning() const {
    // A step that has played to its end is not running, though its sequence keeps it and may play
    // it again.
    return record && !record->HasLostTarget() && !record->isPassed;
}
Tween::operator RoutineWait() const {
    // The condition holds its own copy of the handle, since the wait may outlast this one.
    return WaitUntil([tween = *this] { return !tween.IsRunning(); });
}
void Tween::Kill() {
    if (record) record->Kill();
}
void Tween::Complete() {
    if (record) record->Complete();
}

void Tween::KillAll(const RefTarget* target) {
    TweenRecord::VisitAll(target, [](TweenRecord& tween) { tween.Kill(); });
}
void Tween::CompleteAll(const RefTarget* target) {
    TweenRecord::VisitAll(target, [](TweenRecord& tween) { tween.Complete(); });
}
bool Tween::IsTweening(const RefTarget* target) {
    bool found = false;
    TweenRecord::VisitAll(target, [&](TweenRecord& tween) { found |= !tween.isPassed; });
    return found;
}

int Tween::CountRunning() {
    const auto& tweens = TweenRecord::Get().tweens;
    // A sequence counts as one, whatever the number of its steps.
    return int(std::count_if(tweens.begin(), tweens.end(), [](auto& tween) {
        return tween && !tween->HasEnded() && !tween->HasLostTarget();
    }));
}

void Tween::UpdateAll() {
    TweenRecord::State& state = TweenRecord::Get();
    size_t count = state.tweens.size();  // those made by callbacks begin in the next frame
    for (size_t i = 0; i < count; ++i) {
        // A plain pointer to the record, because callbacks may add tweens and move the list's own
        // pointers.
        TweenRecord* tween = state.tweens[i].get();
        if (!tween || tween->HasEnded()) continue;
        // Ends without onComplete, as there is nothing left that could arrive.
        if (tween->HasLostTarget()) {
            tween->Kill();
            continue;
        }
        // At a time scale of 0 such tweens are not even sought, so a new one first writes when
        // time runs again.
        if (Time::Scale() == 0 && !tween->realTime) continue;
        // One that was made since the frame began has not lived through it.
        bool isNew = tween->madeInFrame == Time::FrameCount();
        // Even with 0 seconds a new tween without a delay is begun and written, and one without
        // length finishes at once.
        tween->Advance(isNew ? 0 : tween->realTime ? Time::RealDelta() : Time::Delta());
    }
    state.CloseGaps();
}
