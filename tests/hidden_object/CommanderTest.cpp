/*
 * Checks how commanders and drones rise and which of them a chapter shows. Upgrading abilities
 * leads to a new commander level, which is saved, while the current chapter caps both the rise and
 * the level that is shown. The saved level can therefore be higher than level(), and many tests
 * set it directly and then move between chapters with GoTo. The last test leaves the fixture and
 * runs two games one after the other on the same folder, to see an upgrade finish in between.
 */
#include "backend/GameDBEngine.h"
#include "core/records/db/GameDB.h"
#include "hidden_object/meta/CommanderManager.h"
#include "hidden_object/meta/DroneManager.h"
#include "platform/data/Preferences.h"
#include "support/MetaGame.h"
#include "support/PlayerGame.h"

namespace {

struct CommanderTest : testing::Test {
    MetaGame game;
    // Declared after game, since members are made in this order and the manager has to be running
    // before it is asked for a commander.
    CommanderData& commander = *G::CommanderManager().GetCommander(1);
};

}  // namespace

TEST_F(CommanderTest, RisesWithItsLastUpgradeAndBringsAChestOnce) {
    int heard = 0;
    G::CommanderManager().eventCommanderLevelUp += [&] { ++heard; };
    Ability& extraTime = *commander.abilities["commander_extraTime"];
    game.Upgrade(extraTime);
    EXPECT_EQ(commander.level(), 1);
    game.Upgrade(extraTime);
    EXPECT_EQ(commander.level(), 2);
    EXPECT_EQ(commander.ImageName(), "two");
    EXPECT_EQ(game.User().ChestRewardSaves.size(), 1u);
    EXPECT_EQ(heard, 1);
    EXPECT_NE(commander.abilities["commander_extraTime"], &extraTime) << "it has new abilities";
    EXPECT_EQ(commander.GetAbilityLevel("commander_extraTime")->Level, 1);

    // Chapter 1 allows no more, chapter 2 does.
    Ability& next = *commander.abilities["commander_extraTime"];
    // Taken now, while the commander is at level 2, because the map holds other abilities after
    // the next rise. This one is never upgraded here, yet it ends at level 2.
    Ability& timeFreeze = *commander.abilities["commander_timeFreeze"];
    game.Upgrade(next, 2);
    EXPECT_EQ(commander.Save().Level, 2);
    game.GoTo(2);
    game.Upgrade(game.Get("warehouse-2-warehouse_capacity"));
    EXPECT_EQ(commander.Save().Level, 3) << "any upgrade lets it look again";
    EXPECT_EQ(timeFreeze.level(), 2) << "passive abilities come along";
    EXPECT_EQ(game.User().ChestRewardSaves.size(), 2u);
}

TEST_F(CommanderTest, ShowsNoMoreThanTheChapterAllows) {
    commander.Save().Level = 3;
    struct Case {
        int chapter, level, maxLevel;
        const char* image;
    };
    const Case cases[] = {{1, 2, 2, "two"}, {2, 3, 3, "three"}};
    for (const Case& c : cases) {
        game.GoTo(c.chapter);
        EXPECT_EQ(G::CommanderManager().GetSelectedCommander(), &commander);
        EXPECT_EQ(commander.level(), c.level);
        EXPECT_EQ(commander.MaxLevel(), c.maxLevel);
        EXPECT_FALSE(commander.CanLevelUp());
        EXPECT_EQ(commander.abilities["commander_extraTime"]->ID(),
                  commander.GetFullIdentifier("commander_extraTime"));
        // 3 - chapter swaps 1 and 2, so the questions below are about a chapter that is not the
        // current one.
        game.GoTo(3 - c.chapter);
        EXPECT_EQ(commander.GetLevel(G::Chapter().GetChapter(c.chapter)), c.level);
        EXPECT_EQ(commander.GetImageName(G::Chapter().GetChapter(c.chapter)), c.image);
    }
    // Chapter 3 has neither a commander nor a drone, and both managers answer with null.
    game.GoTo(3);
    EXPECT_FALSE(G::CommanderManager().GetSelectedCommander());
    EXPECT_FALSE(G::DroneManager().GetSelectedDrone());
}

TEST_F(CommanderTest, KeepsTheChapterWhoeverElseIsAssigned) {
    ChapterSave& save = G::Chapter().CurrentChapter()->Save();
    // The chapter's own choice wins over what its save names, so 1 is selected in spite of the 2.
    save.CurrentCommanderId = save.CurrentDroneId = 2;
    EXPECT_EQ(G::CommanderManager().GetSelectedCommander()->ID(), 1);
    EXPECT_EQ(G::DroneManager().GetSelectedDrone()->ID(), 1);
}

// What was maxed at a lower level, which a chapter shows, earns nothing at the real one.
TEST_F(CommanderTest, DoesNotRiseByTheAbilitiesOfALowerLevel) {
    G::GameDB().DB->Chapters[0]->MaxCommanderLevel = 1;
    commander.Save().Level = 2;
    // Chapter 1 shows level 1 here, so these two upgrades complete the abilities of level 1 while
    // the save says 2. The warehouse upgrade in chapter 2 makes the manager look again, and the
    // save must stay at 2.
    game.Upgrade(*G::CommanderManager().GetSelectedCommander()->abilities["commander_extraTime"], 2);
    game.GoTo(2);
    game.Upgrade(game.Get("warehouse-2-warehouse_capacity"));
    EXPECT_EQ(commander.Save().Level, 2);
}

TEST_F(CommanderTest, WaitsWithAnUpgradeForAChapterThatShowsIt) {
    commander.Save().Level = 3;
    game.GoTo(2);
    Ability& ability = *G::CommanderManager().GetSelectedCommander()->abilities["commander_extraTime"];
    ability.BuyUpgrade();
    // The time passes while chapter 2 is still current. Chapter 1 shows only level 2, so an
    // upgraded ability of level 3 is held back there and reported on the return.
    game.Pass(3000);
    game.GoTo(1);
    EXPECT_TRUE(G::AbilityManager().GetAbilityUpgraded().empty());
    game.GoTo(2);
    EXPECT_EQ(G::AbilityManager().GetAbilityUpgraded(), std::vector<Ability*>{&ability});
}

TEST_F(CommanderTest, AreMadeOnceHoweverOftenTheGameStarts) {
    for (int i = 0; i < 3; ++i) {
        G::CommanderManager().PauseEngine();
        G::CommanderManager().StartEngine();
    }
    EXPECT_EQ(G::CommanderManager().GetAllCommander().size(), 2u);
    EXPECT_EQ(G::CommanderManager().GetCommander(1), &commander);
    // Two upgrades complete level 1. However often the engine was started, that must raise the
    // commander by one level only.
    game.Upgrade(*commander.abilities["commander_extraTime"], 2);
    EXPECT_EQ(commander.Save().Level, 2);
}

TEST_F(CommanderTest, DronesFollowTheChapter) {
    EXPECT_EQ(G::DroneManager().GetSelectedDrone()->ID(), 1);
    game.Upgrade(game.Get("drone-1-1-drone_capacity"));
    EXPECT_EQ(G::DroneManager().GetSelectedDrone()->Save().Level, 1) << "chapter 1 allows no more";
    game.GoTo(2);
    EXPECT_EQ(G::DroneManager().GetSelectedDrone()->ID(), 2);
}

TEST(Upgrades, GoOnWhileTheGameIsClosed) {
    const std::string id = "warehouse-1010101-warehouse_capacity";
    std::filesystem::path folder;
    {
        PlayerGame game;
        game.SetDate("20240510 12:00:00");
        game.StartAll();
        EXPECT_TRUE(G::CommanderManager().GetCommander(1));
        G::Player().AddCurrencyValue(CurrencyType::Money, 1000);
        EXPECT_EQ(G::AbilityManager().GetAbility(id)->BuyUpgrade(), PurchaseState::success);
        G::Data().Save();
        // Saved data has to be written out before the folder is handed on, or the second game
        // could start without the purchase. The block then ends the first game before the second
        // one opens the folder.
        Preferences::FlushAndWait();
        folder = game.LeaveFolder();
    }
    PlayerGame game({.folder = folder});
    game.SetDate("20240512 12:00:00");
    game.StartAll();
    Ability& ability = *G::AbilityManager().GetAbility(id);
    EXPECT_EQ(ability.timerUpgrading.State(), TimerState::Finished);
    // Two days later the timer is found finished, and LevelUp is the step that takes the new
    // level.
    ability.LevelUp();
    EXPECT_EQ(ability.level(), 2);
}
