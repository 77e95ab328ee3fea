#pragma once

#include <functional>

#include "platform/base/Callback.h"
#include "platform/base/Color.h"
#include "platform/base/Seconds.h"
#include "platform/base/Vector.h"
#include "platform/reflect/Enum.h"
#include "platform/routine/Routine.h"

class SceneObject;
class TweenRecord;

ENUM(Ease, Linear, InSine, OutSine, InOutSine, InQuad, OutQuad, InOutQuad, InExpo, OutExpo, InOutExpo, InBack,
     OutBack)
ENUM(LoopType, Restart, PingPong)
inline constexpr int Endless = -1;

// The animation of a value, interpolated to another one with easing. A plain handle: copy it, keep it, let it
// go; it runs on by itself.
//
//     FadeTo(canvasGroup, 1, 0.25_s).OnComplete({this, &UIPanel::ShowFinish});
//     tween = MoveTo(object, {0, 300}, 0.5_s).SetLoops(Endless, LoopType::PingPong);
//     ...
//     tween.Kill();
//
// The start value is read when the tween begins, in the next tween phase or after its delay; the end value is
// written exactly. It goes on while its object is inactive and ends silently with it. Two tweens on one
// property run side by side. Callbacks may start, kill and destroy anything.
class Tween {
public:
    Tween() = default;

    Tween& SetEase(Ease ease);  // OutQuad unless set
    Tween& SetDelay(Seconds delay);
    Tween& SetLoops(int count, LoopType type = LoopType::Restart);
    Tween& SetRealTime(bool realTime = true);  // goes on at time scale 0
    Tween& OnUpdate(Action callback);
    Tween& OnComplete(Action callback);  // replaces the former one; also while it runs

    bool IsRunning() const;
    void Kill();  // the value stays, no callback
    // Writes the end value, of an endless tween that of the present loop; a finite one then calls OnComplete.
    void Complete();
    explicit operator bool() const { return IsRunning(); }
    bool operator==(const Tween&) const = default;
    operator RoutineWait() const;  // co_await FadeTo(...): until it has ended, also when it was killed

    // All tweens of one target: an object (its widgets' tweens included) or a single component.
    static void KillAll(const RefTarget* target);
    static void CompleteAll(const RefTarget* target);
    static bool IsTweening(const RefTarget* target);

    static void UpdateAll();  // called by the frame loop only
    static int CountRunning();

protected:
    friend class TweenRecord;
    friend class Sequence;
    Ref<TweenRecord> record;
};

// Tweens in a row. Steps of no length are kept in order; time left over in a frame goes to the next step. Its
// own clock counts for all of them. Loops go through the values of the first time. Complete() leaves out the
// callbacks that are steps of their own.
//
//     Sequence()
//         .Append(ScaleTo(star, 1.2f, 0.1_s))
//         .Append(ScaleTo(star, 1, 0.1_s))
//         .AppendCallback({this, &UIPanel::ShowNextStar});
class Sequence : public Tween {
public:
    Sequence();  // ends by itself when its steps have run; an endless one when their targets are gone
    explicit Sequence(const RefTarget* target);  // ends with this target, and KillAll(target) finds it

    Sequence& Append(Tween tween);
    Sequence& Join(Tween tween);  // beside the one appended last
    Sequence& AppendInterval(Seconds interval);
    Sequence& AppendCallback(Action callback);
};

// ---- Any number, through a setter. `owner` may be null.
Tween TweenTo(const RefTarget* owner, std::function<double()> get, std::function<void(double)> set, double to,
              Seconds duration);
// A call after game time, in the tween phase.
Tween CallAfter(const RefTarget* owner, Seconds delay, Action callback);

// ---- Scene objects
Tween MoveTo(SceneObject* object, Vector2 anchoredPosition, Seconds duration);
Tween MoveYTo(SceneObject* object, float anchoredY, Seconds duration);
Tween MoveLocalTo(SceneObject* object, Vector3 localPosition, Seconds duration);
Tween MoveLocalXTo(SceneObject* object, float x, Seconds duration);
Tween MoveLocalYTo(SceneObject* object, float y, Seconds duration);
Tween MoveWorldTo(SceneObject* object, Vector3 position, Seconds duration);
Tween MoveWorldXTo(SceneObject* object, float x, Seconds duration);
Tween MoveWorldYTo(SceneObject* object, float y, Seconds duration);
Tween ScaleTo(SceneObject* object, float scale, Seconds duration);
Tween ScaleTo(SceneObject* object, Vector3 scale, Seconds duration);
Tween ScaleYTo(SceneObject* object, float scale, Seconds duration);
Tween ResizeTo(SceneObject* object, Vector2 sizeDelta, Seconds duration);
Tween RotateTo(SceneObject* object, float degrees, Seconds duration);         // about z, the shortest way
Tween RotateFullyTo(SceneObject* object, Vector3 degrees, Seconds duration);  // through all angles in between

// They swing about the present value and end exactly on it.
Tween PunchPosition(SceneObject* object, Vector3 strength, Seconds duration, int vibrato = 10,
                    float elasticity = 1);
Tween PunchScale(SceneObject* object, Vector3 strength, Seconds duration, int vibrato = 10,
                 float elasticity = 1);
Tween PunchRotation(SceneObject* object, Vector3 strength, Seconds duration, int vibrato = 10,
                    float elasticity = 1);
Tween ShakePosition(SceneObject* object, Seconds duration, float strength, int vibrato = 10,
                    float randomness = 90, bool fadeOut = true);
Tween JumpLocalTo(SceneObject* object, Vector3 localPosition, float power, int jumps, Seconds duration);

// The easing curve at t = 0..1: exactly 0 and 1 at its ends.
float Evaluate(Ease ease, float t);
