#pragma once

// Nearest whole number, halves to the even one: 2.5 gives 2, 3.5 gives 4. This is the rounding of amounts in
// code; texts round halves away from zero (see Format.h).
double RoundToEven(double value);
int RoundToInt(double value);  // the same; the nearest int when out of range

// `count` and so many more. It stays at the highest int, beyond which it would begin far below 0.
inline int SaturatingAdd(int count, double more) {
    return RoundToInt(count + more);
}
