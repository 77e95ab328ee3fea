/*
 * Runs the tester's routines that no console button starts, one after another in the same game, so
 * each meets what the earlier ones left. Apart from the last line, a routine passes when it runs
 * without a failure or an unexpected error.
 */
#include "devtools/Tester.h"

#include <gtest/gtest.h>

#include "support/PlayerGame.h"

// The console's buttons try out the others.
TEST(Tester, TriesWhatHasNoButton) {
    PlayerGame game;
    game.StartAtHome();
    Tester& tester = *Tester::Instance();
    const std::function<void()> routines[] = {
        [&] { tester.TestChapter(); },
        [&] { tester.TestTutorial(); },
        [&] { tester.testInventory(); },
        [&] { tester.testTrophy(); },
        [&] { tester.TestPlatinumKey(); },
        [&] { tester.testBuyExpression(); },
        [&] { tester.testGameItemDiscount(); },
        Tester::TestEpisode,
        Tester::TestHistoryString,
        Tester::testGameItem,
        Tester::testAssetBundle,
        Tester::testVoteLevelUp,
        Tester::testWinner,
    };
    for (const auto& routine : routines) {
        // The distance from the start of the array is the index of the routine, the only name a
        // lambda has in a report.
        SCOPED_TRACE(&routine - routines);
        routine();
        game.Run(1_s);
    }
    EXPECT_NE(Tester::getTimeTravelStatus().find("Half an Hour Ago"), std::string::npos);
}
