/*
 * Follows an ability's upgrade from purchase to collection, then checks the tables of the real
 * content. BuyUpgrade takes the price and starts timerUpgrading; once that has run out, LevelUp
 * collects the new level and leaves the timer free for the next purchase. Vivuziv or an ad can
 * shorten the wait. The fixture provides the funds, Pass moves the time on, and Saved with
 * TakeSaved sends the state through a save and back.
 */
#include <set>

#include "accounts/ThirdPartyManager.h"
#include "backend/GameDBEngine.h"
#include "core/records/db/GameDB.h"
#include "core/records/db/GameTables.h"
#include "story/managers/ChapterManager.h"
#include "support/MetaGame.h"

namespace {

struct AbilityTest : testing::Test {
    MetaGame game;
    // Looked up on every use, since a reference kept across TakeSaved would still mean the ability
    // from before.
    Ability& ability() const { return game.Get("warehouse-1-warehouse_capacity"); }  // anew by TakeSaved

    AbilityTest() {
        game.User().Player.Money = 1000;
        game.User().Player.VivUziv = 10;
    }
    double MinutesLeft() const { return ability().timerUpgrading.TimeRemaining().TotalMinutes(); }
};

}  // namespace

TEST_F(AbilityTest, ChargesForAnUpgradeThatBeginsAndForNoOther) {
    // The upgrade costs 50 of Money and 3 Vivuziv, so only the second price cannot be met. The
    // first is reported as affordable, yet nothing may be taken for it.
    game.User().Player.VivUziv = 2;
    EXPECT_EQ(ability().BuyUpgrade(), PurchaseState::insufficientFund);
    EXPECT_EQ(ability().listPrices[0].state, PurchaseState::success);
    EXPECT_EQ(ability().listPrices[1].state, PurchaseState::insufficientFund);
    EXPECT_EQ(ability().timerUpgrading.State(), TimerState::None);
    EXPECT_EQ(game.User().Player.Money, 1000);

    game.User().Player.VivUziv = 10;
    EXPECT_EQ(ability().BuyUpgrade(), PurchaseState::success);
    // Kept before the refused calls that follow, so the state restored from it shows the purchase
    // alone: 1000 - 50 and 10 - 3.
    std::string saved = game.Saved();  // holds the payment and the upgrade
    EXPECT_EQ(ability().BuyUpgrade(), PurchaseState::failed) << "while one is under way";
    ability().LevelUp();
    EXPECT_EQ(ability().level(), 1) << "not over yet";

    game.TakeSaved(saved);
    EXPECT_EQ(game.User().Player.Money, 950);
    EXPECT_EQ(game.User().Player.VivUziv, 7);
    EXPECT_EQ(MinutesLeft(), 50);
    // Exactly the 50 minutes that were left. A finished upgrade still blocks the next purchase
    // until LevelUp has collected it.
    game.Pass(3000);
    EXPECT_EQ(ability().BuyUpgrade(), PurchaseState::failed) << "before it is collected";
    ability().LevelUp();
    ability().LevelUp();
    EXPECT_EQ(ability().level(), 2) << "collected once";
    game.Upgrade(ability());
    // Without this the upgrade might cost nothing anyway; now the unchanged 950 also shows that a
    // refusal takes no money.
    ability().isFree = false;
    EXPECT_EQ(ability().BuyUpgrade(), PurchaseState::failed) << "at its maximum";
    EXPECT_EQ(game.User().Player.Money, 950);
}

TEST_F(AbilityTest, WaitsToBeCollectedWhenItRanOutMeanwhile) {
    // One upgrade runs out while the game is away, the other has no duration and is over as soon
    // as it begins. Both have to wait for the player.
    for (double seconds : {3000.0, 0.0}) {
        ability().Reset();
        ability().NextLevel()->UpgradeTime = seconds;
        ability().BuyUpgrade();
        std::string saved = game.Saved();
        // The save is older than this day, so the timer it brings back has already run out.
        game.Pass(86400);
        game.TakeSaved(saved);
        EXPECT_EQ(G::AbilityManager().GetAbilityUpgraded(), std::vector<Ability*>{&ability()}) << seconds;
        // Finished upgrades do not count as running, so there is no shortest one.
        EXPECT_FALSE(G::AbilityManager().GetAbilityShortestTimeUpgrade());
    }
}

TEST_F(AbilityTest, IsGivenOnceToWhoLearnsAboutIt) {
    ability().isFree = true;
    // Replaces the usual 3000 seconds for the free upgrade, which is why passing 3 is enough to
    // collect it.
    ability().shortenedTime = 3;
    ability().BuyUpgrade();
    EXPECT_EQ(game.User().Player.Money, 1000);
    game.Pass(3);
    ability().LevelUp();
    ASSERT_EQ(ability().level(), 2);
    // Neither favour lasts: the second upgrade costs 1000 - 930 = 70 and takes the full 50 minutes
    // again.
    ability().BuyUpgrade();
    EXPECT_EQ(game.User().Player.Money, 930);
    EXPECT_EQ(MinutesLeft(), 50);
}

TEST_F(AbilityTest, LeavesAnUpgradeWhoseLevelIsNoLongerInTheGame) {
    ability().BuyUpgrade();
    // Sets up a save with an upgrade under way beyond the last level, as if the tables had become
    // shorter since. It runs out during the day but can never be collected, so it must not be
    // listed as ready.
    ability().Save().Level = ability().GetAbilityLevelMaximum();
    std::string saved = game.Saved();
    game.Pass(86400);
    game.TakeSaved(saved);
    EXPECT_TRUE(G::AbilityManager().GetAbilityUpgraded().empty()) << "the workshop would call for ever";
}

TEST_F(AbilityTest, IsHastenedForVivuziv) {
    struct Case {
        double secondsLeft, price;
    };
    // The price rises in steps with the time left: 59 seconds cost 1, 60 already cost 2. It stops
    // rising too, as 9999 seconds cost no more than 2999.
    const Case cases[] = {{59, 1}, {60, 2}, {599, 2}, {2999, 6}, {9999, 6}};
    for (const Case& c : cases) {
        ability().timerUpgrading.Start(c.secondsLeft);
        EXPECT_EQ(ability().GetUpdatePrice().Value, c.price) << c.secondsLeft;
    }
    // The timer still has the 9999 seconds of the last case, so the price is 6: too much for 5,
    // while 8 leaves 2.
    game.User().Player.VivUziv = 5;
    EXPECT_EQ(ability().BuySpeedUpUpgrade(CurrencyType::Vivuziv), PurchaseState::insufficientFund);
    EXPECT_EQ(ability().timerUpgrading.State(), TimerState::Started);
    game.User().Player.VivUziv = 8;
    EXPECT_EQ(ability().BuySpeedUpUpgrade(CurrencyType::Vivuziv), PurchaseState::success);
    EXPECT_EQ(ability().BuySpeedUpUpgrade(CurrencyType::Vivuziv), PurchaseState::failed)
        << "nothing to hasten";
    EXPECT_EQ(game.User().Player.VivUziv, 2);
    EXPECT_EQ(ability().timerUpgrading.State(), TimerState::Finished);
}

TEST_F(AbilityTest, IsHastenedByAnAd) {
    G::ThirdParty()->Ads.Initialize();
    struct Case {
        double minutesLeft, minutesAfter;
    };
    // An ad takes off less when less is left: 20 of 40 minutes, 15 of 20, and all of the last 10.
    const Case cases[] = {{40, 20}, {20, 5}, {10, 0}};
    for (const Case& c : cases) {
        game.Frames(3);  // the next ad is loaded
        game.User().Player.Advertisement = 3;
        ability().timerUpgrading.Start(c.minutesLeft * 60);
        ability().BuySpeedUpUpgrade(CurrencyType::Advertisement);
        // The ad ends some frames after the call, and the count falling from 3 to 2 marks that
        // moment.
        EXPECT_TRUE(game.RunUntil([&] { return game.User().Player.Advertisement == 2; }));
        EXPECT_EQ(MinutesLeft(), c.minutesAfter);
        game.TakeSaved(game.Saved());
        EXPECT_EQ(MinutesLeft(), c.minutesAfter) << "also in the save";
    }

    game.Frames(3);
    // The last case ended at 0, so this collects it and frees the timer for another start.
    ability().LevelUp();
    ability().timerUpgrading.Start(60);
    ability().BuySpeedUpUpgrade(CurrencyType::Advertisement);
    // The upgrade runs out and is collected while the ad still plays, so the end of the ad finds
    // nothing to shorten. It must not start the idle timer again, and the count stays at the 2
    // left by the last case.
    game.Pass(60);
    ability().LevelUp();
    game.Run(1_s);
    EXPECT_EQ(ability().timerUpgrading.State(), TimerState::None) << "collected before the ad ended";
    EXPECT_EQ(game.User().Player.Advertisement, 2);
}

TEST_F(AbilityTest, CountsSinglesAndWritesValuesBriefly) {
    struct Case {
        const char *value, *type, *text;
        bool singular;
    };
    // Zeros at the end are dropped, and text that is no number is shown as it is. Singular are 1,
    // 0 and such text, but not a fraction like 0.25.
    const Case cases[] = {{"1.50", "Double", "1.5", false}, {"0.25", "Double", "0.25", false},
                          {"1.0", "Double", "1", true},     {"3", "Int", "3", false},
                          {"0", "Int", "0", true},          {"often", "Double", "often", true}};
    for (const Case& c : cases) {
        AbilityDB row;
        row.AbilityType = "drone_capacity";
        row.ValueType = c.type;
        Ability shown("shown", std::make_shared<AbilityDB>(row), nullptr);
        shown.CurrentLevel()->Value = c.value;
        EXPECT_EQ(shown.GetCurrentLevelValueAsString(), c.text);
        EXPECT_EQ(shown.CurrentValueSingular(), c.singular) << c.value << " " << c.type;
    }
}

TEST_F(AbilityTest, FindsTheLevelOrTheNearestLowerOne) {
    struct Case {
        const char* id;
        int level;
        const char* value;  // "" for none
    };
    // Above the highest level the last one counts, so level 5 gives "2.00". Nothing lies below
    // level 0, and there the result is null, as it is for an id without levels.
    const Case cases[] = {
        {"warehouse-1-warehouse_capacity", 2, "1.50"},  {"warehouse-1-warehouse_capacity", 5, "2.00"},
        {"warehouse-1-warehouse_capacity", 0, ""},      {"warehouse-8-warehouse_capacity", 1, ""},
        {"commander-1-1-commander_extraTime", 5, "15"}, {"commander-1-2-commander_extraTime", 5, "50"},
        {"commander-9-1-commander_extraTime", 9, ""},   {"commander-9-2-commander_extraTime", 1, "50"}};
    for (const Case& c : cases) {
        auto row = G::AbilityManager().GetAbilityLevel(c.id, c.level);
        EXPECT_EQ(row ? row->Value : "", c.value) << c.id << " at " << c.level;
    }
}

TEST_F(AbilityTest, ReportsTheUpgradesOfTheCurrentChapter) {
    std::string heard;
    // Makes one handler for each event. All of them append to the same text, so it also shows the
    // order of the reports.
    auto hear = [&heard](const char* what) {
        return [&heard, what](Ability& one) { heard += what + one.ID() + " "; };
    };
    G::AbilityManager().eventUpgradeStarted += hear("runs ");
    G::AbilityManager().eventUpgradeFinished += hear("over ");
    G::AbilityManager().StartEngine();
    auto step = [&] {
        // Emptied first, so the result holds only what this one update has reported.
        heard.clear();
        G::AbilityManager().UpdateTimeElapsed(0.5);
        return heard;
    };

    Ability& other = game.Get("warehouse-2-warehouse_capacity");
    Ability& commanders = game.Get("commander-1-1-commander_extraTime");
    ability().BuyUpgrade();
    commanders.BuyUpgrade();
    EXPECT_EQ(G::AbilityManager().GetAbilityShortestTimeUpgrade(), &ability()) << "of two that end together";
    game.Pass(1000);
    other.BuyUpgrade();
    // A running upgrade is reported on every update, not just at its start. The one in warehouse 2
    // runs as well but is left out, as it belongs to another chapter.
    for (int i = 0; i < 2; ++i)
        EXPECT_EQ(step(), "runs warehouse-1-warehouse_capacity runs commander-1-1-commander_extraTime ");
    // Makes 3000 seconds for the first two, which are now over, while warehouse 2 began 1000 later
    // and still runs.
    game.Pass(2000);
    EXPECT_EQ(step(), "over warehouse-1-warehouse_capacity over commander-1-1-commander_extraTime ");
    // Only the warehouse changes with the chapter. The commander is reported in both, and as over
    // on each update until it is collected.
    game.GoTo(2);
    EXPECT_EQ(step(), "runs warehouse-2-warehouse_capacity over commander-1-1-commander_extraTime ");
    G::Chapter().SetCurrentChapter(nullptr);
    EXPECT_EQ(step(), "") << "between two chapters";
}

// Of the content: nobody pays for nothing.
TEST(AbilityLevels, EachBoughtOneHasAPriceAndANewValue) {
    TestGame game;
    auto db = G::GameDB().DB = ReadGameTables();
    // Adds the levels of the characters' abilities, so that the loops below check them too.
    db->AddCharacterAbilityLevels();
    for (const auto& level : db->AbilityLevels) {
        auto ability = FindRow(db->Abilities, &AbilityDB::AbilityType, level->AbilityType);
        // Level 1 is where an ability starts and is not bought; passive abilities are not checked
        // either.
        if (level->Level == 1 || ability->IsPassiveAbility) continue;
        auto owned = std::dynamic_pointer_cast<CharacterAbilityLevelDB>(level);
        // Characters share ability types, so their levels are narrowed down by the owner's ID.
        // Otherwise the former level could be that of another character.
        auto all = Ability::FindLevels(level->AbilityType, owned ? std::optional(owned->ID) : std::nullopt);
        std::string name = CDebug::Join(level->AbilityType, " ", level->Level, owned ? " of " : "",
                                        owned ? std::to_string(owned->ID) : "");
        auto former = FindRow(all, &AbilityLevelDB::Level, level->Level - 1);
        ASSERT_TRUE(former) << name;
        EXPECT_NE(former->Value, level->Value) << name;
        EXPECT_GT(level->UpgradeTime, 0) << name;
        EXPECT_TRUE(FindRow(db->AbilityPrices, &AbilityPriceDB::AbilityType, level->AbilityType,
                            &AbilityPriceDB::Level, level->Level))
            << name;
    }
    // The other direction: a price must not be asked for a level that is missing.
    for (const auto& price : db->AbilityPrices)
        EXPECT_TRUE(FindRow(db->AbilityLevels, &AbilityLevelDB::AbilityType, price->AbilityType,
                            &AbilityLevelDB::Level, price->Level))
            << price->AbilityType << " " << price->Level << " does not exist";
}

// Of the content: each chapter has its own commander, at a level of its own.
TEST(AbilityLevels, AllowTheSameLivesInEveryChapter) {
    TestGame game;
    auto db = ReadGameTables();
    // A set keeps equal values once, so a size of 1 means that all the rows agree.
    std::set<std::string> most;
    for (const auto& row : db->CommanderAbilityLevels)
        if (row->AbilityType == "commander_lifeAmount") most.insert(row->Value);
    EXPECT_EQ(most.size(), 1u);
}

// Of the content: abilities begin anew with each level of their owner.
TEST(AbilityLevels, NewOnesHaveAValueAndKeepTheDrones) {
    TestGame game;
    auto db = G::GameDB().DB = ReadGameTables();
    db->AddCharacterAbilityLevels();
    // Generic because commanders and drones have row types of their own; all it needs of them is
    // an ID and a level.
    auto check = [](const auto& levels, const auto& abilities) {
        for (const auto& reached : levels)
            for (const auto& row : abilities) {
                if (row->ID != reached->ID || row->Level != reached->Level) continue;
                auto all = Ability::FindLevels(row->AbilityType, row->ID);
                auto first = FindLevel(all, 1);
                std::string name = CDebug::Join(row->AbilityType, " of ", row->ID, " at ", reached->Level);
                ASSERT_TRUE(first) << name;
                // Going back to the first level must not take drones away from the player, so that
                // level has to offer as many as the last one.
                if (reached->Level > 1 && row->AbilityType == "drone_droneInUse") {
                    EXPECT_EQ(first->Value, all.back()->Value) << name;
                }
            }
    };
    check(db->CommanderLevels, db->CommanderAbilityLevels);
    check(db->DroneLevels, db->DroneAbilityLevels);
}
