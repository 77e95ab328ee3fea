#include <gtest/gtest.h>

#include "economy/player/PlayerManager.h"
#include "economy/rewards/GlobalRewardManager.h"
#include "hidden_object/meta/BoosterManager.h"
#include "menus/UIManager.h"
#include "menus/popups/UIPopupManager.h"
#include "support/PlayerGame.h"

namespace {

void OpenHome(PlayerGame& game) {
    game.StartAll();
    G::UI()->ChangeState(StateMenu::home);
    game.Run(3_s);
}

bool IsClaimed(int index) {
    return G::GlobalReward().GlobalRewards[size_t(index)]->Rewarded();
}

}  // namespace

TEST(GlobalRewardsPanel, GivesWhatIsClaimedOnceAlsoAfterARestart) {
    std::filesystem::path folder;
    {
        PlayerGame game;
        OpenHome(game);
        G::Player().Save().Level = 3;
        ASSERT_TRUE(game.RunUntil([&] { return game.IsShown("panelGlobalReward/buttonClaim"); }));
        game.Run(1_s);
        folder = game.LeaveFolder();
    }
    PlayerGame game({.folder = folder});
    OpenHome(game);
    game.Run(5_s);
    ASSERT_TRUE(game.IsShown("panelGlobalReward/buttonClaim"));
    EXPECT_FALSE(IsClaimed(0));
    const Booster& booster = *G::BoosterManager().GetBooster(BoosterType::timeFreeze);
    int before = booster.amount();
    for (int tap = 0; tap < 3; ++tap) game.Tap("panelGlobalReward/buttonClaim");
    game.Run(2_s);
    EXPECT_TRUE(IsClaimed(0));
    EXPECT_EQ(booster.amount(), before + 3);
    EXPECT_FALSE(game.IsShown("panelGlobalReward"));
}

TEST(GlobalRewardsPanel, ComesOnlyAtHomeAndNotRightAfterAnotherSurprise) {
    PlayerGame game;
    OpenHome(game);
    G::Popup()->ShowLevelUp(3, {});
    G::Player().Save().Level = 3;
    ASSERT_TRUE(game.Opens("UIPopupLevelUp"));
    game.Run(2_s);
    game.Tap("UIPopupLevelUp/confirmButton");
    game.Run(2_s);
    EXPECT_FALSE(game.IsShown("panelGlobalReward"));
    for (StateMenu place : {StateMenu::characterGallery, StateMenu::home}) {
        G::UI()->ChangeState(place);
        game.Run(8_s);
        EXPECT_EQ(game.IsShown("panelGlobalReward"), place == StateMenu::home) << EnumName(place);
    }
}

TEST(GlobalRewardsPanel, LeavesTheEndOfAChapterToTheStory) {
    PlayerGame game;
    OpenHome(game);
    G::UI()->currentStateMenu = StateMenu::playDialogue;
    G::Player().Save().Level = 3;
    game.Run(3_s);
    EXPECT_TRUE(G::GlobalReward().GlobalRewards[0]->Completed());
    EXPECT_FALSE(game.IsShown("panelGlobalReward"));
}

TEST(GlobalRewardsPanel, ShowsOneGiftAtATimeAndNoneBelowAPopup) {
    PlayerGame game;
    OpenHome(game);
    G::Popup()->ShowAdsUnavailable();
    game.Run(1_s);
    G::GlobalReward().GlobalRewards[0]->Complete();
    G::GlobalReward().GlobalRewards[1]->Complete();
    G::GlobalReward().OnCompleted({G::GlobalReward().GlobalRewards[0].get()});
    game.Run(4_s);
    EXPECT_FALSE(game.IsShown("panelGlobalReward"));
    game.Tap("UIPopupConfirmation/buttonOK");
    game.RunUntil([&] { return game.Find("panelGlobalReward")->IsActive(); });
    G::GlobalReward().OnCompleted({G::GlobalReward().GlobalRewards[1].get()});  // while it fades in
    game.Run(1_s);
    game.Key("Escape");
    game.Run(1_s);
    EXPECT_TRUE(IsClaimed(0));
    EXPECT_FALSE(IsClaimed(1));  // waits for the next one, or the next start
}
