/*
 * Taps "Offline" in the samples popup and expects the notice after four seconds, and its end four
 * seconds later without any answer.
 */
#include <gtest/gtest.h>

#include "menus/popups/UIPopupManager.h"
#include "support/PlayerGame.h"

TEST(Samples, ShowsALostConnectionUntilItIsBack) {
    PlayerGame game;
    game.StartAll();
    game.LoadScene("SceneHome");
    game.Run(1_s);
    G::Popup()->AddToPriorityPopup("UIPopupSamples");
    game.Run(1_s);
    game.Tap("Offline");
    game.Run(4_s);
    EXPECT_TRUE(game.IsShown("UIPopupConfirmation"));
    game.Run(4_s);
    EXPECT_FALSE(game.IsShown("UIPopupConfirmation"));
}
