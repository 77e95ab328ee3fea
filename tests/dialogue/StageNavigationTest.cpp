/*
 * Plays tiny dialogues on a test stage and checks which line comes next: behind a switch, an
 * error, a checkpoint, the end of a part or a jump through time. A test writes its parts first,
 * then calls Open, because files, effects and tester paths have to be in place when the stage
 * starts. After that it acts through Next, Choose, Tap or the managers behind G, and compares
 * Shown with the expected text. In the scripts a number names a node, "!" marks an action and "?"
 * a choice. A part for which nothing was written shows "the end".
 */
#include <gtest/gtest.h>

#include "core/config/LocalConfig.h"
#include "dialogue/runtime/LocalDialogues.h"
#include "dialogue/scene/UIPrefabManager.h"
#include "hidden_object/meta/ActiveItemManager.h"
#include "menus/UIManager.h"
#include "story/managers/ChapterManager.h"
#include "support/DeviceBundle.h"
#include "support/StageGame.h"

TEST(DialogueNavigation, FollowsWhatTheStoryRemembers) {
    struct Case {
        const char* cat;
        const char* line;
    };
    // The first condition asks for more than 4 and leads to "friend", the second for exactly 3 and
    // leads to "stranger". 5 passes the first and 3 the second. 4 passes neither, since the
    // comparison is strict, and words that are no numbers also fall through to the switch's own
    // way, node 5.
    const Case cases[] = {
        {"5", "friend"}, {"3", "stranger"}, {"4", "nobody"}, {"many", "nobody"}, {"undefined", "nobody"}};
    StageGame game;
    Json file = SmallDialogue(R"(1 (Wren-1) Well? > !2
                                 !2 UIDialogue.KVP_Switch type=7 > 5
                                 3 (Wren-1) friend > 1
                                 4 (Wren-1) stranger > 1
                                 5 (Wren-1) nobody > 1)");
    // The number of conditions and their fields are flat keys in the file, such as
    // ac_0_com_1extraD for the value that the second condition compares with. The count has to
    // match the loop below.
    file.Set("ac_comSize_0", 2);
    const char* conditions[][3] = {{">", "4", "1"}, {"=", "3", "2"}};
    for (int i = 0; i < 2; ++i) {
        std::string key = "ac_0_com_" + std::to_string(i);
        file.Set(key + "text", "cat");
        file.Set(key + "extraE", conditions[i][0]);
        file.Set(key + "extraD", conditions[i][1]);
        file.Set(key + "oAns", std::stoi(conditions[i][2]));
        file.Set(key + "iSet", 0);
    }
    game.WriteFile(1, file);
    game.Open();
    for (const Case& c : cases) {  // in one play: the last way says nothing about the next one
        // "Well?" is on the stage here, so the value is in place before Next runs the switch.
        // Every answer leads back to node 1, which lets one play go through all five cases.
        game.User().GetKeyValue("cat")->value = c.cat;
        EXPECT_EQ(game.Next(), c.line) << c.cat;
        EXPECT_EQ(game.Next(), "Well?");
    }
}

TEST(DialogueNavigation, RemembersAndWaits) {
    StageGame game;
    // The signs make the values steps instead of new contents: +3 and then -1 leave 2. The plain
    // name=Mira is stored as it stands.
    game.Write(1, R"(1 (Wren-1) Well? > !2
                     !2 (cat=+3 name=Mira) UIDialogue.KVP_Set type=5 > !3
                     !3 (cat=-1) UIDialogue.KVP_Set type=5 > !4
                     !4 UIDialogue.KELD_WaitSeconds wait type=4 > 5
                     5 (Wren-1) later)");
    game.Open();
    game.Tap();
    // The first tap already leaves the line and runs the actions up to the wait. This one must
    // neither run them again, which would make cat 4, nor cut the wait short.
    game.Tap();
    EXPECT_EQ(game.User().GetKeyValue("cat")->value, "2");
    EXPECT_EQ(game.User().GetKeyValue("name")->value, "Mira");
    // Stops just before the wait is over: the old line has to stay until then, and Settle sees the
    // new one.
    game.Run(1.9_s);
    EXPECT_EQ(game.Shown(), "Well?");
    game.Settle();
    EXPECT_EQ(game.Shown(), "later");
}

TEST(DialogueNavigation, GoesOnWithoutALevelThatNobodyKnows) {
    StageGame game;
    game.Write(1, R"(1 (Wren-1) Well? > !2
                     !2 (Module=Room LevelId=many) UIDialogue.KELD_StartMiniGame type=5 > 3
                     3 (Wren-1) back)");
    game.Open();
    // Errors are announced before the step that raises them. The level has no usable number, so
    // the action gives up and the story takes its ordinary way to node 3.
    game.ExpectError("without saying which");
    EXPECT_EQ(game.Next(), "back");
}

TEST(DialogueNavigation, LeadsToOtherParts) {
    StageGame game;
    game.Write(1,
               "1 (Wren-1) one > !2 \n !2 UIDialogue.UI_GotoSubchapter wait type=3 > 3 \n 3 (Wren-1) stayed");
    game.Open();
    // The jump finds no target, and the node's own way to "stayed" serves instead. Only the end of
    // the part then leads on to the second one.
    game.ExpectError("No sub-chapter 3");
    EXPECT_EQ(game.Next(), "stayed");
    EXPECT_EQ(game.Next(), "the end");
    // The ID of a part is that of its chapter times 100 plus its place: part 2 of chapter 1010201
    // would be 101020102.
    EXPECT_EQ(G::Chapter().CurrentChapter()->CurrentSubChapter()->ID(), StageGame::First * 100 + 2);
}

TEST(DialogueNavigation, LeadsHomeFromAChapterThatTestersHaveReset) {
    StageGame game;
    game.Write(1, "1 (Wren-1) one");
    game.Write(2, "1 (Wren-1) next part");
    game.Open();
    // The chapter loses its progress while its first part is still on the stage. A second part
    // exists, yet the tap has to lead home and not into it.
    game.At(StageGame::First)->Reset();
    game.Tap();
    game.Run(1_s);
    EXPECT_EQ(G::UI()->targetStateMenu, StateMenu::home);
}

TEST(DialogueNavigation, LeadsThroughTheFilesThatTestersTry) {
    StageGame game;
    game.Write(1, "1 (Wren-1) one > !2 \n !2 UIDialogue.UI_EndDialogue wait");
    game.Write(2, "1 (Wren-1) two");
    // The list is given against the order of the chapter, so that "two one two one" can only come
    // from the list. It also shows that the end of the list leads back to its beginning, and that
    // a part may end with UI_EndDialogue or simply with its last line.
    for (const char* file : {"part2", "part1"})
        LocalConfig::Instance().GameSettingList[0].TestChapterPath.push_back(
            LocalDialogues::GetLocalDialoguePath(file) + "/" + file);
    game.Open();
    std::string lines = game.Shown();
    for (int i = 0; i < 3; ++i) lines += " " + game.Next();
    EXPECT_EQ(lines, "two one two one");
}

TEST(DialogueNavigation, CanBeLeftForAnyOtherPart) {
    StageGame game;
    game.Write(1, "1 (Wren-1) one > 2 \n 2 (Wren-1) two");
    game.Open();
    G::UI()->currentStateMenu = StateMenu::playDialogue;
    G::Chapter().GotoSubChapter(StageGame::First * 100 + 2);
    // Without the jump this tap would bring "two". It comes before any time has passed, so the old
    // part is still there to receive it.
    game.Tap();  // no longer counts
    game.Settle();
    EXPECT_EQ(game.Shown(), "the end");
}

TEST(DialogueNavigation, LeadsIntoChaptersWithEffectsOfTheirOwn) {
    StageGame game;
    constexpr int other = 1010201;
    game.AddEpisode(10102, {other}, 1);
    // The part that AddEpisode has just added is the last in the table. It borrows an existing
    // file, as only the effects matter here.
    game.db.SubChapters.back()->DialogueFile = "part2";
    for (size_t i : {0u, 1u}) {
        std::string effects = "effects" + std::to_string(i);
        // Each chapter gets a bundle whose template bears the bundle's name, so that the objects
        // in the scene tell whose effects are present. A count of exactly one also rules out
        // effects that were loaded twice.
        MakeDeviceBundle(effects,
                         {{"templates/" + effects + ".json", R"({"UIDialogue001VRQN01E01C03": {}})"}});
        game.db.Chapters[i]->PrefabFile = effects;
    }
    game.Open();
    EXPECT_EQ(SceneObject::FindAll("effects0").size(), 1u);
    G::UI()->currentStateMenu = StateMenu::playDialogue;
    G::Chapter().GotoSubChapter(other * 100 + 1);
    game.Run(5_s);
    EXPECT_EQ(SceneObject::FindAll("effects0").size(), 0u);
    EXPECT_EQ(SceneObject::FindAll("effects1").size(), 1u);
}

TEST(DialogueNavigation, ReturnsUntilAllOptionsWereVisited) {
    StageGame game;
    // The start announces two options, and each finish names the one that is done. After "here"
    // option 2 is marked and option 1 is open, so the story returns to the question. After "me"
    // both are marked and it goes on to node 8.
    game.Write(1, R"(1 (Wren-1) Ask. > !2
                     !2 UIDialogue.UI_DialogueCheckPointStart type=3 int=2 > 3
                     3? (Wren-1 optionType=optionText) What?|who > 4|where > 5
                     4 (Wren-1) me > !6
                     5 (Wren-1) here > !7
                     !6 UIDialogue.UI_DialogueCheckPointFinish wait type=3 int=1 > 8
                     !7 UIDialogue.UI_DialogueCheckPointFinish wait type=3 int=2 > 8
                     8 (Wren-1) enough)");
    game.Open();
    EXPECT_EQ(game.Next(), "What?");
    EXPECT_EQ(game.Choose(2), "here");
    EXPECT_EQ(game.Next(), "What?");
    // The list counts from 0, the options from 1: the second entry belongs to "where".
    EXPECT_EQ(game.Stage().listCheckpoint, std::vector<bool>({false, true}));
    EXPECT_EQ(game.Choose(1), "me");
    EXPECT_EQ(game.Next(), "enough");
}

TEST(DialogueNavigation, LeadsBackAndForthWhileThePlayerTravelsInTime) {
    StageGame game;
    game.Write(1, "1 (Wren-1) one");
    game.Write(2,
               "1 (Wren-1) two > 2 \n 2 (Narrative action=introduceCharacter) all > 3 \n"
               "3 (Wren-1) after > 4 \n 4 (Wren-1) end");
    game.Open();
    // Puts both buttons into one word, so that a single comparison also notices a button that
    // should be hidden.
    auto buttons = [&] {
        return std::string(game.IsShown("buttonSubChapterPrev") ? "<" : "") +
               (game.IsShown("buttonSubChapterNext") ? ">" : "");
    };
    for (const char* line : {"two", "all", "after", "end"}) EXPECT_EQ(game.Next(), line);
    EXPECT_EQ(buttons(), "");
    // Time travel is what makes the buttons appear. This is the last part, hence only the way
    // back.
    G::ActiveItem().TimeTravel.CoreItem()->AddDuration(600);
    EXPECT_EQ(buttons(), "<");
    MakeDevicePicture("letter");
    // The picture stands for something that was put up during the lines and that a jump back has
    // to clear away itself.
    game.Get<UIPrefabManager>("UIPrefabManager")
        .ShowPrefab({{"mode", "small_1"}, {"duration", "0"}, {"name1", "letter"}});
    game.Run(1_s);
    EXPECT_FALSE(SceneObject::FindAll("letter").empty());

    struct Case {
        const char *button, *line, *buttons;
    };
    const Case cases[] = {{"buttonSubChapterPrev", "two", "<"},  // this part's beginning comes first
                          {"buttonSubChapterPrev", "one", ">"},
                          {"buttonSubChapterNext", "two", "<"}};
    for (const Case& c : cases) {
        game.Tap(c.button);
        game.Settle();
        EXPECT_EQ(game.Shown(), c.line);
        EXPECT_EQ(buttons(), c.buttons) << c.line;
        EXPECT_TRUE(SceneObject::FindAll("letter").empty()) << "a later line would have taken it away";
    }
    for (const char* line : {"all", "after"}) EXPECT_EQ(game.Next(), line);

    // The travel ends while the stage is switched off, so the buttons have to be brought up to
    // date when it is switched on again.
    game.Stage().object->SetActive(false);
    G::ActiveItem().Stop(1);
    game.Stage().object->SetActive(true);
    EXPECT_EQ(buttons(), "") << "it has ended during a level";
    G::ActiveItem().TimeTravel.CoreItem()->AddDuration(600);
    // The stage shows "after", the first line behind the introduction in node 2. That counts as
    // the beginning of the part, so one tap leads to the part before. From "end", further on, the
    // same button led to "two" first.
    game.Tap("buttonSubChapterPrev");
    game.Settle();
    EXPECT_EQ(game.Shown(), "one") << "a part counts from behind its introduction";
    // The travel is still running here, and the file is one that had a ">" as a part of the
    // chapter. Played as a side story it gets no buttons.
    game.Stage().UI_PlayShard("part1");
    game.Settle();
    EXPECT_EQ(game.Shown(), "one");
    EXPECT_EQ(buttons(), "") << "a side story has no parts before it";
}
