#include <gtest/gtest.h>

#include "backend/GameDBEngine.h"
#include "core/records/db/GameDB.h"
#include "dialogue/scene/UIDialogue.h"
#include "economy/player/PlayerManager.h"
#include "menus/UIManager.h"
#include "menus/popups/UIPopupManager.h"
#include "menus/status/UIStatus.h"
#include "platform/object/Scenes.h"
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

    void Press(size_t option) {
        if (IsShown("PanelLoading")) return;
        if (IsShown("UIPopupTutorial")) return TapAt(Vector2{960, 500});
        for (const char* button : {"UIPopupConfirmation/buttonOK", "UIPopupChapterEnded/continueButton",
                                   "popupChapterComplete/closeButton", "loadingDialogue/buttonPlay",
                                   "UIPopupLevelUp/confirmButton", "panelGlobalReward/buttonClaim",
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
        for (Seconds played; played < 1500_s; played = played + reader.pause) {
            Run(reader.pause);
            if (KD::nodeData && !KD::nodeData->comments.empty()) line = KD::nodeData->comments[0];
            if (Scenes::Active()->Name() == "SceneHome") return true;
            if (UIDialogue::myInstance()) Press(reader.option);
        }
        return false;
    }
    std::string line;  // the last one
};

}  // namespace

TEST(WholeStory, ThePrologueLeadsHomeHoweverItIsRead) {
    const Reader readers[] = {{"slowly", 3_s, 1}, {"tapping all the time", 0.11_s, 2}, {"fast", 0.4_s, 3}};
    for (const Reader& reader : readers) {
        SCOPED_TRACE(reader.who);
        WholeStory game;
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
    for (const auto& chapter : G::Chapter().Chapters) {
        if (!chapter->IsAvailable() || !chapter->FirstSubChapter) continue;
        SCOPED_TRACE(chapter->Name());
        game.ClosePopups();
        G::Player().Save().VivUziv = 1000;
        G::Chapter().ForceUnlock(chapter.get());
        G::Chapter().ChapterStart(chapter.get());
        G::UI()->ChangeState(StateMenu::loadDialogue);
        game.Run(5_s);
        EXPECT_TRUE(game.ReadUntilHome({"", 0.5_s, 1 + option++ % 3})) << "stands at: " << game.line;
        EXPECT_TRUE(chapter->Completed());
    }
    EXPECT_GT(option, 3u);
}

TEST(WholeStory, SideStoriesCompleteNothing) {
    WholeStory game;
    game.StartAll();
    G::Popup()->ShowFloatingMainMenu();
    ASSERT_FALSE(G::GameDB().DB->Shards.empty());
    for (const auto& shard : G::GameDB().DB->Shards) {
        SCOPED_TRACE(shard->FileName);
        game.ClosePopups();
        Chapter* current = G::Chapter().CurrentChapter();
        G::StatusBar()->StartShard(shard->FileName);
        game.Run(5_s);
        EXPECT_EQ(Scenes::Active()->Name(), "SceneDialogue");
        EXPECT_TRUE(game.ReadUntilHome({"", 0.5_s, 1})) << "stands at: " << game.line;
        EXPECT_EQ(G::Chapter().CurrentChapter(), current);
        EXPECT_FALSE(current->Completed());
    }
}
