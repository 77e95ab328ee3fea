/*
 * Checks the older main page of the home scene: its lock and price, the bonus chapters, the ways
 * to the games and the stories, and its back key. The fixture adds just the engines that the page
 * needs and sets the state to home by hand. Each test then calls OpenAt, which builds a small menu
 * around the page, after setting up whatever the page should find when it appears.
 */
#include <gtest/gtest.h>

#include "backend/GameDBEngine.h"
#include "core/records/db/GameDB.h"
#include "economy/player/PlayerManager.h"
#include "economy/shop/GameItemBundleManager.h"
#include "economy/shop/GameItemManager.h"
#include "menus/UIManager.h"
#include "menus/home/UIPanelMainMenu.h"
#include "menus/popups/UIPopupManager.h"
#include "menus/tutorial/TutorialManager.h"
#include "story/managers/ChapterManager.h"
#include "story/managers/EpisodeManager.h"
#include "story/managers/StoryManager.h"
#include "support/PlayerGame.h"
#include "ui/localization/TableLocalizationManager.h"

namespace {

// The home scene's menu with the older page as its main one.
struct HomePageStory : testing::Test {
    PlayerGame game;
    UIPanelMainMenu* page = nullptr;

    HomePageStory() {
        game.AddEngines({&G::Story(), &G::Episode(), &G::Chapter(), &G::GameItem(), &G::GameItemBundle(),
                         &G::Tutorial()});
        game.Start();
        G::TableLocalization()->Init();
        G::UI()->currentStateMenu = G::UI()->targetStateMenu = StateMenu::home;
    }
    // The chapter is chosen before the page is made, so that the page opens on it. The null keeps
    // the second place in the list of panels empty. Page stays usable only until its object is
    // destroyed.
    Chapter& OpenAt(int chapterID) {
        G::Chapter().GoToChapter(chapterID);
        game.Make(
            R"({"at": "stretch", "UIMenu": {"listUIPanel": ["pageMain", null, "pageChapter"]}, "children": [
                          {"name": "imageBackground", "Image": {}},
                          {"name": "pageMain", "template": "HomePageStory"},
                          {"name": "pageChapter", "UIPanel": {}}]})");
        page = &game.Get<UIPanelMainMenu>("pageMain");
        game.Run(1_s);
        return *G::Chapter().CurrentChapter();
    }
};

}  // namespace

TEST_F(HomePageStory, OpensTheLockForAKeyAndGoesOnWithTheStory) {
    // Two keys for a price of one show both outcomes: cancelling leaves two, confirming leaves
    // one.
    G::Player().AddCurrencyValue(CurrencyType::Key, 2);
    Chapter& chapter = OpenAt(1010101);
    EXPECT_TRUE(game.IsShown("iconLock"));
    EXPECT_EQ(game.TextOf("textKeyNeeded"), "1");

    game.Tap("buttonContinueStory");
    game.Run(1_s);
    game.Tap("buttonCancel");
    game.Run(1_s);
    EXPECT_FALSE(chapter.Unlocked());
    EXPECT_EQ(G::Player().Key(), 2);

    game.Tap("buttonContinueStory");
    game.Run(1_s);
    game.Tap("buttonOK");
    // The key is spent and the chapter unlocked early, while the scene still stays at home. The
    // dialogue is due only after the next press.
    game.Run(0.7_s);
    EXPECT_TRUE(chapter.Unlocked());
    EXPECT_EQ(G::Player().Key(), 1);
    EXPECT_EQ(G::UI()->targetStateMenu, StateMenu::home) << "the lock is still opening";
    game.Tap("buttonContinueStory");
    game.Run(0.9_s);
    EXPECT_TRUE(chapter.Started());
    EXPECT_EQ(G::UI()->targetStateMenu, StateMenu::loadDialogue);
}

TEST_F(HomePageStory, ExplainsABonusChapterFirst) {
    OpenAt(game.BonusChapter().ID());
    EXPECT_TRUE(game.IsShown("iconLockBonus"));
    EXPECT_FALSE(game.IsShown("iconLock"));
    EXPECT_EQ(game.TextOf("textKeyNeeded"), "1");
    // The same press leads to the tutorial here, and straight to the confirmation when tutorials
    // are switched off, as the next test shows.
    game.Tap("buttonContinueStory");
    game.Run(1_s);
    EXPECT_EQ(G::Tutorial().currentTutorial, G::Tutorial().GetTutorial(TutorialType::TutorialChapter_Bonus));
}

TEST_F(HomePageStory, SellsABonusChapterAtOnceToWhoWantsNoTutorials) {
    G::Tutorial().isTutorialEnabled(false);
    OpenAt(game.BonusChapter().ID());
    game.Tap("buttonContinueStory");
    EXPECT_TRUE(game.Opens("UIPopupConfirmation"));
}

TEST_F(HomePageStory, KeepsAChapterShutThatIsStillBeingWritten) {
    // The rows are changed before the page is made, so it never sees the chapter as available.
    for (const auto& row : G::GameDB().DB->Chapters) row->IsAvailable = false;
    OpenAt(1010201);
    EXPECT_EQ(game.TextOf("textChapterTitle"), "Still being written");
    EXPECT_FALSE(game.IsShown("panelPrice"));
    game.Tap("buttonContinueStory");
    game.Run(1_s);
    EXPECT_FALSE(G::Popup()->IsPopupActive());
}

TEST_F(HomePageStory, LeadsToTheGamesAndBackToTheStories) {
    OpenAt(1010101);
    game.Tap("buttonGame");
    game.Run(1_s);
    EXPECT_TRUE(game.IsShown("pageChapter"));
    EXPECT_FALSE(G::UI()->isStoryMode);
    page->GotoPanel(PanelMenuType::main);
    game.Run(1_s);
    game.Key("Escape");
    EXPECT_EQ(G::UI()->targetStateMenu, StateMenu::storyMenu);
}

TEST_F(HomePageStory, TakesItsBackKeyAlong) {
    OpenAt(1010101);
    // The page listens for the back key. Once it is destroyed the key must do nothing, so the
    // target stays at home, where the fixture put it.
    page->object->Destroy();
    game.Frame();
    game.Key("Escape");
    EXPECT_EQ(G::UI()->targetStateMenu, StateMenu::home);
}
