/*
 * Loads level 1 and looks twice, 2 and 3.5 seconds after it is ready: first it must still wait,
 * then run unprompted.
 */
#include <gtest/gtest.h>

#include "hidden_object/level/GameHiddenObject.h"
#include "support/PlayerGame.h"

TEST(LevelLoading, ShowsTheGoalsForAMomentBeforeTheLevelStarts) {
    PlayerGame game;
    game.StartAtHome();
    game.LoadLevel(1);
    game.WaitForLevel();
    game.Run(2_s);
    EXPECT_FALSE(G::GameHiddenObject()->isStarted) << "there are goals to read";
    game.Run(1.5_s);
    EXPECT_TRUE(G::GameHiddenObject()->isStarted) << "Play was pressed before";
}
