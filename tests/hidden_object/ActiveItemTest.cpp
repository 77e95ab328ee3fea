/*
 * Checks items that run on a timer: how they are used, bought, stopped, started by a condition,
 * stocked for a new player and described in text. The fixture reaches items through the manager
 * and the player through the save, so the same helpers work after a reload. Time moves with
 * game.Pass, and the end of a timer shows after the next Step or after loading a save.
 */
#include "economy/player/StatisticEngine.h"
#include "hidden_object/meta/ActiveItemManager.h"
#include "support/MetaGame.h"

namespace {

constexpr int Clock = 1, Hour = 2, Gift = 3;

struct ActiveItemTest : testing::Test {
    MetaGame game;
    ActiveItemManager& items = G::ActiveItem();

    ActiveItem& Get(int id) { return *items.GetActiveItem(id); }
    double Left(int id) { return Get(id).ActiveTimer.TimeRemaining().TotalSeconds(); }
    bool IsTravelling() { return game.User().Player.TimeTravelActivated; }
    void Step() { items.UpdateTimeElapsed(0.5); }
};

}  // namespace

// The game may be killed right after the use of an item: the save has to hold what was used and its effect.
TEST_F(ActiveItemTest, TimeTravelLastsAsLongAsItsItems) {
    // Using Hour runs the timer of Clock and adds 3600 s to it: 3600 - 1000 passed = 2600 left,
    // then 2600 + 3600 = 6200.
    Get(Hour).Save().NumOfItem = 3;
    EXPECT_TRUE(items.Activate(Hour));
    std::string saved = game.Saved();
    game.Pass(1000);
    game.TakeSaved(saved);
    EXPECT_TRUE(IsTravelling());
    EXPECT_EQ(Left(Clock), 2600);
    EXPECT_EQ(Get(Hour).NumOfItem(), 2);
    EXPECT_EQ(Get(Clock).NumOfItem(), 0);

    items.Activate(Hour);
    EXPECT_EQ(Left(Clock), 6200);
    saved = game.Saved();
    game.Pass(6200);
    Step();
    EXPECT_FALSE(IsTravelling());

    game.TakeSaved(saved);
    EXPECT_FALSE(IsTravelling()) << "its end came while the game was closed";
    items.Activate(Hour);
    EXPECT_EQ(Left(Clock), 3600) << "earlier uses do not count again";
}

TEST_F(ActiveItemTest, UsesUpTheStock) {
    game.ExpectError("have insufficient amount");
    EXPECT_FALSE(items.Activate(Hour));
    EXPECT_FALSE(IsTravelling());

    game.User().Player.VivUziv = 15;
    EXPECT_TRUE(items.Buy(Hour, false));
    EXPECT_TRUE(items.Buy(Hour, true)) << "again, for nothing";
    EXPECT_EQ(Get(Hour).NumOfItem(), 2);

    game.ExpectError("'Hour' not found");
    EXPECT_FALSE(items.GetActiveItemByEventHandler("Hour"));
    EXPECT_EQ(items.GetActiveItemByName("hOUR"), &Get(Hour));
    game.ExpectError("not yet activated");
    EXPECT_FALSE(items.Stop(Hour));
    // This overload finds Hour by its event handler, as the successful Stop after it shows.
    // Stopping leaves the item neither active nor completed.
    items.Activate("TimeTravelValue");
    EXPECT_TRUE(items.Stop(Hour));
    EXPECT_FALSE(Get(Hour).Activated());
    EXPECT_FALSE(Get(Hour).Completed());
}

TEST_F(ActiveItemTest, BeginsByItselfOnceUntilReset) {
    std::string heard;
    items.OnActiveItemActivated += [&](ActiveItem& item) { heard += "+" + item.Name(); };
    items.OnActiveItemStopped += [&](ActiveItem& item) { heard += "-" + item.Name(); };
    Step();
    EXPECT_EQ(heard, "");
    game.User().Player.Money = 1000;
    // Five rounds of 30 s give Gift time to start, end and start again; it must not do the last
    // without Reset.
    for (int i = 0; i < 5; ++i) {
        Step();
        game.Pass(30);
    }
    EXPECT_EQ(heard, "+Gift-Gift");
    items.Reset(Gift);
    Step();
    EXPECT_EQ(heard, "+Gift-Gift+Gift");
}

TEST_F(ActiveItemTest, EachNewPlayerReceivesTheFirstStockOnce) {
    for (const char* player : {"the first", "another"}) {
        game.TakeSaved("{}");
        for (int i = 0; i < 3; ++i) {
            G::Statistic().StartEngine();
            EXPECT_EQ(Get(Hour).NumOfItem(), i == 0 ? 2 : 1) << player << ", start " << i;
            // Sets a count other than the first stock of 2, so that giving the stock again would
            // show.
            Get(Hour).Save().NumOfItem = 1;
            G::Statistic().PauseEngine();
        }
    }
}

TEST_F(ActiveItemTest, WritesDurations) {
    struct Case {
        double seconds;
        const char* text;
    };
    // The plural goes by the exact value: 3660 s is 1.0167 hours, so it takes "hours" although the
    // number is written as 1.
    const Case cases[] = {{1800, "30 minutes"}, {3600, "1 hour"},  {5400, "1.5 hours"},
                          {7200, "2 hours"},    {3660, "1 hours"}, {3720, "1.0 hours"}};
    for (const Case& c : cases) {
        ActiveItemDB row;
        row.Duration = c.seconds;
        EXPECT_EQ(ActiveItem(std::make_shared<ActiveItemDB>(row)).GetDurationText(), c.text);
    }
}
