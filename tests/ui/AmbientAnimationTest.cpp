/*
 * Watches the fire of the home scene under a banner, a queued popup and a panel put straight on
 * the popup canvas, and expects it to rest under the last two.
 */
#include <gtest/gtest.h>

#include "menus/popups/UIPopupManager.h"
#include "support/PlayerGame.h"

TEST(AmbientAnimation, RestsWhileAPopupDimsIt) {
    PlayerGame game;
    game.StartAll();
    game.LoadScene("SceneHome");
    game.Run(2_s);
    // Compares two scales half a second apart, so asking also moves the clock on.
    auto isFireMoving = [&] {
        Vector3 before = game.Find("fire")->LocalScale();
        game.Run(0.5_s);
        return game.Find("fire")->LocalScale() != before;
    };
    EXPECT_TRUE(isFireMoving());
    G::Popup()->ShowNotifcationBanner("Maintenance", 1);
    game.Run(0.5_s);
    EXPECT_TRUE(isFireMoving()) << "a banner leaves the sight free";
    game.Run(3_s);
    G::Popup()->ShowAdsUnavailable();
    game.Run(1_s);
    EXPECT_FALSE(isFireMoving());
    game.Tap("buttonOK");
    game.Run(1_s);
    EXPECT_TRUE(isFireMoving());
    Instantiate("Prefabs/UIPanelLanguageSelection", G::Popup()->canvasUI()->object);
    game.Run(1_s);
    EXPECT_FALSE(isFireMoving()) << "though this one is no popup of the queue";
}
