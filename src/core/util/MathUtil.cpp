/*
 * Terms and sums of arithmetic and geometric sequences, each given by its first two terms, with n
 * counted from 1.
 */
#include "core/util/MathUtil.h"

#include <cmath>

#include "platform/text/Random.h"

double MathUtil::GetArithCommonDiff(double a1, double a2) {
    return a2 - a1;
}

double MathUtil::ArithSeq(double a1, double a2, int n) {
    return a1 + (n - 1) * GetArithCommonDiff(a1, a2);
}

double MathUtil::SumArithSeq(double a1, double a2, int n) {
    // For 2, 5 and n = 4 the last term is 11, and 4 / 2.0 * (2 + 11) gives 26.
    return n / 2.0 * (a1 + ArithSeq(a1, a2, n));
}

double MathUtil::GetGeoRatio(double a1, double a2) {
    return a1 == 0 ? 0 : a2 / a1;
}

double MathUtil::GeoSeq(double a1, double a2, int n) {
    double ratio = GetGeoRatio(a1, a2);
    return ratio == 0 ? 0 : a1 * std::pow(ratio, n - 1);
}

double MathUtil::SumGeoSeq(double a1, double a2, int n) {
    double ratio = GetGeoRatio(a1, a2);
    if (ratio == 0) return 0;
    // All terms are equal here, and the formula below would divide by zero.
    if (ratio == 1) return a1 * n;
    return a1 * (1 - std::pow(ratio, n)) / (1 - ratio);
}

int MathUtil::GetRandomVal(int from, int to) {
    return Random().Range(from, to);
}
