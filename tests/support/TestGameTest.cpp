/*
 * Checks that TestGame itself fails a test when it should: on errors in the log that do not match
 * the expected ones, and on taps at things a player could not reach. Each expected failure is
 * caught and compared by its text.
 */
#include "support/TestGame.h"

#include <gtest/gtest-spi.h>
#include <gtest/gtest.h>

#include "platform/base/Log.h"

// Tests rely on being told when something is wrong.

TEST(TestGame, FailsOnErrorsThatNobodyExpected) {
    // The game lives inside the block because its destructor reports the errors. Exactly one
    // failure is allowed, so this also shows that the wanted error passed.
    EXPECT_NONFATAL_FAILURE(
        {
            TestGame game;
            game.ExpectError("wanted");
            Log::Error("a wanted error");
            Log::Error("another error");
        },
        "unexpected error: another error");
    EXPECT_NONFATAL_FAILURE(
        {
            TestGame game;
            game.ExpectError("wanted");
        },
        "no error came with: wanted");
}

TEST(TestGame, TapsOnlyWhatThePlayerCouldTap) {
    TestGame game;
    // `cover` comes after `covered` and so lies above it. `away` is 1000 from the middle, more
    // than the 960 of half the screen.
    game.Make(R"({"name": "popup", "size": [800, 600], "children": [
        {"name": "open", "size": [100, 50], "pos": [0, 200], "Image": {}},
        {"name": "covered", "size": [100, 50], "Image": {}},
        {"name": "cover", "size": [200, 100], "Image": {}},
        {"name": "away", "size": [100, 50], "pos": [1000, 0], "Image": {}},
        {"name": "faded", "CanvasGroup": {"alpha": 0}, "Image": {}},
        {"name": "hidden", "active": false, "Image": {}}]})");
    game.Tap("popup/open");
    EXPECT_NONFATAL_FAILURE(game.Tap("covered"), "cover covers it");
    EXPECT_NONFATAL_FAILURE(game.Tap("away"), "lies off the screen");
    EXPECT_NONFATAL_FAILURE(game.Tap("faded"), "is not shown");
    EXPECT_NONFATAL_FAILURE(game.Tap("hidden"), "is not shown");
    // An `open` exists, but nothing named `frame` is above it.
    EXPECT_THROW(game.Tap("frame/open"), std::runtime_error);
}
