#include <gtest/gtest.h>

#include "hidden_object/meta/ActiveItemManager.h"
#include "story/managers/ChapterManager.h"
#include "support/StageGame.h"
#include "ui/framework/UIManager.h"

TEST(DialogueStage, GivesEachSpeakerASide) {
    struct Case {
        const char* speakers;
        const char* sides;  // one letter a line; "-" for the narrator
    };
    const Case cases[] = {
        {"Wren-1 Wren-1 Ansel-4", "llr"},
        {"Wren-1 Ansel-4 Wren-1 Ansel-4", "lrlr"},
        {"Wren-1 Ansel-4 Narrative Ansel-4 Wren-1", "lr-rl"},
        {"Wren-1 Narrative Ansel-4", "l-l"},
        {"Wren-1 System Ansel-4 System Wren-1", "l-r-l"},
        {"Wren-1:right Ansel-4 Wren-1", "rlr"},
        {"Wren-1:left Wren-1:right Wren-1 Wren-1", "lrrr"},
        {"Wren-1 Ansel-4:Left", "lr"},
    };
    for (const Case& c : cases) {
        StageGame game;
        std::string file;
        int count = 0;
        for (std::stringstream speakers(c.speakers); speakers;) {
            std::string speaker;
            if (!(speakers >> speaker)) break;
            size_t colon = speaker.find(':');
            std::string position = colon == speaker.npos ? "" : " position=" + speaker.substr(colon + 1);
            ++count;
            file += std::to_string(count) + " (" + speaker.substr(0, colon) + position + ") line > " +
                    std::to_string(count + 1) + "\n";
        }
        game.Write(1, file + std::to_string(count + 1) + " (Narrative) end");
        UIDialogue& stage = game.Open();
        std::string sides;
        for (int i = 0; i < count; ++i, game.Next()) {
            const UIDialoguePanel* panel = stage.currentDialoguePanel;
            sides += panel == stage.characterDialogueLeft    ? 'l'
                     : panel == stage.characterDialogueRight ? 'r'
                                                             : '-';
        }
        EXPECT_EQ(sides, c.sides) << c.speakers;
    }
}

TEST(DialogueStage, TakesEachTapOnce) {
    StageGame game;
    game.Write(
        1, "1 (Wren-1) A line of some length, which takes a while|and another one > 2 \n 2 (Wren-1) last");
    UIDialogue& stage = game.Open();
    EXPECT_EQ(game.Next(), "and another one");
    game.Tap();
    game.Tap();
    game.Settle();
    EXPECT_EQ(game.Shown(), "last") << "the second tap only completes the line";
    stage.isAnimating = true;
    game.Tap();
    EXPECT_TRUE(KD::isActive);
}

// Who taps while the last box closes or the next one opens wants the whole line at once. That counts for no
// other line.
TEST(DialogueStage, HurriesTheLineThatIsOnItsWay) {
    StageGame game;
    game.Write(1,
               "1 (Narrative) night > 2 \n 2 (Wren-1) a long line > 3 \n 3 (Narrative) one more > 4 \n"
               "4 (System) the last of these long lines");
    UIDialogue& stage = game.Open();
    auto appearsByLetters = [&] {
        return game.RunUntil(
            [&] { return stage.currentDialoguePanel->panelState == DialoguePanelStateEnum::animatingText; },
            3_s);
    };
    for (const char* line : {"a long line", "one more"}) {
        game.Tap();
        game.Run(0.2_s);
        game.Tap();
        EXPECT_FALSE(appearsByLetters()) << line;
        EXPECT_EQ(game.Shown(), line);
    }
    game.Tap();
    EXPECT_TRUE(appearsByLetters());
}

TEST(DialogueStage, HintsWhenNothingHappensOnThePresentLineOnly) {
    StageGame game;
    game.Write(1, "1? (Wren-1 optionType=optionText) Well?|go > 2 \n 2 (Wren-1) gone");
    UIDialogue& stage = game.Open();
    game.Run(5.8_s);
    EXPECT_GT(stage.panelContinue->alpha, 0);
    EXPECT_EQ(game.Choose(1), "gone");
    EXPECT_FALSE(game.RunUntil([&] { return stage.panelContinue->alpha > 0; }, 3_s));
}

TEST(DialogueStage, GoesOnByItselfWhenThePlayerWants) {
    StageGame game;
    game.Write(1, "1 (Wren-1) one|two|three|four > 2 \n 2 (Wren-1) five");
    UIDialogue& stage = game.Open();
    G::Player().Save().IsAutoPlay = true;
    G::Player().Save().AutoPlaySpeed = 2;
    stage.RunAutoPlay();
    game.Run(2.5_s);
    EXPECT_EQ(game.Shown(), "one");
    game.Run(1_s);
    EXPECT_EQ(game.Shown(), "two");
    stage.ButtonPressedExit();
    game.Run(9_s);
    EXPECT_EQ(game.Shown(), "two") << "behind a question";
    game.Tap("buttonCancel");
    game.Run(5_s);
    EXPECT_EQ(game.Shown(), "three");
    G::Player().Save().IsAutoPlay = false;
    game.Run(9_s);
    EXPECT_EQ(game.Shown(), "three");
}

TEST(DialogueStage, PlaysAllPartsAndCompletesTheChapterOnce) {
    StageGame game;
    int completed = 0;
    G::Chapter().OnChapterCompleted += [&] { ++completed; };
    game.Write(2, "1 (Wren-1) last part > !2 \n !2 UIDialogue.ShowChapterEnded");
    game.Open();
    EXPECT_EQ(game.Next(), "last part");
    game.Tap();
    game.Run(5_s);
    G::ActiveItem().TimeTravel.CoreItem()->AddDuration(600);
    game.Tap("timeTravelButton");
    game.Run(2_s);
    game.Settle();
    EXPECT_EQ(game.Shown(), "last part") << "to choose differently";
    game.Tap();
    game.Run(3_s);
    EXPECT_EQ(completed, 0);
    game.Tap("continueButton");
    game.Run(5_s);
    EXPECT_EQ(completed, 1);
    EXPECT_FALSE(KD::isActive);
    EXPECT_EQ(G::UI()->targetStateMenu, StateMenu::home);
}

TEST(DialogueStage, LeadsHomeWhenAFileCannotBePlayed) {
    struct Case {
        const char* file;
        const char* error;
    };
    const Case cases[] = {
        {"1 (Wren-1) hello > !2 \n !2 UIDialogue.UI_GotoDialogueNode type=3", "Could not find a Node"},
        {"1 (Wren-1) hello > !2 \n !2 door.Open > !2", "go in circles"}};
    for (const Case& c : cases) {
        StageGame game;
        game.Write(1, c.file);
        game.Open();
        game.ExpectError(c.error);
        game.Tap();
        game.Run(1_s);
        EXPECT_FALSE(KD::isActive) << c.error;
        EXPECT_EQ(G::UI()->targetStateMenu, StateMenu::home) << c.error;
        EXPECT_TRUE(game.IsShown("UIPopupConfirmation")) << c.error;
    }
}

TEST(DialogueStage, GoesOnWhereAFileWaitsForNothing) {
    struct Case {
        const char* file;
        Seconds wait;
        std::function<std::string(StageGame&)> goOn;
    };
    const Case cases[] = {
        {"1 (Wren-1) one > !2 \n !2 UIDialogue.Misspelt wait > 3 \n 3 (Wren-1) next", 11_s, &StageGame::Next},
        {R"(1 (Wren-1) one > 2
            2? (Wren-1 optionType=optionText timer=2 defaultChoice=9) Well?|go > 3
            3 (Wren-1) next)",
         4_s, [](StageGame& game) { return game.Choose(1); }},
    };
    for (const Case& c : cases) {
        StageGame game;
        game.Write(1, c.file);
        game.Open();
        game.Next();
        game.Run(c.wait);
        EXPECT_EQ(c.goOn(game), "next") << c.file;
    }
}

TEST(DialogueStage, CanAlwaysBeLeft) {
    struct Case {
        const char* what;
        std::function<void(StageGame&)> happens;
    };
    const Case cases[] = {
        {"while it plays", [](StageGame&) {}},
        {"in an animation", [](StageGame& game) { game.Stage().isAnimating = true; }},
        {"without a chapter", [](StageGame& game) { game.Stage().currentChapter = nullptr; }},
        {"before the first line", [](StageGame& game) { game.Stage().CheckSubChapter(); }},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.what);
        StageGame game;
        game.Open();
        c.happens(game);
        game.Stage().ButtonPressedExit();
        game.Stage().ButtonPressedExit();
        game.Run(1_s);
        game.Tap("buttonCancel");
        game.Run(1_s);
        EXPECT_FALSE(game.IsShown("UIPopupConfirmation")) << "tapped twice, asked once";
        EXPECT_NE(G::UI()->targetStateMenu, StateMenu::home);
        game.Key("Escape");
        game.Run(1_s);
        game.Tap("buttonOK");
        game.Run(1_s);
        EXPECT_EQ(G::UI()->targetStateMenu, StateMenu::home);
        EXPECT_FALSE(KD::isActive);
    }
}

// ---- The way through the story

TEST(DialogueWay, FollowsWhatTheStoryRemembers) {
    struct Case {
        const char* cat;
        const char* line;
    };
    const Case cases[] = {
        {"5", "friend"}, {"3", "stranger"}, {"4", "nobody"}, {"many", "nobody"}, {"undefined", "nobody"}};
    StageGame game;
    Json file = SmallDialogue(R"(1 (Wren-1) Well? > !2
                                 !2 UIDialogue.KVP_Switch type=7 > 5
                                 3 (Wren-1) friend > 1
                                 4 (Wren-1) stranger > 1
                                 5 (Wren-1) nobody > 1)");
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
        game.User().GetKeyValue("cat")->value = c.cat;
        EXPECT_EQ(game.Next(), c.line) << c.cat;
        EXPECT_EQ(game.Next(), "Well?");
    }
}

TEST(DialogueWay, RemembersAndWaits) {
    StageGame game;
    game.Write(1, R"(1 (Wren-1) Well? > !2
                     !2 (cat=+3 name=Mira) UIDialogue.KVP_Set type=5 > !3
                     !3 (cat=-1) UIDialogue.KVP_Set type=5 > !4
                     !4 UIDialogue.KELD_WaitSeconds wait type=4 > 5
                     5 (Wren-1) later)");
    game.Open();
    game.Tap();
    game.Tap();
    EXPECT_EQ(game.User().GetKeyValue("cat")->value, "2");
    EXPECT_EQ(game.User().GetKeyValue("name")->value, "Mira");
    game.Run(1.9_s);
    EXPECT_EQ(game.Shown(), "Well?");
    game.Settle();
    EXPECT_EQ(game.Shown(), "later");
}

TEST(DialogueWay, GoesOnAfterALevel) {
    const char* levels[] = {
        "Module=Room LevelId=3 NumberObjectsAvailable=9 TimeLimitSeconds=60 KVP_Key=door KVP_Success=open",
        "Module=Room LevelId=many"};
    for (std::string level : levels) {
        StageGame game;
        game.Write(1, "1 (Wren-1) Well? > !2 \n !2 (" + level +
                          ") UIDialogue.KELD_StartMiniGame type=5 > 3 \n 3 (Wren-1) back");
        game.Open();
        G::UI()->currentStateMenu = StateMenu::playDialogue;
        bool isWritten = level.ends_with("open");
        if (!isWritten) game.ExpectError("without saying which");
        EXPECT_EQ(game.Next(), "back");
        EXPECT_EQ(game.User().GetKeyValue("door")->value, isWritten ? "open" : "undefined");
    }
}

TEST(DialogueWay, LeadsToOtherParts) {
    StageGame game;
    game.Write(1,
               "1 (Wren-1) one > !2 \n !2 UIDialogue.UI_GotoSubchapter wait type=3 > 3 \n 3 (Wren-1) stayed");
    game.Open();
    game.ExpectError("No sub-chapter 3");
    EXPECT_EQ(game.Next(), "stayed");
    EXPECT_EQ(game.Next(), "the end");
    EXPECT_EQ(G::Chapter().CurrentChapter()->CurrentSubChapter()->ID(), StageGame::First * 100 + 2);
}

TEST(DialogueWay, CanBeLeftForAnyOtherPart) {
    StageGame game;
    game.Write(1, "1 (Wren-1) one > 2 \n 2 (Wren-1) two");
    game.Open();
    G::UI()->currentStateMenu = StateMenu::playDialogue;
    G::Chapter().GotoSubChapter(StageGame::First * 100 + 2);
    game.Tap();  // no longer counts
    game.Settle();
    EXPECT_EQ(game.Shown(), "the end");
}

TEST(DialogueWay, ReturnsUntilAllOptionsWereVisited) {
    StageGame game;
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
    EXPECT_EQ(game.Stage().listCheckpoint, std::vector<bool>({false, true}));
    EXPECT_EQ(game.Choose(1), "me");
    EXPECT_EQ(game.Next(), "enough");
}

TEST(DialogueWay, LeadsBackAndForthWhileThePlayerTravelsInTime) {
    StageGame game;
    game.Write(1, "1 (Wren-1) one");
    game.Write(2, "1 (Wren-1) two > 2 \n 2 (Narrative action=introduceCharacter) all > 3 \n 3 (Wren-1) end");
    game.Open();
    auto buttons = [&] {
        return std::string(game.IsShown("buttonSubChapterPrev") ? "<" : "") +
               (game.IsShown("buttonSubChapterNext") ? ">" : "");
    };
    for (const char* line : {"two", "all", "end"}) EXPECT_EQ(game.Next(), line);
    EXPECT_EQ(buttons(), "");
    G::ActiveItem().TimeTravel.CoreItem()->AddDuration(600);
    EXPECT_EQ(buttons(), "<");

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
    }
}

// ---- Choices

TEST(DialogueChoice, ShapesTheRestOfTheChapter) {
    StageGame game;
    game.Write(
        1,
        R"(1? (Wren-1 optionType=optionText action=narratorOption) Who tells it?|the cat-3 > 2|the porter-7 > 2
                     2? (Narrative action=narratorCheck) x-3 > 3|x-7 > 4
                     3 (Wren-1) as the cat
                     4 (Wren-1) as the porter > 5
                     5? (Wren-1 optionType=optionText action=characterOption mirrorExpression=Ansel-3,Iris-13) Whom?|Ansel-3 > 6|Iris-13 > 6
                     6 (Ansel-3) hello > 7
                     7 (Iris-13) hello > 8
                     8 (Mira-1) hello)");
    UIDialogue& stage = game.Open();
    EXPECT_EQ(game.Choose(2), "as the porter");
    game.Next();
    game.Choose(2);
    for (const char* speaker : {"Iris-13", "Ansel-3", "Mira-1"}) {
        const KD::NodeData& shown = *stage.currentDialoguePanel->dialogueData;
        EXPECT_EQ(shown.tag, speaker);
        EXPECT_EQ(shown.sprite->name, "iris-calm") << "all lines are drawn with Ansel";
        game.Next();
    }
}

namespace {

struct PaidChoice : testing::Test {
    static constexpr int Part = StageGame::First * 100 + 1;
    std::optional<StageGame> game{std::in_place};

    void Open(double purse) {
        game->Add(game->db.ChapterChoices, {1, Part, 20, CurrencyType::Vivuziv});
        game->Write(1,
                    R"(12? (Wren-1 optionType=optionText timer=9 defaultChoice=2) Well?|pay {1} > 13|go > 14
                          13 (Wren-1) paid
                          14 (Wren-1) gone)");
        game->Open();
        Purse() = purse;
    }
    double& Purse() { return game->User().Player.VivUziv; }
    void Answer(const char* button) {
        game->Run(1_s);
        game->Tap(button);
        game->Run(3_s);
    }
};

}  // namespace

TEST_F(PaidChoice, AsksFirstAndChargesOnce) {
    Open(50);
    game->Choose(1);
    game->Choose(1);
    game->Run(1_s);
    EXPECT_EQ(Purse(), 50) << "not before the player has agreed";
    Answer("buttonCancel");
    EXPECT_EQ(game->Shown(), "Well?");
    game->Choose(1);
    game->Key("Escape");  // says no, too
    game->Run(1_s);
    game->Choose(1);
    Answer("buttonOK");
    EXPECT_EQ(game->Shown(), "paid");
    EXPECT_EQ(Purse(), 30);
    EXPECT_FALSE(game->IsShown("UIPopupConfirmation")) << "one press, one question";
}

TEST_F(PaidChoice, StaysOpenWithoutTheMoney) {
    Open(10);
    game->Choose(1);
    Answer("buttonOK");
    EXPECT_EQ(game->Shown(), "Well?");
    EXPECT_EQ(Purse(), 10);
    EXPECT_EQ(game->Choose(2), "gone");
}

TEST_F(PaidChoice, IsPaidForGoodAlsoWhenTheGameIsKilled) {
    Open(50);
    std::string saved;
    G::Player().OnCurrencyAdded += [&] { saved = WriteJson(game->User()); };
    game->Choose(1);
    Answer("buttonOK");
    game->Stage().object->Destroy();

    G::Data().UserData = std::make_shared<UserData>(ReadJson<UserData>(saved));
    G::Data().OnGameReplaced();
    game->Open();
    EXPECT_EQ(Purse(), 30);
    EXPECT_EQ(game->Choose(1), "paid") << "without a question";
    EXPECT_EQ(Purse(), 30);
}
