/*
 * Follows found things from the belt by drone to the warehouse, where _numberObjectRemaining at
 * last goes down. A find waits in currentSelectedHiddenObjects until a tapped drone loads it, and
 * a tap on the warehouse then unloads a drone. Automation and locked drones or warehouses replace
 * some of these steps, but the count has to come out the same. In stealth levels the drones have
 * other work and show hidden things. Start may be called again on the same fixture and begins a
 * new level, which lets the tables loop over one game.
 */
#include <algorithm>

#include "hidden_object/level/HOScriptableData.h"
#include "hidden_object/level/objectives/UIPanelChallengeConditionChecker.h"
#include "hidden_object/level/units/ConveyorBeltItem.h"
#include "hidden_object/level/units/Drone.h"
#include "hidden_object/level/units/Warehouse.h"
#include "platform/base/Time.h"
#include "support/LevelGame.h"

namespace {

// The persistent belt keeps its things when their time is up, so long waits lose none of them and
// the counts depend on the drones alone.
const LevelGame::Conditions Everything{{"ObjectsSelected", "6"}, {"PersistentConveyorbelt", "1"}};

// Puts the added conditions in front of the common ones, which are part of every level begun by
// Start.
LevelGame::Conditions Beside(LevelGame::Conditions added) {
    added.insert(added.end(), Everything.begin(), Everything.end());
    return added;
}

struct DroneTest : testing::Test {
    LevelGame game;

    Drone& DroneOf(ObjectColorType color) {
        for (Drone* drone : game.Level().droneList)
            if (drone->colorType == color) return *drone;
        throw std::runtime_error("no drone of this colour");
    }
    Drone& cyan() { return DroneOf(ObjectColorType::Cyan); }

    // The numbers are set between loading and beginning, so that the level begins with these
    // drones and not with its own. Tests rely on the small default capacity of 2 to fill a drone
    // quickly.
    void Start(const LevelGame::Conditions& conditions = {}, int drones = 1, int capacity = 2) {
        game.LoadLevel(Beside(conditions));
        HOScriptableData::myInstance()->droneAmount = drones;
        HOScriptableData::myInstance()->droneCapacity = capacity;
        game.BeginLevel();
    }

    // Outside stealth levels one thing is taken from the belt. In stealth levels the first one not
    // yet selected is tapped in the scene, so at least one has to be left. In a Memory level its
    // partner is tapped too, and the pair counts as one find. The 3 s let them arrive.
    void FindOne() {
        if (!HOScriptableData::myInstance()->IsStealthMode()) return game.Find(1);
        auto things = game.Level().GetAllHiddenObjects();
        HiddenObject* thing = *std::ranges::find(things, false, [](auto& one) { return one->isSelected; });
        game.TapAt(*thing->object);
        if (thing->_memoryPair) game.TapAt(*thing->_memoryPair->object);
        game.Run(3_s);
    }

    // Twice a second a player hands over what waits, and sends the drones away.
    void HandOn(int times) {
        // In stealth levels using a drone would show things instead of loading them, so only the
        // warehouse is touched. 90 rounds of half a second make 45 s.
        while (times-- > 0) {
            if (!HOScriptableData::myInstance()->IsStealthMode())
                for (Drone* drone : game.Level().droneList)
                    if (!drone->isLocked) drone->Use();
            Warehouse::myInstance()->OnPointerDown(nullptr);
            game.Run(0.5_s);
        }
    }
};

}  // namespace

TEST_F(DroneTest, CountsEachFindOffOnceInEveryLevel) {
    struct Case {
        LevelGame::Conditions conditions;
        int drones, finds;
        bool isHandedOn;  // else nobody touches drones and warehouse
    };
    // An untouched automated drone leaves only when it is full. Four finds fill the capacity of 2
    // exactly twice, while a fifth would stay aboard and never be counted; that is why the rows
    // with five are handed on or have drones or warehouse locked.
    const Case cases[] = {
        {{}, 1, 5, true},
        {{{"DroneAutomation", "1"}}, 1, 4, false},
        {{{"DroneAutomation", "1"}}, 3, 5, true},
        {{{"DronesLocked", "1"}}, 1, 5, false},
        {{{"DronesLocked", "1"}, {"WarehouseLocked", "1"}}, 2, 5, false},
        {{{"DronesLocked", "1"}, {"DroneAutomation", "1"}}, 3, 5, false},
        {{{"WarehouseLocked", "1"}}, 1, 5, true},
        {{{"WarehouseLocked", "1"}, {"DroneAutomation", "1"}}, 2, 5, false},
        {{{"GameMode", "SeekAndDestroy"}}, 3, 5, true},
        {{{"GameMode", "SeekAndDestroy"}, {"DronesLocked", "1"}, {"WarehouseLocked", "1"}}, 1, 5, false},
        {{{"GameMode", "Memory"}}, 2, 2, true},
    };
    // Each row takes well over a minute, so the usual time limit could end the level first.
    game.row.TimeLimitSeconds = 600;
    for (const Case& c : cases) {
        std::string which = c.isHandedOn ? "by hand" : "alone";
        for (const auto& [type, value] : c.conditions) which += " " + type + " " + value;
        Start(c.conditions, c.drones);
        int remaining = game.Level()._numberObjectRemaining;
        game.Run(3_s);
        for (int i = 0; i < c.finds; ++i) {
            FindOne();
            game.Run(0.2_s);
        }
        // A pause in the middle loses nothing.
        game.Level().PauseGame();
        game.Run(3_s);
        game.Level().ContinueGame();
        if (c.isHandedOn) HandOn(90);
        game.Run(45_s);
        EXPECT_EQ(game.Level()._numberObjectRemaining, remaining - c.finds) << which;
        // This list belongs to the class and not to a level, so what stays in it would be carried
        // into the next row.
        EXPECT_TRUE(HiddenObject::currentSelectedHiddenObjects().empty()) << which;
    }
}

// What waits, flies or is being put away when a level fails is neither lost nor counted again.
TEST_F(DroneTest, KeepsWhatIsOnItsWayWhenThePlayerPlaysOn) {
    // Four finds cannot reach such a score, so the level has not been won when the player goes on.
    Start({{"Score", "100000"}});
    game.Find(2);
    HandOn(1);
    game.Find(2);
    // Two things are on their way and two wait, but none has been put away yet, so the count is
    // still 6.
    EXPECT_EQ(game.Level()._numberObjectRemaining, 6);
    game.Level().PauseGame();
    game.Run(20_s);
    // Going on adds five things, 6 to 11. The four found before are then put away once each, which
    // leaves 7.
    game.Level().ContinueAfterFail(false);
    EXPECT_EQ(game.Level()._numberObjectRemaining, 11) << "five more to score with";
    HandOn(60);
    EXPECT_EQ(game.Level()._numberObjectRemaining, 7);
}

TEST_F(DroneTest, GoesAloneOnlyWhenItIsAutomatedAndFull) {
    game.row.TimeLimitSeconds = 600;
    for (bool isAutomated : {true, false}) {
        SCOPED_TRACE(isAutomated);
        Start(isAutomated ? LevelGame::Conditions{{"DroneAutomation", "1"}} : LevelGame::Conditions{}, 1, 4);
        // Five finds for a capacity of 4: the automated drone leaves with four, 6 becomes 2, and
        // the fifth waits aboard for company. Without automation nothing is even loaded until
        // HandOn, after which both levels stand at 1.
        game.Find(5);
        game.Run(45_s);
        EXPECT_EQ(game.Level()._numberObjectRemaining, isAutomated ? 2 : 6);
        EXPECT_EQ(cyan().items.size(), isAutomated ? 1u : 0u);
        HandOn(90);
        EXPECT_EQ(game.Level()._numberObjectRemaining, 1);
    }
}

TEST_F(DroneTest, TakesOtherColorsAloneWhenTheirDroneIsNotThere) {
    // Two drones are in use, cyan and yellow, so the magenta thing has to go to another one. With
    // a capacity of 3 neither gets full, and both things can still be seen aboard.
    Start({{"DroneAutomation", "1"}}, 2, 3);
    for (ObjectColorType color : {ObjectColorType::Magenta, ObjectColorType::Cyan}) {
        game.OnBelt(0).AssignColor(color);
        game.Find(1);
    }
    EXPECT_EQ(DroneOf(ObjectColorType::Yellow).items.size(), 1u) << "the last one in use";
    EXPECT_EQ(cyan().items.size(), 1u);
}

TEST_F(DroneTest, TakesWhatFitsInTheOrderOfFinding) {
    Start({{"ObjectsCorrectColor", "9"}}, 1, 3);
    std::vector<Ref<HiddenObject>> found;
    for (ObjectColorType color : {ObjectColorType::Cyan, ObjectColorType::Yellow, ObjectColorType::Cyan,
                                  ObjectColorType::Cyan, ObjectColorType::Cyan}) {
        found.push_back(&game.OnBelt(0));
        found.back()->AssignColor(color);
        game.Find(1);
    }
    // One tap loads the first three finds, the yellow one among them, and leaves two waiting. Only
    // the two cyan ones count for the right color.
    game.Tap("Cyan");
    game.Run(0.5_s);
    ASSERT_EQ(cyan().items.size(), 3u);
    for (int i = 0; i < 3; ++i) EXPECT_EQ(cyan().items[i]->hiddenObject, found[i]);
    EXPECT_EQ(HiddenObject::currentSelectedHiddenObjects(),
              (std::vector<Ref<HiddenObject>>{found[3], found[4]}));
    EXPECT_EQ(game.Counted(ConditionType::ObjectsCorrectColor), 2);
    EXPECT_TRUE(game.IsShown("hintingObject"));

    // The tap is remembered: nothing is unloaded without room, and once the capacity is back the
    // unloading begins without another tap.
    Warehouse::myInstance()->capacity = 0;  // no room
    game.Tap("warehouse");
    game.Run(1_s);
    EXPECT_TRUE(game.IsShown("hintingObject"));
    Warehouse::myInstance()->capacity = 3;
    game.Run(0.1_s);
    EXPECT_FALSE(game.IsShown("hintingObject"));
    EXPECT_EQ(cyan().DroneImage->color, Color::Gray);
    game.Tap("Cyan");
    EXPECT_EQ(cyan().items.size(), 3u) << "it is busy";
}

TEST_F(DroneTest, UnloadsOneByOneTheSelectedFirst) {
    Start({}, 3, 2);
    game.Run(3_s);
    Drone &yellow = DroneOf(ObjectColorType::Yellow), &magenta = DroneOf(ObjectColorType::Magenta);
    // The tap loads the drone and also selects it. Yellow comes last and stays selected with only
    // one thing aboard, while the other two are full.
    for (Drone* drone : {&cyan(), &magenta, &yellow}) {
        game.Find(drone == &yellow ? 1 : 2);
        game.TapAt(*drone->object);
    }
    auto busy = [&] { return std::vector{cyan().isBusy, yellow.isBusy, magenta.isBusy}; };
    game.Tap("warehouse");
    EXPECT_EQ(busy(), (std::vector{false, true, false}));
    // No selected drone is left to unload, so the fullest is chosen. Cyan and magenta both carry
    // two, and the earlier one wins.
    game.Tap("warehouse");
    EXPECT_EQ(busy(), (std::vector{true, true, false})) << "the first of the fullest";
    EXPECT_TRUE(game.RunUntil([&] { return !yellow.isBusy; }));
    EXPECT_TRUE(game.IsShown("hintingObject")) << "two are still full";
}

TEST_F(DroneTest, FliesToTheShelfAndBackAlsoWhileTimeIsFrozen) {
    Start({}, 1, 1);
    const SceneObject& bird = *cyan().DroneImage->object;
    Vector3 cage = bird.LocalPosition();
    game.Find(1);
    game.Tap("Cyan");
    // Flights must not depend on the time scale, or the drone would hang in the air while a
    // booster stops the clock. The scale is shared by everything, so it is set back before the
    // test ends.
    Time::SetScale(0.0001);
    game.Tap("warehouse");
    game.Run(0.5_s);
    EXPECT_GT((bird.LocalPosition() - cage).Length(), 100);
    // No longer being busy comes before the landing, so half a second more is given for the way
    // back.
    EXPECT_TRUE(game.RunUntil([&] { return !cyan().isBusy; }));
    game.Run(0.5_s);
    Time::SetScale(1);
    EXPECT_LT((bird.LocalPosition() - cage).Length(), 1);
    EXPECT_EQ(bird.GetComponent<Canvas>()->order, 0) << "its sign lies over it again";
}

TEST_F(DroneTest, ColorsTheBeltOnALongPress) {
    struct Case {
        const char* why;
        Seconds held;
        Vector2 slip;
        int left;  // of two
        double timeScale = 1;
    };
    // Between 0.4 and 0.7 s the press becomes long. A finger 30 away at the end spoils it and one
    // 5 away does not, even though each row first moves out by 40. Unlike the flight, the press
    // does not ripen while time stands still.
    const Case cases[] = {{"too short", 0.4_s, {}, 2},
                          {"slipped", 0.7_s, {30, 0}, 2},
                          {"held, or back in time", 0.7_s, {5, 0}, 1},
                          {"time is frozen", 0.7_s, {}, 2, 0.0001}};
    for (const Case& c : cases) {
        Start({}, 2);
        HOScriptableData::myInstance()->colorSwitchAmount = 2;
        // A press that works turns this cyan thing yellow, the color of the held drone, and uses
        // up one of the two switches.
        HiddenObject& thing = game.OnBelt(0);
        thing.AssignColor(ObjectColorType::Cyan);
        Vector2 finger = game.MiddleOf(*DroneOf(ObjectColorType::Yellow).object);
        Time::SetScale(c.timeScale);
        game.PressAt(finger);
        game.MovePointer(finger + Vector2{40, 0});
        game.MovePointer(finger + c.slip);
        game.Run(c.held);
        game.Release();
        Time::SetScale(1);
        game.Run(1_s);
        EXPECT_EQ(HOScriptableData::myInstance()->colorSwitchAmount, c.left) << c.why;
        EXPECT_EQ(thing.colorType, c.left == 1 ? ObjectColorType::Yellow : ObjectColorType::Cyan) << c.why;
    }
}

// Each shows hidden things in its own way, and what was found meanwhile does not come back.
TEST_F(DroneTest, ShowsHiddenThingsForAWhile) {
    Start({{"GameMode", "SeekAndDestroy"}});
    // Gives the things time to fade, as the count below has to start from none.
    game.Run(4_s);
    std::vector<Ref<HiddenObject>> things = game.Level().GetAllHiddenObjects();
    auto countShown = [&] {
        // Strength runs from 0, plainly seen, to 1, hidden; less than half counts as shown.
        return std::ranges::count_if(things,
                                     [](auto& thing) { return thing->GetCurrentStealthStrength() < 0.5f; });
    };
    EXPECT_EQ(countShown(), 0);

    Drone& magenta = DroneOf(ObjectColorType::Magenta);
    // Magenta shows all six at once, for less than 3 s. Its second tap falls into the recharging
    // and must show nothing.
    game.TapAt(*magenta.object);
    game.Run(1_s);
    EXPECT_EQ(countShown(), 6);
    Ref<HiddenObject> found = things[0];
    game.TapAt(*found->object);
    game.Run(2_s);
    EXPECT_EQ(countShown(), 0);
    EXPECT_EQ(found->GetCurrentStealthStrength(), 1) << "it is on its way";
    game.TapAt(*magenta.object);
    game.Run(1_s);
    EXPECT_EQ(countShown(), 0) << "it recharges";

    game.TapAt(*cyan().object);
    // Twice as long as magenta's show lasts, to tell the one thing that cyan uncovers for good
    // from a passing one.
    game.Run(6_s);
    EXPECT_EQ(countShown(), 1) << "this one stays";

    // One flies there and back, so that nobody waits for nothing.
    Drone& yellow = DroneOf(ObjectColorType::Yellow);
    // The place in the cage is copied here, before the tap sends the drone away, so that both
    // later checks compare with the start.
    auto isInCage = [&, cage = yellow.DroneImage->object->LocalPosition()] {
        return (yellow.DroneImage->object->LocalPosition() - cage).Length() < 1;
    };
    game.TapAt(*yellow.object);
    game.Run(0.5_s);
    EXPECT_FALSE(isInCage());
    game.Run(2_s);
    EXPECT_TRUE(isInCage());
    EXPECT_GT(countShown(), 1);
}
