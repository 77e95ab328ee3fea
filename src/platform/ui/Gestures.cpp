/*
 * Computes how a group of fingers moved, spread or lifted in this frame, and chooses the fingers
 * that count. FingerFilter::Fingers makes the choice from the current touches, and its result can
 * go to the functions of Gestures. Those keep nothing between frames: they get the former
 * positions by taking each touch's movement off its position.
 */
#include "platform/ui/Gestures.h"

#include <algorithm>

#include "platform/base/PerGame.h"
#include "platform/ui/EventSystem.h"

namespace {

struct GesturesState {
    bool isBlocked = false;
};
PerGame<GesturesState> gesturesState;

bool IsLifted(const Touch& touch) {
    return touch.phase == TouchPhase::Ended || touch.phase == TouchPhase::Cancelled;
}

// Fingers that came or went in this frame would make the middle jump.
std::vector<Touch> Steady(const std::vector<Touch>& fingers) {
    std::vector<Touch> steady = fingers;
    std::erase_if(steady,
                  [](const Touch& touch) { return touch.phase == TouchPhase::Began || IsLifted(touch); });
    return steady;
}

// The sum of the distances to the middle, now or before this frame's movement. Only the ratio of
// two such sums over the same fingers is used, so it needs no division by their count.
float Spread(const std::vector<Touch>& fingers, Vector2 center, bool before) {
    float spread = 0;
    for (const Touch& touch : fingers)
        spread += (touch.position - (before ? touch.movement : Vector2()) - center).Length();
    return spread;
}

}  // namespace

bool Gestures::IsBlocked() {
    return gesturesState->isBlocked;
}
void Gestures::SetBlocked(bool blocked) {
    gesturesState->isBlocked = blocked;
}

Vector2 Gestures::Movement(const std::vector<Touch>& fingers) {
    std::vector<Touch> steady = Steady(fingers);
    Vector2 sum;
    for (const Touch& touch : steady) sum += touch.movement;
    return steady.empty() ? Vector2() : sum / float(steady.size());
}

float Gestures::PinchRatio(const std::vector<Touch>& fingers) {
    std::vector<Touch> steady = Steady(fingers);
    // One finger has no distance to another, so it leaves the zoom as it is.
    if (steady.size() < 2) return 1;
    Vector2 center = Center(steady);
    // The middle has moved too, and its former place is needed here. Fingers now at x 100 and 300
    // that moved by -10 and 10 had a spread of 180 and have 200, a ratio of about 1.11.
    float before = Spread(steady, center - Movement(steady), true);
    float now = Spread(steady, center, false);
    // Fingers all on one point would give a division by zero or a zoom to nothing, so they count
    // as no change.
    return before > 0 && now > 0 ? now / before : 1;
}

Vector2 Gestures::Center(const std::vector<Touch>& fingers) {
    Vector2 sum;
    for (const Touch& touch : fingers) sum += touch.position;
    return fingers.empty() ? Vector2() : sum / float(fingers.size());
}

bool Gestures::AreAllLifted(const std::vector<Touch>& fingers) {
    return std::all_of(fingers.begin(), fingers.end(), IsLifted);
}

void FingerFilter::AddFinger(int finger) {
    // Stays set when fingers are removed: after RemoveAllFingers none count, rather than all
    // again.
    isByHand = true;
    // A finger added twice is kept once.
    if (std::find(chosen.begin(), chosen.end(), finger) == chosen.end()) chosen.push_back(finger);
}
void FingerFilter::RemoveFinger(int finger) {
    std::erase(chosen, finger);
}
void FingerFilter::RemoveAllFingers() {
    chosen.clear();
}

std::vector<Touch> FingerFilter::Fingers() const {
    std::vector<Touch> fingers = Input::Touches();
    std::erase_if(fingers, [&](const Touch& touch) {
        // The choice by hand comes first, and `requiredObject` is then not looked at.
        if (isByHand) return std::find(chosen.begin(), chosen.end(), touch.finger) == chosen.end();
        if (!requiredObject) return false;
        SceneObject* pressed = EventSystem::PressedObject(touch.finger);
        // Judged by where the finger was put down, so it still counts after sliding off the
        // object. One put down on nothing does not.
        return !pressed || !pressed->IsChildOf(requiredObject);
    });
    // Looks only at the fingers left by now, so a sliding finger elsewhere does not start this
    // gesture.
    bool isGesture =
        std::any_of(fingers.begin(), fingers.end(), [](const Touch& touch) { return touch.isSliding; });
    // The count must match exactly: with 2 required, a third finger stops the gesture.
    if (!isGesture || (requiredCount > 0 && int(fingers.size()) != requiredCount)) fingers.clear();
    return fingers;
}
