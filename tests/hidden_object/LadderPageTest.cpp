/*
 * Checks the page that lists a chapter's levels by tapping through a running game. The fixture
 * starts at home, unlocks three chapters and goes to the first. A test then marks levels as
 * completed in the save records, opens or reloads the page, lets the game run for a moment and
 * compares buttons, signs and texts with that progress. The records must be set before the page is
 * built, as it is expected to show them straight away. Other tests go on from the page to a
 * level's popup, to the next chapter and home again.
 */
#include "core/records/save/UserData.h"
#include "hidden_object/level/CoreEngineLoader.h"
#include "hidden_object/screens/UIPanelMiniGame.h"
#include "menus/MenuNavigation.h"
#include "menus/home/UIPanelMainMenuNew.h"
#include "menus/popups/UIPopupManager.h"
#include "saves/DataManager.h"
#include "story/managers/ChapterManager.h"
#include "support/PlayerGame.h"

namespace {

constexpr int One = ChapterManager::ChapterOneID, Two = 1010102, Three = 1010103;

struct LadderPage : testing::Test {
    PlayerGame game;

    LadderPage() {
        game.StartAtHome();
        for (int id : {One, Two, Three}) G::Chapter().ForceUnlock(G::Chapter().GetChapter(id));
        G::Chapter().GoToChapter(One);
        UIPanelMainMenuNew::myInstance()->UpdatingUI();
    }
    static std::shared_ptr<LevelMenuChallengeSave> Save(int chapter, int level) {
        return G::Data().UserData->GetLevelMenuChallengeSave(chapter, level);
    }
    // This just adds to what is completed already, so a later call with a smaller number takes
    // nothing back.
    static void Complete(int chapter, int levels) {
        for (int level = 1; level <= levels; ++level) Save(chapter, level)->ChallengeCompleted = true;
    }
    void Open() {
        game.Tap("ladderButton");
        game.Run(1_s);
    }
    // The buttons that can be seen, in order.
    std::vector<ButtonMiniGameLevelNew*> Buttons() const {
        auto buttons = game.Find("levels")->GetComponentsInChildren<ButtonMiniGameLevelNew>();
        // The children need not come in the order of their levels, while the tests rely on front()
        // being the lowest level shown and back() the highest.
        std::sort(buttons.begin(), buttons.end(),
                  [](auto* a, auto* b) { return a->Save().Level < b->Save().Level; });
        return buttons;
    }
};

}  // namespace

TEST_F(LadderPage, GoesAsFarAsThePlayerHasCome) {
    Open();
    struct Case {
        int chapter, completed;
        bool isLoopUnlocked;
        int last;
        int loop;  // the level that waits behind the lock; 0: none
    };
    // Completed levels stay from case to case, so a chapter's numbers must not fall further down
    // the list. With 14 levels of One done the page ends at 15, the next to play. With 15 done and
    // the loop locked it still ends at 15 and 16 waits; once unlocked, 16 joins the list. Three
    // ends at 30 although its loop flag is set.
    for (const Case& c : {Case{One, 0, false, 15, 0},
                          {One, 14, true, 15, 0},
                          {One, 15, false, 15, 16},
                          {One, 15, true, 16, 0},
                          {One, 47, true, 48, 0},
                          {Two, 30, false, 30, 31},
                          {Two, 31, true, 32, 0},
                          {Three, 30, true, 30, 0}}) {
        SCOPED_TRACE(ToString(c.chapter) + ", " + ToString(c.completed));
        Complete(c.chapter, c.completed);
        G::Chapter().GetChapter(c.chapter)->Save().HOLoopsUnlocked = c.isLoopUnlocked;
        // The records were changed behind an open page, so it is built anew for the chapter of the
        // case.
        UIPanelMiniGame::myInstance()->ReloadPanel(c.chapter);
        game.Run(1_s);
        EXPECT_EQ(game.Get<LadderGrid>("ButtonMiniGameContainer").Levels().back().number, c.last);
        const auto& loop = game.Get<ButtonMiniGameLoopIndicator>("buttonLoopIndicator")._saveData;
        EXPECT_EQ(loop ? loop->Level : 0, c.loop);
        EXPECT_EQ(game.IsShown("buttonLoopIndicator"), c.loop > 0);
    }
}

TEST_F(LadderPage, ShowsTheNextLevelAmongHundredsAndOpensIt) {
    Complete(One, 200);
    G::Chapter().GetChapter(One)->Save().HOLoopsUnlocked = true;
    Open();
    // There are 201 levels to list, but 15 buttons at most may exist for them, so Buttons() gives
    // just a stretch of the ladder.
    EXPECT_LE(Buttons().size(), 15u);
    EXPECT_EQ(Buttons().back()->Save().Level, 201);
    EXPECT_TRUE(game.IsShown("nextSign"));
    game.TapAt(*Buttons().back()->object);
    ASSERT_TRUE(game.Opens("UIPopupChapterMenuSwitch"));
    EXPECT_EQ(game.TextOf("_UIPopupMiniGame/headerText"), "LEVEL 201");
    EXPECT_EQ(G::CoreEngineLoader()->currentChallengeDB, Save(One, 201)->GetChallengeDB());
    game.Key("Escape");
    game.Run(1_s);

    // Position 1 is the end of the list where level 1 stands. The sign goes with level 201, which
    // is now far out of view.
    game.Get<ScrollView>("levels").SetVerticalPosition(1);
    game.Run(1_s);
    EXPECT_EQ(Buttons().front()->Save().Level, 1);
    EXPECT_FALSE(game.IsShown("nextSign"));
}

TEST_F(LadderPage, OpensTheLoopForAPlatinumKey) {
    Complete(One, 15);
    // HOLoopsUnlocked is left alone here, as the tap on unlockButton has to open the loop by means
    // of this key.
    G::Data().UserData->Player.PlatinumKey = 1;
    Open();
    game.Tap("buttonLoopIndicator");
    ASSERT_TRUE(game.Opens("UIPopupChapterMenuSwitch"));
    game.Tap("_UIPopupMiniGame/unlockButton");
    game.Run(1_s);
    game.Key("Escape");
    game.Run(1_s);
    EXPECT_FALSE(game.IsShown("buttonLoopIndicator"));
    EXPECT_EQ(Buttons().back()->Save().Level, 16);
}

TEST_F(LadderPage, LeadsToOtherChaptersAndBack) {
    Complete(Two, 4);
    game.Tap("extraButton");
    OpenLadder();
    game.Run(1_s);
    EXPECT_FALSE(game.IsShown("extraGO"));  // the small menu would cover the leaderboard
    EXPECT_FALSE(game.IsShown("pageMiniGame/prevChapterButton"));
    game.Tap("pageMiniGame/nextChapterButton");
    game.Run(1_s);
    EXPECT_EQ(game.TextOf("pageMiniGame/chapterText"), "Chapter 2");
    EXPECT_EQ(Buttons().front()->Save().ChapterId, Two);
    EXPECT_TRUE(game.IsShown("pageMiniGame/prevChapterButton"));
    game.Key("Escape");
    game.Run(1_s);
    EXPECT_TRUE(game.IsShown("pageMain"));
    // Four levels are completed in Two, so its next one is 5. The home page must therefore have
    // taken over the chapter last shown on the ladder, because One has nothing completed.
    EXPECT_EQ(game.TextOf("ladderButton"), "Level 5");
}

TEST_F(LadderPage, IsReachedFromWithinALevel) {
    game.LoadLevel(1);
    game.WaitForLevel();
    G::Popup()->ShowPopupChapterMenuSwitch(false, Save(One, 1));
    ASSERT_TRUE(game.Opens("UIPopupChapterMenuSwitch"));
    game.Tap("_UIPopupMiniGame/ladderButton");
    // Leaving takes a while: the level has to be unloaded and the ladder shown without a stop at
    // the main page.
    game.Run(5_s);
    EXPECT_FALSE(G::CoreEngineLoader()->loaderSceneActive);
    EXPECT_TRUE(game.IsShown("pageMiniGame"));
    EXPECT_FALSE(game.IsShown("pageMain"));
    EXPECT_EQ(Buttons().front()->Save().Level, 1);
}
