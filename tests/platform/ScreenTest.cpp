#include <gtest/gtest.h>

#include "platform/base/Screen.h"
#include "support/TestGame.h"

TEST(Screen, MeasuresForFingersInMillimetres) {
    TestGame game;
    struct Case {
        int width, height;
        float told, pixels;
    };
    // Without a word from the device it is a telephone, whose picture is 152 mm from corner to corner.
    const Case cases[] = {{2340, 1080, 0, 16.9f}, {1280, 720, 0, 9.6f}, {2340, 1080, 10, 10}};
    for (const Case& c : cases) {
        Screen::SetSize(c.width, c.height, c.told);
        EXPECT_NEAR(Screen::PixelsPerMillimetre(), c.pixels, 0.1f) << c.width << ", told " << c.told;
    }
}
