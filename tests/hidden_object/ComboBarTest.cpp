/*
 * Checks what a run of finds pays and how a penalty ends it. Pick hands the first thing on the
 * belt straight to StartCombo, so the case sets stage and run length, not the clock. The pay is
 * returned and also lands in the level's score, from which AddPenalty takes. The combo tables make
 * a new ComboGame for each row, because a run left over would change what the next find pays. The
 * last test watches the numbers that float up beside an earning object.
 */
#include "hidden_object/level/units/ComboBar.h"

#include <gtest/gtest.h>

#include "hidden_object/level/HOScriptableData.h"
#include "support/LevelGame.h"

namespace {

struct ComboGame : LevelGame {
    ComboGame() {
        StartLevel({{"ObjectsSelected", "5"}, {"DronesLocked", "1"}, {"ComboMistakesAllowed", "99"}});
    }
    // Gives the pay of the last find only; the earlier ones just build up the run. With times at 0
    // nothing is found and a default pair comes back.
    ScoreCashPair Pick(StarRatings stage, int times = 1) {
        ScoreCashPair paid;
        while (times-- > 0) paid = Bar().StartCombo(&OnBelt(0), int(stage));
        return paid;
    }
    ComboBar& Bar() { return *ComboBar::myInstance(); }
};
using enum StarRatings;

}  // namespace

TEST(ComboBar, PaysMoreForLongRunsOfGoodFinds) {
    struct Case {
        std::vector<std::pair<StarRatings, int>> finds;
        int score;  // of the last one
        float cash;
    };
    // The fourth Fire find still pays 200, the fifth 500, which is 2.5 times as much, and the
    // thirtieth 800, which is four times.
    const Case cases[] = {
        {{{Grey, 1}}, 50, 0.5f},
        {{{Fire, 4}}, 200, 3},
        {{{Fire, 5}}, 500, 7.5f},
        {{{Fire, 30}}, 800, 12},                // the limit
        {{{Fire, 7}, {Purple, 2}}, 450, 6},     // of the find's own stage
        {{{Fire, 9}, {Yellow, 1}}, 125, 1.5f},  // too late for more
    };
    for (const Case& c : cases) {
        ComboGame game;
        ScoreCashPair paid;
        for (auto [stage, times] : c.finds) paid = game.Pick(stage, times);
        EXPECT_EQ(paid.score, c.score) << c.finds[0].second;
        EXPECT_FLOAT_EQ(paid.cash, c.cash) << c.finds[0].second;
    }
}

TEST(ComboBar, PaysWhatItsSceneSays) {
    ComboGame game;
    game.Make(R"({ "template": "Level/ComboBar", "ComboBar": {
        "baseStarScores": [7, 8], "baseStarCash": [0.25], "defaultPenalty": -3 } })");
    EXPECT_EQ(game.Pick(Grey).score, 7);
    EXPECT_EQ(game.Pick(Grey).cash, 0.25f);
    EXPECT_EQ(game.Pick(Fire).score, 0) << "the list ends earlier";
    float before = game.Level().score;
    // A penalty of 0 asks for the bar's default, here the scene's -3, so the score falls by 3.
    game.Bar().AddPenalty(nullptr, 0);
    EXPECT_EQ(before - game.Level().score, 3);
}

TEST(ComboBar, LosesCombosByMistakes) {
    struct Case {
        StarRatings stage;  // of five finds before
        int penalty;
        int taken, lost, rating;
    };
    const Case cases[] = {
        {Grey, -50, 50, 1, 0},    // a wrong tap always counts
        {Grey, -25, 25, 0, 0},    // the belt's time does not
        {Purple, -25, 25, 1, 0},  //
        {Fire, -25, 25, 1, 5},    // ends only the highest
        {Fire, -50, 50, 2, 0},    //
        {Water, 0, 100, 2, 0},    // the usual penalty
    };
    for (const Case& c : cases) {
        ComboGame game;
        // The finds come first to earn some score: it stops at zero, so a level without any would
        // lose less than the penalty.
        game.Pick(c.stage, 5);
        float before = game.Level().score;
        game.Bar().AddPenalty(nullptr, c.penalty);
        EXPECT_EQ(before - game.Level().score, c.taken) << int(c.stage) << ' ' << c.penalty;
        EXPECT_EQ(game.Counted(ConditionType::ComboMistakesAllowed), c.lost)
            << int(c.stage) << ' ' << c.penalty;
        EXPECT_EQ(HOScriptableData::myInstance()->starRating, c.rating) << int(c.stage) << ' ' << c.penalty;
        EXPECT_EQ(game.TextOf("ComboLabel"), "0X");
    }
}

TEST(ComboBar, RewardsColorsThatMatch) {
    ComboGame game;
    HOScriptableData::myInstance()->droneAmount = 2;
    game.Bar().AddMatchingColorScore(nullptr, {.cash = 2, .score = 100}, 3);
    EXPECT_FLOAT_EQ(game.Level().score, 20);
    EXPECT_FLOAT_EQ(game.Level().cash, 0.4f);
}

TEST(ScoreIndicator, FloatsUpWhereSomethingWasEarnedAndGoes) {
    struct Case {
        float amount;
        const char* text;
    };
    for (double frame : {1 / 60.0, 1 / 24.0}) {
        ComboGame game;
        SceneObject* thing = game.OnBelt(0).object;
        for (const Case& c : {Case{75, "+75.00"}, Case{-50, "-50.00"}}) {
            game.Level().AddScore(c.amount, thing);
            EXPECT_EQ(game.TextOf("indicator(Clone)"), c.text);
            // LevelGame has a Find of its own that takes a count, so the lookup by name is called
            // on the base.
            SceneObject* number = game.TestGame::Find("indicator(Clone)");
            Vector3 begin = number->Position();
            EXPECT_NEAR(begin.x - thing->Position().x, 0.25f, 0.001f);
            // At 1/24 s a frame this makes 20 frames, about 0.83 s, and the number still shows.
            // The next loop goes past 1 s, when it must be gone.
            for (double passed = 0; passed < 0.8; passed += frame) game.Frame(frame);
            EXPECT_TRUE(number->IsActive());
            EXPECT_GT(number->Position().y, begin.y + 0.1f);
            for (double passed = 0; passed < 0.25; passed += frame) game.Frame(frame);
            EXPECT_FALSE(number->IsActive());
        }
    }
}
