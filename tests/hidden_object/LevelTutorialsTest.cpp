/*
 * Plays the real levels and compares the tutorial steps, the texts before the start and the stocks
 * of boosters with what is expected. TutorialGame carries the routine: Play loads a level and
 * presses its start button, CloseAll presses away step after step and notes them, and Leave
 * unloads the level so that another can follow. Finished steps, begun levels and stocks live on in
 * the same game, so the order of the cases within a test matters. Where a case must not know of
 * earlier ones, it gets a game of its own.
 */
#include "backend/GameDBEngine.h"
#include "core/records/db/GameDB.h"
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
#include "hidden_object/meta/BoosterManager.h"
#include "menus/tutorial/TutorialManager.h"
#include "platform/base/Time.h"
#include "platform/data/StringTables.h"
#include "saves/SaveDataManager.h"
#include "story/managers/ChapterManager.h"
#include "support/PlayerGame.h"
#include "support/SwitchOnTutorials.h"

using enum TutorialType;
using Steps = std::vector<TutorialType>;

namespace {

// The real levels with all tutorials, unless the tables shall say which are shown.
struct TutorialGame : PlayerGame {
    // With hasAll false the tutorials stay switched on or off as the tables say.
    explicit TutorialGame(bool hasAll = true) {
        AcceptAgreement();
        StartAll();
        if (hasAll) SwitchOnTutorials("Tutorial_HO_");
        // The torch lesson of level 1 uses one. With a single torch Tutorial_HO_No_Hint would come
        // in between, as GoOnAfterTheLastTorch shows.
        SetStock(BoosterType::hintTorchlight, 2);
    }

    static void SetStock(BoosterType type, int amount) {
        G::BoosterManager().GetBooster(type)->SetAmount(amount);
    }
    static int Stock(BoosterType type) { return G::BoosterManager().GetBooster(type)->amount(); }

    void Play(int level, int drones = 1) {
        LoadLevel(level);
        ContinueAfterFail(drones);
    }
    // The second half of Play, for a level that is loaded already. Tests call it alone when
    // something has to change between loading and starting. The drones are set before StartButton
    // is tapped, so that the level begins with them.
    void ContinueAfterFail(int drones = 1) {
        WaitForLevel();
        HOScriptableData::myInstance()->droneAmount = drones;
        Tap("StartButton");
        // Throws instead of adding a failure, because nothing that a test checks later would mean
        // anything. The exception ends the test as failed.
        if (!RunUntil([] { return !G::GameHiddenObject()->readyText->object->IsActive(); }))
            throw std::runtime_error("the level does not begin");
        Frame();
    }
    void Leave() {
        // Unloading takes a while; the three seconds let it finish before the next LoadLevel.
        G::CoreEngineLoader()->UnloadGameEngine();
        Run(3_s);
    }

    // Before a level: the key of what it says there, which authors may reword. Empty when it says nothing.
    std::string Said() const {
        if (!Find("howToPlay")->IsActiveSelf()) return "";
        // Looks the shown text up backwards, from words to key. If no key has it, the text itself
        // is returned, so that a failed comparison prints what was on the screen.
        for (const std::string& key : StringTables::Keys("String-Level"))
            if (*StringTables::Find("String-Level", key) == TextOf("howToPlay")) return key;
        return TextOf("howToPlay");
    }
    // Names the room of the level that is loaded now, so it has to be called after LoadLevel. The
    // room "a new room" at visit 0 gives "Level_In_a new room_0".
    static std::string AboutRoom(int visit) {
        return "Level_In_" + G::CoreEngineLoader()->currentChallengeDB->CoreEngineParameters + "_" +
               std::to_string(visit);
    }

    static TutorialType Shown() {
        const Tutorial* tutorial = G::Tutorial().currentTutorial;
        // The name is read only while a tutorial is running; otherwise currentTutorial is not
        // touched.
        return G::Tutorial().isTutorialRunning() ? ParseEnum<TutorialType>(tutorial->Name()) : None;
    }
    // Presses what the step shows, or anywhere.
    void Close() {
        // A step gets time to appear before it is pressed, and the next one time to follow. One
        // Close therefore takes five seconds of the game.
        Run(3.5_s);
        IsShown("UIPopupTutorial/buttonHit") ? Tap("UIPopupTutorial/buttonHit") : TapAt(Vector2{700, 300});
        Run(1.5_s);
    }
    // Completes the whole sequence that Tutorial_HO_Drone_1_1 belongs to, so that its steps do not
    // come before those of a booster.
    void SkipDroneTutorials() {
        for (Tutorial* known : G::Tutorial().GetTutorialSequence(Tutorial_HO_Drone_1_1))
            known->SetCompleted(true);
    }
    Steps CloseAll() {
        Steps seen;
        // The limit of 20 ends the loop when a step cannot be pressed away. The list then differs
        // from the expected one, and the test fails instead of hanging.
        while (Shown() != None && seen.size() < 20) {
            seen.push_back(Shown());
            Close();
        }
        return seen;
    }
};

}  // namespace

// From level to level something else is taught, and each can be won afterwards.
TEST(LevelTutorials, ComeOneAfterTheOtherAndLeaveLevelsToBeWon) {
    struct Case {
        int level;
        Steps steps;
    };
    // One game plays these in turn, so a level shows just what the earlier ones have not taught.
    // Levels 2 and 5 bring nothing new.
    const Case cases[] = {
        {1,
         {Tutorial_HO_Introduction_2, Tutorial_HO_Introduction_3, Tutorial_HO_Introduction_4,
          Tutorial_HO_Introduction_5, Tutorial_HO_Introduction_6}},
        {2, {}},
        {3,
         {Tutorial_HO_Drone_1_1, Tutorial_HO_Drone_1_2, Tutorial_HO_Drone_1_2_1, Tutorial_HO_Drone_1_3,
          Tutorial_HO_Drone_1_3_1, Tutorial_HO_Drone_1_4, Tutorial_HO_Drone_1_5, Tutorial_HO_Drone_1_6,
          Tutorial_HO_Drone_1_7}},
        {4,
         {Tutorial_HO_Drone_2_1, Tutorial_HO_Drone_2_2, Tutorial_HO_Drone_2_3, Tutorial_HO_Drone_2_4,
          Tutorial_HO_Drone_2_5}},
        {5, {}},
        {6, {Tutorial_HO_Drone_3_1, Tutorial_HO_Drone_3_2, Tutorial_HO_Drone_3_3, Tutorial_HO_Drone_3_4}},
        // The second chest has brought a gift: clocks.
        {13,
         {Tutorial_HO_Boost_Time_Freeze, Tutorial_HO_Boost_Time_Freeze_1, Tutorial_HO_Boost_Time_Freeze_2}},
    };
    for (bool hasAll : {true, false}) {
        SCOPED_TRACE(hasAll ? "all" : "as the tables have it");
        TutorialGame game(hasAll);
        for (const Case& c : cases) {
            SCOPED_TRACE(c.level);
            game.Play(c.level, 2);
            // Reading must not cost time. The nine steps of level 3 take 45 seconds to close, yet
            // the clock may lose two. In level 1 it runs on during the torch step, which adds the
            // five seconds of one Close.
            int seconds = G::GameHiddenObject()->timeRemaining;
            Steps seen = game.CloseAll();
            bool isTorchShown = c.level == 1;  // for as long as Close takes
            EXPECT_GE(G::GameHiddenObject()->timeRemaining, seconds - (isTorchShown ? 7 : 2))
                << "while reading";
            while (G::GameHiddenObject()->isStarted && !game.IsShown("FailedPanel")) {
                game.FindOne();
                game.Run(1_s);
                // Some steps wait for something to happen in play, so they are gathered after each
                // find and added in the order in which they come.
                for (TutorialType step : game.CloseAll()) seen.push_back(step);
            }
            if (hasAll) {
                EXPECT_EQ(seen, c.steps);
            } else {
                // The tables may leave steps out, so here it only counts whether a level teaches
                // anything, and that it is brief.
                EXPECT_EQ(seen.empty(), c.steps.empty());
                EXPECT_LE(seen.size(), 3u) << "who wants to search reads no more";
            }
            EXPECT_TRUE(game.RunUntil([&] { return game.IsShown("HOResult/homeButton"); }));
            game.Run(0.5_s);
            game.ClosePopups();  // its chest
            game.Leave();
            game.Run(2_s);  // what a chest's key leads to opens later
            game.ClosePopups();
        }
    }
}

TEST(LevelTutorials, GoOnAfterTheLastTorch) {
    TutorialGame game;
    game.SetStock(BoosterType::hintTorchlight, 1);
    game.Play(1);
    EXPECT_EQ(game.CloseAll(),
              Steps({Tutorial_HO_Introduction_2, Tutorial_HO_Introduction_3, Tutorial_HO_Introduction_4,
                     Tutorial_HO_No_Hint, Tutorial_HO_Introduction_5, Tutorial_HO_Introduction_6}));
    EXPECT_FALSE(G::GameHiddenObject()->isPaused);
}

TEST(LevelTutorials, EndWithALevelThatIsLostBesideTheTorch) {
    TutorialGame game;
    game.Play(1);
    // Closes the first two steps, which leads to the one with the torch. The clock goes on during
    // it, so a single second left is enough to lose.
    for (int i = 0; i < 2; ++i) game.Close();
    EXPECT_EQ(game.Shown(), Tutorial_HO_Introduction_4);
    G::GameHiddenObject()->timeRemaining = 1;
    EXPECT_TRUE(game.RunUntil([&] { return game.IsShown("FailedPanel"); }));
    // Pressing once more after the loss must not set the level going again.
    game.Close();
    EXPECT_TRUE(G::GameHiddenObject()->isPaused);
    EXPECT_EQ(game.Shown(), None);
}

TEST(LevelTutorials, SayBeforeEachLevelHowItIsPlayed) {
    struct Case {
        int level;
        std::string said, goal;
    };
    const Case cases[] = {
        {1, "Level_HowToFind", "ObjectsSelected"},    {3, "Level_HowToLoad", "ObjectsSelected"},
        {4, "Level_HowToLoad", "ObjectsInWarehouse"}, {5, "Level_HowToUnveil", "ObjectsSelected"},
        {7, "Level_HowToPair", "ObjectsSelected"},    {13, "Level_HowBirdsHelp", "ObjectsInWarehouse"}};
    TutorialGame game;
    for (const Case& c : cases) {
        game.LoadLevel(c.level);
        game.WaitForLevel();
        EXPECT_EQ(game.Said(), c.said) << c.level;
        EXPECT_TRUE(game.IsShown("goals/Panel " + c.goal + " Objective")) << c.level;
        // Left without pressing StartButton, so no level counts as begun. That is why level 4
        // still explains loading after level 3 has done so.
        game.Leave();
    }
}

TEST(LevelTutorials, SayHowALevelIsPlayedUntilThePlayerHasBegunOne) {
    struct Case {
        int level;
        const char* said;  // null: about the room; empty where there are several goals to read
    };
    const Case cases[] = {{1, "Level_HowToFind"}, {2, nullptr}, {3, "Level_HowToLoad"}, {10, ""}};
    TutorialGame game;
    for (const Case& c : cases) {
        game.LoadLevel(c.level);
        game.WaitForLevel();
        EXPECT_EQ(game.Said(), c.said ? c.said : game.AboutRoom(0)) << c.level;
        // Pressing this is what counts as having begun a level. After level 1 finding is known, so
        // level 2 can speak of its room instead.
        game.Tap("StartButton");
        game.Leave();
    }
}

TEST(LevelTutorials, SaySomethingElseAboutARoomAtEachVisit) {
    TutorialGame game;
    // As if a level of this kind had been begun before. Otherwise the first visit would explain
    // finding instead of the room.
    G::Save().SetInteger("Level_HowToFind", 1);
    // A room has three texts, and after the third the first comes again. Each round starts the
    // level, so that the visit counts.
    for (int visit : {0, 1, 2, 0}) {
        game.LoadLevel(2);
        game.WaitForLevel();
        EXPECT_EQ(game.Said(), game.AboutRoom(visit));
        game.Tap("StartButton");
        game.Leave();
    }
}

TEST(LevelTutorials, SayBeforeALevelWhatIsNewInIt) {
    struct Case {
        const char *setting, *said;
    };
    const Case cases[] = {{"ComboMistakesAllowed", "Level_HowToCombo"},
                          {"ColorsInRow", "Level_HowToRecolour"},
                          {"MissedBeltObjectsAllowed", "Level_HowThingsFall"}};
    TutorialGame game;
    // Adds one more goal to level 4 in the loaded tables. It has to happen before LoadLevel to
    // have an effect on that level.
    auto ask = [](const char* setting) {
        auto row = std::make_shared<LevelMenuChallengePassConditionDB>();
        row->ChapterId = ChapterManager::ChapterOneID;
        row->Level = 4;
        row->ConditionType = setting;
        row->ConditionValue = "3";
        G::GameDB().DB->LevelMenuChallengePassConditions.push_back(row);
    };
    auto play = [&] {
        game.LoadLevel(4);
        game.WaitForLevel();
        std::string said = game.Said();
        game.Tap("StartButton");
        game.Leave();
        return said;
    };
    // All three together with the level's own goal make four, too many for a text beside them.
    for (const Case& c : cases) ask(c.setting);
    EXPECT_EQ(play(), "") << "four goals leave no space";
    for (const Case& c : cases) {
        auto& rows = G::GameDB().DB->LevelMenuChallengePassConditions;
        // Takes out the goals added so far, so that each setting is tried alone. Every row of a
        // level 4 with the value "3" goes, whatever its chapter.
        std::erase_if(rows, [](const auto& row) { return row->Level == 4 && row->ConditionValue == "3"; });
        ask(c.setting);
        EXPECT_EQ(play(), c.said);
    }
}

TEST(LevelTutorials, SayHowToPlayWhereNothingIsSaidAboutTheRoom) {
    TutorialGame game;
    game.LoadLevel(1);
    game.WaitForLevel();
    // Begun once, the level would speak of its room next time. The room then gets a name without
    // texts, and StartLoading has to fall back to how it is played.
    game.Tap("StartButton");
    G::CoreEngineLoader()->currentChallengeDB->CoreEngineParameters = "a new room";
    PanelLoadingDynamicContent::myInstance()->StartLoading();
    EXPECT_EQ(game.Said(), "Level_HowToFind");
}

TEST(LevelTutorials, EndWhenNothingIsLeftToShow) {
    TutorialGame game;
    game.Play(1);
    ConveyorBelt& belt = *ConveyorBelt::myInstance();
    while (!belt.conveyorbeltItems.empty()) belt.RemoveItem(belt.conveyorbeltItems.back());
    // With an empty belt and nothing left to find, the later steps have nothing to point at. The
    // sequence has to end after the first one and release the level.
    G::GameHiddenObject()->_numberObjectSelected = 0;
    EXPECT_EQ(game.CloseAll(), Steps({Tutorial_HO_Introduction_2}));
    EXPECT_FALSE(G::GameHiddenObject()->isPaused);
}

TEST(LevelTutorials, BeginWithTheFirstStepThatIsSwitchedOn) {
    TutorialGame game;
    // Changed after the constructor, which switches all steps on.
    FindRow(G::GameDB().DB->Tutorials, &TutorialDB::Name, "Tutorial_HO_Drone_1_1")->IsEnabled = false;
    game.Play(4, 1);
    EXPECT_EQ(game.Shown(), Tutorial_HO_Drone_1_2);
}

// Also when the first step is one that nobody is shown.
TEST(LevelTutorials, TouchThePictureNoMoreOnceTheyAreOver) {
    TutorialGame game(false);
    for (bool isOver : {false, true}) {
        // Play is not used here, because it waits until "READY" has gone, and the picture has to
        // be enlarged before that.
        game.LoadLevel(3);
        game.WaitForLevel();
        HOScriptableData::myInstance()->droneAmount = 1;
        game.Tap("StartButton");
        SceneObject& picture = *G::GameHiddenObject()->containerHiddenObjects;
        picture.SetLocalScale({1.5f, 1.5f, 1});  // two fingers, while it still says "READY"
        game.Run(3_s);
        // In the first round the tutorial puts the picture back to its normal size. CloseAll then
        // finishes it, so in the second round the 1.5 has to stay.
        EXPECT_EQ(picture.LocalScale().x, isOver ? 1.5f : 1) << isOver;
        game.CloseAll();
        game.Leave();
    }
}

TEST(LevelTutorials, BeginAnewWhenTheyWereLeftHalfWay) {
    TutorialGame game;
    // Each round leaves its level after one or three steps. The next round of the same level
    // checks that it begins with the first step again and not where it stopped.
    for (int level : {1, 3})
        for (size_t closed : {1, 3}) {
            game.Play(level);
            TutorialType first = game.Shown();
            EXPECT_EQ(first, level == 1 ? Tutorial_HO_Introduction_2 : Tutorial_HO_Drone_1_1) << closed;
            for (size_t i = 0; i < closed; ++i) game.Close();
            game.Leave();
        }
}

TEST(LevelTutorials, DoNotComeAgainWhenTheShelfWasStillFull) {
    TutorialGame game;
    // The same level three times: the first round uses up one sequence, the second the next, and
    // the third has none left to show.
    for (TutorialType first : {Tutorial_HO_Drone_1_1, Tutorial_HO_Drone_2_1, None}) {
        game.Play(4, first == None ? 1 : 2);
        EXPECT_EQ(game.Shown(), first);
        game.CloseAll();
        G::GameHiddenObject()->GameOver();
        game.Leave();
    }
}

TEST(LevelTutorials, OfBoostersCostNoneWheneverThePlayerLeaves) {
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
    for (const Case& c : cases)
        for (size_t closed = 0; closed <= c.steps.size(); ++closed) {
            SCOPED_TRACE(EnumName(c.booster) + " left after " + std::to_string(closed));
            TutorialGame game;
            game.SkipDroneTutorials();
            game.SetStock(c.booster, 1);
            game.Play(6);
            for (size_t i = 0; i < closed; ++i) {
                // Waits for exactly this step, as a step may appear only some time after the one
                // before.
                EXPECT_TRUE(game.RunUntil([&] { return game.Shown() == c.steps[i]; }));
                game.Close();
            }
            game.Run(2_s);  // the next one can be read
            game.Leave();
            // Whatever the lesson has used by then must have been given back. The scale of time is
            // checked too, because a lesson cut short could leave it changed.
            EXPECT_EQ(game.Stock(c.booster), 1);
            EXPECT_EQ(Time::Scale(), 1);

            game.Play(6);
            game.Run(1_s);
            // Other than the first lessons, these do not begin anew: even leaving before the first
            // press counts as having seen them.
            EXPECT_EQ(game.Shown(), None) << "once is enough";
        }
}

TEST(LevelTutorials, OfBoostersThatWorkAlreadyBringOneMore) {
    TutorialGame game;
    game.SkipDroneTutorials();
    game.SetStock(BoosterType::hintSuperGoggle, 1);
    game.LoadLevel(6);
    // Switched on after loading and before the start, so that the level begins with the booster at
    // work. The lesson adds one to the stock, 1 to 2, and the button has to show it.
    G::BoosterManager().AddActiveBooster(BoosterType::hintSuperGoggle);
    game.ContinueAfterFail();
    EXPECT_EQ(game.Shown(), Tutorial_HO_Boost_SuperGoggle);
    game.Close();
    game.Run(1_s);
    EXPECT_EQ(game.Stock(BoosterType::hintSuperGoggle), 2);
    EXPECT_EQ(game.TextOf("hintSuperGoggle/boosterAmountText"), "2");
}

TEST(LevelTutorials, ABoosterThatIsTappedExplainsItselfWithoutLoss) {
    TutorialGame game;
    game.SkipDroneTutorials();
    game.Play(6);
    for (const auto& button : G::GameHiddenObject()->BoosterList)
        button->object->SetActive(true);  // as when its last one has just been used
    // Two quick finds build up a combo. Its label has to stay the same through all three steps, so
    // neither the tap on the booster nor the presses may break it.
    for (int i = 0; i < 2; ++i) {
        game.TapAt(*ConveyorBelt::myInstance()->conveyorbeltItems[0]->hiddenObject->object);
        game.Run(0.5_s);
    }
    std::string combo = game.TextOf("ComboLabel");
    // A reference into the running level: setting it moves the clock, and the check at the end
    // sees the current value.
    int& seconds = G::GameHiddenObject()->timeRemaining;
    seconds = 5;
    game.Tap("resetConveyorBeltItem");
    for (int step = 0; step < 3; ++step) {
        EXPECT_TRUE(game.RunUntil([&] { return game.Shown() != None; }));
        EXPECT_EQ(game.TextOf("ComboLabel"), combo);
        game.Close();
    }
    // The stock was empty and stays so: the explanation neither costs a booster nor leaves one
    // behind.
    EXPECT_EQ(game.Stock(BoosterType::resetConveyorBeltItem), 0);
    // From 5 seconds the clock has to be back near the full limit. Closing three steps takes 15
    // seconds, so a loss of at most two also shows that it rested meanwhile.
    EXPECT_GE(seconds, G::GameHiddenObject()->challenge->TimeLimitSeconds - 2) << "time has run faster";
    EXPECT_FALSE(G::GameHiddenObject()->isPaused);
}
