/*
 * Exercises the older inventory panel that belongs to the status bar, with its pages for keys,
 * trophies and avatars. Panel gives access to it, OpenInventoryTo and Hide open and close it from
 * code, and ShownPages tells which pages are active. The tests also cover how it gets along with
 * tutorials, with the Escape key and with the gallery to which its last avatar tile leads.
 */
#include <gtest/gtest.h>

#include "characters/CharacterManager.h"
#include "characters/inventory/UIPanelInventory.h"
#include "characters/inventory/avatars/PanelInventoryAvatar.h"
#include "economy/player/PlayerManager.h"
#include "menus/MenuNavigation.h"
#include "menus/UIManager.h"
#include "menus/UIMenu.h"
#include "menus/status/UIStatus.h"
#include "menus/tutorial/TutorialManager.h"
#include "support/PlayerGame.h"

namespace {

struct OldInventory : testing::Test {
    OldInventory() { game.StartAtHome(); }

    UIPanelInventory& Panel() { return *G::StatusBar()->panelInventory; }
    // Joins the names of all active pages, so a comparison with a single name also proves that the
    // other pages are hidden.
    std::string ShownPages() {
        std::string names;
        for (SceneObject* page : Panel().pages)
            if (page->IsActive()) names += page->name + " ";
        return names;
    }

    PlayerGame game;
};

}  // namespace

TEST_F(OldInventory, OpensOnItsKeysFromTheChapterPage) {
    GoToPage(PanelMenuType::chapter);
    game.Run(1_s);
    game.Tap("buttonPlatinumKey");
    game.Run(1_s);
    EXPECT_EQ(ShownPages(), "pagePlatinumKeys ");
    game.Tap("toggleTrophies");
    game.Frame();
    EXPECT_EQ(ShownPages(), "pageTrophies ");

    // The callback belongs to this one closing. The panel is later opened again and closed with
    // Escape, and the count must still be 1.
    int closed = 0;
    Panel().Hide([&] { ++closed; });
    game.Run(1_s);
    EXPECT_FALSE(game.IsShown("panelInventory"));
    Panel().OpenInventoryTo(PanelInventoryType::Avatar);
    game.Run(1_s);
    game.Key("Escape");
    game.Run(1_s);
    EXPECT_FALSE(game.IsShown("panelInventory"));
    EXPECT_EQ(closed, 1);
}

TEST_F(OldInventory, ExplainsEachTabOnce) {
    G::Tutorial().isTutorialEnabled(true);
    std::vector<std::string> explained;
    // Subscribed before the panel opens, because the explanation starts with the opening.
    G::Tutorial().OnTutorialStarted +=
        Callback<Tutorial&>([&](Tutorial& step) { explained.push_back(step.Name()); });
    Panel().OpenInventoryTo(PanelInventoryType::Trophies);
    game.Run(1_s);
    EXPECT_EQ(explained, std::vector<std::string>{"TutorialInventory_PostTrophies"});
    // Hide is ignored while the tutorial step is running, so the panel is still there a second
    // later.
    Panel().Hide();
    game.Run(1_s);
    EXPECT_TRUE(game.IsShown("panelInventory")) << "not while something is explained";
}

TEST_F(OldInventory, KeepsFormerAvatars) {
    // The latest avatar comes first: 1-1-1 is worn last and takes place 0, which moves 2-1-1 to
    // place 1.
    for (const char* id : {"2-1-1", "1-1-1"}) G::Player().ChangeAvatar(*G::Character().GetExpression(id));
    const CharExpression& other = *G::Character().GetExpression("2-1-1");
    // Marked as new by hand, so that the check below can tell that wearing it takes the mark away.
    other.Save().IsNew = true;
    Panel().OpenInventoryTo(PanelInventoryType::Avatar);
    game.Run(1_s);
    // Looks the tile up at each call, so it gives whatever stands at that place now.
    auto tile = [&](int place) {
        return Panel().avatars->avatarContainer->TileAt(place)->GetComponent<AvatarItem>();
    };
    auto isMarked = [&](int place) { return tile(place)->imageSelected->object->IsActive(); };
    EXPECT_TRUE(isMarked(0) && !isMarked(1));
    EXPECT_TRUE(game.IsShown("editNameButton"));
    game.TapAt(*tile(1)->setBtn->object);
    // The avatar does not change at the moment of the tap, so frames run until it has.
    EXPECT_TRUE(game.RunUntil([] { return G::Player().Avatar()->ID() == "2-1-1"; }));
    game.Run(0.5_s);
    // The tiles keep their places when a former avatar is chosen; the mark alone moves.
    EXPECT_TRUE(!isMarked(0) && isMarked(1));
    EXPECT_FALSE(other.IsNew());

    game.TapAt(*tile(1)->avatarBtn->object);
    game.Run(1_s);
    EXPECT_TRUE(game.IsShown("previewAvatar"));
    game.Key("Escape");
    game.Run(1_s);
    game.Tap("toggleTrophies");
    game.Frame();
    EXPECT_FALSE(game.IsShown("editNameButton"));
    game.Tap("toggleAvatar");
    game.Frame();

    // Place 2 comes after the two former avatars. Its button chooses nothing but leads to the
    // gallery, and the panel closes on the way.
    game.TapAt(*tile(2)->setBtn->object);
    EXPECT_TRUE(game.RunUntil([] { return G::UI()->currentStateMenu == StateMenu::characterGallery; }));
    game.Run(1_s);
    EXPECT_FALSE(game.IsShown("panelInventory"));
}
