/*
 * Drives the loading overlay through show and hide requests by running game time forward, and
 * looks at the panel at chosen moments. Time passes only through Run, so the seconds given there
 * fix how far a fade has come. OverlayGame holds what the tests share: the overlay, a counter to
 * hook to OnShowLoadingFinished, and the test for a fully opaque panel. The last test measures the
 * memory of the process instead.
 */
#include "menus/popups/LoadingOverlay.h"

#include <gtest/gtest.h>

#include <fstream>

#include "menus/popups/UIPopupManager.h"
#include "platform/base/Time.h"
#include "support/TestGame.h"

namespace {

struct OverlayGame : TestGame {
    LoadingOverlay& overlay = G::Popup()->Overlay();
    int timesCovered = 0;
    // It captures this, so an OverlayGame must stay where it was made and not be copied.
    Action count = [this] { ++timesCovered; };

    bool IsCovered() const {
        return overlay.panelLoading->object->IsActive() && overlay.panelLoading->alpha == 1;
    }
};

}  // namespace

TEST(LoadingOverlay, HidesEverythingUntilItIsTakenAway) {
    OverlayGame game;
    game.overlay.OnShowLoadingFinished += game.count;
    Time::SetScale(0);  // leaving a level that stands still
    game.overlay.ShowLoading();
    // Not finished after 0.4 s but finished after 0.6 s, although the time scale is zero: the fade
    // may not depend on scaled time.
    game.Run(0.4_s);
    EXPECT_EQ(game.timesCovered, 0);
    game.Run(0.2_s);
    EXPECT_EQ(game.timesCovered, 1);
    EXPECT_TRUE(game.IsCovered());

    game.overlay.HideLoading();
    game.Run(0.6_s);
    EXPECT_FALSE(game.overlay.panelLoading->object->IsActive());
}

TEST(LoadingOverlay, StaysWhenItIsShownAgainWhileItFades) {
    OverlayGame game;
    game.overlay.ShowLoading();
    game.Run(1_s);
    game.overlay.HideLoading();
    game.Run(0.4_s);
    game.overlay.ShowLoading();
    game.Run(1_s);
    EXPECT_TRUE(game.IsCovered());
}

// The former scene may arrive when the next one is asked for already.
TEST(LoadingOverlay, StaysForThoseWhoWaitForIt) {
    OverlayGame game;
    game.overlay.OnShowLoadingFinished += game.count;
    game.overlay.ShowLoading();
    game.Run(0.2_s);
    // The hide comes at 0.2 s, before the cover is complete. Covering must still finish and report
    // once, and the panel stays.
    game.overlay.HideLoading();
    game.Run(1_s);
    EXPECT_EQ(game.timesCovered, 1);
    EXPECT_TRUE(game.IsCovered());
}

TEST(LoadingOverlay, TakesAnotherPanelForOneChange) {
    OverlayGame game;
    game.overlay.ShowLoading();
    game.Run(1_s);
    Ref<CanvasGroup> usual = game.overlay.panelLoading;
    SceneObject* source = game.Make(R"({"name": "levelOverlay", "active": false, "CanvasGroup": {}})");

    // In the first round the usual panel covers the screen, so the other must be opaque at once.
    // The second round starts uncovered, so it has to fade in.
    for (bool isCovering : {true, false}) {
        game.overlay.ShowLoading(source->GetComponent<CanvasGroup>());
        EXPECT_TRUE(game.overlay.panelLoading != usual);
        EXPECT_EQ(game.IsCovered(), isCovering) << "nothing shines through in between";
        game.Run(1_s);
        EXPECT_TRUE(game.IsCovered());
        game.overlay.HideLoading();
        game.Run(1_s);
        EXPECT_EQ(game.overlay.panelLoading, usual);
        EXPECT_EQ(game.overlay.canvasBackground->object->ChildCount(), 1) << "it is gone again";
    }
    EXPECT_FALSE(usual->object->IsActive());
}

#ifndef __SANITIZE_ADDRESS__  // it keeps what is freed, to find who still uses it
TEST(LoadingOverlay, GivesBackTheMemoryThatScenesHaveLeftInPieces) {
    OverlayGame game;
    auto megabytes = [] {
        long whole, resident;
        std::ifstream("/proc/self/statm") >> whole >> resident;
        // The second field of statm counts resident pages, taken here as 4 KiB each: 25,600 pages
        // give 100.
        return resident * 4 / 1024;
    };
    std::vector<std::string> used, freed;
    // Small blocks that stay in use lie between the large ones, so freeing about 95 MB leaves
    // holes rather than one free end of the heap.
    for (int piece = 0; piece < 1000; ++piece) {
        freed.emplace_back(100'000, 'x');
        used.emplace_back(20'000, 'x');
    }
    freed.clear();
    long before = megabytes();
    game.overlay.ShowLoading();
    game.Run(1_s);
    EXPECT_LT(megabytes(), before - 70);
}
#endif
