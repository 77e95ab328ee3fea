#pragma once

#include <vector>

#include "platform/base/Ref.h"
#include "platform/ui/Input.h"

class SceneObject;

// What fingers do together on the screen, for moving and zooming a picture.
class Gestures {
public:
    // While set, whoever moves things by gestures leaves them alone: the player drags something else.
    static bool IsBlocked();
    static void SetBlocked(bool blocked);

    static Vector2 Movement(const std::vector<Touch>& fingers);  // of their middle in this frame, in pixels
    static float PinchRatio(const std::vector<Touch>& fingers);  // above 1: they part; exactly 1: no change
    static Vector2 Center(const std::vector<Touch>& fingers);
    static bool AreAllLifted(const std::vector<Touch>& fingers);  // also when there is none
};

// Chooses which fingers count for a gesture: all of them, or once one was added by hand, those alone.
struct FingerFilter {
    Ref<SceneObject> requiredObject;  // only fingers that were put down on it or below it
    int requiredCount = 0;            // only this many fingers together; 0: any number

    void AddFinger(int finger);
    void RemoveFinger(int finger);
    void RemoveAllFingers();
    // Those of this frame that count, lifted ones included. None do before one of them slides: the others may
    // tap, or rest on the picture.
    std::vector<Touch> Fingers() const;

private:
    bool isByHand = false;
    std::vector<int> chosen;
};
