#include "platform/ui/Input.h"

#include <algorithm>
#include <map>
#include <set>
#include <string>
#include <utility>

#include "platform/base/PerGame.h"
#include "platform/base/Screen.h"
#include "platform/base/Time.h"

namespace {

// Fingers are not exact. The distances are in millimetres.
constexpr float tapSlip = 1.5f, doubleTapDistance = 5;
constexpr float tremble = 0.4f;  // of a finger that has moved and now lies still
constexpr double restSeconds = 0.2, doubleTapSeconds = 0.3;

struct KeyReport {
    std::string key;
    bool down;
};
constexpr int AllFingers = -1;  // of a report that takes them away
struct PointerReport {
    int finger;
    Vector2 position;
    bool down;
};

struct State {
    std::vector<KeyReport> keyReports;
    std::vector<PointerReport> pointerReports;
    std::string textReport;
    float wheelReport = 0;

    std::set<std::string, std::less<>> held, wentDown, typed;
    std::string text;
    float wheel = 0;
    std::vector<Touch> touches;
    Vector2 pointer;
    Vector3 acceleration{0, -1, 0};

    struct Tap {
        double time = -1;
        Vector2 position;
        int count = 0;
    } lastTap;
};
PerGame<State> state;

bool IsOver(const Touch& touch) {
    return touch.phase == TouchPhase::Ended || touch.phase == TouchPhase::Cancelled;
}

Touch* FindTouch(int finger) {
    for (Touch& touch : state->touches)
        if (touch.finger == finger) return &touch;
    return nullptr;
}

int CountTap(Vector2 position) {
    State::Tap& last = state->lastTap;
    bool again = last.time >= 0 && Time::RealNow() - last.time <= doubleTapSeconds &&
                 (position - last.position).Length() <= doubleTapDistance * Screen::PixelsPerMillimetre();
    last = {Time::RealNow(), position, again ? last.count + 1 : 1};
    return last.count;
}

void CancelTouches() {
    for (Touch& touch : state->touches)
        if (!IsOver(touch)) touch.phase = TouchPhase::Cancelled;
}

// False when it must wait for the next frame: each frame shows a finger only one beginning or end.
bool Apply(const PointerReport& report) {
    Touch* touch = FindTouch(report.finger);
    if (touch && (IsOver(*touch) || (touch->phase == TouchPhase::Began && !report.down))) return false;

    if (!touch && report.down) {
        state->touches.push_back(
            {report.finger, TouchPhase::Began, report.position, {}, CountTap(report.position)});
    } else if (touch) {
        touch->movement += report.position - touch->position;
        touch->position = report.position;
        if (!report.down)
            touch->phase = TouchPhase::Ended;
        else if (touch->phase != TouchPhase::Began && touch->movement != Vector2())
            touch->phase = TouchPhase::Moved;
    }
    if (state->touches.empty() || state->touches[0].finger == report.finger) state->pointer = report.position;
    return true;
}

void TellSlideFromRest(Touch& touch) {
    float slip = touch.isSliding ? tremble * Screen::PixelsPerMillimetre() : Input::TapSlip();
    bool hasMoved = (touch.position - touch.restPlace).Length() > slip;
    if (touch.phase != TouchPhase::Began && !hasMoved) {
        if (Time::RealNow() > touch.restTime + restSeconds) touch.isSliding = false;
        return;
    }
    touch.isSliding = touch.phase != TouchPhase::Began;
    touch.restPlace = touch.position;
    touch.restTime = Time::RealNow();
}

void UpdateTouches() {
    std::erase_if(state->touches, IsOver);
    for (Touch& touch : state->touches) {
        touch.phase = TouchPhase::Still;
        touch.movement = {};
    }

    std::set<int> waiting;
    std::vector<PointerReport> later;
    for (const PointerReport& report : std::exchange(state->pointerReports, {})) {
        if (report.finger == AllFingers) {
            CancelTouches();
            later.clear();
            continue;
        }
        if (!waiting.contains(report.finger) && Apply(report)) continue;
        waiting.insert(report.finger);
        later.push_back(report);
    }
    state->pointerReports = std::move(later);
    for (Touch& touch : state->touches) TellSlideFromRest(touch);
}

void UpdateKeys() {
    state->wentDown.clear();
    state->typed.clear();
    for (const KeyReport& report : std::exchange(state->keyReports, {})) {
        if (!report.down) {
            state->held.erase(report.key);
            continue;
        }
        state->typed.insert(report.key);
        if (state->held.insert(report.key).second) state->wentDown.insert(report.key);
    }
}

}  // namespace

void Input::BeginFrame() {
    UpdateKeys();
    UpdateTouches();
    state->text = std::exchange(state->textReport, {});
    state->wheel = std::exchange(state->wheelReport, 0.0f);
}

bool Input::WentDown(std::string_view key) {
    return state->wentDown.contains(key);
}
bool Input::IsTyped(std::string_view key) {
    return state->typed.contains(key);
}

const std::vector<Touch>& Input::Touches() {
    return state->touches;
}
Vector2 Input::PointerPosition() {
    return state->pointer;
}
float Input::TapSlip() {
    return tapSlip * Screen::PixelsPerMillimetre();
}
float Input::WheelMovement() {
    return state->wheel;
}

Vector3 Input::Acceleration() {
    return state->acceleration;
}
void Input::SetAcceleration(Vector3 acceleration) {
    state->acceleration = acceleration;
}

void Input::ReportKey(std::string_view key, bool down) {
    state->keyReports.push_back({std::string(key), down});
}
void Input::ReportPointer(int finger, Vector2 position, bool down) {
    state->pointerReports.push_back({finger, position, down});
}
void Input::ReportCancel() {
    state->pointerReports.push_back({AllFingers, {}, false});
}
void Input::ReportText(std::string_view typed) {
    state->textReport += typed;
}
void Input::ReportWheel(float movement) {
    state->wheelReport += movement;
}

std::string_view Input::TypedText() {
    return state->text;
}
