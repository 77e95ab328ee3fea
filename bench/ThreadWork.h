#pragma once

#include <time.h>

#include <algorithm>
#include <chrono>

// The CPU time of the calling thread so far: other programs do not disturb this measurement.
inline double WorkInMilliseconds() {
    timespec now;
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &now);
    return double(now.tv_sec) * 1e3 + double(now.tv_nsec) / 1e6;
}

// Milliseconds of a frame: as the player waits, and the main thread's share, which others on a busy machine
// hardly change.
struct Spent {
    double all = 0, main = 0;

    Spent LongerOf(const Spent& other) const {
        return {std::max(all, other.all), std::max(main, other.main)};
    }
};

template <class Work>
Spent Measure(Work work) {
    auto start = std::chrono::steady_clock::now();
    double used = WorkInMilliseconds();
    work();
    std::chrono::duration<double, std::milli> all = std::chrono::steady_clock::now() - start;
    return {all.count(), WorkInMilliseconds() - used};
}
