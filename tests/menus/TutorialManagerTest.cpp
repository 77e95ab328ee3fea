/*
 * Checks how TutorialManager starts, completes, chains and triggers tutorials, and how
 * RequirementFactory turns text into conditions. TutorialGame starts a game, puts the test's own
 * rows in the database and then initializes the manager, so each test sees just the tutorials it
 * has written. Completion is mostly set by hand before the manager is asked; where values of the
 * game decide, the test changes the player's money and calls Update to have them looked at.
 */
#include <gtest/gtest.h>

#include "backend/GameDBEngine.h"
#include "core/records/db/GameDB.h"
#include "economy/player/PlayerManager.h"
#include "menus/tutorial/TutorialManager.h"
#include "support/PlayerGame.h"

namespace {

// The tutorials of a database that the test writes.
struct TutorialGame : PlayerGame {
    // The order matters: Start comes before the old rows are cleared, and the new ones must be in
    // place before PreInit and InitializeEngine, from which the manager knows its tutorials. Each
    // row is copied into an object of its own.
    TutorialGame(std::vector<TutorialDB> rows) {
        Start();
        G::GameDB().DB->Tutorials.clear();
        for (TutorialDB& row : rows) G::GameDB().DB->Tutorials.push_back(std::make_shared<TutorialDB>(row));
        manager.PreInit();
        manager.InitializeEngine();
    }
    // Dereferences the result unchecked, so the name must belong to a row of this game.
    Tutorial& Get(const std::string& name) { return *manager.GetTutorial(name); }
    void Update() { manager.UpdateTimeElapsed(0.5); }

    // Bound before the constructor's body runs, so G::Tutorial() must give the same manager before
    // Start and after it.
    TutorialManager& manager = G::Tutorial();
};

// Designated initializers must keep the order in which TutorialDB declares its fields; those left
// out take their defaults.
TutorialDB Row(const std::string& name, const std::string& next = "", bool isEnabled = true) {
    return {.Name = name, .NextTutorial = next, .IsEnabled = isEnabled};
}

}  // namespace

// A leads to B and B to C. In the first case A and B are completed while C is enabled, open and
// not running, so the check takes the completion of A and B back. If C is completed, disabled or
// on screen, they keep it.
TEST(TutorialManager, AnUnfinishedSequenceBeginsAgainUnlessItRuns) {
    struct Case {
        const char* what;
        bool isLastEnabled, isLastCompleted, isLastRunning, keepsProgress;
    };
    const Case cases[] = {
        {"left in the middle", true, false, false, false},
        {"finished", true, true, false, true},
        {"the rest is disabled", false, false, false, true},
        {"its last step is shown right now", true, false, true, true},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.what);
        TutorialGame game({Row("A", "B"), Row("B", "C"), Row("C", "", c.isLastEnabled), Row("alone")});
        for (const char* name : {"A", "B", "alone"}) game.Get(name).SetCompleted(true);
        game.Get("C").SetCompleted(c.isLastCompleted);
        if (c.isLastRunning) game.manager.StartTutorial("C");

        game.manager.CheckTutorialSequence();
        EXPECT_EQ(game.Get("A").Completed(), c.keepsProgress);
        EXPECT_EQ(game.Get("B").Completed(), c.keepsProgress);
        EXPECT_EQ(game.manager.isTutorialRunning(), c.isLastRunning);
        // A tutorial without a next one is a sequence of its own, so nothing of it is unfinished.
        EXPECT_TRUE(game.Get("alone").Completed());
    }
}

TEST(TutorialManager, KnowsWhetherASequenceHasBegun) {
    using enum TutorialType;
    // Three shapes: 4 to 5 to 6 is a plain chain, 7 and 8 point at each other, and 9 points at a
    // name that has no row.
    TutorialGame game({Row("TutorialHO_4", "TutorialHO_5"), Row("TutorialHO_5", "TutorialHO_6"),
                       Row("TutorialHO_6"), Row("TutorialHO_7", "TutorialHO_8"),
                       Row("TutorialHO_8", "TutorialHO_7"), Row("TutorialHO_9", "missing")});
    EXPECT_FALSE(game.manager.CheckPreviousTutorialCompleted(TutorialHO_6));
    // Step 5 stays open, yet 6 counts as begun: one completed step anywhere before it is enough.
    game.Get("TutorialHO_4").SetCompleted(true);
    EXPECT_TRUE(game.manager.CheckPreviousTutorialCompleted(TutorialHO_6));
    EXPECT_FALSE(game.manager.CheckPreviousTutorialCompleted(TutorialHO_4))
        << "nothing comes before the first";
    EXPECT_FALSE(game.manager.CheckPreviousTutorialCompleted(TutorialHO_10)) << "it is in no sequence";
    // From 8 the way leads to 7 and back to 8, where it must stop, which makes two.
    EXPECT_EQ(game.manager.GetTutorialSequence(TutorialHO_8).size(), 2u) << "a circle ends";
    EXPECT_EQ(game.manager.GetTutorialSequence(TutorialHO_9).size(), 1u);
}

TEST(TutorialManager, RunsOneAtATimeAndEachOnce) {
    TutorialGame game({Row("A"), Row("B")});
    // The expected message is announced before the call that reports it.
    game.ExpectError("Tutorial 'A' not yet started !!!");
    EXPECT_FALSE(game.manager.CompleteTutorial("A"));
    EXPECT_TRUE(game.manager.StartTutorial("A"));
    game.ExpectError("There another Tutorial currently running !!!");
    EXPECT_FALSE(game.manager.StartTutorial("B"));
    EXPECT_TRUE(game.manager.isTutorialRunning());

    EXPECT_TRUE(game.manager.CompleteTutorial("A"));
    EXPECT_FALSE(game.manager.isTutorialRunning());
    game.ExpectError("Tutorial 'A' already completed !!!");
    EXPECT_FALSE(game.manager.StartTutorial("A"));
    game.ExpectError("Tutorial 'C' not found !!!");
    EXPECT_FALSE(game.manager.StartTutorial("C"));
    // The refusal above has not used B up; it starts once nothing else runs.
    EXPECT_TRUE(game.manager.StartTutorial("B"));
}

// Three rows give two tutorials. The shared name counts as completed from the beginning, and a
// completed tutorial cannot be started.
TEST(TutorialManager, DoesNotShowTutorialsOfTheSameName) {
    TutorialGame game({Row("A"), Row("A"), Row("B")});
    EXPECT_EQ(game.manager.Tutorials.size(), 2u);
    EXPECT_TRUE(game.Get("A").Completed());
    EXPECT_FALSE(game.Get("B").Completed());
}

TEST(TutorialManager, FollowsTheValuesOfTheGame) {
    TutorialDB poor{.Name = "Poor", .IsEnabled = true};
    poor.TriggerExpression = "Player.Money";
    poor.TriggerTargetValue = "7";
    // Copied before the completion fields are filled in, so Endless has a trigger but no way to
    // end. Below those lines the copy would be an ordinary tutorial.
    TutorialDB endless = poor;
    endless.Name = "Endless";
    poor.CompleteExpression = "Player.Money";
    poor.CompleteTargetValue = "8";
    TutorialGame game({poor, endless, Row("Other")});
    // Sets the money to an absolute amount by adding the difference: from 7 to 8 it adds 1.
    auto earn = [&](double money) {
        G::Player().AddCurrencyValue(CurrencyType::Money, money - G::Player().Money());
        game.Update();
    };

    game.manager.isTutorialEnabled(false);
    earn(7);
    EXPECT_FALSE(game.manager.isTutorialRunning()) << "the player wants none";
    game.manager.isTutorialEnabled(true);
    game.manager.StartTutorial("Other");
    game.Update();
    EXPECT_FALSE(game.Get("Poor").Started()) << "another one runs";
    game.manager.CompleteTutorial("Other");

    // The money has been 7 since before; the trigger is compared at an update, not only when the
    // value changes.
    game.Update();
    EXPECT_TRUE(game.Get("Poor").IsRunning());
    EXPECT_FALSE(game.Get("Endless").Started()) << "it would block the game for ever";
    earn(8);
    EXPECT_TRUE(game.Get("Poor").Completed());
    EXPECT_FALSE(game.manager.isTutorialRunning());
}

TEST(ExpressionRequirement, ComparesValuesOfTheGame) {
    PlayerGame game;
    game.Start();
    G::Player().AddCurrencyValue(CurrencyType::Money, 10 - G::Player().Money());
    struct Case {
        const char* text;
        bool isMet;
    };
    const Case cases[] = {
        {"Player.Money >= 10", true}, {"Player.Money > 10", false}, {"Player.Money<11", true},
        {"Player.Money <= 9", false}, {"Player.Money != 9", true},  {"Player.Money == 10", true},
        {"Player.Money = 9", false},  {"true = true", true},        {"false = True", false},
    };
    for (const Case& c : cases)
        EXPECT_EQ(RequirementFactory::CreateExpressionRequirement(c.text)->MeetRequirement(), c.isMet)
            << c.text;

    // Without a comparison or a whole number to its right no requirement is made at all. An
    // unknown name, as below, does give one, but it is not met.
    for (const char* broken : {"", "Player.Money", "Player.Money = ", "Player.Money = 2.5"}) {
        game.ExpectError("no comparison with a whole number");
        EXPECT_FALSE(RequirementFactory::CreateExpressionRequirement(broken)) << broken;
    }
    game.ExpectError("No method 'Secret()'");
    EXPECT_FALSE(RequirementFactory::CreateExpressionRequirement("Player.Secret = 0")->MeetRequirement());
}
