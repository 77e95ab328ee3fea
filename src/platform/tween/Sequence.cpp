/*
 * Builds sequences and plays their steps. A sequence is a tween record without a property, whose
 * extras hold the steps sorted by start. Join takes a tween out of the running list, and from then
 * on the sequence moves it by seeking instead of UpdateAll by advancing. SeekSteps turns a loop
 * and a time within it into a position, and plays the steps forward or back to it from the last
 * one. Steps may be sequences themselves, so seeking and rewinding go down through them.
 */
#include <algorithm>

#include "platform/tween/TweenRecord.h"

Sequence::Sequence() : Sequence(nullptr) {}

Sequence::Sequence(const RefTarget* target) {
    record = &TweenRecord::Start(target, nullptr, {}, {});
    record->GetExtras().isSequence = true;
}

Sequence& Sequence::Append(Tween tween) {
    if (!record) return *this;
    // The new step starts at the present end, and later Joins start with it. After a step of 2
    // seconds, an appended one starts at 2, and so does one joined to that.
    record->extras->lastStart = record->duration;
    return Join(tween);
}

Sequence& Sequence::Join(Tween tween) {
    if (!record || !tween.record || tween == *this) return *this;
    // Null when the tween is not in the running list, for example because a sequence already has
    // it.
    auto taken = TweenRecord::Take(tween.record);
    if (!taken) return *this;
    // A delay is kept as negative time. With 0.5 of it and a last start of 2, the step starts at
    // 2.5.
    double start = record->extras->lastStart + std::max(-taken->time, 0.0);
    if (taken->IsEndless()) taken->loops = 1;  // or the next step would never have its turn
    double length = taken->Length();
    record->duration = std::max(record->duration, start + length);
    auto& steps = record->extras->steps;
    // Steps with the same start stay in the order they were added. StepsForward relies on the
    // sorting to stop early.
    auto position =
        std::upper_bound(steps.begin(), steps.end(), start,
                         [](double time, const TweenRecord::Step& step) { return time < step.start; });
    steps.insert(position, {start, length, std::move(taken)});
    return *this;
}

Sequence& Sequence::AppendInterval(Seconds interval) {
    if (!record) return *this;
    // A Join after this starts together with the interval, not behind it.
    record->extras->lastStart = record->duration;
    record->duration += interval.value;
    return *this;
}

Sequence& Sequence::AppendCallback(Action callback) {
    return Append(CallAfter(nullptr, {}, std::move(callback)));
}

// Plays on to a time in a loop, through all loops in between.
void TweenRecord::SeekSteps(int loop, double within, bool callSteps) {
    // Each loop in between is played to its end, so that a long frame skips no callbacks.
    while (extras->loop < loop) {
        if (IsLoopBackwards(extras->loop))
            StepsBackward(0);
        else
            StepsForward(duration, callSteps);
        if (HasEnded()) return;
        if (HasLostAllSteps()) return Kill();
        // Other loop types go on from where this loop ended.
        if (loopType == LoopType::Restart) StepsBackward(0);
        ++extras->loop;
    }
    extras->loop = loop;
    double position = IsLoopBackwards(loop) ? duration - within : within;
    if (position < extras->position)
        StepsBackward(position);
    else
        StepsForward(position, callSteps);
}

void TweenRecord::StepsForward(double position, bool callSteps) {
    extras->position = position;
    for (size_t i = 0; i < extras->steps.size() && !HasEnded(); ++i) {  // callbacks may append more
        // Copies, because a callback that appends may move the steps in memory. The tween itself
        // stays where it is.
        auto [start, length] = std::pair(extras->steps[i].start, extras->steps[i].length);
        TweenRecord& tween = *extras->steps[i].tween;
        if (start > position + epsilon) return;
        if (tween.isPassed || tween.HasEnded() || tween.HasLostTarget()) continue;

        // Set before the seek, so that callbacks already see this step as no longer running.
        tween.isPassed = position + epsilon >= start + length;
        bool isCall = !tween.property && !tween.IsSequence();
        // Already marked as passed, so a skipped call is not made up for later in this loop.
        if (isCall && !callSteps) continue;
        tween.Seek(std::max(position - start, 0.0), callSteps);
        // Steps do not go through Advance, which would finish them, so their onComplete is called
        // here.
        if (tween.isPassed && !tween.HasEnded() && tween.extras) tween.extras->onComplete();
    }
}

// On the way back nothing is called but OnUpdate.
void TweenRecord::StepsBackward(double position) {
    extras->position = position;
    // Last to first: where several steps move the same property, the value from before the
    // earliest is written last and remains.
    for (size_t i = extras->steps.size(); i-- > 0 && !HasEnded();) {
        const Step& step = extras->steps[i];
        TweenRecord& tween = *step.tween;
        if (!tween.hasBegun || tween.HasEnded() || tween.HasLostTarget()) continue;
        // This step lies wholly before the position and stays at its end.
        if (position > step.start && position >= step.start + step.length) continue;

        tween.isPassed = false;
        if (position > step.start)
            tween.Seek(position - step.start);
        else
            tween.Rewind();
    }
}

// Only for a tween that has begun, since `from` is read at the first seek.
void TweenRecord::Rewind() {
    if (property) property->write(*this, from);
    if (!IsSequence()) return;
    StepsBackward(0);
    extras->loop = 0;
}

bool TweenRecord::HasLostAllSteps() const {
    bool hadAny = false;
    for (const Step& step : extras->steps) {
        const TweenRecord& tween = *step.tween;
        // Calls move nothing and do not count, so a sequence of calls alone is never taken as
        // lost.
        if (!tween.property && !tween.IsSequence()) continue;
        hadAny = true;
        bool isLost =
            tween.HasEnded() || tween.HasLostTarget() || (tween.IsSequence() && tween.HasLostAllSteps());
        if (!isLost) return false;
    }
    return hadAny;
}
