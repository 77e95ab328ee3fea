/*
 * Feeds time steps by hand to a Scheduler with an interval of 3 seconds and counts its turns. The
 * fixture's TurnsAfter does both, so each test reads as a sequence in which time left over from
 * one call matters to the next.
 */
#include "core/util/Scheduler.h"

#include "support/TestGame.h"

namespace {

struct SchedulerTest : testing::Test {
    // Lets its time go on by these steps and gives how often it had its turn.
    int TurnsAfter(std::initializer_list<double> steps) {
        int before = turns;
        for (double seconds : steps) scheduler.Update(seconds);
        // A turn may not run inside Update; it comes with the frames that follow.
        EXPECT_EQ(turns, before) << "not within the call";
        game.Frames(2);
        return turns - before;
    }

    TestGame game;
    int turns = 0;
    Scheduler scheduler{"LocalSave", 3, Action([this] { ++turns; })};
};

}  // namespace

// The 5 seconds before the start are lost. Afterwards 4 seconds give one turn and leave 1; 6 more
// make 7, of which a single turn takes 3. The remaining 4 give another turn without new time, and
// the last 1 is too little.
TEST_F(SchedulerTest, TakesOneTurnACallAndCarriesTheRest) {
    EXPECT_EQ(TurnsAfter({5}), 0) << "not started";
    scheduler.Start();
    EXPECT_EQ(TurnsAfter({1, 1}), 0);
    EXPECT_EQ(TurnsAfter({1, 1}), 1);
    EXPECT_EQ(TurnsAfter({6}), 1);
    EXPECT_EQ(TurnsAfter({0}), 1);
    EXPECT_EQ(TurnsAfter({0}), 0);
}

// The 2 seconds before the pause and 1 after it make a turn, while the 9 in between do not count.
// Then 2 are left; had Stop kept them, 1 more would give a turn.
TEST_F(SchedulerTest, KeepsItsTimeInAPauseButNotWhenStopped) {
    scheduler.Start();
    EXPECT_EQ(TurnsAfter({2}), 0);
    scheduler.Pause();
    EXPECT_EQ(TurnsAfter({9}), 0);
    scheduler.Start();
    EXPECT_EQ(TurnsAfter({1, 2}), 1);
    scheduler.Stop();
    scheduler.Start();
    EXPECT_EQ(TurnsAfter({1}), 0);
}
