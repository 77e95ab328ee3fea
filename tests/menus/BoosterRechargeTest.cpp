/*
 * Checks the number of lives and the countdown that BoosterRecharge writes into two texts. The
 * fixture builds the display and the ability rows that give its limit and interval. Tests set the
 * amount and the timer in the save, move the clock with Pass, and let UpdateUI, the booster
 * manager or a frame bring the display up to date. Shown joins both texts into the string that is
 * compared.
 */
#include "menus/status/BoosterRecharge.h"

#include "backend/GameDBEngine.h"
#include "core/records/db/GameDB.h"
#include "hidden_object/meta/BoosterManager.h"
#include "support/MetaGame.h"

namespace {

// Up to five lives, one every ten minutes.
struct BoosterRechargeTest : testing::Test {
    BoosterRechargeTest() {
        Allow(1, "5");
        game.Make(R"({"name": "lives", "BoosterRecharge": {"type": "lifes", "textAmounts": ["amount"],
                          "limitAbility": "commander_lifeAmount", "intervalAbility": "commander_lifeRechargeRate"},
                      "children": [{"name": "amount", "Text": ""}, {"name": "textTimer", "Text": ""}]})");
        save = game.User().GetBoosterSave(BoosterType::lifes);
    }

    // Adds one row for the limit and one for the interval, which is 600 seconds at every level.
    // Rows are appended, so each level should be added once.
    static void Allow(int level, const char* most) {
        for (auto [type, value] :
             {std::pair{"commander_lifeAmount", most}, {"commander_lifeRechargeRate", "600"}}) {
            auto row = std::make_shared<CommanderAbilityLevelDB>();
            row->ID = 1;
            row->AbilityType = type;
            row->Level = level;
            row->Value = value;
            G::GameDB().DB->AbilityLevels.push_back(row);
        }
    }

    // What is shown after an interval of so many seconds began so long ago.
    std::string Show(int amount, double secondsAgo, double interval = 600) {
        // An interval of 600 seconds begun 200 seconds ago ends in 400, which is shown as
        // 00:06:40.
        DateTime start = ODateTime::Now().AddSeconds(-secondsAgo);
        save->amount = amount;
        save->TimerStartTime = start.ticks;
        save->TimerFinishTime = start.AddSeconds(interval).ticks;
        game.Find("lives")->GetComponent<BoosterRecharge>()->UpdateUI();
        return Shown();
    }
    // With a full stock the timer is empty and the space remains, hence the expected "5/5 ".
    std::string Shown() const { return game.TextOf("amount") + " " + game.TextOf("textTimer"); }

    MetaGame game;
    std::shared_ptr<BoosterSave> save;
};

}  // namespace

TEST_F(BoosterRechargeTest, GivesWhatWasDueWhileTheGameWasClosed) {
    struct Case {
        int amount;
        double secondsAgo;
        const char* shown;
    };
    // 1500 seconds are two whole intervals and 300 seconds: 1 becomes 3, and the next life is due
    // in 00:05:00. Starting from 3 the limit is reached and the timer goes. Above the limit, 7
    // stands without "/5". After 1199.8 seconds the missing 0.2 are rounded up to one second.
    const Case cases[] = {
        {1, 200, "1/5 00:06:40"}, {1, 1500, "3/5 00:05:00"},   {3, 1500, "5/5 "}, {1, 1e9, "5/5 "},
        {7, 1500, "7 "},          {1, 1199.8, "2/5 00:00:01"},  // a rest of no whole second
    };
    for (const Case& c : cases)
        EXPECT_EQ(Show(c.amount, c.secondsAgo), c.shown) << c.amount << " after " << c.secondsAgo;
}

TEST_F(BoosterRechargeTest, GoesOnWhileItIsShown) {
    Show(3, 0);
    game.Pass(600);
    // Pass only moves the clock; this call makes the manager hand out what has become due.
    G::BoosterManager().UpdateTimeElapsed(0.5);
    EXPECT_EQ(Shown(), "4/5 00:10:00");
    game.Pass(600);
    G::BoosterManager().UpdateTimeElapsed(0.5);
    EXPECT_EQ(Shown(), "5/5 ");

    // Time spent with a full stock earns nothing: after 5000 seconds the count starts at ten
    // minutes.
    game.Pass(5000);
    save->amount = 4;
    game.Find("lives")->GetComponent<BoosterRecharge>()->UpdateUI();
    EXPECT_EQ(Shown(), "4/5 00:10:00") << "a whole interval begins when one is used";

    G::BoosterManager().GetBooster(BoosterType::lifes)->SetAmount(9);  // a gift
    game.Frame();
    EXPECT_EQ(Shown(), "9 ");
}

TEST_F(BoosterRechargeTest, FollowsTheCommanderToAnotherChapter) {
    Allow(2, "5");
    Allow(3, "6");
    game.User().GetCommanderSave(1)->Level = 3;  // chapter 1 lets it have level 2, chapter 2 all
    game.GoTo(2);
    // Five lives are kept throughout and only the limit changes: below 6 the timer runs, at 5 it
    // is gone.
    EXPECT_EQ(Show(5, 0), "5/6 00:10:00");
    game.GoTo(1);
    game.Frame();
    EXPECT_EQ(Shown(), "5/5 ");
    game.GoTo(2);
    game.Frame();
    EXPECT_EQ(Shown(), "5/6 00:10:00");
}

TEST_F(BoosterRechargeTest, WaitsForAClockThatWasSetBack) {
    auto pass = [this](double seconds) {
        game.Pass(seconds);
        G::BoosterManager().UpdateTimeElapsed(0.5);
        return Shown();
    };
    Show(1, 200);
    // With the clock a day back the display stands still. 600 and 85800 seconds add up to that
    // day, so only then do the remaining 400 count, and they bring the second life.
    EXPECT_EQ(pass(-86400), "1/5 00:06:40");
    EXPECT_EQ(pass(600), "1/5 00:06:40");
    EXPECT_EQ(pass(85800), "1/5 00:06:40");
    EXPECT_EQ(pass(400), "2/5 00:10:00");
}

TEST_F(BoosterRechargeTest, GoesOnWaitingWhenAGiftFillsItUp) {
    EXPECT_EQ(Show(4, 200), "4/5 00:06:40");
    save->amount = 5;
    game.Frames(2);
    // The interval goes on behind the full stock: 200 and 100 seconds have passed, so 300 are left
    // once a life is missing again.
    game.Pass(100);
    save->amount = 4;
    game.Frames(2);
    EXPECT_EQ(Shown(), "4/5 00:05:00");
}
