#pragma once

#include <algorithm>
#include <vector>

#include "platform/base/Color.h"
#include "platform/reflect/TypeInfo.h"

// Colours along a way from 0 to 1, blending into each other.
struct Gradient {
    struct Stop {
        float at = 0;
        Color color;
        FIELDS(at, color)
    };
    std::vector<Stop> stops;  // in ascending order
    FIELDS(stops)

    // Before the first stop and after the last their colours go on. Without any it is white.
    Color Evaluate(float t) const {
        auto next = std::upper_bound(stops.begin(), stops.end(), t,
                                     [](float at, const Stop& s) { return at < s.at; });
        if (stops.empty()) return {};
        if (next == stops.begin()) return next->color;
        if (next == stops.end()) return stops.back().color;
        const Stop& last = *(next - 1);
        return Lerp(last.color, next->color, (t - last.at) / (next->at - last.at));
    }
};
