/*
 * Plays levels in several game modes and checks how hidden things are found, carried and faded.
 * Stealth strength runs from 0, fully visible, to 1, gone, and things that hide during play rest
 * at 0.95. Most tests start a level, give the things time to hide, tap or drag at screen positions
 * and then let time pass before they look. How many finds are still wanted is read from the
 * level's _numberObjectSelected, which falls with each find, or with each pair in Memory.
 */
#include <gtest/gtest.h>

#include "hidden_object/level/CoreEngineLoader.h"
#include "hidden_object/level/HOScriptableData.h"
#include "hidden_object/level/units/ConveyorBelt.h"
#include "hidden_object/level/units/ConveyorBeltItem.h"
#include "hidden_object/level/units/Drone.h"
#include "hidden_object/level/units/Warehouse.h"
#include "platform/ui/Gestures.h"
#include "support/LevelGame.h"

namespace {

// A started level in the given mode that asks for two finds. Only DroneChallenge gets a filled
// belt here, so OnBelt is for that mode, and the other modes take their things from Hidden.
struct ThingsGame : LevelGame {
    explicit ThingsGame(GameMode mode) {
        StartLevel({{"GameMode", EnumName(mode)}, {"ObjectsSelected", "2"}});
        // Has to be set before PopulateBelt, which fills the belt up to this capacity.
        ConveyorBelt::myInstance()->capacity = 3;
        if (mode == GameMode::DroneChallenge) ConveyorBelt::myInstance()->PopulateBelt();
    }

    // Those that hide, pair after pair in Memory.
    std::vector<HiddenObject*> Hidden() const {
        std::vector<HiddenObject*> things;
        for (HiddenObject* thing : Level().GetAllHiddenObjects()) things.push_back(thing);
        return things;
    }
};

}  // namespace

TEST(HiddenObject, WhereTapAreasOverlapTheFirstOnTheBeltIsMeant) {
    struct Case {
        GameMode mode;
        // Measured in the same units as the distance of 130 between the two. At 25 the tap is 65 +
        // 25 = 90 from the first and only 40 from the second, and the belt still decides for the
        // first.
        float tapped;  // from the point between them towards the second one
        int found;
    };
    const Case cases[] = {
        {GameMode::DroneChallenge, -25, 0},
        {GameMode::DroneChallenge, 25, 0},
        {GameMode::SeekAndDestroy, -25, 0},
        {GameMode::SeekAndDestroy, 25, 1},  // nothing is listed
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(EnumName(c.mode) + " at " + std::to_string(c.tapped));
        ThingsGame game(c.mode);
        bool isListed = c.mode == GameMode::DroneChallenge;
        HiddenObject* things[] = {isListed ? &game.OnBelt(0) : game.Hidden()[0],
                                  isListed ? &game.OnBelt(1) : game.Hidden()[1]};
        constexpr float apart = 130;
        for (int i : {0, 1}) {
            // Puts the first at -65 and the second at +65, so that the point between them is 0.
            things[i]->object->SetAnchoredPosition({(float(i) - 0.5f) * apart, 0});
            things[i]->GetComponent<BoxCollider>()->size = {150, 150};  // as in the game's rooms
        }
        Vector2 first = game.MiddleOf(*things[0]->object), second = game.MiddleOf(*things[1]->object);
        // Works between the two middles on the screen, so the scale of the room does not matter. A
        // tap of 25 becomes 0.5 + 25 / 130, about 0.69 of the way to the second.
        game.TapAt(first + (second - first) * (0.5f + c.tapped / apart));
        EXPECT_TRUE(things[c.found]->isSelected);
        EXPECT_FALSE(things[1 - c.found]->isSelected);
        EXPECT_FALSE(Gestures::IsBlocked());
    }
}

TEST(HiddenObject, TwoQuickTapsFindOneThingOrTwoSideBySide) {
    LevelGame game;
    game.StartLevel({{"ObjectsSelected", "5"}, {"DronesLocked", "1"}, {"WarehouseLocked", "1"}});
    ConveyorBelt::myInstance()->capacity = 3;
    ConveyorBelt::myInstance()->PopulateBelt();
    HiddenObject &first = game.OnBelt(0), &second = game.OnBelt(1);
    float width = first.object->Size().x * first.object->LocalScale().x;
    // Exactly one width to the right, so the two touch and the third tap lands on a neighbour of
    // the thing just found.
    second.SetPosition(first.GetPosition() + Vector2{width, 0});
    int wanted = game.Level()._numberObjectSelected, seconds = game.Level().timeRemaining;
    Vector2 place = game.MiddleOf(*first.object), beside = game.MiddleOf(*second.object);
    // The second tap hits the place where the first thing was just found. It must not count as a
    // mistake, and the third tap must still find the neighbour.
    for (Vector2 tapped : {place, place, beside}) {
        game.TapAt(tapped);
        game.Run(0.25_s);
    }
    EXPECT_EQ(game.Level()._numberObjectSelected, wanted - 2);
    // Three taps take 0.75 seconds, so the clock may drop by one second at most. A larger loss
    // would be a penalty.
    EXPECT_GE(game.Level().timeRemaining, seconds - 1) << "none of them was a mistake";
}

TEST(HiddenObject, CanBeSeenUntilTheShelfTakesIt) {
    ThingsGame game(GameMode::SeekAndDestroy);
    HiddenObject& thing = *game.Hidden()[0];
    game.Run(3_s);
    // Leaves the warehouse without room and remembers the old capacity, so the found thing has to
    // wait where it is until the capacity is put back.
    int room = std::exchange(Warehouse::myInstance()->capacity, 0);
    game.TapAt(*thing.object);
    game.Run(5_s);
    ASSERT_TRUE(thing.object->IsActive());
    EXPECT_EQ(thing.picture->color.a, 1);
    EXPECT_EQ(thing.GetCurrentStealthStrength(), 0);
    Warehouse::myInstance()->capacity = room;
    EXPECT_TRUE(game.RunUntil([&] { return !thing.object->IsActive(); }));
    // Once there is room it goes away completely, to 1 and not back to the 0.95 of a thing that
    // merely hides.
    EXPECT_EQ(thing.GetCurrentStealthStrength(), 1);
}

TEST(HiddenObject, AWrongPairHidesAgain) {
    ThingsGame game(GameMode::Memory);
    game.Run(3_s);
    std::vector<HiddenObject*> things = game.Hidden();
    // Picks a partner that is surely wrong: the second thing, or the third if the second belongs
    // to the first. This needs at least three things in the room.
    HiddenObject &one = *things[0], &other = one._memoryPair == things[1] ? *things[2] : *things[1];
    EXPECT_NEAR(one.GetCurrentStealthStrength(), 0.95f, 1e-3f);
    game.TapAt(*one.object);
    game.TapAt(*other.object);
    // One second after the taps both are still open for the player to remember. By 2.2 seconds
    // they must be hidden again.
    game.Run(1_s);
    EXPECT_EQ(one.GetCurrentStealthStrength(), 0);
    EXPECT_EQ(other.GetCurrentStealthStrength(), 0);
    game.Run(1.2_s);
    EXPECT_NEAR(one.GetCurrentStealthStrength(), 0.95f, 1e-3f);
    EXPECT_NEAR(other.GetCurrentStealthStrength(), 0.95f, 1e-3f);
    EXPECT_EQ(game.Level()._numberObjectSelected, 2);

    game.TapAt(*one.object);
    game.TapAt(*one._memoryPair->object);
    game.Run(3_s);
    // A pair counts once, so the number goes from 2 to 1 and not to 0.
    EXPECT_EQ(game.Level()._numberObjectSelected, 1);
    EXPECT_FALSE(one._memoryPair->object->IsActive());

    // The player fails, and pays to play on.
    game.Run(10_s);
    game.Level().ContinueAfterFail(false);
    game.Run(3_s);
    // Playing on starts the count at 2 again, and the pair found before the failure has to be back
    // in the room, where it can be found once more.
    EXPECT_EQ(game.Level()._numberObjectSelected, 2);
    game.TapAt(*one.object);
    game.TapAt(*one._memoryPair->object);
    game.Run(3_s);
    EXPECT_EQ(game.Level()._numberObjectSelected, 1);
}

TEST(HiddenObject, StaysVisibleWhenItWasChosenBeforeGo) {
    LevelGame game;
    game.LoadLevel({{"GameMode", "Memory"}, {"ObjectsSelected", "2"}});
    G::CoreEngineLoader()->StartCurrentGameModule();
    // Early enough that the things have not hidden yet, so the tap below comes before play has
    // properly begun.
    game.Run(0.3_s);
    HiddenObject& one = *game.Level().GetAllMemoryObjects()[0];
    game.TapAt(*one.object);
    game.Run(5_s);
    // Its partner has gone into hiding by now, but the chosen one must stay open, so that one tap
    // on the partner completes the pair.
    EXPECT_EQ(one.GetCurrentStealthStrength(), 0);
    EXPECT_NEAR(one._memoryPair->GetCurrentStealthStrength(), 0.95f, 1e-3f);
    game.TapAt(*one._memoryPair->object);
    game.Run(3_s);
    EXPECT_EQ(game.Level()._numberObjectSelected, 1);
}

TEST(HiddenObject, IsCarriedToTheDroneItIsDroppedOn) {
    ThingsGame game(GameMode::DroneChallenge);
    HiddenObject &waiting = game.OnBelt(0), &carried = game.OnBelt(1);
    // Something else is already chosen before the drag begins. The drone must get what is dropped
    // on it and not this one.
    game.TapAt(*waiting.object);
    game.Run(1_s);
    game.PressAt(game.MiddleOf(*carried.object));
    game.Run(1_s);
    Vector3 start = carried.object->Position();

    // Not far enough: it goes back.
    game.MovePointer(game.MiddleOf(*carried.object) + Vector2{50, 0});
    game.Frames(5);
    game.Release();
    // Checked without another frame, so the thing has to be back at once when the finger lets go.
    EXPECT_EQ(carried.object->Position(), start);
    EXPECT_FALSE(carried.isFounded);

    Drone& drone = *game.Level().droneList[0];
    game.PressAt(game.MiddleOf(*carried.object));
    // Letting go 300 to the left of the drone's middle is near enough to count as dropped on it.
    game.MovePointer(game.MiddleOf(*drone.object) - Vector2{300, 0});
    game.Frames(5);
    EXPECT_NE(carried.object->Position(), start);
    game.Release();
    EXPECT_TRUE(carried.isFounded);
    EXPECT_FALSE(waiting.isFounded);
}

TEST(HiddenObject, StaysGoneWhenTheFingerIsLiftedLate) {
    LevelGame game;
    game.StartLevel({{"DronesLocked", "1"}});
    HiddenObject& thing = game.OnBelt(0);
    game.PressAt(game.MiddleOf(*thing.object));
    // Long enough for the thing to be found and leave while the finger is still down. The release
    // that follows must not bring it back to its old size.
    game.Run(5_s);
    game.Release();
    game.Run(1_s);
    EXPECT_EQ(thing.object->LocalScale().x, 0);
}

TEST(HiddenObject, ItsStealthChangesAsFarAsItMay) {
    using Change = HiddenObject::Change;
    struct Case {
        float target;
        Change change;
        float strength;
    };
    // The cases run in turn on one thing, and each starts from the strength the last one left:
    // 0.95, 0.95, 0.4, 0.4, 0.6. OnlyMore ignores a target below the present strength and OnlyLess
    // one above it, so the order matters.
    const Case cases[] = {{0.4f, Change::OnlyMore, 0.95f},
                          {0.4f, Change::OnlyLess, 0.4f},
                          {0.6f, Change::OnlyLess, 0.4f},
                          {0.6f, Change::OnlyMore, 0.6f},
                          {0.2f, Change::Any, 0.2f}};
    ThingsGame game(GameMode::SeekAndDestroy);
    game.Run(3_s);
    HiddenObject& thing = *game.Hidden()[0];
    for (const Case& c : cases) {
        thing.TweenStealth(0.5f, c.target, c.change);
        // A little longer than the 0.5 seconds of the change, so the value has settled when it is
        // read.
        game.Run(0.6_s);
        EXPECT_FLOAT_EQ(thing.GetCurrentStealthStrength(), c.strength) << c.target;
    }
}
