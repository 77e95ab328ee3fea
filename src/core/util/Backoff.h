#pragma once

#include <algorithm>
#include <utility>

#include "platform/base/Seconds.h"

// Exponential backoff: how long to wait before the next retry of what keeps failing. 1 s at first, then twice
// as long each time, up to 30 s.
class Backoff {
public:
    Seconds Next() { return std::exchange(next, std::min(next * 2, 30_s)); }
    void Reset() { next = 1_s; }  // it worked

private:
    Seconds next = 1_s;
};
