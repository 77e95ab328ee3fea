#pragma once

#include <string>

#include "platform/base/Vector.h"
#include "platform/reflect/Variant.h"
#include "platform/text/Format.h"
#include "platform/text/Random.h"
#include "platform/text/TimeSpan.h"

// Small operations on types that are not the game's own.

class TimeSpanExtensions {
public:
    // "26:03:04": the hours go on counting after a day.
    static std::string ToHHMMSSFormat(TimeSpan span) {
        return Format("{0:00}:{1:00}:{2:00}", span.ticks / TimeSpan::TicksPerHour, span.Minutes(),
                      span.Seconds());
    }
    // "02:03:04" for the same: countdowns leave whole days out.
    static std::string ToClockFormat(TimeSpan span) {
        return ToHHMMSSFormat(TimeSpan(span.ticks % TimeSpan::TicksPerDay));
    }
};

class Vector3Extensions {
public:
    static Vector3 Invert(Vector3 vector) { return {1 / vector.x, 1 / vector.y, 1 / vector.z}; }
};

class ListExtensions {
public:
    // Each element's text on a line of its own.
    template <class List>
    static std::string ToCsvFormat(const List& list) {
        std::string text;
        for (const auto& element : list) text += ToString(element) + "\n";
        return text;
    }
};

class IListExtensions {
public:
    template <class List>
    static void Shuffle(List& list) {
        Random::Shared().Shuffle(list);
    }
};
