#include "platform/ui/Input.h"

#include <algorithm>
#include <set>
#include <string>
#include <utility>

#include "platform/base/PerGame.h"
#include "platform/base/Screen.h"
#include "platform/base/Time.h"

namespace {

// Fingers are not exact. The distances are in millimetres.
constexpr float tapSlop = 1.5f, doubleTapDistance = 5;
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

struct InputState {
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
PerGame<InputState> inputState;

bool IsOver(const Touch& touch) {
    return touch.phase == TouchPhase::Ended || touch.phase == TouchPhase::Cancelled;
}

Touch* FindTouch(int finger) {
    for (Touch& touch : inputState->touches)
        if (touch.finger == finger) return &touch;
    return nullptr;
}

int CountTap(Vector2 position) {
    InputState::Tap& last = inputState->lastTap;
    bool again = last.time >= 0 && Time::RealNow() - last.time <= doubleTapSeconds &&
                 (position - last.position).Length() <= doubleTapDistance * Screen::PixelsPerMillimetre();
    last = {Time::RealNow(), position, again ? last.count + 1 : 1};
    return last.count;
}

void CancelTouches() {
    for (Touch& touch : inputState->touches)
        if (!IsOver(touch)) touch.phase = TouchPhase::Cancelled;
}

// False when it must wait for the next frame: each frame shows a finger only one beginning or end.
bool Apply(const PointerReport& report) {
    Touch* touch = FindTouch(report.finger);
    if (touch && (IsOver(*touch) || (touch->phase == TouchPhase::Began && !report.down))) return false;

    if (!touch && report.down) {
        inputState->touches.push_back(
            {report.finger, TouchPhase::Began, report.position, {}, CountTap(report.position)});
    } else if (touch) {
        touch->movement += report.position - touch->position;
        touch->position = report.position;
        if (!report.down)
            touch->phase = TouchPhase::Ended;
        else if (touch->phase != TouchPhase::Began && touch->movement != Vector2())
            touch->phase = TouchPhase::Moved;
    }
    if (inputState->touches.empty() || inputState->touches[0].finger == report.finger)
        inputState->pointer = report.position;
    return true;
}

void TellSlideFromRest(Touch& touch) {
    float slip = touch.isSliding ? tremble * Screen::PixelsPerMillimetre() : Input::DragThreshold();
    bool hasMoved = (touch.position - touch.restPosition).Length() > slip;
    if (touch.phase != TouchPhase::Began && !hasMoved) {
        if (Time::RealNow() > touch.restTime + restSeconds) touch.isSliding = false;
        return;
    }
    touch.isSliding = touch.phase != TouchPhase::Began;
    touch.restPosition = touch.position;
    touch.restTime = Time::RealNow();
}

void UpdateTouches() {
    std::erase_if(inputState->touches, IsOver);
    for (Touch& touch : inputState->touches) {
        touch.phase = TouchPhase::Stationary;
        touch.movement = {};
    }

    std::set<int> waiting;
    std::vector<PointerReport> later;
    for (const PointerReport& report : std::exchange(inputState->pointerReports, {})) {
        if (report.finger == AllFingers) {
            CancelTouches();
            later.clear();
            continue;
        }
        if (!waiting.contains(report.finger) && Apply(report)) continue;
        waiting.insert(report.finger);
        later.push_back(report);
    }
    inputState->pointerReports = std::move(later);
    for (Touch& touch : inputState->touches) TellSlideFromRest(touch);
}

void UpdateKeys() {
    inputState->wentDown.clear();
    inputState->typed.clear();
    for (const KeyReport& report : std::exchange(inputState->keyReports, {})) {
        if (!report.down) {
            inputState->held.erase(report.key);
            continue;
        }
        inputState->typed.insert(report.key);
        if (inputState->held.insert(report.key).second) inputState->wentDown.insert(report.key);
    }
}

}  // namespace

void Input::BeginFrame() {
    UpdateKeys();
    UpdateTouches();
    inputState->text = std::exchange(inputState->textReport, {});
    inputState->wheel = std::exchange(inputState->wheelReport, 0.0f);
}

bool Input::WentDown(std::string_view key) {
    return inputState->wentDown.contains(key);
}
bool Input::IsTyped(std::string_view key) {
    return inputState->typed.contains(key);
}

const std::vector<Touch>& Input::Touches() {
    return inputState->touches;
}
Vector2 Input::PointerPosition() {
    return inputState->pointer;
}
float Input::WheelMovement() {
    return inputState->wheel;
}
float Input::DragThreshold(float least) {
    return Screen::IsMeasured() ? std::max(least, tapSlop * Screen::PixelsPerMillimetre()) : least;
}

Vector3 Input::Acceleration() {
    return inputState->acceleration;
}
void Input::SetAcceleration(Vector3 acceleration) {
    inputState->acceleration = acceleration;
}

void Input::ReportKey(std::string_view key, bool down) {
    inputState->keyReports.push_back({std::string(key), down});
}
void Input::ReportPointer(int finger, Vector2 position, bool down) {
    inputState->pointerReports.push_back({finger, position, down});
}
void Input::ReportCancel() {
    inputState->pointerReports.push_back({AllFingers, {}, false});
}
void Input::ReportText(std::string_view typed) {
    inputState->textReport += typed;
}
void Input::ReportWheel(float movement) {
    inputState->wheelReport += movement;
}

std::string_view Input::TypedText() {
    return inputState->text;
}
