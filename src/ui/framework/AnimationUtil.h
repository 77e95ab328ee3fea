#pragma once

#include "platform/text/DateTime.h"
#include "platform/tween/Tween.h"
#include "platform/ui/Text.h"

// Numbers and times that change while one looks at them.
class AnimationUtil {
public:
    // Counts to the new value: "1,234,567".
    static Tween AnimateScore(double currentValue, double newValue, Text* textMesh, Action onComplete = {},
                              Seconds duration = 1_s);

    // Writes what is left until `endTime`: "2 Days, 5:3:9", "05:03:09". True, and no text, when it is over.
    static bool RefreshTimeEnd(Text* textMesh, DateTime endTime);
};
