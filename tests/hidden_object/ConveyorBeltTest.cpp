/*
 * Runs levels against the clock to check what the belt holds, drops, hints at and hands on.
 * BeltGame puts the rating windows into the database before Start begins a level with three
 * places. In an ordinary level time lowers currentStage until the things fall together and others
 * move up, while a find brings the stage back to 5. In SeekAndDestroy levels things are tapped in
 * the scene, and the belt is their queue for the warehouse.
 */
#include "hidden_object/level/units/ConveyorBelt.h"

#include <gtest/gtest.h>

#include "backend/GameDBEngine.h"
#include "core/records/db/GameDB.h"
#include "hidden_object/level/HOScriptableData.h"
#include "hidden_object/level/objectives/UIPanelChallengeConditionChecker.h"
#include "hidden_object/level/units/ConveyorBeltItem.h"
#include "hidden_object/level/units/Warehouse.h"
#include "hidden_object/meta/BoosterManager.h"
#include "menus/UIManager.h"
#include "support/LevelGame.h"

namespace {

const LevelGame::Conditions Plain = {{"ObjectsSelected", "5"}, {"DronesLocked", "1"}};

struct BeltGame : LevelGame {
    BeltGame() {
        // The windows are ends on a clock that runs down from 10. After 1.2 s there are 8.8 left,
        // which is below Fire's 9 but above Water's 8.5, so the stage is 4.
        const std::pair<const char*, float> windows[] = {{"Green", 5},    {"Yellow", 6.5f}, {"Purple", 8},
                                                         {"Water", 8.5f}, {"Fire", 9},      {"Max", 10}};
        for (auto [name, end] : windows)
            G::GameDB().DB->StarRatings.push_back(
                std::make_shared<StarRatingDB>(StarRatingDB{.StarName = name, .RatingWindow = end}));
    }
    // The conditions travel among the start values, and the list of conditions stays empty.
    // Inserting does not replace a value that is already there, so a test that gives its own
    // capacity keeps it and the 3 is only a fallback.
    void Start(const Conditions& conditions, InitValues values = {}) {
        values.insert({"conveyorBeltCapacity", "3"});
        values.insert(conditions.begin(), conditions.end());
        StartLevel({}, values);
    }
    ConveyorBelt& Belt() { return *ConveyorBelt::myInstance(); }
};

}  // namespace

TEST(ConveyorBelt, StepsDownThroughItsStagesUntilAnotherThingIsFound) {
    struct Case {
        const char* extraTime;
        double seconds;
        int stage;
    };
    // Extra time lengthens the clock at its start: with 1 more second, 1.9 s leave 9.1 and the
    // stage is still 5, just as 0.9 s do without it. Later steps move by the same second.
    const Case cases[] = {{"0", 0.9, 5}, {"0", 1.2, 4}, {"0", 1.7, 3}, {"0", 3.4, 2}, {"0", 4.8, 1},
                          {"0", 5.2, 0}, {"1", 1.9, 5}, {"1", 2.2, 4}, {"1", 6.2, 0}};
    for (const Case& c : cases) {
        BeltGame game;
        game.Start(Plain, {{"conveyorBeltObjectTimeWindow", c.extraTime}});
        game.Run(Seconds(c.seconds));
        EXPECT_EQ(game.Belt().currentStage, c.stage) << c.seconds << " s, extra time " << c.extraTime;
        game.Find(1);
        game.Frame();
        EXPECT_EQ(game.Belt().currentStage, 5);
        EXPECT_EQ(game.Belt().conveyorbeltItems.size(), 3u);
    }
}

TEST(ConveyorBelt, DropsItsThingsWhenTheirTimeIsUp) {
    struct Case {
        const char* setting;
        bool fall;
        int remaining;
    };
    const Case cases[] = {
        {"", true, 6}, {"RestackConveyorbeltMissedObjects", true, 9}, {"PersistentConveyorbelt", false, 9}};
    for (const Case& c : cases) {
        BeltGame game;
        game.row.NumberObjectsAvailable = 9;
        LevelGame::Conditions conditions = Plain;
        // Three things are missed at once, so the limit of 20 keeps this condition from ending the
        // level.
        conditions.push_back({"MissedBeltObjectsAllowed", "20"});
        if (*c.setting) conditions.push_back({c.setting, "1"});
        game.Start(conditions);
        // The score needs something to lose, as it does not go below zero.
        game.Level().AddScore(100, nullptr);
        Ref<HiddenObject> first = &game.OnBelt(0);
        game.Run(9.9_s);
        EXPECT_EQ(game.Level().score, 100) << c.setting;

        // Crosses the 10 seconds. The penalty is 25 for the whole belt and not for each thing, and
        // it is due even when a persistent belt keeps them. Of 9 things 6 remain after the fall,
        // unless they are stacked again.
        game.Run(0.2_s);
        EXPECT_EQ(game.Level().score, 75) << c.setting;
        EXPECT_EQ(game.Level()._numberObjectRemaining, c.remaining) << c.setting;
        EXPECT_EQ(game.Counted(ConditionType::MissedBeltObjectsAllowed), c.fall ? 3 : 0) << c.setting;
        EXPECT_EQ(game.Belt().PositionOnBelt(first), c.fall ? -1 : 0) << c.setting;
        EXPECT_EQ(game.Belt().conveyorbeltItems.size(), 3u) << c.setting;
        for (const auto& item : game.Belt().conveyorbeltItems)
            EXPECT_EQ(item->object->LocalScale(), Vector3(1, 1, 1)) << c.setting;
        // Now 15.1 s have passed, too few for the next round to end, so nothing more may be taken.
        game.Run(5_s);
        EXPECT_EQ(game.Level().score, 75) << c.setting;
    }
}

TEST(ConveyorBelt, HasAPlaceEvenWhenNobodySaysHowMany) {
    BeltGame game;
    // A capacity of 0 still leaves one place, or nothing could ever be found from the belt.
    game.Start(Plain, {{"conveyorBeltCapacity", "0"}});
    EXPECT_EQ(game.Belt().conveyorbeltItems.size(), 1u);
}

TEST(ConveyorBelt, WaitsWhileTheLevelIsPaused) {
    BeltGame game;
    game.Start(Plain);
    game.Run(0.5_s);
    game.Level().PauseGame();
    game.Run(20_s);
    game.Level().ContinueGame();
    // Only 0.9 s of play have passed in spite of the 20 s in the pause. The next 8.9 s make 9.8,
    // just before the fall, and 0.5 s more go beyond it.
    game.Run(0.4_s);
    EXPECT_EQ(game.Belt().currentStage, 5);
    Ref<HiddenObject> first = &game.OnBelt(0);
    game.Run(8.9_s);
    EXPECT_EQ(game.Belt().PositionOnBelt(first), 0);
    game.Run(0.5_s);
    EXPECT_EQ(game.Belt().PositionOnBelt(first), -1);
}

TEST(ConveyorBelt, StaysEmptyWhenTheFallDecidesTheLevel) {
    BeltGame game;
    game.row.NumberObjectsAvailable = 3;
    game.Start({{"ObjectsSelected", "3"}, {"DronesLocked", "1"}});
    // All three things fall, so the three finds asked for are out of reach and the level fails.
    // The belt must not fill up again behind the panel.
    game.Run(10.2_s);
    EXPECT_TRUE(game.IsShown("FailedPanel"));
    EXPECT_EQ(game.Level()._numberObjectRemaining, 0);
    EXPECT_TRUE(game.Belt().conveyorbeltItems.empty());

    game.Level().conditionChecker->ContinueAfterFail();
    game.Run(0.5_s);
    EXPECT_EQ(game.Belt().conveyorbeltItems.size(), 3u) << "what fell is to be found again";
}

TEST(ConveyorBelt, GivesHintsFromTheTappedThingOnward) {
    BeltGame game;
    G::UI()->isUnlimitedHintOnForHO = true;  // in the level before
    game.Start(Plain, {{"hintAmount", "2"}});
    // Each hint lights two things.
    HOScriptableData::myInstance()->hintedObjects = 2;
    auto lit = [&] {
        std::string all;
        for (const auto& item : game.Belt().conveyorbeltItems)
            all += item->hiddenObject->isHinting ? '!' : '.';
        return all;
    };
    game.Run(0.4_s);  // until the icons lie still
    // Counting starts at the tapped thing and wraps around: the third is lit, then the first. The
    // panel button has no such thing and starts at the front, where the second is still dark.
    game.TapAt(*game.Belt().conveyorbeltItems[2]->object);
    EXPECT_EQ(lit(), "!.!");
    EXPECT_EQ(game.TextOf("HintText"), "1");

    game.Tap("HintPanelButton");
    EXPECT_EQ(lit(), "!!!");
    EXPECT_EQ(game.TextOf("HintText"), "0");

    // The first lit thing leaves and a dark one moves in at the end. It stays dark, because the
    // next tap finds no hint to spend.
    game.Find(1);
    game.Frame();
    game.Tap("HintPanelButton");
    EXPECT_EQ(lit(), "!!.") << "there was none left";
}

TEST(ConveyorBelt, KeepsHintsThatWouldShowNothingNew) {
    BeltGame game;
    game.Start(Plain, {{"hintAmount", "5"}});
    // One hint lights the whole belt of three, so a second one would change nothing. It is refused
    // and not charged: 5 becomes 4 and stays there.
    HOScriptableData::myInstance()->hintedObjects = 3;
    EXPECT_TRUE(game.Belt().UseHint(nullptr));
    game.Run(0.5_s);
    EXPECT_FALSE(game.Belt().UseHint(nullptr));
    EXPECT_EQ(game.Belt().hintAmount, 4);
}

TEST(ConveyorBelt, UsesUpATorchForEachHintUnlessTheyAreUnlimited) {
    for (auto [isUnlimited, left] : {std::pair(true, 3), {false, 2}}) {
        BeltGame game;
        Booster& torch = *G::BoosterManager().GetBooster(BoosterType::hintTorchlight);
        torch.SetAmount(3);
        G::UI()->isUnlimitedHintOnForHO = isUnlimited;
        // This level names no hintAmount, so its hints are taken from the torches the player owns.
        game.StartLevel(Plain);
        EXPECT_TRUE(game.Belt().UseHint(nullptr));
        EXPECT_EQ(torch.amount(), left);
    }
}

TEST(ConveyorBelt, ItsTorchPalesWhenItCannotHelp) {
    struct Case {
        LevelGame::Conditions conditions;
        const char* hints;
        bool helps;
    };
    for (const Case& c :
         {Case{Plain, "1", true}, {Plain, "0", false}, {{{"GameMode", "Memory"}}, "1", false}}) {
        // Full opacity means that the torch can be used. A Memory level pales it although a hint
        // is there.
        BeltGame game;
        game.Start(c.conditions, {{"hintAmount", c.hints}});
        EXPECT_EQ(game.Belt().hintIcon->color.a == 1, c.helps)
            << c.hints << " hints, " << c.conditions.size();
    }
}

TEST(ConveyorBelt, CarriesWhatWasFoundInStealthModeToTheWarehouse) {
    BeltGame game;
    game.Start({{"GameMode", "SeekAndDestroy"}, {"ObjectsSelected", "6"}},
               {{"warehouseCapacity", "1"}, {"warehouseProcessingSpeed", "5"}});
    std::vector<Ref<HiddenObject>> things = game.Level().GetAllHiddenObjects();
    const auto& stored = Warehouse::myInstance()->items;
    for (int i = 0; i < 4; ++i) game.TapAt(*things[size_t(i)]->object);  // one more than the belt holds

    // The first thing fills the only place in the warehouse, and the other three line up on the
    // belt. They stay active in the scene as long as they wait.
    game.Run(2_s);
    EXPECT_EQ(stored.size(), 1u);
    EXPECT_EQ(game.Belt().conveyorbeltItems.size(), 3u) << "they wait until there is room";
    EXPECT_FALSE(things[0]->object->IsActive());
    EXPECT_TRUE(things[1]->object->IsActive());

    // Long enough for all four to pass through that single place, which leaves 2 of the 6 to find.
    game.Run(25_s);
    EXPECT_TRUE(game.Belt().conveyorbeltItems.empty());
    EXPECT_EQ(game.Level()._numberObjectRemaining, 2);
    for (int i = 0; i < 4; ++i) EXPECT_FALSE(things[size_t(i)]->object->IsActive());
}

TEST(ConveyorBelt, LinesUpWhatWaitsForTheWarehouse) {
    BeltGame game;
    // Slow processing keeps the warehouse full for the 5 s below, so that three things are still
    // waiting when their places are compared.
    game.Start({{"GameMode", "SeekAndDestroy"}, {"ObjectsSelected", "6"}},
               {{"warehouseCapacity", "1"}, {"warehouseProcessingSpeed", "9"}});
    std::vector<Ref<HiddenObject>> things = game.Level().GetAllHiddenObjects();
    for (int i = 0; i < 4; ++i) game.TapAt(*things[size_t(i)]->object);
    game.Run(5_s);

    const auto& waiting = game.Belt().conveyorbeltItems;
    ASSERT_EQ(waiting.size(), 3u);
    for (size_t i = 1; i < waiting.size(); ++i) {
        // The queue grows to the left: the right edge of each thing may not reach past the left
        // edge of the one before, apart from 0.1 for rounding.
        Rect first = game.PlaceOf(*waiting[i - 1]->object), next = game.PlaceOf(*waiting[i]->object);
        EXPECT_LE(next.x + next.width, first.x + 0.1f);
    }
}
