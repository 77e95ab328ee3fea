#pragma once

#include <gtest/gtest.h>

#include "platform/base/MainQueue.h"
#include "platform/draw/Renderer.h"

// Redraws of dirty regions alone must show the same as a whole new frame: this compares the two after each
// frame of a game that draws as players' games do.
class DirtyRegionChecker : public RefTarget {
public:
    DirtyRegionChecker() { LookEachFrame({this, &DirtyRegionChecker::Look}); }
    ~DirtyRegionChecker() override {
        EXPECT_EQ(wrongFrames, 0) << "of " << frames;
        // Mesa's software renderer itself does not always mix colours in quite the same way.
        EXPECT_LE(almostRightFrames, frames / 200) << "of " << frames;
    }

    int frames = 0;
    int restingFrames = 0;  // with nothing to renew
    int smallChanges = 0;   // in less than half of the window

private:
    static void LookEachFrame(Action look) {
        if (look.IsCallable()) MainQueue::Post([=] { look(), LookEachFrame(look); });
    }

    void Look() {
        Rect change = Renderer::TakeDirtyRect();
        Renew(Renderer::ReadScreen(), change);
        Renderer::InvalidateBackBuffer();
        int difference = LargestDifference(Renderer::ReadScreen());
        ++frames;
        wrongFrames += difference > 3;
        float size = change.width * change.height;
        bool isNew = size > 0;  // what rests looks as it did before
        almostRightFrames += isNew && difference > 0 && difference <= 3;
        restingFrames += size == 0;
        smallChanges += size > 0 && size < float(seen.width * seen.height) / 2;
    }

    void Renew(const Pixels& drawn, const Rect& change) {
        if (seen.width != drawn.width || seen.height != drawn.height)
            seen = {drawn.width, drawn.height, std::vector<uint8_t>(drawn.rgba.size())};
        int top = drawn.height - int(change.y + change.height);
        for (int y = top; y < top + int(change.height); ++y) {
            size_t start = (size_t(y) * drawn.width + size_t(change.x)) * 4;
            std::copy_n(&drawn.rgba[start], size_t(change.width) * 4, &seen.rgba[start]);
        }
    }

    int LargestDifference(const Pixels& whole) const {
        int largest = 0;
        if (seen.rgba == whole.rgba) return largest;
        for (size_t i = 0; i < whole.rgba.size(); ++i)
            largest = std::max(largest, std::abs(seen.rgba[i] - whole.rgba[i]));
        return largest;
    }

    Pixels seen;
    int wrongFrames = 0, almostRightFrames = 0;
};
