/*
 * Draws an index by weight, or a value behind a first draw that decides whether there is one at
 * all. Callers without weights of their own get a falling series from GeneratePercentages.
 */
#include "core/util/WeightedRolls.h"

#include <algorithm>
#include <cmath>
#include <numeric>

#include "core/engine/CDebug.h"
#include "platform/text/Random.h"

int WeightedRolls::Random(int from, int to) {
    return ::Random().Range(from, to);
}

int WeightedRolls::RollPriority(int count, const std::vector<int>& weights) {
    int total = std::accumulate(weights.begin(), weights.end(), 0);
    // Runs from 1 to the total, so a weight of 0 is never picked. With 140, 30, 18, 12 a roll of
    // 150 fails the first, leaves 10 and picks index 1.
    int left = Random(0, total) + 1;
    for (int i = 0; i < std::min(count, int(weights.size())); ++i) {
        int weight = weights[size_t(i)];
        CDebug::Log("RollPriority(", count, ", ", total, ") : randVal : ", left, ", percentages[", i,
                    "] : ", weight, " = ", weight >= left);
        if (weight >= left) return i;
        left -= weight;
    }
    return -1;
}

int WeightedRolls::RollValue(double chance, const std::vector<int>& values) {
    return RollValue(chance, values, GeneratePercentages(int(values.size())));
}

int WeightedRolls::RollValue(double chance, const std::vector<int>& values, const std::vector<int>& weights) {
    int drawn = Random(1, 10001);
    // From 0.01 to 100, so a chance of 100 always passes and 0 never does.
    double percent = drawn / 100.0;
    CDebug::Log("chance : ", chance, ", randVal : ", drawn, ", dRandVal : ", percent);
    if (percent > chance) return 0;
    int picked = RollPriority(int(values.size()), weights);
    return picked < 0 ? 0 : values[size_t(picked)];
}

std::vector<int> WeightedRolls::GeneratePercentages(int count) {
    std::vector<int> weights;
    // The clamp prevents a division by zero, and a share of 0 whose logarithm would be infinite.
    int share = 100 / std::clamp(count, 1, 100);
    int before = 0;
    for (int i = 1; i <= count; ++i) {
        // Running sums on a logarithmic scale; for four, 140, 170, 188 and 200, whose differences
        // are the weights.
        int sum = int(std::ceil(100 * std::log10(share * i)));
        CDebug::Log("GeneratePercentage(", count, ")[", i - 1, "] : ", sum - before);
        weights.push_back(sum - before);
        before = sum;
    }
    weights.push_back(0);
    return weights;
}
