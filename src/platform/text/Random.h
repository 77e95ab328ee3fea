#pragma once

#include <algorithm>
#include <cstdint>
#include <limits>

// Uniform pseudorandom numbers. Use the shared generator; `Random()` is a new one of its own.
//
//     int reward = Random::Shared().Range(0, rewards.size());
class Random {
public:
    static Random& Shared();
    // For tests: the shared generator and all new ones give the same numbers after the same seed.
    static void Seed(uint64_t seed);

    Random();  // differs from every other, also from one made at the same moment
    explicit Random(uint64_t seed) : state(seed) {}

    int Range(int from, int to);  // from..to-1; `from` when there is nothing between
    float Range(float from, float to) { return from + (to - from) * Value(); }
    float Value();  // 0..1, both included

    template <class List>
    void Shuffle(List& list) {
        for (int i = int(list.size()) - 1; i > 0; --i) std::swap(list[i], list[Range(0, i + 1)]);
    }

    // What the standard library's distributions and algorithms ask for.
    using result_type = uint64_t;
    static constexpr uint64_t min() { return 0; }
    static constexpr uint64_t max() { return std::numeric_limits<uint64_t>::max(); }
    uint64_t operator()();

private:
    uint64_t state;
};
