/*
 * Turns the part of the time that has passed into the part of the way covered, for each ease. The
 * Out forms are the In forms mirrored, 1 - f(1 - t), and the InOut forms join both halves at t =
 * 0.5.
 */
#include <cmath>
#include <numbers>

#include "platform/tween/Tween.h"

namespace {

constexpr float pi = std::numbers::pi_v<float>;

// Gives about 0.001 at t = 0, not 0; Evaluate answers both ends itself.
float InExpo(float t) {
    return std::exp2(10 * t - 10);
}
float InBack(float t) {
    constexpr float overshoot = 1.70158f;
    // Dips below 0 before it rises, to about -0.088 at t = 0.5.
    return t * t * ((overshoot + 1) * t - overshoot);
}

// Both halves of a curve that begins and ends gently, from the half that begins so.
template <class Half>
float InOut(Half half, float t) {
    return t < 0.5f ? half(2 * t) / 2 : 1 - half(2 - 2 * t) / 2;
}

}  // namespace

float Evaluate(Ease ease, float t) {
    // Exact ends matter: Write compares the result with 1 to set the target value itself.
    if (t <= 0) return 0;
    if (t >= 1) return 1;
    switch (ease) {
        case Ease::Linear: return t;
        case Ease::InSine: return 1 - std::cos(t * pi / 2);
        case Ease::OutSine: return std::sin(t * pi / 2);
        case Ease::InOutSine: return (1 - std::cos(t * pi)) / 2;
        case Ease::InQuad: return t * t;
        case Ease::OutQuad: return t * (2 - t);
        case Ease::InOutQuad: return t < 0.5f ? 2 * t * t : 1 - 2 * (1 - t) * (1 - t);
        case Ease::InExpo: return InExpo(t);
        case Ease::OutExpo: return 1 - InExpo(1 - t);
        case Ease::InOutExpo: return InOut(InExpo, t);
        case Ease::InBack: return InBack(t);
        case Ease::OutBack: return 1 - InBack(1 - t);
    }
    return t;
}
