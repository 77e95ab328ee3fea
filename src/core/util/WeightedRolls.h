#pragma once

#include <vector>

// Random picks where the first ones are the likeliest. Part of GameUtil.
class WeightedRolls {
public:
    static int Random(int from, int to);  // from..to-1

    // An index below `count`; -1 when there is nothing to pick.
    static int RollPriority(int count) { return RollPriority(count, GeneratePercentages(count)); }
    static int RollPriority(int count, const std::vector<int>& weights);
    // One of the values with a chance in percent, else 0.
    static int RollValue(double chance, const std::vector<int>& values);
    static int RollValue(double chance, const std::vector<int>& values, const std::vector<int>& weights);

    // The usual weights: 140, 30, 18, 12 for four, and a closing 0.
    static std::vector<int> GeneratePercentages(int count);
};
