#pragma once

#include <algorithm>
#include <utility>

#include "platform/base/Seconds.h"

// How long to wait before trying again what keeps failing: 1 s at first, then twice as long each time, up to
// half a minute.
class Backoff {
public:
    Seconds Next() { return std::exchange(next, std::min(next * 2, 30_s)); }
    void Reset() { next = 1_s; }  // it worked

private:
    Seconds next = 1_s;
};
