// What can be tweened: scene objects, and any number through functions.

#include <algorithm>
#include <cmath>
#include <numbers>

#include "platform/base/Angle.h"
#include "platform/object/SceneObject.h"
#include "platform/tween/TweenRecord.h"

namespace {

TweenNumbers ToNumbers(Vector2 v) {
    return {v.x, v.y};
}
TweenNumbers ToNumbers(Vector3 v) {
    return {v.x, v.y, v.z};
}
void FromNumbers(const TweenNumbers& numbers, Vector2& v) {
    v = {numbers[0], numbers[1]};
}
void FromNumbers(const TweenNumbers& numbers, Vector3& v) {
    v = {numbers[0], numbers[1], numbers[2]};
}

template <auto get>
void Read(TweenRecord& tween) {
    tween.from = ToNumbers((tween.Target<SceneObject>().*get)());
}
template <auto get, auto set>
void Write(TweenRecord& tween, const TweenNumbers& numbers) {
    auto& object = tween.Target<SceneObject>();
    auto value = (object.*get)();
    FromNumbers(numbers, value);
    (object.*set)(value);
}

// A vector of a scene object, and one axis of it that leaves the others alone.
template <auto get, auto set>
constexpr TweenProperty whole{Read<get>, Write<get, set>};
template <auto get, auto set, auto axis>
constexpr TweenProperty part{
    [](TweenRecord& tween) { tween.from[0] = (tween.Target<SceneObject>().*get)().*axis; },
    [](TweenRecord& tween, const TweenNumbers& numbers) {
        auto& object = tween.Target<SceneObject>();
        // The value is read anew at each write, so the other axes keep what anyone else has set
        // meanwhile. That lets MoveLocalXTo and MoveLocalYTo run side by side on one object.
        auto value = (object.*get)();
        value.*axis = numbers[0];
        (object.*set)(value);
    }};

// The record holds a pointer to its property, so this takes a reference to a constant with static
// storage. A null object gives an empty handle and starts nothing.
template <const TweenProperty& property>
Tween To(SceneObject* object, TweenNumbers to, Seconds duration) {
    return object ? TweenRecord::Start(object, &property, to, duration).Handle() : Tween();
}

// Each of these stands for two template arguments, the getter first, as `whole`, `part` and
// StartPunch take them.
#define ANCHORED &SceneObject::AnchoredPosition, &SceneObject::SetAnchoredPosition
#define LOCAL &SceneObject::LocalPosition, &SceneObject::SetLocalPosition
#define WORLD &SceneObject::Position, &SceneObject::SetPosition
#define SCALE &SceneObject::LocalScale, &SceneObject::SetLocalScale
#define SIZE &SceneObject::SizeDelta, &SceneObject::SetSizeDelta
#define ROTATION &SceneObject::LocalRotation, &SceneObject::SetLocalRotation

}  // namespace

Tween MoveTo(SceneObject* object, Vector2 position, Seconds duration) {
    return To<whole<ANCHORED>>(object, ToNumbers(position), duration);
}
Tween MoveYTo(SceneObject* object, float y, Seconds duration) {
    return To<part<ANCHORED, &Vector2::y>>(object, {y}, duration);
}
Tween MoveLocalTo(SceneObject* object, Vector3 position, Seconds duration) {
    return To<whole<LOCAL>>(object, ToNumbers(position), duration);
}
Tween MoveLocalXTo(SceneObject* object, float x, Seconds duration) {
    return To<part<LOCAL, &Vector3::x>>(object, {x}, duration);
}
Tween MoveLocalYTo(SceneObject* object, float y, Seconds duration) {
    return To<part<LOCAL, &Vector3::y>>(object, {y}, duration);
}
Tween MoveWorldTo(SceneObject* object, Vector3 position, Seconds duration) {
    return To<whole<WORLD>>(object, ToNumbers(position), duration);
}
Tween MoveWorldXTo(SceneObject* object, float x, Seconds duration) {
    return To<part<WORLD, &Vector3::x>>(object, {x}, duration);
}
Tween MoveWorldYTo(SceneObject* object, float y, Seconds duration) {
    return To<part<WORLD, &Vector3::y>>(object, {y}, duration);
}
Tween ScaleTo(SceneObject* object, float scale, Seconds duration) {
    // Three braced values can only mean the Vector3 overload, so this does not call itself.
    return ScaleTo(object, {scale, scale, scale}, duration);
}
Tween ScaleTo(SceneObject* object, Vector3 scale, Seconds duration) {
    return To<whole<SCALE>>(object, ToNumbers(scale), duration);
}
Tween ScaleYTo(SceneObject* object, float scale, Seconds duration) {
    return To<part<SCALE, &Vector3::y>>(object, {scale}, duration);
}
Tween ResizeTo(SceneObject* object, Vector2 sizeDelta, Seconds duration) {
    return To<whole<SIZE>>(object, ToNumbers(sizeDelta), duration);
}
Tween RotateFullyTo(SceneObject* object, Vector3 degrees, Seconds duration) {
    return To<whole<ROTATION>>(object, ToNumbers(degrees), duration);
}

// Shifts the start and not the end, so that the end value stays as given. The remainder lies
// within -180..180: from 350 to 10 it is remainder(340, 360) = -20, so the start becomes -10 and
// the object turns 20 degrees onwards instead of 340 back.
Tween RotateTo(SceneObject* object, float degrees, Seconds duration) {
    constexpr auto readFromNearerSide = [](TweenRecord& tween) {
        float from = tween.Target<SceneObject>().LocalRotation().z;
        tween.from[0] = tween.to[0] + std::remainder(from - tween.to[0], 360.0f);
    };
    static constexpr TweenProperty property{readFromNearerSide, part<ROTATION, &Vector3::z>.write};
    return To<property>(object, {degrees}, duration);
}

// ---- Swinging

namespace {

// `settings` are the number of swings and what each shape makes of the others.

float CountSwings(int vibrato, Seconds duration) {
    // A whole number lets the sine in Punch end at a zero, and at least two swings give one to
    // each side. A vibrato of 10 over 0.25 s makes 2.5, so 2; over 0.5 s it makes 5.
    return std::max(2.0f, std::floor(float(vibrato * duration.value)));
}

// Back and forth with less and less strength. The elasticity says how far it swings to the other side.
TweenNumbers Punch(const TweenRecord& tween, float t) {
    // Here `to` holds the strength and no end value. Each half wave of the sine is one swing: with
    // 2 swings, t = 0.25 gives 1 * 0.75 of the strength, and t = 0.75 gives -1 * 0.25, times the
    // elasticity. An elasticity of 0 leaves out the other side altogether.
    auto [swings, elasticity, unused, unused2] = tween.settings;
    TweenNumbers numbers = tween.from;
    if (t >= 1) return numbers;
    float swing = std::sin(std::numbers::pi_v<float> * swings * t) * (1 - t);
    if (swing < 0) swing *= elasticity;
    for (size_t i = 0; i < numbers.size(); ++i) numbers[i] += tween.to[i] * swing;
    return numbers;
}

template <auto get, auto set>
Tween StartPunch(SceneObject* object, Vector3 strength, Seconds duration, int vibrato, float elasticity) {
    static constexpr TweenProperty property{Read<get>, Write<get, set>, Punch};
    if (!object) return {};
    TweenRecord& tween = TweenRecord::Start(object, &property, ToNumbers(strength), duration);
    tween.settings = {CountSwings(vibrato, duration), elasticity};
    return tween.Handle();
}

// Where the n-th swing of a shake ends, as a part of its strength: roughly opposite the one before.
Vector2 ShakePoint(const TweenRecord& tween, int n) {
    auto [swings, randomness, fadeOut, seed] = tween.settings;
    // No offset at the first and the last point, so a shake leaves from its start value and
    // returns to it.
    if (n == 0 || n >= int(swings)) return {};
    // Depends on n and the seed alone: every frame within a swing computes the same two points
    // again, and nothing needs to be stored.
    float noise = std::sin(float(n) * 78.233f + seed) * 43758.547f;  // as good as random
    noise -= std::floor(noise);
    // Odd points lie around 180 degrees and even ones around 0, each off by up to `randomness` to
    // either side; with 0 it shakes along the x axis only.
    float angle = (180 * float(n) + randomness * (noise * 2 - 1)) / DegreesPerRadian;
    return {std::cos(angle), std::sin(angle)};
}

TweenNumbers Shake(const TweenRecord& tween, float t) {
    auto [swings, randomness, fadeOut, seed] = tween.settings;
    // Goes in a straight line from point to point: with 10 swings, t = 0.25 is position 2.5,
    // halfway from point 2 to point 3. At t = 1 both points are zero, so it ends on the start
    // value even without fading.
    float position = t * swings;
    int swing = int(position);
    Vector2 from = ShakePoint(tween, swing), to = ShakePoint(tween, swing + 1);
    Vector2 offset = (from + (to - from) * (position - float(swing))) * tween.to[0];
    if (fadeOut != 0) offset = offset * (1 - t);
    return {tween.from[0] + offset.x, tween.from[1] + offset.y, tween.from[2]};
}

TweenNumbers Jump(const TweenRecord& tween, float t) {
    if (t >= 1) return tween.to;
    auto [power, jumps, unused, unused2] = tween.settings;
    // How much of the present jump is done, 0..1. 4x(1 - x) is a parabola with its top of 1 in the
    // middle, so `power` is the height above the straight line: with 2 jumps, t = 0.25 is the top
    // of the first.
    float inJump = t * jumps - std::floor(t * jumps);
    TweenNumbers numbers = tween.from;
    for (size_t i = 0; i < numbers.size(); ++i) numbers[i] += (tween.to[i] - tween.from[i]) * t;
    numbers[1] += power * 4 * inJump * (1 - inJump);
    return numbers;
}

}  // namespace

Tween PunchPosition(SceneObject* object, Vector3 strength, Seconds duration, int vibrato, float elasticity) {
    return StartPunch<LOCAL>(object, strength, duration, vibrato, elasticity);
}
Tween PunchScale(SceneObject* object, Vector3 strength, Seconds duration, int vibrato, float elasticity) {
    return StartPunch<SCALE>(object, strength, duration, vibrato, elasticity);
}
Tween PunchRotation(SceneObject* object, Vector3 strength, Seconds duration, int vibrato, float elasticity) {
    return StartPunch<ROTATION>(object, strength, duration, vibrato, elasticity);
}

Tween ShakePosition(SceneObject* object, Seconds duration, float strength, int vibrato, float randomness,
                    bool fadeOut) {
    static constexpr TweenProperty property{whole<LOCAL>.read, whole<LOCAL>.write, Shake};
    if (!object) return {};
    static int shakes = 0;
    TweenRecord& tween = TweenRecord::Start(object, &property, {strength}, duration);
    // The running number as a seed gives successive shakes different paths. It wraps at 1000 to
    // stay small, because the sine of a large float argument loses its fine steps.
    tween.settings = {CountSwings(vibrato, duration), randomness, float(fadeOut), float(++shakes % 1000)};
    return tween.Handle();
}

Tween JumpLocalTo(SceneObject* object, Vector3 position, float power, int jumps, Seconds duration) {
    static constexpr TweenProperty property{whole<LOCAL>.read, whole<LOCAL>.write, Jump};
    if (!object) return {};
    TweenRecord& tween = TweenRecord::Start(object, &property, ToNumbers(position), duration);
    tween.settings = {power, float(jumps)};
    return tween.Handle();
}

// ---- Numbers and calls

Tween TweenTo(const RefTarget* owner, std::function<double()> get, std::function<void(double)> set, double to,
              Seconds duration) {
    // Goes from 0 to 1, because the numbers of a tween are too coarse for large counts.
    static constexpr TweenProperty property{
        [](TweenRecord& tween) {
            TweenRecord::Extras& extras = tween.GetExtras();
            TryRun("tween", [&] { extras.numberFrom = extras.get(); });
        },
        [](TweenRecord& tween, const TweenNumbers& numbers) {
            TweenRecord::Extras& extras = tween.GetExtras();
            double t = numbers[0];
            // At the end `numberTo` itself is set, because the sum can round: from 1e16 to 1 it
            // would give 0.
            double value =
                t == 1 ? extras.numberTo : extras.numberFrom + (extras.numberTo - extras.numberFrom) * t;
            TryRun("tween", [&] { extras.set(value); });
        }};
    // The read above leaves `from` at 0, so with an end of 1 numbers[0] is the share of the way.
    TweenRecord& tween = TweenRecord::Start(owner, &property, {1}, duration);
    TweenRecord::Extras& extras = tween.GetExtras();
    extras.get = std::move(get);
    extras.set = std::move(set);
    extras.numberTo = to;
    return tween.Handle();
}

// A tween with no property and no length: only its delay passes, then its completion makes the
// call. It ends silently with its owner, and killing the handle drops the call too.
Tween CallAfter(const RefTarget* owner, Seconds delay, Action callback) {
    Tween tween = TweenRecord::Start(owner, nullptr, {}, {}).Handle();
    return tween.SetDelay(delay).OnComplete(std::move(callback));
}
