/*
 * Checks how a level's conditions are counted and judged, and what winning or losing does to
 * money, lives and the save. StartLevel takes the ladder's conditions and, optionally, those of a
 * dialogue. The tests then report events to the shared UIPanelChallengeConditionChecker, run the
 * simulated time and look at the panels that appear. A loss leads to FailedPanel, from which
 * VivUziv can buy more play. A win is saved at once and brought up to date when the player
 * finishes.
 */
#include <gtest/gtest.h>

#include "backend/GameDBEngine.h"
#include "core/records/db/GameDB.h"
#include "hidden_object/level/objectives/UIPanelChallengeConditionChecker.h"
#include "hidden_object/level/units/ConveyorBelt.h"
#include "hidden_object/level/units/StarItem.h"
#include "hidden_object/meta/BoosterManager.h"
#include "support/LevelGame.h"

namespace {

struct Objectives : testing::Test {
    LevelGame game;

    UIPanelChallengeConditionChecker& Checker() { return *UIPanelChallengeConditionChecker::myInstance(); }
    Booster& Lives() { return *G::BoosterManager().GetBooster(BoosterType::lifes); }
    // Leaves one second on the clock and waits up to five for the level to fail. The further 1.5
    // seconds pass before the caller taps a button or reads the money.
    void LetTimeRunOut() {
        game.Level().timeRemaining = 1;
        ASSERT_TRUE(game.RunUntil([&] { return game.IsShown("FailedPanel"); }, 5_s));
        game.Run(1.5_s);
    }
};

}  // namespace

TEST_F(Objectives, AreMetMissedOrOpen) {
    struct Case {
        LevelGame::Conditions conditions;
        void (*play)(UIPanelChallengeConditionChecker&);
        int secondsLeft, thingsLeft;
        // CheckConditions gives 1 when everything is met, 0 while something is still open and -1
        // when something is missed.
        int result;
    };
    using Evaluate = UIPanelChallengeConditionChecker;
    // A target above what the level holds is lowered to it: with 25 asked for and 6 there, 5 leave
    // it open and 6 meet it. Limits are inclusive, so 2 missed objects of 2 allowed still leave
    // the score of 50 to be reached, while 3 lose the level.
    const Case cases[] = {
        {{}, [](Evaluate&) {}, 9, 3, 1},
        {{{"ObjectsSelected", "25"}}, [](Evaluate& c) { c.AddObjectsSelected(5); }, 9, 3, 0},
        {{{"ObjectsSelected", "25"}}, [](Evaluate& c) { c.AddObjectsSelected(6); }, 9, 3, 1},  // there are 6
        {{{"ObjectsSelected", "5"}}, [](Evaluate& c) { c.AddObjectsSelected(4); }, 0, 3, -1},
        {{{"ObjectsSelected", "5"}}, [](Evaluate& c) { c.AddObjectsSelected(4); }, 9, 0, -1},
        {{{"Cash", "12"}}, [](Evaluate& c) { c.SetCash(12.5f); }, 9, 3, 1},
        {{{"Cash", "13"}}, [](Evaluate& c) { c.SetCash(12.5f); }, 9, 3, 0},
        {{{"MaxHintsAllowed", "0"}}, [](Evaluate&) {}, 9, 3, 1},
        {{{"MaxHintsAllowed", "0"}}, [](Evaluate& c) { c.AddHintsUsed(1); }, 9, 3, -1},
        {{{"MissedBeltObjectsAllowed", "2"}, {"Score", "50"}},
         [](Evaluate& c) { c.AddMissedObject(2); },
         9,
         3,
         0},
        {{{"MissedBeltObjectsAllowed", "2"}, {"Score", "50"}},
         [](Evaluate& c) { c.AddMissedObject(3); },
         9,
         3,
         -1},
        {{{"DronesLocked", "1"}, {"GameMode", "Memory"}}, [](Evaluate&) {}, 9, 3, 1},
        {{{"Cash", "12"}, {"Cash", "90"}}, [](Evaluate& c) { c.SetCash(12); }, 9, 3, 1}};  // the first counts
    game.StartLevel();
    // Announced before the loop because the last case names Cash twice. With 12 collected, the
    // first entry of 12 is met, while the second of 90 would have left the result at 0.
    game.ExpectError("second condition Cash");
    for (const Case& c : cases) {
        game.SetConditions(c.conditions);
        // Init also clears the counts of the case before. Otherwise the 4 objects of the fourth
        // case would come on top of earlier ones, and its target of 5 would be met instead of
        // missed.
        Checker().Init(game.Level().challenge, &game.Level(), {});
        game.Level().timeRemaining = c.secondsLeft;
        game.Level()._numberObjectRemaining = c.thingsLeft;
        c.play(Checker());
        EXPECT_EQ(Checker().CheckConditions(), c.result) << "case " << &c - cases;
    }
}

TEST_F(Objectives, CountThreeOfAColourInARow) {
    using enum ObjectColorType;
    game.StartLevel({{"ColorsInRow", "9"}});
    struct Case {
        ObjectColorType picked;
        int counted;
    };
    // The two Cyan don't count towards the Yellow run. Its third Yellow makes 1, then the run
    // starts afresh, so the fourth and fifth add nothing and the sixth makes 2.
    const Case cases[] = {{Cyan, 0},   {Cyan, 0},   {Yellow, 0}, {Yellow, 0},
                          {Yellow, 1}, {Yellow, 1}, {Yellow, 1}, {Yellow, 2}};
    for (const Case& c : cases) {
        Checker().RegisterColor(c.picked);
        EXPECT_EQ(game.Counted(ConditionType::ColorsInRow), c.counted);
        EXPECT_EQ(game.TextOf("Panel ColorsInRow Objective/ChallengeStatusText"), ToString(c.counted) + "/9");
    }
}

TEST_F(Objectives, RateTheStars) {
    using enum StarRatings;
    struct Case {
        std::vector<StarRatings> stars;
        float rating;
    };
    // The ratings fit an average in which Green is worth 1/3, Purple 2/3 and Fire 1: two Green and
    // one Fire give (1/3 + 1/3 + 1) / 3 = 5/9, which is 10/18.
    const Case cases[] = {
        {{Green, Green, Fire}, 10 / 18.f}, {{Purple, Purple, Purple}, 2 / 3.f}, {{Fire}, 1}};
    for (const Case& c : cases) {
        // The items get their final number before pointers to them are taken. Growing the vector
        // later could move them and leave the pointers dangling.
        std::vector<StarItem> items(c.stars.size());
        std::vector<StarItem*> stars;
        for (size_t i = 0; i < items.size(); ++i) items[i].starType = c.stars[i], stars.push_back(&items[i]);
        EXPECT_EQ(UIPanelChallengeConditionChecker::CalculateStarRating(stars), c.rating);
    }
    // Written as a negated comparison so that both a negative rating and NaN pass. EXPECT_LT would
    // reject NaN.
    EXPECT_FALSE(UIPanelChallengeConditionChecker::CalculateStarRating({}) >= 0);
}

TEST_F(Objectives, LetALostLevelGoOnForVivuziv) {
    Lives().SetAmount(5);
    G::Player().Save().VivUziv = 7;
    double money = G::Player().Money();
    game.StartLevel({{"ObjectsSelected", "5"}, {"ClickMistakesAllowed", "0"}});
    // A lost level pays half its cash in whole units: 37.9 / 2 is 18.95, which is cut to 18.
    game.Level().cash = 37.9f;
    Checker().AddMistake(2);
    game.Run(2_s);
    ASSERT_TRUE(game.IsShown("FailedPanel"));
    EXPECT_TRUE(game.Level().isPaused);
    EXPECT_EQ(Lives().amount(), 4);
    EXPECT_EQ(G::Player().Money(), money + 18);

    game.Tap("PlayOnButton");
    game.Run(1_s);
    EXPECT_EQ(G::Player().VivUziv(), 4);
    EXPECT_FALSE(game.IsShown("FailedPanel")) << "the old mistakes are forgiven";
    // This counter goes down as things are found, so a lower number afterwards shows that the
    // level takes picks again.
    int found = game.Level()._numberObjectSelected;
    game.Find(2);
    game.Run(1_s);
    EXPECT_LT(game.Level()._numberObjectSelected, found) << "it can be played again";

    money = G::Player().Money();
    LetTimeRunOut();
    EXPECT_EQ(G::Player().Money(), money + int(game.Level().cash / 2)) << "each failure pays";
    EXPECT_EQ(Lives().amount(), 4) << "a play costs one life";
    game.Tap("PlayOnButton");
    game.Run(1_s);
    LetTimeRunOut();
    // Playing on costs 3 VivUziv, so 7 become 4 and then 1. This third attempt can't be paid: the
    // 1 stays and the panel remains open.
    game.Tap("PlayOnButton");
    EXPECT_EQ(G::Player().VivUziv(), 1);
    EXPECT_TRUE(game.IsShown("FailedPanel"));
    game.Level().UI_ButtonExitPressed();
    EXPECT_EQ(Lives().amount(), 4) << "so does leaving it";
}

TEST_F(Objectives, ForgiveAWholeBeltWhenThePlayerPlaysOn) {
    G::Player().Save().VivUziv = 3;
    game.row.NumberObjectsAvailable = 13;
    game.StartLevel({{"ObjectsSelected", "13"},
                     {"MissedBeltObjectsAllowed", "5"},
                     {"RestackConveyorbeltMissedObjects", "1"},
                     {"DronesLocked", "1"},
                     {"WarehouseLocked", "1"}});
    // The capacity is set before the belt is filled, so that it carries three objects at a time.
    ConveyorBelt::myInstance()->capacity = 3;
    ConveyorBelt::myInstance()->PopulateBelt();
    game.Run(22_s);
    ASSERT_TRUE(game.IsShown("FailedPanel")) << "two belts have fallen";
    game.Tap("PlayOnButton");
    game.Run(11_s);
    // Two fallen belts make 6 misses, one more than allowed. Playing on lowers them to 2, and the
    // next belt of three brings them to 5, which is still within the limit.
    EXPECT_EQ(game.Counted(ConditionType::MissedBeltObjectsAllowed), 5);
    EXPECT_FALSE(game.IsShown("FailedPanel"));
}

TEST_F(Objectives, ForgiveWhatWasTooMuchWhenThePlayerPlaysOn) {
    using enum ConditionType;
    using Checker = UIPanelChallengeConditionChecker;
    struct Case {
        ConditionType type;
        void (Checker::*add)(int);
        int happened, afterwards;
    };
    // Playing on lowers a count to the 5 allowed, less what may be lost right away, and never
    // raises it. Hints keep no reserve, so 7 become 5. Belt objects keep three, so 5 become 2.
    // Combos keep one, so 7 become 4.
    const Case cases[] = {
        {MaxHintsAllowed, &Checker::AddHintsUsed, 7, 5},
        {MaxHintsAllowed, &Checker::AddHintsUsed, 3, 3},
        {MissedBeltObjectsAllowed, &Checker::AddMissedObject, 5, 2},  // the belt holds three
        {MissedBeltObjectsAllowed, &Checker::AddMissedObject, 1, 1},
        {ComboMistakesAllowed, &Checker::AddComboLost, 7, 4}};  // one may be running
    for (const Case& c : cases) {
        SCOPED_TRACE(c.happened);
        // Enough for exactly one play on, and filled up again for each case.
        G::Player().Save().VivUziv = 3;
        game.StartLevel({{"ObjectsSelected", "3"}, {EnumName(c.type), "5"}});
        ConveyorBelt::myInstance()->capacity = 3;
        (Checker::myInstance()->*c.add)(c.happened);
        // The cases that stay within their limit, such as 3 hints of 5, wouldn't fail by
        // themselves. Running out of time brings up the panel for them too.
        LetTimeRunOut();
        game.Tap("PlayOnButton");
        EXPECT_EQ(game.Counted(c.type), c.afterwards);
    }
}

TEST_F(Objectives, PayHalfWhenTheyAreMissedButNothingInTheStory) {
    for (bool isInStory : {false, true}) {
        game.StartLevel({{"ObjectsSelected", "5"}});
        // Values passed as the third argument of Init make this a story level. The same loss then
        // pays 0 instead of 12 / 2 = 6.
        if (isInStory)
            Checker().Init(game.Level().challenge, &game.Level(), InitValues{{"ObjectsSelected", "5"}});
        game.Level().cash = 12;
        double money = G::Player().Money();
        // With no life left, the replay button can show only where a replay needs none.
        Lives().SetAmount(0);
        LetTimeRunOut();
        EXPECT_EQ(G::Player().Money() - money, isInStory ? 0 : 6);
        EXPECT_EQ(game.IsShown("ReplayButton"), isInStory) << "only there it takes no life";
    }
}

TEST_F(Objectives, AreDecidedOnce) {
    game.StartLevel({{"ObjectsSelected", "3"}, {"ClickMistakesAllowed", "0"}});
    Checker().AddObjectsSelected(3);
    game.Run(1_s);
    ASSERT_TRUE(game.IsShown("FinishButton"));
    // No mistake is allowed, so this one would lose a level that was still undecided.
    Checker().AddMistake(1);
    game.Run(1_s);
    EXPECT_FALSE(game.IsShown("FailedPanel")) << "the level is won already";
}

TEST_F(Objectives, KeepWhatAWonLevelHasBroughtSoFar) {
    double money = G::Player().Money();
    game.StartLevel({{"ObjectsSelected", "5"}, {"DronesLocked", "1"}});
    LevelMenuChallengeSave& save = *game.User().GetLevelMenuChallengeSave(1, 1);
    auto collect = [&](StarRatings star) {
        game.Level().collectedStars.push_back(SceneObject::Create("star", game.Level().object));
        game.Level().collectedStars.back()->AddComponent<StarItem>()->starType = star;
    };
    game.Level().cash = 30;
    game.Level().score = 70;
    collect(StarRatings::Fire);
    Checker().AddObjectsSelected(5);
    game.Run(1_s);
    ASSERT_TRUE(game.IsShown("FinishButton")) << "there is more to find";
    EXPECT_TRUE(save.ChallengeCompleted);
    EXPECT_EQ(G::Player().Money(), money + 30) << "should the game end now";
    EXPECT_EQ(save.Score, 70);
    EXPECT_EQ(save.Star, "Fire");

    // Finishing pays only what has come since the win: 30 are paid already, so a cash of 40 adds
    // 10 and the total gain is 40, not 70.
    game.Level().cash = 40;
    collect(StarRatings::Green);
    game.Tap("FinishButton");
    game.Run(3_s);
    EXPECT_EQ(G::Player().Money(), money + 40);
    EXPECT_EQ(save.NumPlayed, 1);
    EXPECT_GE(save.Score, 60 * 5) << "each second left is worth five points";
    // Fire and Green average (1 + 1/3) / 2 = 2/3, the worth of Purple. Within one play the saved
    // star may therefore drop from Fire, while a weaker later play leaves it alone.
    EXPECT_EQ(save.Star, "Purple") << "as the result says";

    game.StartLevel({{"ObjectsSelected", "5"}, {"DronesLocked", "1"}});
    collect(StarRatings::Green);
    Checker().AddObjectsSelected(5);
    game.Run(1_s);
    // The play is counted at the win, before FinishButton is tapped.
    EXPECT_EQ(save.NumPlayed, 2);
    EXPECT_EQ(save.Star, "Purple") << "the best one stays";
}

TEST_F(Objectives, BringAsMuchAsTheQuantityOfTheirRewardSays) {
    // Value and Quantity differ on purpose: paying 7 would show that the wrong field was read.
    G::GameDB().DB->RewardTemplates = {std::make_shared<RewardTemplateDB>(
        RewardTemplateDB{.Id = "pay", .RewardType = "Money", .Value = "7", .Quantity = 30})};
    game.row.ChallengePassRewardTemplateId = "pay";
    double money = G::Player().Money();
    game.StartLevel();  // nothing is asked for
    EXPECT_EQ(G::Player().Money(), money + 30);
}

TEST_F(Objectives, BringTheBonusInThePlayThatEarnsIt) {
    G::GameDB().DB->LevelMenuChallengeBonusRewardConditions = {
        std::make_shared<LevelMenuChallengeBonusRewardConditionDB>(LevelMenuChallengeBonusRewardConditionDB{
            .ChapterId = 1, .Level = 1, .ConditionType = "MaxHintsAllowed", .ConditionValue = "1"})};
    game.row.ChallengeBonusRewardTemplateId = "bonus";
    // The play with 2 hints comes first because the flag stays in the save. Once the play with 1
    // hint had earned it, a missed bonus could no longer be seen.
    for (int hints : {2, 1}) {
        game.StartLevel();
        Checker().AddHintsUsed(hints);
        game.Level().UI_ButtonSuccessPressed();
        game.Frame();
        EXPECT_EQ(game.User().GetLevelMenuChallengeSave(1, 1)->IsChallengeBonusRewardGiven, hints == 1);
    }
}

TEST_F(Objectives, BringNoBonusThatIsMissedAfterTheLevelWasWon) {
    G::GameDB().DB->LevelMenuChallengeBonusRewardConditions = {
        std::make_shared<LevelMenuChallengeBonusRewardConditionDB>(LevelMenuChallengeBonusRewardConditionDB{
            .ChapterId = 1, .Level = 1, .ConditionType = "MaxHintsAllowed", .ConditionValue = "0"})};
    game.row.ChallengeBonusRewardTemplateId = "bonus";
    game.StartLevel({{"ObjectsSelected", "3"}});
    Checker().AddObjectsSelected(3);
    game.Run(1_s);
    // The bonus is judged at the finish, not at the win, so a hint used in between still costs it.
    Checker().AddHintsUsed(1);
    game.Tap("FinishButton");
    EXPECT_FALSE(game.User().GetLevelMenuChallengeSave(1, 1)->IsChallengeBonusRewardGiven);
}

TEST_F(Objectives, CountOnlyWholePointsForANewBest) {
    // Seconds left would add points to the score, so the level gets none.
    game.row.TimeLimitSeconds = 0;
    // Each score is compared with the best saved by the plays before it, so the order matters.
    // 1000.4 is saved as 1000, and 1000.6 is cut to 1000 too and beats nothing; rounding would
    // have made it 1001.
    for (auto [score, isBest] :
         {std::pair(1000.4f, true), {1000.6f, false}, {1001.0f, true}, {700.0f, false}}) {
        game.StartLevel();
        game.Level().score = score;
        game.Level().UI_ButtonSuccessPressed();
        game.Frame();
        EXPECT_EQ(Checker().outcome.isHighScore, isBest) << score;
    }
    EXPECT_EQ(game.User().GetLevelMenuChallengeSave(1, 1)->Score, 1001);
}

TEST_F(Objectives, AreThoseOfTheDialogueThatStartsTheLevel) {
    // The dialogue's conditions replace the ladder's instead of joining them: the Cash objective
    // disappears and 3 objects are asked for, not 5.
    game.StartLevel({{"Cash", "12"}, {"ObjectsSelected", "5"}}, InitValues{{"ObjectsSelected", "3"}});
    EXPECT_FALSE(game.IsShown("Panel Cash Objective"));
    EXPECT_EQ(game.TextOf("Panel ObjectsSelected Objective/QuantityLabelText"), "3");
    game.Level().UI_ButtonSuccessPressed();
    game.Frame();
    EXPECT_FALSE(game.User().GetLevelMenuChallengeSave(1, 1)->ChallengeCompleted) << "not that of the ladder";
    game.Run(1_s);
    EXPECT_TRUE(game.IsShown("BrilliantPanel")) << "nobody has played it before";
}
