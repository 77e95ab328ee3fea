#pragma once

#include <array>
#include <memory>
#include <vector>

#include "platform/tween/Tween.h"

// What a running tween consists of; only for files that add kinds of tweens.

using TweenNumbers = std::array<float, 4>;

// Something that can be tweened: how to read its numbers and how to write them.
struct TweenProperty {
    void (*read)(TweenRecord& tween);  // into `from`
    void (*write)(TweenRecord& tween, const TweenNumbers& numbers);
    // The numbers at t = 0..1, when they do not simply go from `from` to `to`.
    TweenNumbers (*shape)(const TweenRecord& tween, float t) = nullptr;
};

class TweenRecord : public RefTarget {
public:
    struct Step {
        double start;
        double length;
        std::unique_ptr<TweenRecord> tween;
    };
    // What few tweens have.
    struct Extras {
        Action onUpdate, onComplete;
        std::function<double()> get;
        std::function<void(double)> set;
        double numberFrom = 0, numberTo = 0;

        bool isSequence = false;
        std::vector<Step> steps;  // by start
        double lastStart = 0;     // of the step that Join goes beside
        int loop = 0;             // which one it is in
        double position = 0;      // in this loop
    };

    // Starts one. `target` is what is moved, or null.
    static TweenRecord& Start(const RefTarget* target, const TweenProperty* property, TweenNumbers to,
                              Seconds duration);
    Tween Handle();

    template <class T>
    T& Target() const {
        return static_cast<T&>(*target.Get());
    }
    Extras& GetExtras() {
        if (!extras) extras = std::make_unique<Extras>();
        return *extras;
    }

    TweenNumbers from{}, to{};
    const TweenProperty* property = nullptr;
    TweenNumbers settings{};  // of the property's shape

private:
    friend class Tween;
    friend class Sequence;
    struct State;

    static constexpr double epsilon = 1e-9;  // sums of frame times fall a little short of round numbers

    static State& Get();
    static std::unique_ptr<TweenRecord> Take(TweenRecord* record);
    // Calls `visit` for all that belong to `owner`, those in sequences included.
    template <class Visit>
    static void VisitAll(const RefTarget* owner, Visit visit);
    template <class Visit>
    void VisitSteps(const RefTarget* owner, Visit visit);

    bool HasLostTarget() const { return hasTarget && !target; }
    bool IsSequence() const { return extras && extras->isSequence; }
    bool IsLoopBackwards(int loop) const { return loopType == LoopType::PingPong && loop % 2 == 1; }
    bool IsEndless() const { return loops == Endless && duration > epsilon; }
    double Length() const { return duration * (IsEndless() ? 1 : std::max(loops, 1)); }

    void Advance(double seconds);
    void Seek(double time, bool callSteps = true);
    void SeekInLoop(int loop, double within, bool callSteps = true);
    void Write(int loop, double within);
    void Finish();
    void Complete();
    void Kill();

    void SeekSteps(int loop, double within, bool callSteps);
    void StepsForward(double position, bool callSteps);
    void StepsBackward(double position);
    void Rewind();
    bool HasLostAllSteps() const;

    Ref<RefTarget> target;
    const RefTarget* object = nullptr;  // the scene object that the target belongs to; compared only
    double time = 0;                    // since its delay ended
    double duration = 0;                // of one loop
    long madeInFrame = 0;
    int loops = 1;
    Ease ease = Ease::OutQuad;
    LoopType loopType = LoopType::Restart;
    bool hasTarget = false;
    bool realTime = false;
    bool hasBegun = false;
    bool isPassed = false;  // in a sequence: it has reached its end
    std::unique_ptr<Extras> extras;
};
