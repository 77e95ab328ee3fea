#include <gtest/gtest.h>

#include "support/LevelGame.h"

TEST(LevelPlay, BeginsWithTheChosenThings) {
    LevelGame game;
    game.StartLevel({{"ObjectsSelected", "5"}, {"DronesLocked", "1"}});
    EXPECT_EQ(game.Level()._numberObjectRemaining, 6);
    EXPECT_EQ(game.Level().timeRemaining, 65) << "the commander gives five seconds";
}
