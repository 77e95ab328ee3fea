/*
 * Opens the inventory from the avatar button of a player at home and walks through its profile,
 * tabs and popups. PlayerWithFriends supplies the common steps: MeetEverybody prepares the story,
 * OpenInventory waits for the panel, and IsFace waits for a picture. Tests prepare saves and
 * database rows first and open the panel afterwards, then tap and let time run before they look.
 * Several close and reopen it to see what is remembered, what is refreshed and what is forgotten.
 */
#include "backend/GameDBEngine.h"
#include "characters/CharacterManager.h"
#include "characters/inventory/UIPanelInventoryNew.h"
#include "characters/inventory/profile/PanelInventoryProfile.h"
#include "characters/inventory/profile/ProfileWallet.h"
#include "core/records/db/GameDB.h"
#include "economy/player/PlayerManager.h"
#include "hidden_object/meta/CommanderManager.h"
#include "menus/popups/UIPopupManager.h"
#include "menus/status/UIStatus.h"
#include "platform/data/Preferences.h"
#include "saves/DataManager.h"
#include "story/managers/ChapterManager.h"
#include "support/PlayerGame.h"

namespace {

// At home, after the first chapter.
struct PlayerWithFriends : PlayerGame {
    explicit PlayerWithFriends(Options options = {}) : PlayerGame(options) { StartAtHome(); }

    // Completes the first chapter and records four faces as found. Faces not recorded are not
    // offered as avatars, so a test that needs more of them adds them in the same way before
    // opening the panel.
    void MeetEverybody() {
        G::Chapter().GetChapter(ChapterManager::ChapterOneID)->Save().Completed = true;
        for (const char* seen : {"wren-startled", "wren-worried", "colophon-awake", "ansel-calm"})
            G::Character().UpdateCharExpressionFoundStatus(seen);
    }
    // ASSERT_TRUE needs a function that returns void, and it leaves this helper alone: the calling
    // test goes on after a failure.
    void OpenInventory() {
        Tap("avatarButton");
        ASSERT_TRUE(Opens("UIPanelInventoryNew"));
        Run(1_s);
    }
    // Pictures take a while to come.
    bool IsFace(const Image& image, const std::string& name) {
        // The sprite is empty until its picture is loaded, hence the check before its name is
        // read. After five seconds without the right name the answer is false.
        return RunUntil([&] { return image.sprite && image.sprite->name == name; }, 5_s);
    }
    // The avatar shows in two places, the profile and the status bar, and both have to change.
    // Each gets its own five seconds.
    bool IsFace(const std::string& name) {
        return IsFace(Get<Image>("playerImage"), name) && IsFace(*G::StatusBar()->imagesAvatar[0], name);
    }
};

}  // namespace

TEST(InventoryPanel, OpensWhereThePlayerLeftIt) {
    PlayerWithFriends game;
    game.OpenInventory();
    EXPECT_TRUE(game.IsShown("panelProfile"));
    EXPECT_TRUE(game.IsShown("noneYetGO"));

    struct Case {
        const char *pressed, *shown;
        bool hasTabs;
    };
    // These are steps on one open panel, so their order counts. The last two return to sections
    // left earlier: "inventoryButton" first led to pageItems but now leads to pageIcons, the tab
    // last used there, and "collectionButton" likewise to pageDrones.
    const Case cases[] = {{"inventoryButton", "pageItems", true},
                          {"panelInventory/icons", "pageIcons", true},
                          {"collectionButton", "pageCommanders", true},
                          {"panelCollection/drones", "pageDrones", true},
                          {"conversionButton", "pageTimeTravel", true},
                          {"panelConversion/platinumKey", "pagePlatinumKey", true},
                          {"achievementsButton", "panelAchievements", false},
                          {"inventoryButton", "pageIcons", true},
                          {"collectionButton", "pageDrones", true}};
    for (const Case& c : cases) {
        game.Tap(c.pressed);
        game.Frame();
        EXPECT_TRUE(game.IsShown(c.shown)) << c.pressed;
        EXPECT_EQ(game.IsShown("withTabPanelGO"), c.hasTabs) << c.pressed;
    }

    game.Key("Escape");
    game.Run(1_s);
    EXPECT_FALSE(game.IsShown("UIPanelInventoryNew"));
    // Section and tab both outlast the closing: collections with its drones was the last step
    // above.
    game.OpenInventory();
    EXPECT_TRUE(game.IsShown("pageDrones"));
}

TEST(InventoryPanel, LeadsToWhatGemsBuyAndBack) {
    PlayerWithFriends game;
    game.MeetEverybody();
    game.OpenInventory();
    game.Tap("conversionButton");
    struct Case {
        const char *tab, *button, *opened;
    };
    // The first element spells out Case because the type of the braced list is deduced from it.
    for (const Case& c : {Case{"panelConversion/timeTravel", "pageTimeTravel/button", "buttonUse"},
                          {"panelConversion/hints", "pageHints/button", "UIPopupVivuzivShop"}}) {
        game.Tap(c.tab);
        game.Run(0.5_s);
        game.Tap(c.button);
        EXPECT_TRUE(game.RunUntil([&] { return game.IsShown(c.opened); })) << c.tab;
        game.Run(1_s);
        // Escape must take back just what the button opened, since the next round taps a tab of
        // the inventory beneath.
        game.Key("Escape");
        game.Run(1_s);
        EXPECT_FALSE(game.IsShown(c.opened)) << c.tab;
    }
    game.Tap("panelConversion/platinumKey");  // nothing lies over it
}

TEST(InventoryPanel, ShowsTheNameThatThePlayerHasJustChosen) {
    PlayerWithFriends game;
    game.OpenInventory();
    game.Key("Escape");
    game.Run(1_s);
    // The panel has been filled once before the name changes in the status bar, so the next
    // opening must read it afresh instead of keeping the old text.
    G::StatusBar()->textNameInput->OnEndEdit("Ada");
    game.OpenInventory();
    EXPECT_EQ(game.TextOf("playerNameText"), "Ada");
}

TEST(InventoryPanel, ShowsCommandersAsTheirLevelDressesThem) {
    PlayerWithFriends game;
    game.OpenInventory();
    game.Key("Escape");
    game.Run(1_s);
    // Written straight into the save while the panel is closed; on reopening, the level appears as
    // the 2 at the end of the sprite's name.
    G::CommanderManager().GetCommander(1)->Save().Level = 2;
    game.OpenInventory();
    EXPECT_TRUE(game.IsFace(game.Get<Image>("ButtonCommanderItem 0/charImage"), "commander-porter-2"));
}

TEST(InventoryPanel, LiesAloneOnTopAgainAfterTheVivuzivShop) {
    PlayerWithFriends game;
    game.OpenInventory();
    game.Tap("buyVivuzivButton");
    game.Run(2_s);
    // The shop is closed by its own button, after which a single tap has to be enough to close the
    // inventory below it.
    game.Tap("panelGameShopNew/closeButton");
    game.Run(2_s);
    game.Tap("UIPanelInventoryNew/buttonClose");
    game.Run(1_s);
    EXPECT_FALSE(game.IsShown("UIPanelInventoryNew"));
}

// What somebody does who wants to look like Wren.
TEST(InventoryPanel, KeepsTheAvatarThatThePlayerBought) {
    // Declared outside the block because it must outlive the first game. The second game starts in
    // the same folder and knows just what was stored there.
    std::filesystem::path device;
    {
        PlayerWithFriends game;
        game.MeetEverybody();
        // Enough for one face at 150, which leaves the 50 expected after the purchase.
        G::Player().Save().Money = 200;
        game.OpenInventory();
        EXPECT_TRUE(game.IsFace("avatar_placeholder"));
        EXPECT_EQ(game.TextOf("ChooseAvatarItem 0"), "Ansel Moth");
        EXPECT_EQ(game.TextOf("ChooseAvatarItem 1"), "Colophon ");
        EXPECT_FALSE(game.Get<Button>("ButtonCommanderItem 1").interactable) << "Ottilie commands later";

        game.Tap("ButtonCommanderItem 0");
        game.Run(1_s);
        const std::string startled = "AvatarChooseExpressionItem 1/",
                          worried = "AvatarChooseExpressionItem 2/";
        EXPECT_EQ(game.TextOf(worried + "unlockAtText"), "After chapter 2");
        EXPECT_FALSE(game.IsShown("AvatarChooseExpressionItem 3")) << "never seen";
        // Buying and wearing are two steps: this pays for the face, and the avatar changes with
        // the next button.
        game.Tap(startled + "buyExpressionButton");
        game.Run(1_s);
        EXPECT_EQ(G::Player().Money(), 50);
        game.Tap(startled + "setAsAvatarButton");
        game.Run(1_s);
        EXPECT_TRUE(game.IsFace("wren-startled"));
        EXPECT_TRUE(game.IsShown(startled + "currentAvatarGO"));

        game.Key("Escape");
        game.Run(1_s);
        EXPECT_TRUE(game.IsShown("panelProfile")) << "the key closes one thing at a time";
        game.Key("Escape");
        game.Run(1_s);
        EXPECT_FALSE(game.IsShown("UIPanelInventoryNew"));
        // The order matters: the state is saved, the writing is waited for, and then the folder is
        // taken over, all before the block ends and the game with it.
        G::Data().Save();
        Preferences::FlushAndWait();
        device = game.LeaveFolder();
    }
    PlayerWithFriends game({.folder = device});
    game.OpenInventory();
    EXPECT_TRUE(game.IsFace("wren-startled"));
    game.Tap("ButtonCommanderItem 0");
    game.Run(1_s);
    EXPECT_TRUE(game.IsShown("AvatarChooseExpressionItem 1/currentAvatarGO"));
}

TEST(InventoryPanel, OffersAPortraitAsItsRowsSay) {
    PlayerWithFriends game;
    game.MeetEverybody();
    // One less than the price of 5 that the second tile asks, so the purchase further down must
    // fail.
    G::Player().Save().VivUziv = 4;
    G::Character().UpdateCharExpressionFoundStatus("colophon-asleep");
    G::Character().UpdateCharExpressionFoundStatus("colophon-offended");
    G::Character().UpdateCharExpressionFoundStatus("colophon-curious");
    // A tile's number is one less than the last part of the id, so 3-1-3 is tile 2 and 3-1-4 is
    // tile 3. The rows are changed before the panel opens, because its tiles are made from them. A
    // chapter that cannot be found leaves the tile locked with an empty text.
    G::Character().GetExpression("3-1-3")->Row().ChapterId = 7;  // no such chapter
    G::Character().GetExpression("3-1-4")->Row().ChapterId = 1010201;
    game.OpenInventory();
    game.Tap("ChooseAvatarItem 1");
    game.Run(1_s);

    EXPECT_TRUE(game.IsShown("AvatarChooseExpressionItem 0/setAsAvatarButton")) << "free for all";
    EXPECT_EQ(game.TextOf("AvatarChooseExpressionItem 1/buyExpressionButton"), "Buy for 5") << "cheaper here";
    EXPECT_TRUE(game.IsShown("AvatarChooseExpressionItem 1/vivuzivIconGO"));
    EXPECT_FALSE(game.IsShown("AvatarChooseExpressionItem 1/cashIconGO"));
    EXPECT_TRUE(game.IsShown("AvatarChooseExpressionItem 2/unlockAtGO"));
    EXPECT_EQ(game.TextOf("AvatarChooseExpressionItem 2/unlockAtGO"), "");
    // Chapter 1010201 belongs to the second episode, but the text counts on from the first instead
    // of starting again at 1.
    EXPECT_EQ(game.TextOf("AvatarChooseExpressionItem 3/unlockAtGO"), "After chapter 5")
        << "as players count";

    // A purchase that fails has to leave everything as it was: the face is not bought and the 4
    // are still there.
    game.Tap("AvatarChooseExpressionItem 1/buyExpressionButton");
    EXPECT_TRUE(game.Opens("UIPopupNotEnoughCurrency"));
    EXPECT_FALSE(G::Character().GetExpression("3-1-2")->Bought());
    EXPECT_EQ(G::Player().VivUziv(), 4);
}

// As a change of scene does.
TEST(InventoryPanel, ForgetsAnOpenChoiceOfFacesWhenItIsClosedFromOutside) {
    PlayerWithFriends game;
    game.OpenInventory();
    game.Tap("ButtonCommanderItem 0");
    game.Run(1_s);
    EXPECT_TRUE(game.IsShown("avatarPanel"));
    // Closes the whole panel while the faces are still open, without the step back that Escape
    // would take first.
    G::Popup()->Popup<UIPanelInventoryNew>()->ForceHide();
    game.Run(1_s);
    game.OpenInventory();
    EXPECT_FALSE(game.IsShown("avatarPanel"));
    // Opening the faces once more shows that they were really closed, not just hidden along with
    // the panel.
    game.Tap("ButtonCommanderItem 0");
    game.Run(1_s);
    EXPECT_TRUE(game.IsShown("avatarPanel"));
}

TEST(InventoryPanel, LeavesOutCommandersWhomNobodyKnows) {
    PlayerWithFriends game;
    // Removes the character with id 2, who belongs to the second commander, before the panel
    // builds its tiles. That commander is still in the game but has nobody to show, so the tile is
    // left out.
    std::erase_if(G::Character().Characters, [](const auto& character) { return character->ID() == 2; });
    game.OpenInventory();
    EXPECT_TRUE(game.IsShown("ButtonCommanderItem 0"));
    EXPECT_FALSE(game.IsShown("ButtonCommanderItem 1"));
}

TEST(InventoryPanel, ShowsNFTsOfAWalletOnceThereAreSome) {
    PlayerWithFriends game;
    G::GameDB().DB->Player.NFTActive = true;
    game.OpenInventory();
    game.Tap("connectWalletButton");
    game.Frame();
    EXPECT_TRUE(game.IsShown("disconnectWalletButton"));
    EXPECT_TRUE(game.IsShown("nftBannerImage"));

    // The first entry takes the place of the banner. It has no picture, and its title must be
    // shown all the same.
    game.Get<ProfileWallet>("wallet").AddNFT(nullptr, "A moth");
    game.Frame();
    EXPECT_FALSE(game.IsShown("nftBannerImage"));
    game.Tap("ButtonNFTItem 0");
    game.Run(1_s);
    EXPECT_EQ(game.TextOf("nftPanel/textTitle"), "A moth");
    // Closes the details first, so that the button of the profile can be reached; disconnecting
    // then removes the tile as well.
    game.Key("Escape");
    game.Run(1_s);
    game.Tap("disconnectWalletButton");
    game.Frame();
    EXPECT_TRUE(game.IsShown("connectWalletButton"));
    EXPECT_FALSE(game.IsShown("ButtonNFTItem 0"));
}
