#include "core/records/Ladder.h"
#include "core/records/save/UserData.h"
#include "economy/rewards/RewardFactory.h"
#include "hidden_object/level/CoreEngineLoader.h"
#include "hidden_object/level/GameHiddenObject.h"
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
            level.collectedStars.push_back(SceneObject::Create("star", level.object));
            level.collectedStars.back()->AddComponent<StarItem>()->starType = type;
        }
    }
    UIPanelHOResult& Screen() const { return *G::Popup()->floatingMainMenu->HOResult; }
    void Show(const LevelOutcome& outcome) {
        Screen().Hide();
        Screen().ShowPopup(outcome);
        game.Run(0.6_s);
    }
    void WaitForEnd() {
        ASSERT_TRUE(game.RunUntil([&] { return game.IsShown("HOResult/homeButton"); }));
        game.Run(1_s);
    }

    // All that can be read, and what stands there without words.
    std::string Look() const {
        std::string look;
        Screen().object->Find("frame/page")->Visit(Inactive::Skip, [&](SceneObject& part) {
            look += part.name + " " + ToText(part.LocalScale().x);
            if (auto text = part.GetComponent<Text>()) look += " '" + text->GetText() + "'";
            if (auto image = part.GetComponent<Image>()) look += " " + ToText(image->fillAmount);
            if (auto group = part.GetComponent<CanvasGroup>()) look += " " + ToText(group->alpha);
            look += "\n";
        });
        return look;
    }
};

RewardList Gifts(std::initializer_list<std::pair<RewardType, int>> gifts) {
    RewardList list;
    for (auto [type, amount] : gifts) list.push_back(RewardFactory::CreateReward(type, ToText(amount), 1));
    return list;
}

}  // namespace

TEST_F(ResultSequence, EndsTheSameWhenItIsSkipped) {
    using enum StarRatings;
    Collect({Grey, Fire, Water, Fire});
    LevelOutcome outcome;
    outcome.rating = 0.72f;
    outcome.cash = 40;
    outcome.isFirstPass = outcome.isHighScore = outcome.isBestStar = true;
    outcome.passRewards = Gifts({{RewardType::Money, 100}, {RewardType::VivUziv, 2}, {RewardType::Exp, 5}});
    outcome.perfectRewards = Gifts({{RewardType::Money, 30}});
    Show(outcome);
    EXPECT_FALSE(game.IsShown("laurel")) << "there is no former best";
    WaitForEnd();
    EXPECT_TRUE(game.IsShown("laurel"));
    std::string end = Look();
    EXPECT_EQ(game.TextOf("page/scoreText"), "1,234");
    EXPECT_EQ(game.TextOf("ratingText"), "4.32");
    EXPECT_EQ(game.TextOf("star5/label"), "2");
    EXPECT_EQ(game.TextOf("cashRewardText"), "140");
    EXPECT_EQ(game.TextOf("reward0/quantityLabel"), "2");
    EXPECT_EQ(game.TextOf("reward1/quantityLabel"), "30");
    EXPECT_FALSE(game.IsShown("reward2"));

    for (Seconds tap : {0_s, 0.85_s, 2.9_s, 3.4_s, 4.2_s}) {
        Show(outcome);
        game.Run(tap);
        EXPECT_FALSE(game.IsShown("HOResult/homeButton"));
        game.TapAt({960, 540});
        game.Run(1.2_s);
        EXPECT_EQ(Look(), end) << "tapped after " << tap.value;
    }
}

TEST_F(ResultSequence, CountsLessCashTheMoreOftenALevelWasPlayed) {
    const int LastLoop = RegularLevels(ChapterManager::ChapterOneID) + 4 * LoopLevels + 1;
    struct Case {
        bool isFirstPass;
        int played, level;
        const char* cash;
    };
    for (const Case& c : {Case{true, 1, 1, "140"},
                          {false, 2, 1, "40"},
                          {false, 4, 1, "24"},
                          {false, 9, 1, "8"},
                          {true, 1, LastLoop, "108"},
                          {false, 9, LastLoop, "2"}}) {
        auto save = G::Data().UserData->GetLevelMenuChallengeSave(ChapterManager::ChapterOneID, c.level);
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
