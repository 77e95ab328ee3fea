#pragma once

// Banker's rounding: the nearest whole number, halves to the even one. 2.5 gives 2, 3.5 gives 4. This is the
// rounding of amounts in code; texts round halves away from zero (see Format.h).
double RoundToEven(double value);
int RoundToInt(double value);  // the same; the nearest int when out of range

// `count` + `more`. It stays at the highest int instead of overflowing, which would make it negative.
inline int SaturatingAdd(int count, double more) {
    return RoundToInt(count + more);
}
