/*
 * Makes pseudorandom numbers by moving a 64-bit state in fixed steps and mixing it. Generators
 * without a seed of their own get one from NewSeed, which counts them in the State of the running
 * game. After Seed the results depend on the order in which generators are made, and the shared
 * one, made at its first use, counts too.
 */
#include "platform/text/Random.h"

#include <optional>
#include <random>

#include "platform/base/PerGame.h"

namespace {

// One step of SplitMix64: spreads any change of `value` over all bits.
uint64_t Mix(uint64_t value) {
    value = (value ^ (value >> 30)) * 0xBF58476D1CE4E5B9;
    value = (value ^ (value >> 27)) * 0x94D049BB133111EB;
    return value ^ (value >> 31);
}

// Seed replaces all of this: the count starts again and the shared generator goes, so a reference
// from Shared() must not be kept across it.
struct State {
    std::optional<uint64_t> seed;  // chosen by a test
    uint64_t made = 0;
    std::optional<Random> shared;
};

PerGame<State> run;

// With a test's seed the start stays the same, and only the count tells the generators apart. Mix
// maps different inputs to different results, so their seeds differ.
uint64_t NewSeed() {
    uint64_t start = run->seed ? *run->seed : uint64_t(std::random_device()()) << 32 | std::random_device()();
    return Mix(start + ++run->made);
}

}  // namespace

Random& Random::Shared() {
    if (!run->shared) run->shared.emplace();
    return *run->shared;
}

void Random::Seed(uint64_t seed) {
    *run = {.seed = seed};
}

Random::Random() : Random(NewSeed()) {}

int Random::Range(int from, int to) {
    if (from >= to) return from;
    // Counted in 64 bits, as the distance from INT_MIN to INT_MAX does not fit an int.
    uint64_t count = uint64_t(int64_t(to) - from);
    return int(from + int64_t((*this)() % count));
}

float Random::Value() {
    // Keeps the top 24 bits, as many as a float holds exactly. Dividing by the highest such number
    // lets 1 itself occur.
    return float((*this)() >> 40) / float((1 << 24) - 1);
}

uint64_t Random::operator()() {
    return Mix(state += 0x9E3779B97F4A7C15);
}
