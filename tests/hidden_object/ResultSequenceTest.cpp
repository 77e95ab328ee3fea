/*
 * Feeds the result panel with outcomes made by hand and checks what it tells, in which order and
 * with which sums. The fixture loads level 1 and gives it a score; Collect adds found stars, Show
 * hands an outcome to the panel by way of the condition checker, and WaitForEnd lets the telling
 * run out. The outcome has to be set before the panel is shown.
 */
#include "audio/AudioController.h"
#include "core/records/Ladder.h"
#include "core/records/save/UserData.h"
#include "economy/rewards/RewardFactory.h"
#include "hidden_object/level/CoreEngineLoader.h"
#include "hidden_object/level/GameHiddenObject.h"
#include "hidden_object/level/objectives/UIPanelChallengeConditionChecker.h"
#include "hidden_object/level/units/StarItem.h"
#include "hidden_object/result/UIPanelHOResult.h"
#include "menus/UIPanelFloatingMainMenu.h"
#include "menus/popups/UIPopupManager.h"
#include "saves/DataManager.h"
#include "story/managers/ChapterManager.h"
#include "support/PlayerGame.h"

namespace {

// The real game with a level that was played; the tests say what came of it.
struct ResultSequence : testing::Test {
    PlayerGame game;

    ResultSequence() {
        game.StartAtHome();
        game.LoadLevel(1);
        game.WaitForLevel();
        G::GameHiddenObject()->score = 1234;
    }

    void Collect(const std::vector<StarRatings>& stars) {
        GameHiddenObject& level = *G::GameHiddenObject();
        for (StarRatings type : stars) {
            // Builds the stars as if they had been found, on objects that belong to the level.
            level.collectedStars.push_back(SceneObject::Create("star", level.object));
            level.collectedStars.back()->AddComponent<StarItem>()->starType = type;
        }
    }
    void Show(const LevelOutcome& outcome) {
        UIPanelHOResult& screen = *G::Popup()->floatingMainMenu->HOResult;
        // Hidden first, so that a loop can show several outcomes in the same game.
        screen.Hide();
        screen.checker = UIPanelChallengeConditionChecker::myInstance();
        screen.checker->outcome = outcome;
        screen.ShowPopup();
    }
    void WaitForEnd() {
        ASSERT_TRUE(game.RunUntil([&] { return game.IsShown("HOResult/homeButton"); }));
        game.Run(1_s);
    }
};

RewardList Gifts(std::initializer_list<std::pair<RewardType, int>> gifts) {
    RewardList list;
    for (auto [type, amount] : gifts) list.push_back(RewardFactory::CreateReward(type, ToString(amount), 1));
    return list;
}

}  // namespace

// Cash goes from 100 for passing to 110 with the bonus and ends at 150.50 with the 40.50 from the
// level. The 30 for perfection are a tile of their own and not part of that sum; Exp gets no tile.
// The rating is told in stars: 0.72 * 6 = 4.32.
TEST_F(ResultSequence, TellsOneAfterTheOther) {
    using enum StarRatings;
    Collect({Grey, Fire, Water, Fire});
    LevelOutcome outcome;
    outcome.rating = 0.72f;
    outcome.cash = 40.5;
    outcome.isFirstPass = outcome.isHighScore = outcome.isBestStar = true;
    outcome.passRewards = Gifts({{RewardType::Money, 100}, {RewardType::VivUziv, 2}, {RewardType::Exp, 5}});
    outcome.perfectRewards = Gifts({{RewardType::Money, 30}});
    outcome.bonusRewards = Gifts({{RewardType::Money, 10}});
    Show(outcome);
    // The order is checked by waiting for one value after the other: a text that had already moved
    // past its value would never match.
    auto reaches = [&](const char* text, const char* value) {
        return game.RunUntil([&] { return game.TextOf(text) == value; });
    };
    ASSERT_TRUE(reaches("cashRewardText", "100.00"));
    EXPECT_EQ(game.TextOf("page/scoreText"), "0");
    ASSERT_TRUE(reaches("page/scoreText", "1234"));
    game.Key("Escape");  // not yet
    ASSERT_TRUE(reaches("ratingText", "4.32"));
    EXPECT_EQ(game.TextOf("star5/label"), "2");
    EXPECT_EQ(game.TextOf("cashRewardText"), "100.00");
    EXPECT_FALSE(game.IsShown("reward0"));
    ASSERT_TRUE(reaches("cashRewardText", "110.00"));
    EXPECT_EQ(game.TextOf("reward0/quantityLabel"), "30");
    EXPECT_TRUE(AudioController::SFXSource()->IsPlaying()) << "coins don't cut off what was found";
    EXPECT_EQ(AudioController::SFXSource()->Clip()->name, "chime");
    WaitForEnd();
    EXPECT_EQ(game.TextOf("cashRewardText"), "150.50");
    EXPECT_EQ(game.TextOf("reward1/quantityLabel"), "2");
    EXPECT_FALSE(game.IsShown("reward2"));
    EXPECT_TRUE(game.IsShown("newHighScoreText"));
    EXPECT_TRUE(game.IsShown("newStarVFX"));
}

// Only the level's cash shrinks, not the reward for passing. Of 40 the fourth play leaves 24 and
// the ninth 8. In the late loop a first play also leaves 8, hence 108, and the ninth a fifth of
// that, 1.60.
TEST_F(ResultSequence, CountsLessCashTheMoreOftenALevelWasPlayed) {
    // The first level after all regular ones and four full loops.
    const int LastLoop = RegularLevels(ChapterManager::ChapterOneID) + 4 * LoopLevels + 1;
    struct Case {
        bool isFirstPass;
        int played, level;
        const char* cash;
    };
    for (const Case& c : {Case{true, 1, 1, "140.00"},
                          {false, 2, 1, "40.00"},
                          {false, 4, 1, "24.00"},
                          {false, 9, 1, "8.00"},
                          {true, 1, LastLoop, "108.00"},
                          {false, 9, LastLoop, "1.60"}}) {
        auto save = G::Data().UserData->GetLevelMenuChallengeSave(ChapterManager::ChapterOneID, c.level);
        // Must come before Show, as the level and its number of plays decide how much of the cash
        // counts.
        G::CoreEngineLoader()->SetChallenge(save);
        save->NumPlayed = c.played;
        LevelOutcome outcome;
        outcome.cash = 40;
        outcome.isFirstPass = c.isFirstPass;
        if (c.isFirstPass) outcome.passRewards = Gifts({{RewardType::Money, 100}});
        Show(outcome);
        WaitForEnd();
        EXPECT_EQ(game.TextOf("cashRewardText"), c.cash)
            << "level " << c.level << " played " << c.played << " times";
        EXPECT_EQ(game.TextOf("ratingText"), "0.00") << "no star, no rating";
    }
}
