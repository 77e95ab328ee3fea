/*
 * Walks through the tabs of the inventory panel by taps and checks that it opens again on the page
 * where it was closed. The rows of the test's table run in one game and in order, so each relies
 * on the pages that earlier rows have left.
 */
#include "characters/inventory/UIPanelInventoryNew.h"
#include "support/PlayerGame.h"
#include "ui/popups/UIPopupManager.h"

namespace {

// The player has pressed their portrait.
struct InventoryPanel : testing::Test {
    InventoryPanel() { game.StartAtHome(); }
    void Open() {
        game.Tap("avatarButton");
        ASSERT_TRUE(game.Opens("UIPanelInventoryNew"));
    }
    PlayerGame game;
};

}  // namespace

TEST_F(InventoryPanel, OpensWhereThePlayerLeftIt) {
    Open();
    EXPECT_TRUE(game.IsShown("panelProfile"));
    EXPECT_FALSE(game.IsShown("withTabPanelGO"));

    struct Case {
        const char* pressed;
        const char* shown;
    };
    // The last two rows return to tabs seen before: inventoryButton now shows pageIcons instead of
    // pageItems, because the second row left that tab on its icons.
    const Case cases[] = {{"inventoryButton", "pageItems"},
                          {"panelInventory/icons", "pageIcons"},
                          {"collectionButton", "pageCommanders"},
                          {"panelCollection/drones", "pageDrones"},
                          {"conversionButton", "pageTimeTravel"},
                          {"panelConversion/platinumKey", "pagePlatinumKey"},
                          {"achievementsButton", "panelAchievements"},
                          {"inventoryButton", "pageIcons"},
                          {"collectionButton", "pageDrones"}};
    for (const Case& c : cases) {
        game.Tap(c.pressed);
        game.Frame();
        EXPECT_TRUE(game.IsShown(c.shown)) << c.pressed;
    }

    game.Key("Escape");
    game.Run(1_s);
    EXPECT_FALSE(game.IsShown("UIPanelInventoryNew"));
    Open();
    // Drones was the last page before Escape.
    EXPECT_TRUE(game.IsShown("pageDrones"));
    EXPECT_TRUE(game.IsShown("withTabPanelGO"));
}
