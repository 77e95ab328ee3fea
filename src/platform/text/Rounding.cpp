/*
 * Rounds by the floating-point rounding mode in force, which by default takes halves to even.
 */
#include "platform/text/Rounding.h"

#include <algorithm>
#include <climits>
#include <cmath>

double RoundToEven(double value) {
    return std::nearbyint(value);
}

int RoundToInt(double value) {
    if (std::isnan(value)) return 0;
    // Limited before the cast, which is undefined for values outside int. NaN would pass the
    // clamp, hence the check above.
    return int(std::clamp(RoundToEven(value), double(INT_MIN), double(INT_MAX)));
}
