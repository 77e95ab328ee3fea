/*
 * Plays single levels built from a few conditions and checks the rules of play: what is hidden,
 * how the clock runs, which touches cost time and what playing on after a loss gives back. Each
 * test drives a LevelGame; changes to its row have to come before the level starts, as the level
 * is set up from them. Touches are tapped or reported pointer by pointer, with frames in between
 * so that they take effect. The results are mostly read from the counters of the running
 * GameHiddenObject.
 */
#include <gtest/gtest.h>

#include "economy/player/PlayerManager.h"
#include "hidden_object/level/CoreEngineLoader.h"
#include "hidden_object/level/objectives/UIPanelChallengeConditionChecker.h"
#include "hidden_object/level/units/ConveyorBeltItem.h"
#include "hidden_object/level/units/StarItem.h"
#include "platform/app/Application.h"
#include "platform/ui/Input.h"
#include "support/LevelGame.h"

using Conditions = LevelGame::Conditions;

// Levels without helpers, as the first ones of the ladder.
static const Conditions Plain = {{"ObjectsSelected", "5"},
                                 {"DronesLocked", "1"},
                                 {"WarehouseLocked", "1"},
                                 {"PersistentConveyorbelt", "1"}};

// Counts the active things over all names. A name with two active variants is reported as a
// failure, but the count goes on.
static int CountShown(LevelGame& game) {
    int shown = 0;
    for (const auto& [name, variants] : game.Level().getHiddenObjects()) {
        int before = shown;
        for (HiddenObject* thing : variants) shown += thing->object->IsActive();
        EXPECT_LE(shown - before, 1) << name;
    }
    return shown;
}

TEST(LevelSetUp, HidesOneOfEachThingAndSomeThatNobodyLooksFor) {
    struct Case {
        int available, shown;
        int expectedAvailable, expectedShown;
    };
    // Thirteen names are all there are, so 30 is cut to 13. With 8 and 10, two things lie there
    // that nobody asks for. At least the things asked for are shown: 5 and 0 give 5.
    const Case cases[] = {{6, 6, 6, 6}, {8, 10, 8, 10}, {8, 30, 8, 13}, {30, 30, 13, 13}, {5, 0, 5, 5}};
    for (const Case& c : cases) {
        LevelGame game;
        game.row.NumberObjectsAvailable = c.available;
        game.row.NumberObjectsShown = c.shown;
        game.StartLevel(Plain);
        EXPECT_EQ(game.Level()._numberObjectRemaining, c.expectedAvailable)
            << c.available << " of " << c.shown;
        EXPECT_EQ(CountShown(game), c.expectedShown) << c.available << " of " << c.shown;
    }
}

TEST(LevelSetUp, MemoryKeepsAsManyPairsAsItAsksFor) {
    LevelGame game;
    game.StartLevel({{"ObjectsSelected", "2"}, {"GameMode", "Memory"}});
    const auto& pairs = game.Level().GetAllMemoryObjects();
    // Both halves are listed, so two pairs make four things, while _numberObjectRemaining below
    // counts pairs and gives 2.
    ASSERT_EQ(pairs.size(), 4u);
    for (const auto& thing : pairs) {
        // The link must lead back to where it started, or the two halves would not agree on who
        // belongs together.
        EXPECT_EQ(thing->_memoryPair->_memoryPair, thing);
        EXPECT_EQ(GameHiddenObject::ProcessName(thing->object->name),
                  GameHiddenObject::ProcessName(thing->_memoryPair->object->name));
    }
    EXPECT_EQ(game.Level()._numberObjectRemaining, 2);
    EXPECT_TRUE(game.Thing("Apple").object->IsActive()) << "single things belong to the picture";
    EXPECT_FALSE(game.Thing("Apple").image->tapTarget);
}

TEST(LevelClock, FollowsGameTime) {
    // With a limit the clock counts down, from 60 + 5 = 65 to 55 after ten seconds. Without one it
    // counts up, from 0 to 10.
    for (int limit : {60, 0}) {
        LevelGame game;
        game.row.TimeLimitSeconds = limit;
        game.StartLevel(Plain);
        int start = limit ? limit + 5 : 0, step = limit ? -1 : 1;  // the commander gives five seconds
        EXPECT_EQ(game.Level().timeRemaining, start);
        // The extra tenth makes sure that the tenth tick has come, and is far from the eleventh.
        game.Run(10.1_s);
        EXPECT_EQ(game.Level().timeRemaining, start + 10 * step);

        game.Level().PauseGame();
        game.Run(5_s);
        game.Level().ContinueGame();
        // Playing time is now 10.2 seconds, so no further tick is due. Had the pause counted, five
        // more seconds would show.
        game.Run(0.1_s);
        EXPECT_EQ(game.Level().timeRemaining, start + 10 * step) << "it rests in pauses";
    }
}

TEST(LevelClock, APauseInTheCycleAfterAPauseIsKept) {
    LevelGame game;
    game.StartLevel(Plain);
    game.Level().PauseGame();
    game.Run(1_s);
    game.Level().ContinueGame();
    // Just one frame lies between the two calls. The second of waiting after the new pause gives a
    // late effect of ContinueGame the time to show itself.
    game.Frame();
    game.Level().PauseGame();
    game.Run(1_s);
    EXPECT_TRUE(game.Level().isPaused);
}

TEST(LevelPlay, OnlyTapsBesideTheThingsAreMistakes) {
    struct Case {
        const char* target;
        int seconds;
    };
    for (const Case& c : {Case{"B-room", -5}, {"belt", 0}, {"warehouse", 0}}) {
        LevelGame game;
        // Plain would lock the warehouse, which is one of the targets here.
        game.StartLevel({{"ObjectsSelected", "5"}});
        // Points to lose: a mistake has to leave 50 of them, a harmless tap all 100.
        game.Level().score = 100;
        int before = game.Level().timeRemaining;
        game.TapAt(*game.Find(c.target));
        EXPECT_EQ(game.Level().timeRemaining, before + c.seconds) << c.target;
        EXPECT_EQ(game.Level().score, c.seconds ? 50 : 100) << c.target;
    }
}

TEST(LevelPlay, CountsMistakesFromTheStartOn) {
    LevelGame game;
    game.LoadLevel(Plain);
    // Started by hand, because the taps have to fall into the short time in which "READY" is
    // shown.
    G::CoreEngineLoader()->StartCurrentGameModule();
    game.Frame();
    ASSERT_EQ(game.Level().readyText->GetText(), "READY");
    for (int tap = 0; tap < 2; ++tap) game.TapAt(*game.Find("B-room"));
    // Two mistakes at five seconds each have taken 10 from 60.
    EXPECT_EQ(game.Level().timeRemaining, 50);
}

TEST(LevelPlay, OneHandFindsThingsWhileTheOtherRestsOnThePicture) {
    struct Case {
        const char* name;
        Vector2 way;
        int seconds;  // that lifting the thumb costs
    };
    // A finger that moved by 2 pixels still counts as a tap when it is lifted, and costs five
    // seconds. After 90 pixels it has dragged the picture, and lifting it is free.
    for (const Case& c :
         {Case{"lies still", {}, 5}, {"trembles", {2, 0}, 5}, {"has moved the picture", {90, 0}, 0}}) {
        SCOPED_TRACE(c.name);
        LevelGame game;
        game.StartLevel(Plain);
        int found = game.Level()._numberObjectSelected;
        Vector2 thumb{300, 900};
        Input::ReportPointer(1, thumb, true);
        game.Frame();
        Input::ReportPointer(1, thumb + c.way, true);
        game.Run(1_s);
        // Read after the second of resting, which has moved the clock by itself. From here on just
        // the finds and the lifted thumb can change it.
        int before = game.Level().timeRemaining;
        game.Find(2);
        // The counter falls with each find, so two finds leave it two lower.
        EXPECT_EQ(game.Level()._numberObjectSelected, found - 2);
        EXPECT_EQ(game.Level().timeRemaining, before);
        Input::ReportPointer(1, thumb + c.way, false);
        game.Frame();
        EXPECT_EQ(game.Level().timeRemaining, before - c.seconds);
    }
}

TEST(LevelPlay, ZoomingIsNoMistakeWhicheverFingerIsLiftedLast) {
    for (int last : {0, 1}) {
        LevelGame game;
        game.StartLevel(Plain);
        int before = game.Level().timeRemaining;
        const Vector2 thumb{300, 900};
        Input::ReportPointer(0, thumb, true);  // rests
        game.Frame();
        // The second finger moves away from the resting one, which spreads the two and enlarges
        // the picture.
        for (float x : {700.f, 800.f, 900.f}) {
            Input::ReportPointer(1, {x, 500}, true);
            game.Frame();
        }
        // With last = 0 finger 1 goes first, with last = 1 finger 0. The five frames leave the
        // other one alone on the picture for a while, where it could be taken for a tap.
        for (int finger : {1 - last, last}) {
            Input::ReportPointer(finger, finger ? Vector2{900, 500} : thumb, false);
            game.Frames(5);
        }
        // Without this check the test would also pass if the fingers had done nothing at all.
        EXPECT_GT(game.Level().containerHiddenObjects->LocalScale().x, 1);
        EXPECT_EQ(game.Level().timeRemaining, before) << "finger " << last;
    }
}

TEST(LevelPlay, LongPressesAreTapsLikeOthers) {
    for (float held : {0.1f, 2.0f, 6.0f}) {
        SCOPED_TRACE(held);
        LevelGame game;
        game.StartLevel(Plain);
        // Gives the seconds that letting go costs. The clock is read after holding, so the up to
        // six seconds that pass meanwhile are not taken for a mistake.
        auto press = [&](const SceneObject& target) {
            game.PressAt(game.MiddleOf(target));
            game.Run(Seconds(held));
            int before = game.Level().timeRemaining;
            game.Release();
            return before - game.Level().timeRemaining;
        };
        EXPECT_EQ(press(*game.Find("B-room")), 5);
        HiddenObject& thing = game.OnBelt(0);
        EXPECT_EQ(press(*thing.object), 0);
        EXPECT_TRUE(thing.isFounded);
    }
}

TEST(LevelPlay, AFingerThatTheSystemTakesAwayDoesNothing) {
    LevelGame game;
    game.StartLevel({{"ObjectsSelected", "5"}, {"MaxHintsAllowed", "3"}});
    int before = game.Level().timeRemaining;
    // Completed taps on these two would show: one on the room as lost seconds, one on the belt
    // item as a counted hint. The level allows hints so that there is a count to read.
    for (SceneObject* target : {game.Find("B-room"), game.OnBelt(0).conveyorBeltItem->object}) {
        game.PressAt(game.MiddleOf(*target));
        Input::ReportCancel();
        game.Frame();
    }
    EXPECT_EQ(game.Level().timeRemaining, before);
    EXPECT_EQ(game.Counted(ConditionType::MaxHintsAllowed), 0);
}

TEST(LevelPlay, ManyMistakesAtTheEndLoseWithoutANegativeClock) {
    LevelGame game;
    // With the commander's five seconds the clock starts at 8. Two mistakes take 10, so the text
    // has to stop at zero, and the next tick has to end the level.
    game.row.TimeLimitSeconds = 3;
    game.StartLevel(Plain);
    game.TapAt(*game.Find("B-room"));
    game.TapAt(*game.Find("B-room"));
    EXPECT_EQ(game.Level().textTimer->GetText(), "00:00");
    game.Run(1.1_s);
    EXPECT_TRUE(game.IsShown("FailedPanel"));
}

TEST(LevelPlay, RestsWhileThePlayerIsAway) {
    LevelGame game;
    game.StartLevel(Plain);
    int before = game.Level().timeRemaining;
    Application::ReportPause(true);
    game.Run(5_s);
    Application::ReportPause(false);
    // Half a second brings no tick yet, so any change here would come from the time away. The
    // following second brings exactly one.
    game.Run(0.5_s);
    EXPECT_EQ(game.Level().timeRemaining, before);
    game.Run(1_s);
    EXPECT_EQ(game.Level().timeRemaining, before - 1);
}

// What the player has paid for helps, whatever the level was lost by.
TEST(LevelPlay, PlayingOnGivesSecondsOrThings) {
    struct Case {
        const char* goal;
        int found, secondsLeft;  // when it is lost
        int seconds, things;     // afterwards
    };
    // Less than ten seconds are filled up to 10, also from -12, and 30 are left as they are. In
    // the last case all six things are used up, so thirteen come back and the clock rises from 20
    // to 30.
    const Case cases[] = {{"ObjectsSelected", 2, 0, 10, 4},
                          {"ObjectsSelected", 2, -12, 10, 4},
                          {"Score", 2, 4, 10, 9},
                          {"Score", 2, 30, 30, 9},
                          {"ColorsInRow", 6, 20, 30, 13}};  // all that there are
    for (const Case& c : cases) {
        SCOPED_TRACE(std::string(c.goal) + " after " + std::to_string(c.found));
        LevelGame game;
        game.StartLevel({{c.goal, "99999"}, {"DronesLocked", "1"}, {"WarehouseLocked", "1"}});
        for (int i = 0; i < c.found; ++i) {
            game.Find(1);
            game.Run(2_s);
        }
        // The loss is staged: the level is paused first, so that no tick changes the seconds set
        // below before ContinueAfterFail reads them.
        game.Level().PauseGame();
        game.Level().conditionChecker->HideEndPanels();
        game.Level().timeRemaining = c.secondsLeft;
        // Compared as a std::string, since != between two char pointers would compare addresses.
        game.Level().ContinueAfterFail(std::string(c.goal) != "Score");
        EXPECT_EQ(game.Level().timeRemaining, c.seconds);
        EXPECT_EQ(game.Level()._numberObjectRemaining, c.things);
        game.Run(0.5_s);
        // The new things must really be there to find, not just be counted.
        game.Find(1);
        EXPECT_EQ(game.Level()._numberObjectRemaining, c.things - 1);
    }
}

// Five of six were found, but all in vain.
TEST(LevelPlay, PlayingOnGivesAsManyThingsAsTheGoalNeeds) {
    struct Case {
        ConditionType goal;
        const char* value;
        int things;
    };
    // With five of six found, one thing is left to find. That is enough where no new progress is
    // needed, as for MaxHintsAllowed. ObjectsCorrectColor starts again from nothing and needs all
    // six.
    for (const Case& c : {Case{ConditionType::ObjectsCorrectColor, "6", 6},
                          {ConditionType::ColorsInRow, "3", 9},
                          {ConditionType::StarRating, "Purple", 8},  // eight of Fire make up for five of Grey
                          {ConditionType::MaxHintsAllowed, "0", 1}}) {
        SCOPED_TRACE(EnumName(c.goal));
        LevelGame game;
        game.StartLevel({{EnumName(c.goal), c.value},
                         {"ObjectsSelected", "6"},
                         {"DronesLocked", "1"},
                         {"WarehouseLocked", "1"}});
        GameHiddenObject& level = game.Level();
        for (int i = 0; i < 5; ++i) {
            game.Find(1);
            game.Run(1_s);
        }
        level.PauseGame();
        // Progress and stars are made worthless before ContinueAfterFail, because it works out
        // from them how many things are still needed.
        level.conditionChecker->conditions[c.goal].value = "0";
        for (SceneObject* star : level.collectedStars)
            star->GetComponent<StarItem>()->starType = StarRatings::Grey;
        level.ContinueAfterFail(true);
        EXPECT_EQ(level._numberObjectSelected, c.things);
    }
}

TEST(LevelPlay, PlayingOnBringsNothingAsLongAsEnoughIsOnItsWayToTheWarehouse) {
    LevelGame game;
    game.StartLevel({{"ObjectsInWarehouse", "6"}, {"DronesLocked", "1"}});
    // Three of six are found and on their way. Together with the three still to be found they
    // reach the goal, so the count has to stay at 6 - 3 = 3.
    game.Find(3);
    game.Level().ContinueAfterFail(true);
    EXPECT_EQ(game.Level()._numberObjectSelected, 3);
}

TEST(LevelPlay, PlayingOnHidesThingsInStealthModeAgain) {
    for (const char* mode : {"SeekAndDestroy", "Memory"}) {
        SCOPED_TRACE(mode);
        LevelGame game;
        G::Player().Save().VivUziv = 3;
        game.StartLevel({{"ObjectsSelected", "3"}, {"ColorsInRow", "1"}, {"GameMode", mode}});
        // Taps whatever is not selected yet, in Memory together with its partner. The long wait at
        // the end lets everything under way arrive, so that the level can be decided.
        auto findAll = [&] {
            for (HiddenObject* thing : game.Level().GetAllHiddenObjects()) {
                if (thing->isSelected || game.Level().isPaused) continue;  // it is over
                game.TapAt(*thing->object);
                if (thing->_memoryPair) game.TapAt(*thing->_memoryPair->object);
                game.Run(3_s);
            }
            game.Run(20_s);
        };
        findAll();
        // Three things found are not enough here, as the level also has a goal for colours. The
        // test needs this loss to get at PlayOnButton.
        ASSERT_TRUE(game.IsShown("FailedPanel"));
        game.Tap("PlayOnButton");
        int returned = game.Level()._numberObjectRemaining;
        EXPECT_GE(returned, 3);
        game.Run(4_s);
        findAll();
        // Each returned thing has to answer to taps again. One that stayed out of reach would
        // remain in the count.
        EXPECT_EQ(game.Level()._numberObjectRemaining, 0) << "of " << returned;
    }
}

TEST(LevelPlay, AHintShowsTheWholePictureAgain) {
    LevelGame game;
    game.StartLevel(Plain);
    SceneObject& picture = *game.Level().containerHiddenObjects;
    // Left as two fingers might leave it, enlarged and pushed aside. Within a second the hint has
    // to undo both.
    picture.SetLocalScale({2, 2, 1});
    picture.SetLocalPosition({300, 100, 0});
    game.Level().OnEventHintUsed();
    game.Run(1_s);
    EXPECT_EQ(picture.LocalScale(), Vector3(1, 1, 1));
    EXPECT_EQ(picture.LocalPosition(), Vector3());
}
