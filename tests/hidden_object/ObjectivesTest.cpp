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
        int result;
    };
    using Judge = UIPanelChallengeConditionChecker;
    const Case cases[] = {
        {{}, [](Judge&) {}, 9, 3, 1},
        {{{"ObjectsSelected", "25"}}, [](Judge& c) { c.AddObjectsSelected(5); }, 9, 3, 0},
        {{{"ObjectsSelected", "25"}}, [](Judge& c) { c.AddObjectsSelected(6); }, 9, 3, 1},  // there are 6
        {{{"ObjectsSelected", "5"}}, [](Judge& c) { c.AddObjectsSelected(4); }, 0, 3, -1},
        {{{"ObjectsSelected", "5"}}, [](Judge& c) { c.AddObjectsSelected(4); }, 9, 0, -1},
        {{{"Cash", "12"}}, [](Judge& c) { c.SetCash(12.5f); }, 9, 3, 1},
        {{{"Cash", "13"}}, [](Judge& c) { c.SetCash(12.5f); }, 9, 3, 0},
        {{{"MaxHintsAllowed", "0"}}, [](Judge&) {}, 9, 3, 1},
        {{{"MaxHintsAllowed", "0"}}, [](Judge& c) { c.AddHintsUsed(1); }, 9, 3, -1},
        {{{"MissedBeltObjectsAllowed", "2"}, {"Score", "50"}},
         [](Judge& c) { c.AddMissedObject(2); },
         9,
         3,
         0},
        {{{"MissedBeltObjectsAllowed", "2"}, {"Score", "50"}},
         [](Judge& c) { c.AddMissedObject(3); },
         9,
         3,
         -1},
        {{{"DronesLocked", "1"}, {"GameMode", "Memory"}}, [](Judge&) {}, 9, 3, 1},
        {{{"Cash", "12"}, {"Cash", "90"}}, [](Judge& c) { c.SetCash(12); }, 9, 3, 1}};  // the first counts
    game.StartLevel();
    game.ExpectError("second condition Cash");
    const auto& rows = G::GameDB().DB->LevelMenuChallengePassConditions;
    for (const Case& c : cases) {
        game.SetConditions(c.conditions);
        Checker().Init(game.Level().challenge, &game.Level(), {});
        game.Level().timeRemaining = c.secondsLeft;
        game.Level()._numberObjectRemaining = c.thingsLeft;
        c.play(Checker());
        EXPECT_EQ(Checker().CheckConditions(), c.result) << "case " << &c - cases;
        for (size_t i = 0; i < rows.size(); ++i)
            EXPECT_EQ(rows[i]->ConditionValue, c.conditions[i].second) << "a later level reads them again";
    }
}

TEST_F(Objectives, CountThreeOfAColourInARow) {
    using enum ObjectColorType;
    game.StartLevel({{"ColorsInRow", "9"}});
    struct Case {
        ObjectColorType picked;
        int counted;
    };
    for (const Case& c :
         {Case{Cyan, 0}, {Cyan, 0}, {Cyan, 1}, {Cyan, 1}, {Yellow, 1}, {Yellow, 1}, {Yellow, 2}}) {
        Checker().RegisterColor(c.picked);
        EXPECT_EQ(game.Counted(ConditionType::ColorsInRow), c.counted);
    }
}

TEST_F(Objectives, RateTheStars) {
    using enum StarRatings;
    struct Case {
        std::vector<StarRatings> stars;
        float rating;
    };
    const Case cases[] = {
        {{Green, Green, Fire}, 10 / 18.f}, {{Purple, Purple, Purple}, 2 / 3.f}, {{Fire}, 1}};
    for (const Case& c : cases) {
        std::vector<StarItem> items(c.stars.size());
        std::vector<StarItem*> stars;
        for (size_t i = 0; i < items.size(); ++i) items[i].starType = c.stars[i], stars.push_back(&items[i]);
        EXPECT_EQ(UIPanelChallengeConditionChecker::CalculateStarRating(stars), c.rating);
    }
    EXPECT_FALSE(UIPanelChallengeConditionChecker::CalculateStarRating({}) >= 0);
}

TEST_F(Objectives, LetALostLevelGoOnForVivuziv) {
    Lives().SetAmount(5);
    G::Player().Save().VivUziv = 7;
    double money = G::Player().Money();
    game.StartLevel({{"ObjectsSelected", "5"}, {"ClickMistakesAllowed", "0"}});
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
    int found = game.Level()._numberObjectSelected;
    game.Find(2);
    game.Run(1_s);
    EXPECT_LT(game.Level()._numberObjectSelected, found) << "it can be played again";

    LetTimeRunOut();
    EXPECT_EQ(Lives().amount(), 4) << "a play costs one life";
    game.Tap("PlayOnButton");
    game.Run(1_s);
    LetTimeRunOut();
    game.Tap("PlayOnButton");
    EXPECT_EQ(G::Player().VivUziv(), 1);
    EXPECT_TRUE(game.IsShown("FailedPanel"));
    game.Level().UI_ButtonExitPressed();
    EXPECT_EQ(Lives().amount(), 4) << "so does leaving it";
}

TEST_F(Objectives, OfferToPlayOnOnlyWhereThatCanHelp) {
    struct Case {
        const char *goal, *value;
        int found;
        bool isOffered;
    };
    const Case cases[] = {{"ObjectsSelected", "12", 0, false}, {"ObjectsSelected", "12", 8, false},
                          {"ObjectsSelected", "12", 9, true},  {"ObjectsInWarehouse", "12", 2, false},
                          {"Score", "90000", 2, false},        {"Score", "1500", 2, true},
                          {"StarRating", "Grey", 0, true}};
    game.row.NumberObjectsAvailable = 13;
    for (const Case& c : cases) {
        SCOPED_TRACE(std::string(c.goal) + " " + c.value + " after " + std::to_string(c.found));
        game.StartLevel({{c.goal, c.value}, {"DronesLocked", "1"}, {"PersistentConveyorbelt", "1"}});
        for (int i = 0; i < c.found; ++i) game.Find(1);
        game.Level().timeRemaining = 1;
        ASSERT_TRUE(game.RunUntil([&] { return game.IsShown("FailedPanel"); }, 5_s));
        EXPECT_EQ(game.IsShown("PlayOnButton"), c.isOffered);
    }
}

TEST_F(Objectives, ForgiveAWholeBeltWhenThePlayerPlaysOn) {
    G::Player().Save().VivUziv = 3;
    game.row.NumberObjectsAvailable = 13;
    game.StartLevel({{"ObjectsSelected", "13"},
                     {"MissedBeltObjectsAllowed", "5"},
                     {"RestackConveyorbeltMissedObjects", "1"},
                     {"DronesLocked", "1"},
                     {"WarehouseLocked", "1"}});
    ConveyorBelt::myInstance()->capacity = 3;
    ConveyorBelt::myInstance()->PopulateBelt();
    game.Run(22_s);
    ASSERT_TRUE(game.IsShown("FailedPanel")) << "two belts have fallen";
    EXPECT_EQ(game.TextOf("ForgivenText"), "3 more misses allowed");
    game.Tap("PlayOnButton");
    game.Run(11_s);
    EXPECT_EQ(game.Counted(ConditionType::MissedBeltObjectsAllowed), 5);
    EXPECT_FALSE(game.IsShown("FailedPanel"));
}

TEST_F(Objectives, LeaveRoomForABeltAlsoWhenTimeRanOut) {
    struct Case {
        int missed, afterwards;
        const char* promise;
    };
    for (const Case& c : {Case{5, 2, "3 more misses allowed"}, {3, 2, "3 more misses allowed"}, {1, 1, ""}}) {
        SCOPED_TRACE(c.missed);
        G::Player().Save().VivUziv = 3;
        game.StartLevel({{"ObjectsSelected", "3"}, {"MissedBeltObjectsAllowed", "5"}});
        ConveyorBelt::myInstance()->capacity = 3;
        Checker().AddMissedObject(c.missed);
        LetTimeRunOut();
        EXPECT_EQ(game.IsShown("ForgivenText") ? game.TextOf("ForgivenText") : "", c.promise);
        game.Tap("PlayOnButton");
        EXPECT_EQ(game.Counted(ConditionType::MissedBeltObjectsAllowed), c.afterwards);
    }
}

TEST_F(Objectives, PayHalfWhenTheyAreMissedButNothingInTheStory) {
    for (bool isInStory : {false, true}) {
        game.StartLevel({{"ObjectsSelected", "5"}});
        if (isInStory)
            Checker().Init(game.Level().challenge, &game.Level(), InitValues{{"ObjectsSelected", "5"}});
        game.Level().cash = 12;
        double money = G::Player().Money();
        LetTimeRunOut();
        EXPECT_EQ(G::Player().Money() - money, isInStory ? 0 : 6);
    }
}

TEST_F(Objectives, StayMetOnceTheLevelIsWon) {
    game.StartLevel({{"ObjectsSelected", "3"}, {"ClickMistakesAllowed", "0"}});
    Checker().AddObjectsSelected(3);
    game.Run(1_s);
    ASSERT_TRUE(game.IsShown("FinishButton"));
    std::string shown = game.TextOf("Panel ClickMistakesAllowed Objective/ChallengeStatusText");
    Checker().AddMistake(1);
    EXPECT_EQ(game.TextOf("Panel ClickMistakesAllowed Objective/ChallengeStatusText"), shown);
    game.Run(1_s);
    EXPECT_FALSE(game.IsShown("ObjectiveFailedGO"));
}

TEST_F(Objectives, SayWhatIsStillToBeReached) {
    game.StartLevel({{"ObjectsSelected", "3"}, {"Score", "90000"}, {"ClickMistakesAllowed", "2"}});
    EXPECT_EQ(game.TextOf("goalText"), "Reach 3 objects");
    Checker().AddObjectsSelected(3);
    game.Run(0.1_s);
    EXPECT_EQ(game.TextOf("goalText"), "Collect 90000 score");
}

TEST_F(Objectives, OfferNoEarlyEndOnceAllIsFound) {
    game.StartLevel({{"ObjectsSelected", "3"}});
    EXPECT_EQ(game.TextOf("goalText"), "Reach 3 objects");
    Checker().AddObjectsSelected(3);
    game.Run(1_s);
    EXPECT_FALSE(game.IsShown("goalText"));
    ASSERT_TRUE(game.IsShown("FinishButton"));
    ConveyorBelt::myInstance()->conveyorbeltItems.clear();  // the last finds only fly home
    game.Run(0.1_s);
    EXPECT_FALSE(game.IsShown("FinishButton")) << "it would cost what all of it brings";
    EXPECT_TRUE(game.IsShown("allFoundText")) << "and what is left to do needs a word";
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

    game.Level().cash = 40;
    collect(StarRatings::Green);
    game.Tap("FinishButton");
    game.Run(3_s);
    EXPECT_EQ(G::Player().Money(), money + 40);
    EXPECT_EQ(save.NumPlayed, 1);
    EXPECT_GE(save.Score, 60 * 5) << "each second left is worth five points";
    EXPECT_EQ(save.Star, "Purple") << "as the result says";
}

TEST_F(Objectives, BringTheBonusInThePlayThatEarnsIt) {
    G::GameDB().DB->LevelMenuChallengeBonusRewardConditions = {
        std::make_shared<LevelMenuChallengeBonusRewardConditionDB>(LevelMenuChallengeBonusRewardConditionDB{
            .ChapterId = 1, .Level = 1, .ConditionType = "MaxHintsAllowed", .ConditionValue = "1"})};
    game.row.ChallengeBonusRewardTemplateId = "bonus";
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
    Checker().AddHintsUsed(1);
    game.Tap("FinishButton");
    EXPECT_FALSE(game.User().GetLevelMenuChallengeSave(1, 1)->IsChallengeBonusRewardGiven);
}

TEST_F(Objectives, CountOnlyWholePointsForANewBest) {
    game.row.TimeLimitSeconds = 0;
    for (auto [score, isBest] : {std::pair(1000.4f, true), {1000.6f, false}, {1001.0f, true}}) {
        game.StartLevel();
        game.Level().score = score;
        game.Level().UI_ButtonSuccessPressed();
        game.Frame();
        EXPECT_EQ(Checker().outcome.isHighScore, isBest) << score;
    }
}

TEST_F(Objectives, AreThoseOfTheDialogueThatStartsTheLevel) {
    game.StartLevel({{"Cash", "12"}, {"ObjectsSelected", "5"}}, InitValues{{"ObjectsSelected", "3"}});
    EXPECT_FALSE(game.IsShown("Panel Cash Objective"));
    EXPECT_EQ(game.TextOf("Panel ObjectsSelected Objective/QuantityLabelText"), "3");
    game.Level().UI_ButtonSuccessPressed();
    game.Frame();
    EXPECT_FALSE(game.User().GetLevelMenuChallengeSave(1, 1)->ChallengeCompleted) << "not that of the ladder";
}
