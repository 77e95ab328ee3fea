#pragma once

#include <string_view>
#include <vector>

#include "platform/base/Vector.h"

enum class TouchPhase { Began, Moved, Stationary, Ended, Cancelled };

struct Touch {
    int finger = 0;
    TouchPhase phase = TouchPhase::Began;
    Vector2 position;  // screen pixels, from the lower left
    Vector2 movement;  // in this frame
    int tapCount = 1;  // 2 for the second of two quick taps on one spot

    // It has moved farther than a tap slips, and does not rest again. This tells taps from drags everywhere.
    bool isSliding = false;
    Vector2 restPosition;  // it was there last before it moved on,
    double restTime = 0;   // in real time
};

// What the player does with keys and fingers, as of this frame. The mouse acts as one touch.
class Input {
public:
    static bool WentDown(std::string_view key);  // in this frame; "Escape" is the back key, letters are "A"
    static bool IsTyped(std::string_view key);   // went down, or repeats while held; for editing texts

    static const std::vector<Touch>& Touches();
    static Vector2 PointerPosition();
    static float WheelMovement();  // in notches, up is positive
    // The touch slop: how far a finger may slip and still tap, in pixels. On screens that tell their size it
    // is at least what fingers need.
    static float DragThreshold(float least = 5);

    static Vector3 Acceleration();  // of the device; constant here
    static void SetAcceleration(Vector3 acceleration);

    // What the window, or a test, reports. It counts from the next frame's input phase on. A key reported
    // down again while it is held repeats.
    static void ReportKey(std::string_view key, bool down);
    static void ReportPointer(int finger, Vector2 position, bool down);
    static void ReportCancel();  // the device took all fingers away, as for a phone call
    static void ReportText(std::string_view typed);
    static void ReportWheel(float movement);

    static std::string_view TypedText();  // in this frame, for input fields

    static void BeginFrame();  // called by the frame loop only
};
