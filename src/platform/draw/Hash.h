#pragma once

#include <cstdint>
#include <cstring>
#include <span>

// A 64-bit hash of everything added to it, in its order: it tells one picture's parts from another's without
// keeping them. No two collide within a player's life.
class Hash {
public:
    uint64_t Value() const { return value; }
    bool operator==(const Hash&) const = default;

    void Add(uint64_t word) {
        value = (value ^ word) * 0x9E3779B97F4A7C15;
        value ^= value >> 32;
        value *= 0x9E3779B97F4A7C15;  // the highest bits of a word, too, must reach many others
    }
    // Plain data without gaps, in whole words of 32 bits.
    template <class T>
    void Add(std::span<const T> items) {
        static_assert(sizeof(T) % 4 == 0);
        const char* from = reinterpret_cast<const char*>(items.data());
        const char* end = from + items.size_bytes();
        for (uint64_t word; end - from >= 8; from += 8) {
            std::memcpy(&word, from, 8);
            Add(word);
        }
        if (uint32_t last; from != end) {
            std::memcpy(&last, from, 4);
            Add(last);
        }
    }

private:
    uint64_t value = 0x2545F4914F6CDD1D;
};
