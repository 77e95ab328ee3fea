/*
 * Holds the frame loop's clocks for one run of the game. One call per frame sets both deltas and
 * adds them to the totals; the getters only read what it left.
 */
#include "platform/base/Time.h"

#include <algorithm>

#include "platform/base/PerGame.h"

namespace {

struct Clocks {
    double scale = 1;
    double delta = 0, realDelta = 0;
    double now = 0, realNow = 0;
    long frames = 0;
};

PerGame<Clocks> clocks;

}  // namespace

double Time::Delta() {
    return clocks->delta;
}

double Time::RealDelta() {
    return clocks->realDelta;
}

double Time::Now() {
    return clocks->now;
}

double Time::RealNow() {
    return clocks->realNow;
}

long Time::FrameCount() {
    return clocks->frames;
}

double Time::Scale() {
    return clocks->scale;
}

void Time::SetScale(double scale) {
    // Shows in the game delta only from the next advance on.
    clocks->scale = std::max(scale, 0.0);
}

void Time::Advance(double realSeconds) {
    clocks->realDelta = realSeconds;
    // With a scale of 0.5, a frame of 0.02 s moves game time by 0.01 s and real time by 0.02 s.
    clocks->delta = realSeconds * clocks->scale;
    clocks->realNow += clocks->realDelta;
    clocks->now += clocks->delta;
    ++clocks->frames;
}
