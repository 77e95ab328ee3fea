/*
 * Checks that UIMenu, loaded from HomeMenu, ends on the right page however its fades are
 * interrupted. The tests ask for pages with OnGotoPanel, let game time pass and compare
 * ShownPages, which looks at what is really shown rather than at the menu's own state.
 */
#include "menus/UIMenu.h"

#include <gtest/gtest.h>

#include "menus/UIManager.h"
#include "support/TestGame.h"

namespace {

struct Menu : testing::Test {
    Menu() : menu(*game.Load("HomeMenu")->GetComponent<UIMenu>()) {}

    // A space follows each name, so two pages shown at once give a longer text and fail the
    // comparison with one.
    std::string ShownPages() const {
        std::string shown;
        for (UIPanel* page : menu.listUIPanel)
            if (game.IsShown(page->object->name)) shown += page->object->name + " ";
        return shown;
    }

    // Must stay above menu: members are built in this order, and menu refers to a component that
    // game loads.
    TestGame game;
    UIMenu& menu;
};

}  // namespace

TEST_F(Menu, BeginsWithItsMainPageAlone) {
    int shown = 0;
    menu.listUIPanel[0]->OnShowFinish += [&] { ++shown; };
    game.Frame();
    EXPECT_EQ(ShownPages(), "");
    game.Run(0.3_s);
    EXPECT_EQ(ShownPages(), "pageMain ");
    EXPECT_EQ(shown, 1);
}

TEST_F(Menu, EndsOnThePageChosenLast) {
    using enum PanelMenuType;
    const std::vector<PanelMenuType> walks[] = {{chapter},
                                                {chapter, main},
                                                {chapter, miniGame},
                                                {quiz, quiz, episode},
                                                {chapter, main, chapter, main}};
    game.Frame();
    // Within the first page's fade, between two fades, and after them.
    for (double pause : {0.0, 0.1, 0.25, 0.27, 0.4, 0.6})
        for (const auto& walk : walks) {
            // The menu is not reset between walks, so each one sets out from the page where the
            // former ended.
            for (PanelMenuType page : walk) {
                menu.OnGotoPanel(page);
                game.Run(Seconds(pause));
            }
            game.Run(1_s);
            // The enum's value is also the page's index in listUIPanel.
            EXPECT_EQ(ShownPages(), menu.listUIPanel[int(walk.back())]->object->name + " ")
                << "pause " << pause << ", " << walk.size() << " pages";
            EXPECT_EQ(G::UI()->currentPanelMenuType, walk.back());
        }
}

TEST_F(Menu, LeavesOutPagesThatWereNeverReached) {
    game.Run(0.5_s);
    int shown = 0;
    menu.listUIPanel[int(PanelMenuType::chapter)]->OnShowFinish += [&] { ++shown; };
    menu.OnGotoPanel(PanelMenuType::chapter);
    // No time passes between the two requests, so the later one replaces the earlier before
    // chapter begins to show.
    menu.OnGotoPanel(PanelMenuType::miniGame);
    game.Run(1_s);
    EXPECT_EQ(shown, 0);
}

TEST_F(Menu, StaysUsableWhenSwitchedOffDuringAFade) {
    game.Run(0.5_s);
    menu.OnGotoPanel(PanelMenuType::chapter);
    game.Run(0.1_s);
    // Falls 0.1 s into the change. The request must survive a whole second of being inactive and
    // be carried out afterwards.
    menu.object->SetActive(false);
    game.Run(1_s);
    menu.object->SetActive(true);
    game.Run(1_s);
    EXPECT_EQ(ShownPages(), "pageChapter ");
}

TEST_F(Menu, WaitsForAPageThatIsBusy) {
    game.Run(0.5_s);
    UIPanel& page = *menu.listUIPanel[0];
    page.isAnimating = true;  // pages fade parts of themselves, too
    menu.OnGotoPanel(PanelMenuType::chapter);
    game.Run(0.5_s);
    // The request has waited half a second by now; it must be kept, not dropped.
    page.isAnimating = false;
    game.Run(1_s);
    EXPECT_EQ(ShownPages(), "pageChapter ");
}

TEST_F(Menu, RefusesAPageThatItLacks) {
    game.Run(0.5_s);
    // Now the index of quiz lies beyond the end of the list, and the menu has to stay where it is.
    menu.listUIPanel.pop_back();
    game.ExpectError("There is no page quiz");
    menu.OnGotoPanel(PanelMenuType::quiz);
    game.Run(1_s);
    EXPECT_EQ(ShownPages(), "pageMain ");
}

TEST(UIPanel, CanBeShownBeforeItsSceneWakesUp) {
    TestGame game;
    SceneObject* room = game.Make(R"({"active": false, "children": [{"name": "page", "UIPanel": {}}]})");
    // The page's parent is still inactive here. Waking up later must not hide the page again.
    game.Get<UIPanel>("page").Show();
    game.Run(0.5_s);
    room->SetActive(true);
    EXPECT_TRUE(game.IsShown("page"));
    EXPECT_TRUE(game.Get<UIPanel>("page").isActive);
}
