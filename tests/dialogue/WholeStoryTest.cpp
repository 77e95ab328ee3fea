/*
 * Plays the real content from beginning to end as an impatient or patient reader would, and checks
 * that each story leads home and leaves the right marks in the save. WholeStory does the reading:
 * ReadUntilHome lets time pass, notes the line and calls Press until the home scene is active, and
 * Read wraps this in the start of a chapter. A story that stands still does not hang the test but
 * runs into a limit of played time, and the failure then names the last line. The later tests
 * prepare a save by hand and look at the history, the stored values and the completed chapters.
 */
#include <gtest/gtest.h>

#include "backend/GameDBEngine.h"
#include "core/records/db/GameDB.h"
#include "core/records/save/UserData.h"
#include "dialogue/scene/UIDialogue.h"
#include "economy/player/PlayerManager.h"
#include "hidden_object/meta/ActiveItemManager.h"
#include "menus/UIManager.h"
#include "menus/popups/UIPopupManager.h"
#include "menus/status/UIStatus.h"
#include "platform/object/Scenes.h"
#include "saves/DataManager.h"
#include "story/managers/ChapterManager.h"
#include "support/PlayerGame.h"

namespace {

struct Reader {
    const char* who;
    Seconds pause;  // between two taps
    size_t option;  // of each choice, or its last one
};

// End-to-end: the real game, with its real dialogues.
struct WholeStory : PlayerGame {
    WholeStory() { AcceptAgreement(); }

    // Does at most one thing per call, as a reader would with one tap. Whatever lies over the
    // dialogue comes first, since a tap on the text would not reach it. Only when none of it is
    // shown does the story itself go on.
    void Press(size_t option) {
        if (IsShown("PanelLoading")) return;
        if (IsShown("UIPopupTutorial")) return TapAt(Vector2{960, 500});
        for (const char* button :
             {"UIPopupConfirmation/buttonOK", "UIPopupChapterEnded/continueButton",
              "popupChapterComplete/closeButton", "UIPopupUnlockedChar/nextBtn", "UIPopupReward/buttonOK",
              "loadingDialogue/buttonPlay", "UIPopupLevelUp/confirmButton", "panelGlobalReward/buttonClaim",
              "Canvas_UI_Overlay/CancelButton"})
            if (IsShown(button)) return Tap(button);
        ReadOn(option);
    }

    // What greets who comes home.
    void ClosePopups() {
        for (int i = 0; i < 20; ++i, Run(2_s))
            if (G::Popup()->IsPopupActive()) Key("Escape");
    }

    // False when the story stands still somewhere.
    bool ReadUntilHome(const Reader& reader) {
        // The limit is game time, not real time: with a pause of 0.5 s it allows 3000 rounds.
        for (Seconds played; played < 1500_s; played = played + reader.pause) {
            Run(reader.pause);
            // Noted before the scene is checked, so that the message of a failed test has the
            // latest line. An action without a text leaves the line before it in place.
            if (KD::nodeData && !KD::nodeData->comments.empty()) line = KD::nodeData->comments[0];
            if (Scenes::Active()->Name() == "SceneHome") return true;
            if (UIDialogue::myInstance()) Press(reader.option);
        }
        return false;
    }
    std::string line;  // the last one

    void Read(Chapter& chapter, size_t option) {
        SCOPED_TRACE(chapter.Name());
        ClosePopups();
        G::Player().Save().VivUziv = 1000;
        G::Chapter().ForceUnlock(&chapter);
        G::Chapter().ChapterStart(&chapter);
        G::UI()->ChangeState(StateMenu::loadDialogue);
        // The home scene has to be gone before reading begins. Otherwise ReadUntilHome would find
        // it still active and return true without a single line read.
        Run(5_s);
        EXPECT_TRUE(ReadUntilHome({"", 0.5_s, option})) << "stands at: " << line;
        // Coming home is not enough, since a dialogue that cannot be played leads there too.
        EXPECT_TRUE(chapter.Completed());
    }
};

}  // namespace

TEST(WholeStory, ThePrologueLeadsHomeHoweverItIsRead) {
    // The pauses reach from letting lines finish to tapping while they still appear, and each
    // reader also takes another option, so that different branches are read.
    const Reader readers[] = {{"slowly", 3_s, 1}, {"tapping all the time", 0.11_s, 2}, {"fast", 0.4_s, 3}};
    for (const Reader& reader : readers) {
        SCOPED_TRACE(reader.who);
        WholeStory game;
        // Has to be set before StartAll. The prologue then begins by itself, without a chapter
        // being started here.
        game.knowsPrologue = false;
        game.StartAll();
        G::Player().Save().VivUziv = 1000;
        EXPECT_TRUE(game.ReadUntilHome(reader)) << "stands at: " << game.line;
        EXPECT_TRUE(G::Chapter().GetChapter(ChapterManager::PrologueID)->Completed());
    }
}

TEST(WholeStory, EveryChapterCanBeReadToItsEnd) {
    WholeStory game;
    game.StartAll();
    size_t option = 0;
    for (const auto& chapter : G::Chapter().Chapters)
        if (chapter->IsAvailable() && chapter->FirstSubChapter) game.Read(*chapter, 1 + option++ % 3);
    // Fails if the condition above lets hardly any chapter through, in which case the loop would
    // have proved little.
    EXPECT_GT(option, 3u);
}

// The third part ends the chapter, whether or not somebody has read the fourth on the way there.
TEST(WholeStory, AWayRoundLeadsBackIntoTheChapter) {
    WholeStory game;
    game.StartAll();
    Chapter& chapter = *G::Chapter().GetChapter(1010201);
    // The same chapter is read twice in one game. The second history must hold only its own four
    // parts, with nothing left from the first reading.
    const std::pair<size_t, std::vector<int>> ways[] = {
        {1, {101020101, 101020102, 101020103}},
        {2, {101020101, 101020102, 101020104, 101020103}},
    };
    for (const auto& [option, parts] : ways) {
        game.Read(chapter, option);
        EXPECT_EQ(chapter.ListSubChapterHistory(), parts) << "option " << option;
    }

    // After a new start the chapter goes on with the first part that is not completed: the third.
    G::Data().UserData->SetKeyValue("moment", "way");
    chapter.SetCurrentSubChapter(G::Chapter().GetSubChapter(101020103));
    game.Read(chapter, 1);
    EXPECT_EQ(G::Data().UserData->GetKeyValue("moment")->value, "here") << "it has left out the fourth";
}

TEST(WholeStory, ALookBackLeavesWhatWasChosen) {
    WholeStory game;
    game.StartAll();
    game.ShowFloatingMenu();
    G::ActiveItem().TimeTravel.CoreItem()->AddDuration(600);
    Chapter& chapter = *G::Chapter().GetChapter(1010104);
    G::Chapter().ForceUnlock(&chapter);
    chapter.SubChapters()[0]->Complete();
    // Makes the chapter look as if the player had come to its second part by way of the first, so
    // that there is something to look back to.
    chapter.Save().ListSubChapterHistory = {101010401, 101010402};
    chapter.Save().Started = true;
    chapter.SetCurrentSubChapter(chapter.SubChapters()[1]);
    // Stands for an earlier choice. Visiting the first part again must not count it anew or take
    // it back.
    G::Data().UserData->SetKeyValue("kindness", "2");
    G::Chapter().ChapterStart(&chapter);
    G::UI()->ChangeState(StateMenu::loadDialogue);
    ASSERT_TRUE(game.RunUntil([&] { return game.IsShown("loadingDialogue/buttonPlay"); }));
    game.Tap("loadingDialogue/buttonPlay");
    game.Run(8_s);
    // Back to the first part and forward again, without a tap on any line, so the chapter has to
    // end where it began.
    for (const char* button : {"buttonSubChapterPrev", "buttonSubChapterNext"}) {
        game.Tap(button);
        game.Run(8_s);
    }
    EXPECT_EQ(chapter.CurrentSubChapter()->ID(), 101010402);
    EXPECT_EQ(G::Data().UserData->GetKeyValue("kindness")->value, "2");
}

TEST(WholeStory, SideStoriesCompleteNothing) {
    WholeStory game;
    game.StartAll();
    G::Popup()->ShowFloatingMainMenu();
    // Without any side story the loop would check nothing and the test would pass.
    ASSERT_FALSE(G::GameDB().DB->Shards.empty());
    for (const auto& shard : G::GameDB().DB->Shards) {
        SCOPED_TRACE(shard->FileName);
        game.ClosePopups();
        Chapter* current = G::Chapter().CurrentChapter();
        G::StatusBar()->StartShard(shard->FileName);
        game.Run(5_s);
        // Makes sure that the side story has really opened, because ReadUntilHome would also be
        // content with a home scene that was not left.
        EXPECT_EQ(Scenes::Active()->Name(), "SceneDialogue");
        EXPECT_TRUE(game.ReadUntilHome({"", 0.5_s, 1})) << "stands at: " << game.line;
        EXPECT_EQ(G::Chapter().CurrentChapter(), current);
        EXPECT_FALSE(current->Completed());
    }
}
