/*
 * Checks the panel that offers a global reward: when it appears, what a claim does, and how it
 * gets along with levels and popups. The tests bring the game to the home menu and make the first
 * reward complete, mostly by changing the save and letting the game run until it notices. They
 * then tap the claim button and ask the reward itself whether it was given.
 */
#include <gtest/gtest.h>

#include "core/records/save/UserData.h"
#include "economy/player/PlayerManager.h"
#include "economy/rewards/GlobalRewardManager.h"
#include "hidden_object/level/GameHiddenObject.h"
#include "hidden_object/meta/BoosterManager.h"
#include "menus/UIManager.h"
#include "menus/popups/UIPopupManager.h"
#include "menus/tutorial/TutorialManager.h"
#include "saves/DataManager.h"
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

// Sets the chest flags straight in the save and tells nobody. The game has to find the change
// while it runs, so callers need to let some time pass before they look for the panel.
void EarnFirstGift() {
    for (int level : {3, 6})
        G::Data().UserData->GetLevelMenuChallengeSave(1010101, level)->IsChallengeChestRewardGiven = true;
}

}  // namespace

TEST(GlobalRewardsPanel, GivesWhatIsClaimedOnceAlsoAfterARestart) {
    std::filesystem::path folder;
    {
        // The inner scope ends the first game before the second one opens the same folder.
        PlayerGame game;
        OpenHome(game);
        EarnFirstGift();
        ASSERT_TRUE(game.RunUntil([&] { return game.IsShown("panelGlobalReward/buttonClaim"); }));
        game.Run(1_s);
        folder = game.LeaveFolder();
    }
    PlayerGame game({.folder = folder});
    OpenHome(game);
    game.Run(5_s);
    ASSERT_TRUE(game.IsShown("panelGlobalReward/buttonClaim"));
    // Having been shown before the restart does not count as claimed, so the gift is offered
    // again.
    EXPECT_FALSE(IsClaimed(0));
    const Booster& booster = *G::BoosterManager().GetBooster(BoosterType::timeFreeze);
    int before = booster.amount();
    // The taps after the first one must find nothing more to claim.
    for (int tap = 0; tap < 3; ++tap) game.Tap("panelGlobalReward/buttonClaim");
    game.Run(2_s);
    EXPECT_TRUE(IsClaimed(0));
    EXPECT_EQ(booster.amount(), before + 3);
    EXPECT_FALSE(game.IsShown("panelGlobalReward"));
}

TEST(GlobalRewardsPanel, ComesWhereverThePlayerIs) {
    for (StateMenu place :
         {StateMenu::characterGallery, StateMenu::playDialogue, StateMenu::CoreGameEngine}) {
        SCOPED_TRACE(EnumName(place));
        // Each place needs a new game, as the first gift can be claimed only once in a save.
        PlayerGame game;
        OpenHome(game);
        if (place == StateMenu::CoreGameEngine) {
            // A level is entered by loading it, not by a mere change of state.
            game.LoadLevel(3);
        } else {
            G::UI()->ChangeState(place);
            game.Run(3_s);
        }
        EarnFirstGift();
        game.Run(1.2_s);
        game.Tap("panelGlobalReward/buttonClaim");
        game.Run(1_s);
        EXPECT_TRUE(IsClaimed(0));
        EXPECT_FALSE(game.IsShown("panelGlobalReward"));
    }
}

TEST(GlobalRewardsPanel, CostsNoTimeInALevel) {
    PlayerGame game;
    OpenHome(game);
    G::Tutorial().isTutorialEnabled(false);
    game.LoadLevel(3);
    game.WaitForLevel();
    game.Run(1_s);
    game.Tap("StartButton");
    game.Run(5_s);
    ASSERT_TRUE(G::GameHiddenObject()->isStarted);
    EarnFirstGift();
    ASSERT_TRUE(game.RunUntil([&] { return game.IsShown("panelGlobalReward/buttonClaim"); }));
    // Read while the panel is already open, so the clock has to stand still from here until the
    // claim.
    int left = G::GameHiddenObject()->timeRemaining;
    game.Run(1_s);
    G::GameHiddenObject()->ContinueGame();  // as a tutorial does that ends now
    game.Run(10_s);
    // Eleven seconds have run since the reading. ContinueGame in between must not start the clock
    // while the panel is still open.
    EXPECT_EQ(G::GameHiddenObject()->timeRemaining, left);
    game.Tap("panelGlobalReward/buttonClaim");
    game.Run(5_s);
    // The claim lets the clock run again, which shows that it was held and not stopped for good.
    EXPECT_LT(G::GameHiddenObject()->timeRemaining, left);
}

TEST(GlobalRewardsPanel, ShowsOneGiftAtATimeAboveAnOpenPopup) {
    PlayerGame game;
    OpenHome(game);
    G::Popup()->ShowPopupStory();
    ASSERT_TRUE(game.Opens("UIPopupStory"));
    auto& gifts = G::GlobalReward().GlobalRewards;
    for (int i : {0, 1}) {
        gifts[size_t(i)]->Complete();
        // Reports the completion directly instead of waiting for the game to notice, which puts
        // the two gifts a tenth of a second apart.
        G::GlobalReward().OnCompleted({gifts[size_t(i)].get()});  // the second one while the first fades in
        game.Run(0.1_s);
    }
    game.Run(1_s);
    game.Tap("panelGlobalReward/buttonClaim");
    game.Run(1_s);
    EXPECT_TRUE(IsClaimed(0));
    EXPECT_FALSE(IsClaimed(1));  // waits for the next one, or the next start
    EXPECT_FALSE(game.IsShown("panelGlobalReward"));
    // With the panel gone, the back key reaches the popup below, which has stayed open all the
    // while.
    game.Key("Escape");
    game.Run(1_s);
    EXPECT_FALSE(game.IsShown("UIPopupStory"));
}
