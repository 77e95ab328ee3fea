/*
 * Plays real levels and checks which lessons come, when they come and what they leave behind.
 * Lessons starts a game, with all lessons switched on or with those the data enables; Play()
 * begins a level, Close() and CloseAll() go through the steps, and Leave() unloads the level.
 * Completed lessons and stock last from level to level within one Lessons object, so the order of
 * plays in a test is part of what it checks. Time matters too, since many lessons wait until the
 * player has been idle for some seconds.
 */
#include "hidden_object/level/CoreEngineLoader.h"
#include "hidden_object/level/GameHiddenObject.h"
#include "hidden_object/level/HOScriptableData.h"
#include "hidden_object/level/PanelLoadingDynamicContent.h"
#include "hidden_object/level/objectives/UIPanelChallengeConditionChecker.h"
#include "hidden_object/level/things/HiddenObject.h"
#include "hidden_object/level/units/ButtonBooster.h"
#include "hidden_object/level/units/ConveyorBelt.h"
#include "hidden_object/level/units/ConveyorBeltItem.h"
#include "hidden_object/level/units/Drone.h"
#include "hidden_object/level/units/Warehouse.h"
#include "hidden_object/meta/BoosterManager.h"
#include "menus/tutorial/TutorialManager.h"
#include "platform/base/Time.h"
#include "platform/data/LocalizedString.h"
#include "support/AllLessons.h"
#include "support/PlayerGame.h"

using enum TutorialType;
using Steps = std::vector<TutorialType>;

namespace {

// The real levels with their lessons.
struct Lessons : PlayerGame {
    // With a torch in stock the lesson for an empty hint button stays away; it would otherwise
    // come up at the start of a level.
    explicit Lessons(bool hasAll = true) {
        AcceptAgreement();
        StartAll();
        if (hasAll) SwitchOnAllLessons();
        SetStock(BoosterType::hintTorchlight, 2);
    }

    static void SetStock(BoosterType type, int amount) {
        G::BoosterManager().GetBooster(type)->SetAmount(amount);
    }
    static int Stock(BoosterType type) { return G::BoosterManager().GetBooster(type)->amount(); }

    // The number of drones is set after loading, when the level's data is there, and before the
    // start button is tapped. Returns one frame after the ready text has gone, so the first lesson
    // may already be showing.
    void Play(int level, int drones = 1) {
        LoadLevel(level);
        WaitForLevel();
        HOScriptableData::myInstance()->droneAmount = drones;
        Tap("StartButton");
        // An exception ends the whole test, whereas a failed ASSERT would just leave this helper
        // and let the test go on in a level that never began.
        if (!RunUntil([] { return !G::GameHiddenObject()->readyText->object->IsActive(); }))
            throw std::runtime_error("the level does not begin");
        Frame();
    }
    // One thing, which then waits for a bird.
    void Touch() { TapAt(*ConveyorBelt::myInstance()->conveyorbeltItems.at(0)->hiddenObject->object); }
    // Fills the first bird by touching a thing and then tapping the bird, until it has no room
    // left. The hint at the warehouse must not show before that.
    void FillBird() {
        while (G::GameHiddenObject()->droneList[0]->HasCapacity()) {
            EXPECT_FALSE(IsShown("warehouse/hintingObject"));
            Touch();
            Frame();
            TapAt(*G::GameHiddenObject()->droneList[0]->object);
            Frame();
        }
    }
    void Leave() {
        G::CoreEngineLoader()->UnloadGameEngine();
        Run(3_s);
    }

    // The current tutorial is only looked into while one is running, so None also covers the time
    // when there is nothing to ask for its name.
    static TutorialType Shown() {
        const Tutorial* tutorial = G::Tutorial().currentTutorial;
        return G::Tutorial().isTutorialRunning() ? ParseEnum<TutorialType>(tutorial->Name()) : None;
    }
    // Presses what the step shows, or anywhere.
    void Close() {
        // The wait lets the step come up fully, so that the press counts. The one after it gives
        // the next step time to appear, or the game time to go on.
        Run(3.5_s);
        IsShown("UIPopupTutorial/buttonHit") ? Tap("UIPopupTutorial/buttonHit") : TapAt(Vector2{700, 300});
        Run(1.5_s);
    }
    // Completes the whole sequence that starts with this step, so that a level with drones begins
    // with another lesson.
    void SkipDroneLessons() {
        for (Tutorial* known : G::Tutorial().GetTutorialSequence(Tutorial_HO_Drone_1_1))
            known->SetCompleted(true);
    }
    // Gives the steps in the order they were shown. It stops after 20, so a step that cannot be
    // closed leads to a failed comparison and not to an endless loop.
    Steps CloseAll() {
        Steps seen;
        while (Shown() != None && seen.size() < 20) {
            seen.push_back(Shown());
            Close();
        }
        return seen;
    }
};

}  // namespace

const Steps introduction{Tutorial_HO_Introduction_2, Tutorial_HO_Introduction_3};
const Steps torch{Tutorial_HO_Introduction_4, Tutorial_HO_Introduction_5, Tutorial_HO_Introduction_6};

TEST(LevelLessons, TeachFindingThingsOnce) {
    Lessons game;
    game.Play(1);
    // Taken before the steps are read, which takes several seconds for each; the clock may lose
    // two at most.
    int seconds = G::GameHiddenObject()->timeRemaining;
    EXPECT_EQ(game.CloseAll(), introduction);
    EXPECT_FALSE(G::GameHiddenObject()->isPaused);
    EXPECT_GE(G::GameHiddenObject()->timeRemaining, seconds - 2) << "nobody is hurried while reading";

    while (G::GameHiddenObject()->isStarted) {
        auto& belt = ConveyorBelt::myInstance()->conveyorbeltItems;
        // The belt can be empty for a moment while new things are on their way.
        if (!belt.empty()) game.TapAt(*belt[0]->hiddenObject->object);
        game.Run(1_s);
    }
    EXPECT_TRUE(game.RunUntil([&] { return game.IsShown("HOResult"); })) << "it can be won afterwards";
    game.Leave();
    game.Play(2);
    EXPECT_EQ(game.Shown(), None);
}

TEST(LevelLessons, SayBeforeEachLevelHowItIsPlayed) {
    struct Case {
        int level;
        std::string begin, goal;
    };
    // Looked at before the start button is tapped, so no level is ever begun here and the text
    // keeps telling how to play.
    const Case cases[] = {{1, "The quicker", "ObjectsSelected"},
                          {3, "Tap things, then a paper bird", "ObjectsSelected"},
                          {4, "Tap a thing, then a bird", "ObjectsInWarehouse"},
                          {5, "Everything is about", "ObjectsSelected"},
                          {7, "Everything hides here twice", "ObjectsSelected"},
                          {13, "Just find things", "ObjectsInWarehouse"}};
    Lessons game;
    for (const Case& c : cases) {
        game.LoadLevel(c.level);
        game.WaitForLevel();
        EXPECT_TRUE(game.TextOf("howToPlay").starts_with(c.begin)) << c.level;
        EXPECT_TRUE(game.IsShown("goals/Panel " + c.goal + " Objective")) << c.level;
        game.Leave();
    }
}

TEST(LevelLessons, SayHowALevelIsPlayedUntilThePlayerHasBegunOne) {
    struct Case {
        int level;
        std::string begin;  // none where there are several goals to read
    };
    // Each level is begun before the next is loaded. Once level 1 has been begun, level 2 shows a
    // text about the bindery, while 3 and 4 are played in new ways and tell about those.
    const Case cases[] = {
        {1, "The quicker"}, {2, "The bindery"}, {3, "Tap things"}, {4, "Tap a thing"}, {10, ""}};
    Lessons game;
    for (const Case& c : cases) {
        game.LoadLevel(c.level);
        game.WaitForLevel();
        EXPECT_EQ(game.IsShown("howToPlay"), !c.begin.empty()) << c.level;
        EXPECT_TRUE(c.begin.empty() || game.TextOf("howToPlay").starts_with(c.begin)) << c.level;
        game.Tap("StartButton");
        game.Leave();
    }
}

TEST(LevelLessons, HaveAWordAboutEachRoom) {
    Lessons game;
    for (const auto& level : G::GameDB().DB->LevelMenuChallenges)
        for (int turn : {0, 1, 2}) {
            // A missing entry gives back its own key, which is why the text is compared with it.
            // Each room needs three texts, one for each turn.
            std::string entry = "Level_In_" + level->CoreEngineParameters + "_" + std::to_string(turn);
            EXPECT_NE(LocalizedString("String-Level", entry).Fetch().text, entry);
        }

    game.LoadLevel(1);
    game.WaitForLevel();
    game.Tap("StartButton");
    // The level has been begun, so a word about the room would be due. A room without one has to
    // fall back to telling how to play.
    G::CoreEngineLoader()->currentChallengeDB->CoreEngineParameters = "a new room";
    PanelLoadingDynamicContent::myInstance()->StartLoading();
    EXPECT_TRUE(game.TextOf("howToPlay").starts_with("The quicker"));
}

TEST(LevelLessons, GiveATorchToWhoeverIsStuck) {
    Lessons game;
    game.Play(1);
    game.CloseAll();
    for (int i = 0; i < 8; ++i) game.FindOne();  // the lesson has found one
    game.Run(20_s);
    EXPECT_EQ(game.Shown(), None) << "only the last one is missing, which nobody needs";
    game.Leave();

    game.Play(1);
    game.CloseAll();
    for (int i = 0; i < 3; ++i) {
        // Ten seconds without a find are not enough for the lesson, and each find starts the wait
        // afresh: three such rounds take 30 seconds and still bring nothing. After the last find
        // the lesson has to come within 20.
        game.Run(10_s);
        EXPECT_EQ(game.Shown(), None) << "the player finds things without it";
        game.FindOne();
    }
    EXPECT_TRUE(game.RunUntil([&] { return game.Shown() != None; }, 20_s));
    EXPECT_EQ(game.CloseAll(), torch);
    EXPECT_EQ(game.Stock(BoosterType::hintTorchlight), 2) << "this one is free";
    game.Leave();
    game.Play(2);
    game.Run(20_s);
    EXPECT_EQ(game.Shown(), None) << "once is enough";
}

TEST(LevelLessons, LetThingsBeFoundBehindTheirWords) {
    Lessons game;
    game.Play(1);
    game.Run(2_s);
    ASSERT_EQ(game.Shown(), Tutorial_HO_Introduction_2);
    // Held by a Ref because the thing leaves the belt when it is found, and is asked about
    // afterwards.
    Ref<HiddenObject> thing = ConveyorBelt::myInstance()->conveyorbeltItems.at(1)->hiddenObject;
    game.TapAt(*thing->object);
    game.Run(1_s);
    EXPECT_FALSE(thing->isOnBelt);
    EXPECT_EQ(game.Shown(), Tutorial_HO_Introduction_3);
}

TEST(LevelLessons, GoOnAtOnceWhenTheArrowIsFollowed) {
    Lessons game(false);
    // Taps what the step points at and not the step itself. Soon after, the lesson must be gone
    // and the level running again.
    auto follow = [&](const SceneObject& shown) {
        game.Run(0.5_s);
        game.TapAt(shown);
        game.Run(0.3_s);
        EXPECT_EQ(game.Shown(), None);
        EXPECT_FALSE(G::GameHiddenObject()->isPaused);
    };
    // These would otherwise come first or in between. The two rows below are enabled by hand, as
    // this game does not switch on all lessons.
    for (TutorialType known : {Tutorial_HO_Drone_1_4, Tutorial_HO_Drone_2_2, Tutorial_HO_Drone_2_3})
        G::Tutorial().GetTutorial(known)->SetCompleted(true);
    for (int id : {205, 206}) FindRow(G::GameDB().DB->Tutorials, &TutorialDB::Id, id)->IsEnabled = true;
    game.Play(6, 2);
    ASSERT_EQ(game.Shown(), Tutorial_HO_Drone_3_1);
    game.Close();
    ASSERT_EQ(game.Shown(), Tutorial_HO_Drone_3_2);
    // The step points at the drone with the colour of the last thing on the belt, so that is the
    // one to tap.
    ObjectColorType color = ConveyorBelt::myInstance()->conveyorbeltItems.back()->hiddenObject->colorType;
    for (const Ref<Drone>& drone : G::GameHiddenObject()->droneList)
        if (drone->colorType == color) follow(*drone->object);
    game.Leave();

    game.SetStock(BoosterType::hintTorchlight, 0);
    game.Play(6, 2);
    ASSERT_EQ(game.Shown(), Tutorial_HO_No_Hint);
    follow(*game.Find("HintPanelButton"));
}

TEST(LevelLessons, EndWhenNothingIsLeftToShow) {
    Lessons game;
    game.Play(1);
    ConveyorBelt& belt = *ConveyorBelt::myInstance();
    while (!belt.conveyorbeltItems.empty()) belt.RemoveItem(belt.conveyorbeltItems.back());
    // With an empty belt and nothing found, the lesson has nothing left to point at. It must end
    // after its first step and must not leave the level paused.
    G::GameHiddenObject()->_numberObjectSelected = 0;
    EXPECT_EQ(game.CloseAll(), Steps({Tutorial_HO_Introduction_2}));
    EXPECT_FALSE(G::GameHiddenObject()->isPaused);
}

TEST(LevelLessons, BeginWithTheFirstStepThatIsSwitchedOn) {
    Lessons game;
    // Changed in the table before the level is played, so the sequence has to find its first
    // enabled step by itself.
    FindRow(G::GameDB().DB->Tutorials, &TutorialDB::Name, "Tutorial_HO_Drone_1_1")->IsEnabled = false;
    game.Play(4, 1);
    EXPECT_EQ(game.Shown(), Tutorial_HO_Drone_1_2);
}

TEST(LevelLessons, OfDronesLeadThroughTheWarehouse) {
    struct Case {
        int drones;
        Steps steps, atTheEnd;  // once the warehouse is empty
    };
    // The cases build on each other: a lesson completed in one does not come again, which is why
    // three cases with two drones get different steps and the last one gets none.
    const Case cases[] = {
        {1,
         {Tutorial_HO_Drone_1_1, Tutorial_HO_Drone_1_2, Tutorial_HO_Drone_1_2_1, Tutorial_HO_Drone_1_3,
          Tutorial_HO_Drone_1_3_1, Tutorial_HO_Drone_1_4},
         {Tutorial_HO_Drone_1_5, Tutorial_HO_Drone_1_6, Tutorial_HO_Drone_1_7}},
        {2,
         {Tutorial_HO_Drone_2_1, Tutorial_HO_Drone_2_2, Tutorial_HO_Drone_2_3, Tutorial_HO_Drone_2_4},
         {Tutorial_HO_Drone_2_5}},
        {2, {Tutorial_HO_Drone_3_1, Tutorial_HO_Drone_3_2, Tutorial_HO_Drone_3_3, Tutorial_HO_Drone_3_4}, {}},
        {2, {}, {}},
    };
    Lessons game;
    for (const Case& c : cases) {
        // Whoever leaves on the way gets it again.
        for (bool isLeft : {true, false}) {
            game.Play(4, c.drones);
            auto isTaught = [&] { return game.Shown() != None; };
            // Some lessons start by themselves and others when a thing waits for a bird, so a
            // thing is touched if nothing comes within a second.
            if (!c.steps.empty() && !game.RunUntil(isTaught, 1_s)) {
                game.Touch();
                EXPECT_TRUE(game.RunUntil(isTaught, 4_s));
            }
            // The second time the level stays open, as the checks below need it. The first time
            // one step is closed and the level left, after which the lesson has to start from its
            // beginning.
            if (!isLeft) break;
            if (!c.steps.empty()) game.Close();
            game.Leave();
        }
        EXPECT_EQ(game.CloseAll(), c.steps);
        EXPECT_FALSE(G::GameHiddenObject()->isPaused);
        // The result is not looked at here, since a lesson that does not come leaves CloseAll()
        // with an empty list, which the comparison below reports.
        if (!c.atTheEnd.empty()) game.RunUntil([&] { return game.Shown() != None; });
        EXPECT_EQ(game.CloseAll(), c.atTheEnd);
        EXPECT_FALSE(G::GameHiddenObject()->isPaused);
        game.Leave();
    }
}

TEST(LevelLessons, ExplainDronesThatNeedNoPlayer) {
    Lessons game(false);
    game.Play(13, 2);
    EXPECT_EQ(game.CloseAll(), Steps({Tutorial_HO_Drone_1_8}));
    EXPECT_FALSE(G::GameHiddenObject()->isPaused);
    game.Leave();
    game.Play(13, 2);
    EXPECT_EQ(game.Shown(), None) << "once is enough";
}

TEST(LevelLessons, ComeWithWhatIsNewInALevel) {
    Lessons game(false);
    game.Play(3, 2);
    game.Run(6_s);
    EXPECT_EQ(game.Shown(), None) << "nothing waits for a bird";
    // The lesson is about things that wait for a bird, so it needs one that does and then some
    // idle time.
    game.Touch();
    game.Run(4_s);
    EXPECT_EQ(game.CloseAll(), Steps({Tutorial_HO_Drone_2_3}));
    game.Leave();

    game.Play(4, 2);
    game.FillBird();
    EXPECT_EQ(game.Shown(), None) << "the bell rings, and the player may know what that means";
    game.Run(6_s);
    EXPECT_EQ(game.CloseAll(), Steps({Tutorial_HO_Drone_1_4}));
    // Closing the step has sent the full bird off, so the player has done what was taught.
    EXPECT_TRUE(G::GameHiddenObject()->droneList[0]->isBusy);
}

TEST(LevelLessons, OfTheShelfAreNotForWhoeverHasUsedIt) {
    Lessons game(false);
    // The first time the shelf is tapped before the lesson would come. The second time nobody taps
    // it, and the lesson still has to stay away, because its use was remembered from the level
    // before.
    for (bool isKnown : {false, true}) {
        game.Play(4, 2);
        game.FillBird();
        if (!isKnown) game.TapAt(*Warehouse::myInstance()->object);
        game.Run(6_s);
        EXPECT_EQ(game.Shown(), None) << isKnown;
        game.Leave();
    }
}

TEST(LevelLessons, OfDronesAreNotForWhoeverHasUsedOneOrWon) {
    Lessons game(false);
    game.Play(3, 2);
    while (!G::GameHiddenObject()->conditionChecker->IsWon()) game.FindOne();
    game.Run(6_s);
    EXPECT_EQ(game.Shown(), None) << "the rest is for points";
    game.Leave();

    game.Play(3, 2);
    game.FindOne();
    game.TapAt(*G::GameHiddenObject()->droneList[0]->object);
    // Having used a drone counts in the same level and in the next one. The second level is
    // started at the end of the first round, so the same checks serve for both.
    for (bool isNext : {false, true}) {
        game.Run(7_s);
        EXPECT_EQ(game.Shown(), None) << isNext;
        game.Leave();
        if (!isNext) game.Play(4, 2);
    }
}

TEST(LevelLessons, OfDronesDoNotComeBetweenThePlayerAndTheThings) {
    Lessons game(false);
    game.Play(3, 2);
    game.Touch();
    game.Run(4_s);
    // Makes sure that lessons did come, or the quiet afterwards would prove nothing.
    EXPECT_FALSE(game.CloseAll().empty());
    for (int i = 0; i < 10; ++i) {
        HiddenObject& thing = *ConveyorBelt::myInstance()->conveyorbeltItems.at(0)->hiddenObject;
        game.TapAt(*thing.object);
        // Asked right after the tap, so a lesson that took the tap for itself would show here.
        EXPECT_TRUE(thing.isSelected) << "after " << i << " more";
        game.Run(1.5_s);
        EXPECT_EQ(game.Shown(), None);
    }
}

TEST(LevelLessons, OfBoostersCostNoneWheneverThePlayerLeaves) {
    struct Case {
        BoosterType booster;
        Steps steps;
    };
    const Case cases[] = {
        {BoosterType::timeFreeze,
         {Tutorial_HO_Boost_Time_Freeze, Tutorial_HO_Boost_Time_Freeze_1, Tutorial_HO_Boost_Time_Freeze_2}},
        {BoosterType::resetConveyorBeltItem,
         {Tutorial_HO_Boost_Reset_Conveyorbelt_Timer, Tutorial_HO_Boost_Reset_Conveyorbelt_Timer_1,
          Tutorial_HO_Boost_Reset_Conveyorbelt_Timer_2}},
        {BoosterType::instantProcessing,
         {Tutorial_HO_Boost_Instant_Processing, Tutorial_HO_Boost_Instant_Processing_1,
          Tutorial_HO_Boost_Instant_Processing_2}},
    };
    // Leaves each lesson at every point, from before the first step is closed to after the last,
    // with a new game each time so that nothing completed carries over.
    for (const Case& c : cases)
        for (size_t closed = 0; closed <= c.steps.size(); ++closed) {
            SCOPED_TRACE(EnumName(c.booster) + " left after " + std::to_string(closed));
            Lessons game;
            game.SkipDroneLessons();
            game.SetStock(c.booster, 1);
            game.Play(6);
            for (size_t i = 0; i < closed; ++i) {
                EXPECT_TRUE(game.RunUntil([&] { return game.Shown() == c.steps[i]; }));
                game.Close();
            }
            game.Leave();
            // The trial within the lesson must not use up the one in stock, nor may the speed of
            // time stay changed after leaving.
            EXPECT_EQ(game.Stock(c.booster), 1);
            EXPECT_EQ(Time::Scale(), 1);

            game.Play(6);
            game.Run(1_s);
            // Closing the second step counts as having tried the booster. Whoever leaves after
            // none or one begins again with the first step; after two or three the lesson is over.
            TutorialType next = closed < 2 ? c.steps[0] : None;
            EXPECT_EQ(game.Shown(), next) << "what was left begins anew, until it was tried";
        }
}

TEST(LevelLessons, ABoosterThatIsTappedExplainsItselfWithoutLoss) {
    Lessons game;
    game.SkipDroneLessons();
    game.Play(6);
    // The stock is empty, so the buttons have to be made visible by hand before one can be tapped.
    for (const auto& button : G::GameHiddenObject()->BoosterList)
        button->object->SetActive(true);  // as when its last one has just been used
    // Two quick finds build up a combo, which must still be there after the three steps of the
    // lesson.
    for (int i = 0; i < 2; ++i) {
        game.TapAt(*ConveyorBelt::myInstance()->conveyorbeltItems[0]->hiddenObject->object);
        game.Run(0.5_s);
    }
    std::string combo = game.TextOf("ComboLabel");
    game.Tap("resetConveyorBeltItem");
    for (int step = 0; step < 3; ++step) {
        EXPECT_TRUE(game.RunUntil([&] { return game.Shown() != None; }));
        EXPECT_EQ(game.TextOf("ComboLabel"), combo);
        game.Close();
    }
    EXPECT_EQ(game.Stock(BoosterType::resetConveyorBeltItem), 0);
    EXPECT_FALSE(G::GameHiddenObject()->isPaused);
}
