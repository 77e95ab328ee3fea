/*
 * Follows claimed rewards on their flight from the daily popup to the status bar, up to the
 * closing of the popup. The fixture opens the popup by its button. Claim then fills the mission
 * and starts the animation, and the tests step the clock to the moments they check.
 */
#include <gtest/gtest.h>

#include "support/TestGame.h"
#include "ui/effects/DailyCollectAnimation.h"
#include "ui/menus/UIPanelFloatingMainMenu.h"
#include "ui/popups/UIPopupManager.h"

namespace {

// The popup of the sample screen, in which a day can be claimed.
struct DailyCollect : testing::Test {
    TestGame game;
    PlayerMission mission{std::make_shared<PlayerMissionDB>()};
    DailyCollectAnimation* animation;

    DailyCollect() {
        game.LoadScene("SampleFilms");
        game.Tap("buttonDaily");
        game.Run(1_s);
        animation = &game.Get<DailyCollectAnimation>("dailyCollect");
    }
    // Replaces the former rewards, so a test may claim twice. A value is 1000 plus the number of
    // its type, which tells from the text whose item it is.
    void Claim(std::vector<RewardType> rewards) {
        mission.listReward.clear();
        for (RewardType type : rewards) {
            mission.listReward.push_back(std::make_shared<Reward>(type, ""));
            mission.listReward.back()->RewardValueInDouble = 1000 + int(type);
        }
        DailyItem& day = game.Get<DailyItem>("activeDailyItem");
        day.Init(&mission, false);
        animation->Init(&day, &game.Get<UIPopupDailyLogin>("UIPopupDailyLogin"));
    }
};

}  // namespace

TEST_F(DailyCollect, SendsMoneyAndVivuzivToTheStatusBar) {
    Claim({RewardType::Key, RewardType::VivUziv, RewardType::Money});
    // The key gets no item though it comes first, so VivUziv stands at index 0.
    ASSERT_EQ(animation->listCollect.size(), 2u);
    DailyCollectItem& vivuziv = *animation->listCollect[0];
    DailyCollectItem& money = *animation->listCollect[1];
    EXPECT_EQ(vivuziv.rewardValue->GetText(), "1,001");
    EXPECT_EQ(money.rewardValue->GetText(), "1,004");

    game.Run(2.4_s);
    EXPECT_TRUE(vivuziv.shine->IsActive());
    // Both have arrived 3.35 s after the claim with the popup still open; by 4.65 s it is gone.
    game.Run(0.95_s);
    UIStatus* status = G::Popup()->floatingMainMenu->panelStatus;
    EXPECT_LT((vivuziv.object->Position() - status->vivuzivButton->object->Position()).Length(), 1);
    EXPECT_LT((money.object->Position() - status->cashButton->object->Position()).Length(), 1);
    EXPECT_TRUE(game.IsShown("UIPopupDailyLogin"));
    game.Run(1.3_s);
    EXPECT_FALSE(game.Find("UIPopupDailyLogin")->IsActive());
}

TEST_F(DailyCollect, KnowsNothingOfEarlierDays) {
    Claim({RewardType::VivUziv, RewardType::Money});
    game.Run(0.1_s);
    Claim({RewardType::Key});
    EXPECT_TRUE(animation->listCollect.empty());
    game.Run(3.9_s);
    EXPECT_TRUE(game.Find("UIPopupDailyLogin")->IsActive());
    game.Run(0.8_s);
    EXPECT_FALSE(game.Find("UIPopupDailyLogin")->IsActive()) << "it closes all the same";
}

TEST_F(DailyCollect, LeavesThePopupAloneOnceItIsHidden) {
    Claim({RewardType::Money});
    game.Run(1_s);
    animation->Hide();
    // Longer than an undisturbed claim needs to close the popup, so a closing still pending would
    // show.
    game.Run(5_s);
    EXPECT_TRUE(game.IsShown("UIPopupDailyLogin"));
}
