/*
 * Drives the developer console as a tester would, inside a whole running game. The fixture
 * switches the console on in the local settings, starts the game, at home or as a new player, and
 * initialises the console. Tests then either tap what is on the screen, which needs the console to
 * be open, or look up a command by label and category and call its click handler directly. Most
 * effects take time, so the tests run the game for a while before they look.
 */
#include "devtools/DebugConsole.h"

#include <gtest/gtest.h>

#include <set>

#include "core/config/LocalConfig.h"
#include "devtools/DraggableBtn.h"
#include "economy/player/PlayerManager.h"
#include "menus/UIManager.h"
#include "menus/popups/UIPopupManager.h"
#include "menus/status/UIStatus.h"
#include "menus/tutorial/TutorialManager.h"
#include "platform/object/Scenes.h"
#include "story/managers/ChapterManager.h"
#include "support/PlayerGame.h"

namespace {

using enum DebugCategory;

// The console of a developer at home.
struct Console : testing::Test {
    PlayerGame game;
    DebugConsole* console = nullptr;

    explicit Console(bool isAtHome = true) {
        LocalConfig::Instance().isUsingRemoteConfig = false;
        // The console depends on this setting, so it is made before Init; without it no button
        // appears, as the last test shows.
        LocalConfig::Instance().GameSettingList[0].IsUsingDebugConsole = true;
        isAtHome ? game.StartAtHome() : game.StartAll();
        console = G::DebugConsole();
        console->Init();
        game.Frame();
    }
    void Open() {
        game.Tap("invisibilityBtn");
        game.Run(1_s);
    }
    void Press(const std::string& label, DebugCategory category) {
        console->EnableCategory(category);
        DebugButtonItem* item = console->FindButton(label, category);
        // A failed ASSERT leaves only this function: the missing button is not touched, but the
        // calling test goes on.
        ASSERT_TRUE(item) << label;
        item->btn->OnPointerClick(nullptr);
    }
    // Each command once. What ends the game, or the account, has its own tests.
    void PressAll(Seconds pause) {
        const std::set<std::string> final = {
            "destroy",         "Quit Application",        "Restart Application",
            "Logout firebase", "Firebase Delete Account", "Test Crash"};
        // The list is made before the first press, because a command may add or remove buttons
        // while the loop runs.
        std::vector<Ref<DebugButtonItem>> items;
        for (SceneObject* child : console->subContainer->Children())
            items.push_back(child->GetComponent<DebugButtonItem>());
        EXPECT_GT(items.size(), 180u);
        game.ExpectError("No music found by ID '2'");
        // One expected error for each of the icons 5 to 10, so six in all. When the story gains
        // icons, this range has to shrink.
        for (int icon = 5; icon <= 10; ++icon)  // the story has four so far
            game.ExpectError("Inventory[" + std::to_string(icon) + "] not found");
        for (DebugButtonItem* item : items) {
            std::string label = item->object->name;
            if (final.contains(label)) continue;
            SCOPED_TRACE(label);
            item->btn->OnPointerClick(nullptr);
            // With a pause of zero the commands follow each other without a frame between them.
            if (pause.value > 0) game.Run(pause);
        }
    }
    int CountShown(const SceneObject* parent) {
        int shown = 0;
        // Asks for each child's own flag, so the count is the same whether or not the parent is
        // shown.
        for (SceneObject* child : parent->Children()) shown += child->IsActiveSelf();
        return shown;
    }
};

struct ConsoleOfANewPlayer : Console {
    ConsoleOfANewPlayer() : Console(false) {}
};

}  // namespace

TEST_F(Console, ShowsEachTesterWhatIsForThem) {
    console->AddButton("for everybody", {}, Story);
    // Added twice on purpose: the count below finds a single button under this label.
    console->AddButton("for everybody", {}, Story);
    Open();
    struct Case {
        int type, tabs;
        bool isJumpShown;
    };
    // Tester types 2 and 3 see no tabs at all, yet a button that was added without a restriction
    // stays for them.
    for (const Case& c : {Case{0, 5, true}, {1, 15, true}, {2, 0, false}, {3, 0, false}}) {
        console->testerTypeDropdown->SetValue(c.type);
        console->EnableCategory(Story);
        EXPECT_EQ(CountShown(console->container), c.tabs) << c.type;
        EXPECT_EQ(console->FindButton("Jump to Shard", Story)->object->IsActive(), c.isJumpShown);
        EXPECT_TRUE(console->FindButton("for everybody", Story)->object->IsActive());
    }
    // Type 3 is still chosen here, so the one button left is the one for everybody.
    EXPECT_EQ(CountShown(console->subContainer), 1);
    console->DeleteButton("for everybody", Story);
    // Deleting a label that is already gone must do no harm.
    console->DeleteButton("for everybody", Story);
    EXPECT_EQ(CountShown(console->subContainer), 0);
}

TEST_F(Console, AllItsCommandsWork) {
    // Comes on top of the errors that PressAll announces; the new player's run does not meet it.
    game.ExpectError("Vote by chapter failed");  // for a chapter that is not there
    PressAll(0.5_s);
}

// Before there is any menu.
TEST_F(ConsoleOfANewPlayer, AllItsCommandsWork) {
    PressAll(0_s);
    EXPECT_FALSE(G::StatusBar());
}

TEST_F(Console, KeepsTheLogInSightUntilAllOfItIsSwitchedOff) {
    // The log may not exist at all, so the pointer is tested before its state.
    auto isLogShown = [] { return G::UI()->inGameDebugLog && G::UI()->inGameDebugLog->IsActive(); };
    Open();
    EXPECT_TRUE(isLogShown());
    game.Tap("hideBtn");
    EXPECT_FALSE(isLogShown()) << "in a screenshot";
    // The same button brings the log back, so that the next step closes the console with the log
    // in sight.
    game.Tap("hideBtn");
    game.Tap("closeButton");
    game.Run(1_s);
    EXPECT_TRUE(isLogShown());
    game.Tap("castButton");  // fails when something covers it
    console->OnClickInvisibilityButton();
    EXPECT_FALSE(isLogShown());
    Press("destroy", None);
    game.Frame();
    EXPECT_TRUE(G::UI()->inGameDebugLog) << "the next console needs it";
}

TEST_F(Console, ShowsATutorialAgain) {
    G::Tutorial().isTutorialEnabled(true);
    // Marked as completed first, so the command has to show it in spite of that.
    G::Tutorial().GetTutorial(TutorialType::TutorialMain_PreAvatar)->SetCompleted(true);
    int shown = 0;
    G::Tutorial().OnTutorialStarted += Callback<::Tutorial&>([&](::Tutorial&) { ++shown; });
    Press("Show Tutorial TutorialMain_PreAvatar", DebugCategory::Tutorial);
    game.Run(1_s);
    EXPECT_EQ(shown, 1);
}

TEST_F(Console, RestartsWithAnotherSave) {
    for (const char* command : {"Load from Cloud", "Restore"}) {
        // Both a cloud save and a backup are made in each round, so either command finds something
        // to load.
        G::Data().SaveToCloud();
        game.Run(1_s);
        Press("Backup", CloudSave);
        Press(command, CloudSave);
        game.Run(2_s);
        EXPECT_TRUE(game.IsShown("UIPopupConfirmation")) << command;
        game.Tap("buttonOK");
        game.Run(1_s);
        EXPECT_EQ(game.ended, EndKind::Restart) << command;
        // The test goes on in the same process, so the noted end is cleared; otherwise the second
        // command would pass on the first one's restart.
        game.ended.reset();
        Rebuild(G::Data());
    }
}

TEST_F(Console, ChangesVivuzivInSteps) {
    double before = G::Player().VivUziv();
    Open();
    game.Tap("steps/plus100");
    game.Tap("steps/plus10");
    game.Tap("steps/minus1");
    // The steps change only the number in the console: 100 + 10 - 1 = 109 is added when the
    // execute button is tapped.
    EXPECT_EQ(G::Player().VivUziv(), before);
    game.Tap("m_ExecuteBtn");
    EXPECT_EQ(G::Player().VivUziv(), before + 109);
    // Changed behind the console's back: if the second tap sent its value again, the 3 would be
    // overwritten.
    G::Player().Save().VivUziv = 3;
    game.Tap("m_ExecuteBtn");
    EXPECT_EQ(G::Player().VivUziv(), 3) << "the same value is not sent twice";
}

TEST_F(Console, JumpsIntoTheStory) {
    Open();
    const std::vector<std::string>& places = console->subChapterDropdown->Options();
    const Chapter& last = *G::Chapter().Chapters.back();
    // Places are named by chapter and part, so the last one ends in the number of parts of the
    // last chapter.
    EXPECT_EQ(places.back(), last.Name() + "-" + ToString(last.SubChapters().size()));
    console->subChapterDropdown->SetValue(int(places.size()) - 1);
    Press("Jump to Subchapter", Story);
    game.Run(6_s);
    EXPECT_EQ(Scenes::Active()->Name(), "SceneDialogue");
    EXPECT_EQ(G::Chapter().CurrentChapter(), &last);
    EXPECT_FALSE(console->layerOpacity->object->IsActive());
    EXPECT_TRUE(console->FindButton("Complete Sub Chapter", Story));
}

TEST_F(Console, CompletesPartsInEveryDialogue) {
    Open();
    // These are positions in the dropdown, counted from zero, not numbers of parts.
    for (int place : {4, 5}) {  // of chapter 1
        Press("Jump to Shard", Story);
        game.Run(3_s);
        console->subChapterDropdown->SetValue(place);
        Press("Jump to Subchapter", Story);
        game.Run(1_s);  // until the stage of the side story is gone
        game.RunUntil([this] { return game.IsShown("buttonPlay") && !game.IsShown("PanelLoading"); });
        game.Tap("buttonPlay");
        game.Run(5_s);
        // Taken before the command, which has to move on to another part at once, as no frame runs
        // before the comparison.
        const SubChapter* part = G::Chapter().CurrentSubChapter();
        Press("Complete Sub Chapter", Story);
        EXPECT_NE(G::Chapter().CurrentSubChapter(), part) << place;
        // Brings the game back to the menu, so the second place starts from there as the first
        // did.
        Press("Back To Main Menu", None);
        game.Run(5_s);
    }
}

TEST_F(Console, ItsButtonSticksToTheNearestEdge) {
    Open();
    SceneObject& button = *console->debuggerBtn->object;
    game.Tap("closeButton");
    game.Run(1_s);
    EXPECT_FALSE(console->layerOpacity->object->IsActive());
    // A tap without a drag opens the console again; only a drag moves the button.
    game.TapAt(button);
    game.Run(1_s);
    EXPECT_TRUE(console->layerOpacity->object->IsActive());

    struct Case {
        Vector2 to, end;
    };
    Vector2 half = button.Size() / 2;
    // From (1500, 500) the right edge is 420 away and the others at least 500, so x ends at 1920
    // less half the button. From (900, 950) the edge at 1080 is only 130 away, so y ends at 1080
    // less half its height, and x stays.
    for (const Case& c : {Case{{1500, 500}, {1920 - half.x, 500}}, {{900, 950}, {900, 1080 - half.y}}}) {
        game.PressAt(Vector2(button.Position()));
        game.MovePointer(c.to);
        game.Release();
        game.Run(1.5_s);
        EXPECT_NEAR(button.Position().x, c.end.x, 1);
        EXPECT_NEAR(button.Position().y, c.end.y, 1);
    }
}

TEST_F(Console, StaysWhenItIsOpenedAgainWhileItCloses) {
    Open();
    game.Tap("closeButton");
    // Short enough that the console is still closing when the next tap comes; the end of that
    // closing must not hide it after all.
    game.Run(0.2_s);
    game.TapAt(*console->debuggerBtn->object);
    game.Run(1_s);
    EXPECT_TRUE(console->layerOpacity->object->IsActive());
}

TEST(ConsoleOff, IsNotThere) {
    PlayerGame game;
    game.StartAtHome();
    G::DebugConsole()->Init();
    // Other code may add its commands without asking whether the console is on, so this must pass
    // quietly.
    G::DebugConsole()->AddButton("Complete Sub Chapter", {}, Story);
    EXPECT_FALSE(game.IsShown("invisibilityBtn"));
}
