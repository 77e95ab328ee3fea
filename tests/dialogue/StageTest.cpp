/*
 * Plays short dialogues on the stage and watches the stage itself: the side a speaker gets, what a
 * tap does at each moment, auto-play, the end of a chapter, and the ways out. Most tests write a
 * file, call Open and then let time pass in exact steps with Run, because the same tap means
 * different things while a box opens, while letters appear and when a line is complete. Popups,
 * the player's settings and the menu state are shared through G, and several tests check that the
 * stage heeds them. Leaving is recognised by KD::isActive and by the menu state that the game is
 * heading for.
 */
#include <gtest/gtest.h>

#include "characters/portraits/PreviewAvatarExpressionStory.h"
#include "hidden_object/meta/ActiveItemManager.h"
#include "menus/UIManager.h"
#include "menus/popups/UIPopupManager.h"
#include "platform/app/Application.h"
#include "story/managers/ChapterManager.h"
#include "support/StageGame.h"

TEST(DialogueStage, GivesEachSpeakerASide) {
    struct Case {
        const char* speakers;
        const char* sides;  // one letter a line; "-" for the narrator
    };
    // A change of speaker changes the side, and a speaker who goes on stays. Behind Narrative a
    // newcomer begins on the left ("l-l"), but one who already had a side keeps it ("lr-rl").
    // System interrupts without such a new beginning ("l-r-l"). A position that was once given
    // stays with its speaker, as in "lrrr". "Left" with a capital is no position, so Ansel-4 goes
    // to the right as usual.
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
        std::stringstream speakers(c.speakers);
        // Turns each word into a node that leads to the next number: "Wren-1:right" in first place
        // becomes "1 (Wren-1 position=right) line > 2".
        for (std::string speaker; speakers >> speaker;) {
            size_t colon = speaker.find(':');
            std::string position = colon == speaker.npos ? "" : " position=" + speaker.substr(colon + 1);
            ++count;
            file += std::to_string(count) + " (" + speaker.substr(0, colon) + position + ") line > " +
                    std::to_string(count + 1) + "\n";
        }
        // The last speaker's line also points to a following number, so a closing node has to
        // stand there.
        game.Write(1, file + std::to_string(count + 1) + " (Narrative) end");
        UIDialogue& stage = game.Open();
        std::string sides;
        // The side is read before Next moves on. A panel that is neither of the two character
        // boxes counts as the narrator's.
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
    // The bar divides the text of one node into pieces that need a tap each.
    game.Write(
        1, "1 (Wren-1) A line of some length, which takes a while|and another one > 2 \n 2 (Wren-1) last");
    UIDialogue& stage = game.Open();
    EXPECT_EQ(game.Next(), "and another one");
    // The first of these taps leaves the piece that is complete, and the second meets "last" while
    // it is still appearing. Settle then lets the stage come to rest, which would show if a tap
    // had been kept for later.
    game.Tap();
    game.Tap();
    game.Settle();
    EXPECT_EQ(game.Shown(), "last") << "the second tap only completes the line";
    // An animation holds the stage, so a tap on a complete line must not end the dialogue.
    stage.isAnimating = true;
    game.Tap();
    EXPECT_TRUE(KD::isActive);
}

TEST(DialogueStage, IgnoresTapsWhileABoxOpensOrCloses) {
    StageGame game;
    // Narrator and character alternate because they speak in different boxes, so one box has to
    // close and another to open between the lines.
    game.Write(1, "1 (Narrative) night > 2 \n 2 (Wren-1) a long line > 3 \n 3 (Narrative) one more");
    UIDialogue& stage = game.Open();
    auto appearsByLetters = [&] {
        return game.RunUntil(
            [&] { return stage.currentDialoguePanel->panelState == DialoguePanelStateEnum::animatingText; },
            3_s);
    };
    for (const char* line : {"a long line", "one more"}) {
        game.Tap();
        game.Run(0.2_s);
        // Falls into the change of boxes, 0.2 s after the tap that began it. If it counted, the
        // new line would be complete at once and would not be seen appearing by letters.
        game.Tap();
        EXPECT_TRUE(appearsByLetters()) << line;
        EXPECT_EQ(game.Shown(), line);
        game.Settle();
    }
}

TEST(DialogueStage, HintsWhenNothingHappensOnThePresentLineOnly) {
    StageGame game;
    game.Write(1, "1? (Wren-1 optionType=optionText) Well?|go > 2 \n 2 (Wren-1) gone");
    UIDialogue& stage = game.Open();
    game.Run(5.8_s);
    EXPECT_GT(stage.panelContinue->alpha, 0);
    EXPECT_EQ(game.Choose(1), "gone");
    // Looks at all of the 3 s and not only at their end, since a hint left over from the question
    // could also flash up in between.
    EXPECT_FALSE(game.RunUntil([&] { return stage.panelContinue->alpha > 0; }, 3_s));
}

TEST(DialogueStage, GoesOnByItselfWhenThePlayerWants) {
    StageGame game;
    game.Write(1, "1 (Wren-1) one|two|three|four > 2 \n 2 (Wren-1) five");
    UIDialogue& stage = game.Open();
    G::Player().Save().IsAutoPlay = true;
    G::Player().Save().AutoPlaySpeed = 2;
    // The settings were written straight into the save while a line was already showing, so
    // auto-play has to be set going for this line.
    stage.RunAutoPlay();
    // At this speed a short line gives way between 2.5 s and 3.5 s. The pauses of 9 s below are
    // therefore long enough for a line to change if nothing held it back.
    game.Run(2.5_s);
    EXPECT_EQ(game.Shown(), "one");
    game.Run(1_s);
    EXPECT_EQ(game.Shown(), "two");
    // The question about leaving stops auto-play, and closing it lets the story go on without a
    // tap. The portrait below works in the same way.
    stage.ButtonPressedExit();
    game.Run(9_s);
    EXPECT_EQ(game.Shown(), "two") << "behind a question";
    game.Tap("buttonCancel");
    game.Run(5_s);
    EXPECT_EQ(game.Shown(), "three");
    stage.previewAvatar->Show(KD::spriteDatabase.front(), 4);
    game.Run(9_s);
    EXPECT_EQ(game.Shown(), "three") << "behind a portrait";
    game.Key("Escape");
    game.Run(5_s);
    EXPECT_EQ(game.Shown(), "four");
    Application::ReportPause(true);
    game.Run(9_s);
    EXPECT_EQ(game.Shown(), "four") << "in the background";
    Application::ReportPause(false);
    // Time spent in the background does not count towards the line: 2.5 s after the return it is
    // still too early.
    game.Run(2.5_s);
    EXPECT_EQ(game.Shown(), "four") << "the player has only just returned";
    // Switched off before the line is due, so "five" must not come, although the waiting had
    // already begun.
    G::Player().Save().IsAutoPlay = false;
    game.Run(9_s);
    EXPECT_EQ(game.Shown(), "four");
}

TEST(DialogueStage, PlaysAllPartsAndCompletesTheChapterOnce) {
    StageGame game;
    int completed = 0;
    G::Chapter().OnChapterCompleted += [&] { ++completed; };
    game.Write(2, "1 (Wren-1) last part > !2 \n !2 UIDialogue.ShowChapterEnded");
    game.Open();
    G::Popup()->ShowFloatingMainMenu();
    EXPECT_EQ(game.Next(), "last part");
    game.Tap();
    game.Run(5_s);
    // Reaching the end only opens a popup. With time travel running, that popup offers the way
    // back, and the chapter must not count as completed until the player chooses to continue.
    G::ActiveItem().TimeTravel.CoreItem()->AddDuration(600);
    game.Tap("timeTravelButton");
    game.Run(2_s);
    game.Settle();
    EXPECT_EQ(game.Shown(), "the end") << "to choose differently";
    EXPECT_EQ(game.Next(), "last part");
    // The end is reached for the second time here and still completes nothing. Only continueButton
    // does, and it does so once.
    game.Tap();
    game.Run(5_s);
    EXPECT_EQ(completed, 0);
    game.Tap("continueButton");
    game.Run(5_s);
    EXPECT_EQ(completed, 1);
    EXPECT_FALSE(KD::isActive);
    EXPECT_EQ(G::UI()->targetStateMenu, StateMenu::home);
}

TEST(DialogueStage, GoesOnWithBonusPartsThatWereBoughtBeforeTheChapterEnds) {
    // Both actions that can end a chapter must first give way to the bonus parts.
    constexpr int Bonus = StageGame::First * 100 + 90;
    for (const char* end : {"ShowChapterEnded", "ShowTutorialPreChapterEnded"}) {
        SCOPED_TRACE(end);
        StageGame game;
        int completed = 0;
        G::Chapter().OnChapterCompleted += [&] { ++completed; };
        // The second part is a way round, which this play leaves out.
        game.Write(1, Format("1 (Wren-1) one > !2 \n !2 UIDialogue.{0} > 3 \n 3 (Wren-1) never", end));
        for (int i = 0; i < 3; ++i) {
            game.Add(game.db.SubChapters, {.Id = Bonus + i,
                                           .ChapterId = StageGame::First,
                                           .DialogueFile = Format("part{0}", 3 + i),
                                           .Type = "Bonus"});
            game.Write(3 + i, Format("1 (Wren-1) bonus {0}", i));
            // The middle one stays locked, so the way leads from "bonus 0" straight to "bonus 2".
            game.User().GetSubChapterSave(Bonus + i)->Unlocked = i != 1;
        }
        game.Open();
        EXPECT_EQ(game.Next(), "bonus 0");
        Chapter& chapter = *game.At(StageGame::First);
        // Called for what it does to the chapter's current part, not for its result: it must not
        // lead back to the ordinary part that was left out.
        chapter.AvailableSubChapter();
        EXPECT_EQ(chapter.CurrentSubChapter()->ID(), Bonus) << "also after a new start";
        EXPECT_EQ(game.Next(), "bonus 2");
        EXPECT_EQ(completed, 0);
        game.Tap();
        game.Run(1_s);
        EXPECT_EQ(completed, 1);
    }
}

TEST(DialogueStage, LeadsHomeWhenAFileCannotBePlayed) {
    struct Case {
        const char* file;
        const char* error;
    };
    // The first file jumps to no node in particular. In the second, an action leads to itself, so
    // no line would ever come that waits for a tap. A circle with lines in it is allowed.
    const Case cases[] = {
        {"1 (Wren-1) hello > !2 \n !2 UIDialogue.UI_GotoDialogueNode type=3", "Could not find a Node"},
        {"1 (Wren-1) hello > !2 \n !2 door.Open > !2", "go in circles"}};
    for (const Case& c : cases) {
        StageGame game;
        game.Write(1, c.file);
        game.Open();
        game.ExpectError(c.error);
        // The faults lie behind the first line, so they show only when the player goes on. The
        // stage then has to close and tell the player, instead of standing still.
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
    // In the first file nobody will report that the unknown action is done, so the wait has to end
    // by itself within 11 s. In the second the timer runs out after 2 s, but there is no ninth
    // option to choose. The question stays and can still be answered.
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
        // goOn holds either a member function or a lambda, and std::function calls both with the
        // game as the argument.
        EXPECT_EQ(c.goOn(game), "next") << c.file;
    }
}

TEST(DialogueStage, CanAlwaysBeLeft) {
    struct Case {
        const char* what;
        std::function<void(StageGame&)> happens;
    };
    // Each case puts the stage into a state in which an ordinary tap might not be heard, or in
    // which something is lacking.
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
        // One tap on Cancel has to be enough. If both presses had opened a question, the second
        // would still be showing.
        game.Tap("buttonCancel");
        game.Run(1_s);
        EXPECT_FALSE(game.IsShown("UIPopupConfirmation")) << "tapped twice, asked once";
        EXPECT_NE(G::UI()->targetStateMenu, StateMenu::home);
        // With the question gone, Escape asks it again, and only the OK below leads home.
        game.Key("Escape");
        game.Run(1_s);
        game.Tap("buttonOK");
        game.Run(1_s);
        EXPECT_EQ(G::UI()->targetStateMenu, StateMenu::home);
        EXPECT_FALSE(KD::isActive);
    }
}
