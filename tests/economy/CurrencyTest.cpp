/*
 * Two things are checked here: how the saved amounts change, and how the screen catches up with
 * them. AddCurrencyValue changes the save at once and reports the step; CurrencyEngine then moves
 * a shown amount towards the saved one over about two seconds and tells listeners what it shows
 * and what is still missing. The tests of the count therefore add an amount, run the game for part
 * of that time and compare. A pause cuts the count short, and a finished count must fall silent.
 */
#include <gtest/gtest.h>

#include "backend/GameDBEngine.h"
#include "core/records/db/GameDB.h"
#include "core/records/save/UserData.h"
#include "economy/player/CurrencyEngine.h"
#include "economy/player/PlayerManager.h"
#include "platform/app/Application.h"
#include "saves/DataManager.h"
#include "support/PlayerGame.h"

using Type = CurrencyType;

// ---- What the player has

TEST(PlayerManager, ChangesAmountsByTheirRules) {
    // Holds all the amounts a case looks at, so the one comparison also catches a change to an
    // amount that should have stayed.
    struct Amounts {
        double money = 0, viv = 0, freeViv = 0, key = 0, freeKey = 0, exp = 0, totalExp = 0;
        bool operator==(const Amounts&) const = default;
    };
    struct Case {
        const char* name;
        Amounts before;
        Type type;
        double value;
        Amounts after;
        double previous, current;  // as reported
    };
    // Keys and Vivuziv include their free part. With 4 free keys and room for 5, adding 3 raises
    // the free ones to 5 and the whole by the 1 that fitted, from 6 to 7. Spending 4 of 11
    // Vivuziv, 10 of them free, leaves 7 with 6 free. For exp the report carries the total, and -1
    // stands for a type without an amount.
    const Case cases[] = {
        {"money may be owed", {.money = 5}, Type::Money, -8, {.money = -3}, 5, -3},
        {"half a key rounds to even", {}, Type::Key, 2.5, {.key = 2}, 0, 2},
        {"three and a half keys", {}, Type::Key, 3.5, {.key = 4}, 0, 4},
        {"more keys than there are", {.key = 5, .freeKey = 2}, Type::Key, -8, {}, 5, 0},
        {"free keys up to 5", {.key = 6, .freeKey = 4}, Type::FreeKey, 3, {.key = 7, .freeKey = 5}, 4, 5},
        {"free Vivuziv count twice", {.viv = 1}, Type::FreeVivuziv, 10, {.viv = 11, .freeViv = 10}, 0, 10},
        {"are spent first", {.viv = 11, .freeViv = 10}, Type::Vivuziv, -4, {.viv = 7, .freeViv = 6}, 11, 7},
        {"total exp stays", {.exp = 60, .totalExp = 90}, Type::Exp, -50, {.exp = 10, .totalExp = 90}, 90, 90},
        {"no amount at all", {.money = 5}, Type::RealCash, 1, {.money = 5}, -1, -1},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.name);
        PlayerGame game;
        game.Start();
        // The limit that the case with free keys runs into.
        G::GameDB().DB->Player.KeyGeneratorMaxValue = 5;
        PlayerSave& save = G::Data().UserData->Player;
        // Assigns through references, field by field, so both lists must keep the same order.
        std::tie(save.Money, save.VivUziv, save.FreeVivUziv, save.Key, save.FreeKey, save.Exp,
                 save.TotalExp) = std::tie(c.before.money, c.before.viv, c.before.freeViv, c.before.key,
                                           c.before.freeKey, c.before.exp, c.before.totalExp);
        // Stays empty if nothing is reported, which fails the comparison below. The value in it is
        // the one asked for, 2.5 keys for instance, not the 2 that were added.
        std::vector<double> reported;
        G::Player().OnCurrencyAdded +=
            [&](Type, double value, double previous, double current, CurrencySource) {
                reported = {value, previous, current};
            };
        G::Player().AddCurrencyValue(c.type, c.value);
        Amounts after{save.Money,   save.VivUziv, save.FreeVivUziv, save.Key,
                      save.FreeKey, save.Exp,     save.TotalExp};
        EXPECT_EQ(after, c.after);
        EXPECT_EQ(reported, (std::vector{c.value, c.previous, c.current}));
    }
}

// ---- What the screen shows

namespace {

// Remembers what the screens are told about money.
struct Shown {
    Shown() {
        G::Currency().OnCurrencyChanged += [this](double shown, double missing, Type type) {
            if (type != Type::Money) return;
            amount = shown;
            left = missing;
            ++reports;
        };
    }
    double amount = 0, left = 0;
    int reports = 0;
};

}  // namespace

TEST(CurrencyEngine, CountsATwoSecondsWay) {
    PlayerGame game;
    game.Start();
    Shown money;
    G::Player().AddCurrencyValue(Type::Money, 100);
    game.Run(1_s);
    EXPECT_NEAR(money.amount, 50, 1);
    EXPECT_NEAR(money.left, 50, 1);
    game.Run(1.1_s);
    EXPECT_EQ(money.amount, 100);
    EXPECT_EQ(money.left, 0);
}

TEST(CurrencyEngine, EveryAmountEndsOnItsExactTarget) {
    for (Type type : {Type::Money, Type::PlatinumKey}) {
        // 0.3 and 1234.56 have no exact binary form, so steps merely added up could end beside the
        // target. The exact comparison demands that the last report gives the target itself.
        for (double value : {2.0, 0.3, 1234.56}) {
            SCOPED_TRACE(EnumName(type) + " " + ToString(value));
            PlayerGame game;
            game.Start();
            // Starts at -1 so that the 0 at the end must have been reported.
            double amount = 0, left = -1;
            G::Currency().OnCurrencyChanged += [&](double shown, double missing, Type) {
                amount = shown;
                left = missing;
            };
            G::Player().AddCurrencyValue(type, value);
            game.Run(2.1_s);
            EXPECT_EQ(amount, value);
            EXPECT_EQ(left, 0);
        }
    }
}

TEST(CurrencyEngine, ArrivesWhateverComesBetween) {
    struct Case {
        const char* name;
        double second;  // what is added after a second; the first is +100
    };
    const Case cases[] = {
        {"all is taken back", -100},
        {"nearly all is taken back", -99.99},
        {"more is taken", -130},
        {"more is given", 1000},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.name);
        PlayerGame game;
        game.Start();
        Shown money;
        G::Player().AddCurrencyValue(Type::Money, 100);
        game.Run(1_s);
        // About 50 is shown at this point. The target turns to 0, 0.01, -30 or 1100, so the count
        // has to go on from there, back or forward, within a new span of two seconds.
        G::Player().AddCurrencyValue(Type::Money, c.second);
        game.Run(2.1_s);
        EXPECT_EQ(money.amount, G::Player().Money());
        EXPECT_EQ(money.left, 0);
        int reports = money.reports;
        game.Run(1_s);
        EXPECT_EQ(money.reports, reports) << "it rests";
    }
}

TEST(CurrencyEngine, ReportsTheEndWhenAChangeMeetsTheShownAmount) {
    PlayerGame game;
    game.Start();
    Shown money;
    G::Player().AddCurrencyValue(Type::Money, 100);
    game.Run(1_s);
    // Takes away just what is missing: with about 50 shown of 100, the true amount drops to those
    // 50. There is nothing left to count, yet the end must still be told.
    G::Player().AddCurrencyValue(Type::Money, -money.left);
    game.Frame();
    EXPECT_EQ(money.left, 0);

    // Ten in two seconds leaves 5 after one. At the former pace of 50 a second it would be over in
    // a fifth of a second.
    G::Player().AddCurrencyValue(Type::Money, 10);
    game.Run(1_s);
    EXPECT_NEAR(money.left, 5, 0.5) << "the former count does not speed this one up";
}

TEST(CurrencyEngine, ShowsTheTrueAmountAfterAPause) {
    PlayerGame game;
    game.Start();
    Shown money;
    G::Player().AddCurrencyValue(Type::Money, 100);
    game.Run(0.5_s);
    Application::ReportPause(true);
    game.Frame();
    // About 25 of 100 is shown when the pause begins. On return the shown amount should jump to
    // 150, so the 20 added afterwards are half counted after a second: 160.
    G::Player().AddCurrencyValue(Type::Money, 50);
    Application::ReportPause(false);
    game.Frame();
    G::Player().AddCurrencyValue(Type::Money, 20);
    game.Run(1_s);
    EXPECT_NEAR(money.amount, 160, 1);
}

TEST(CurrencyEngine, TellsWhatHasChangedUnseen) {
    PlayerGame game;
    game.Start();
    Shown money;
    Application::ReportPause(true);
    game.Frame();
    // Nothing was being counted before the pause, so the return itself has to notice the
    // difference and show it without a count.
    G::Player().AddCurrencyValue(Type::Money, 50);
    Application::ReportPause(false);
    game.Frame();
    EXPECT_EQ(money.amount, 50);
    EXPECT_EQ(money.left, 0);
    int reports = money.reports;
    game.Run(1_s);
    EXPECT_EQ(money.reports, reports) << "it rests";
}

TEST(CurrencyEngine, ShowsTheWholeWhenItsFreePartGrows) {
    PlayerGame game;
    game.Start();
    double keys = 0;
    // Listens for Key although FreeKey is what grows, since the whole has to be reported along
    // with its part.
    G::Currency().OnCurrencyChanged += [&](double shown, double, Type type) {
        if (type == Type::Key) keys = shown;
    };
    G::Player().AddCurrencyValue(Type::FreeKey, 2);
    game.Run(2.1_s);
    EXPECT_EQ(keys, 2);
}

TEST(CurrencyEngine, TellsThatWhatNobodyReportedIsSpent) {
    PlayerGame game;
    game.Start();
    // Lets a first frame go by before Shown listens, so reports made in it are not counted.
    game.Frame();
    Shown money;
    // Set behind the engine's back: the screen still stands at 0. Spending the 1 brings the true
    // amount back to 0, and though both agree again, one report is due.
    G::Player().Save().Money = 1;
    G::Player().AddCurrencyValue(Type::Money, -1);
    game.Frame();
    EXPECT_EQ(money.reports, 1);
}
