#pragma once

// Sequences of numbers, given by their first two terms; `n` counts terms from 1.
class MathUtil {
public:
    static double GetArithCommonDiff(double a1, double a2);
    static double ArithSeq(double a1, double a2, int n);     // the n-th term of a1, a2, a2 + (a2 - a1), ...
    static double SumArithSeq(double a1, double a2, int n);  // of the first n terms

    static double GetGeoRatio(double a1, double a2);  // 0 when a1 is 0; the sequence is all 0 then
    static double GeoSeq(double a1, double a2, int n);
    static double SumGeoSeq(double a1, double a2, int n);

    static int GetRandomVal(int from, int to);  // from..to-1
};
