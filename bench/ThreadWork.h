#pragma once

#include <time.h>

// How long the calling thread has worked so far: other programs do not disturb this measurement.
inline double WorkInMilliseconds() {
    timespec now;
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &now);
    return double(now.tv_sec) * 1e3 + double(now.tv_nsec) / 1e6;
}
