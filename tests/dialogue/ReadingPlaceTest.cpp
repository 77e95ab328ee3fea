/*
 * Leaves dialogues at many points, comes back and checks that line, stage and saved values are as
 * before. Reader plays parts of the real story by tapping and turns what is seen into text, so
 * that two visits can be compared as strings; LeftStage does the same with small files written in
 * the test. Leaving means saving first and then loading the dialogue anew, or replacing the whole
 * game. The places themselves are kept in Preferences, under keys that begin with
 * ReadingPlace::Key.
 */
#include <gtest/gtest.h>

#include "core/records/save/UserData.h"
#include "dialogue/panels/DialogueLine.h"
#include "dialogue/scene/UIDialogue.h"
#include "economy/player/PlayerManager.h"
#include "hidden_object/level/CoreEngineLoader.h"
#include "hidden_object/level/GameHiddenObject.h"
#include "menus/UIManager.h"
#include "menus/status/UIStatus.h"
#include "platform/data/Locales.h"
#include "platform/data/Preferences.h"
#include "platform/object/Scenes.h"
#include "saves/DataManager.h"
#include "story/managers/ChapterManager.h"
#include "support/KilledGame.h"
#include "support/PlayerGame.h"
#include "support/StageGame.h"

namespace {

// Reads a part of the real story, and can leave it.
struct Reader : PlayerGame {
    void Open(const std::string& file) {
        StartAtHome();
        G::Player().Save().VivUziv = 1000;
        // The file must belong to a sub-chapter, since the result is used unchecked. What comes
        // before it is completed through Prev, from the nearest back to the first.
        auto part = std::ranges::find(G::Chapter().SubChapters, file,
                                      [](auto& each) { return each->DialogueFile(); });
        for (SubChapter* before = (*part)->Prev; before; before = before->Prev) before->Complete();
        G::Chapter().GotoSubChapter((*part)->ID());
        Arrive();
    }

    // Without a word to the stage, as when the phone ends the game.
    void ComeBack() {
        // Saving comes first, because the dialogue that loads next can find just what has been
        // stored by then.
        G::Data().Save();
        G::UI()->ChangeState(StateMenu::loadDialogue);
        Run(2_s);
        Arrive();
    }

    // Until the player has something to read or to choose.
    bool Arrive() {
        // The button of the loading screen is tapped from within the condition, as it may appear
        // at any frame of the wait.
        auto isThere = [this] {
            if (IsShown("loadingDialogue/buttonPlay")) Tap("loadingDialogue/buttonPlay");
            return IsWaiting();
        };
        bool hasArrived = RunUntil(isThere, 60_s);
        Run(1_s);
        return hasArrived;
    }
    // A dialogue waits when taps count and the stage is at rest. An action that lets taps count is
    // a picture to look at; otherwise the panel must have finished its text or offer options.
    static bool IsWaiting() {
        using enum DialoguePanelStateEnum;
        UIDialogue* stage = UIDialogue::myInstance();
        if (!stage || !KD::isActive || !UIDialogue::canGoNextNode || stage->isAnimating) return false;
        const UIDialoguePanel* panel = stage->currentDialoguePanel;
        bool isPicture = KD::currentActionNode;
        return isPicture || (panel && (panel->panelState == idle || panel->panelState == showOption));
    }

    // What the player sees, and what the story knows.
    static std::string Describe() {
        UIDialogue* stage = UIDialogue::myInstance();
        if (!stage || !KD::isActive) return "nothing";
        std::string text;
        auto add = [&](const std::string& what) { text += what + "\n"; };
        if (KD::currentActionNode) {
            SceneObject* box = stage->currentDialoguePanel->OpenBox();
            Text* line = box ? box->GetComponentInChildren<Text>() : nullptr;
            add("!" + std::to_string(KD::currentActionNode->ID) + (line ? line->GetText() : ""));
        }
        if (!KD::currentActionNode) add(KD::nodeData->comments.at(size_t(KD::Here().line)));
        if (stage->imageBackground->sprite) add("in " + stage->imageBackground->sprite->name);
        if (stage->imageBackground->material) add("grey");
        // A sound that plays once may be over when the stage is described, so just a looping one
        // is listed.
        if (stage->sfxSource->loop && stage->sfxSource->Clip())
            add("hears " + stage->sfxSource->Clip()->name);
        for (const char* effect : {"flashback_effect(Clone)", "formerBackground"})
            if (!SceneObject::FindAll(effect).empty()) add(effect);
        for (UIDialogueCharacter* side :
             {stage->characterDialogueLeft.Get(), stage->characterDialogueRight.Get()})
            add(DescribeSide(*side));
        for (SceneObject* drone : SceneObject::FindAll("_imageDrone"))
            if (drone->IsActive() && drone->GetComponent<Image>()->color.a > 0) add("a swallow");
        // An action that ran a second time on the way back can show up here as a changed value.
        for (const char* key : {"sardines", "signed", "key", "tools", "flower", "ending", "card"})
            add(G::Data().UserData->GetKeyValue(key)->value);
        return text;
    }
    static std::string DescribeSide(UIDialogueCharacter& side) {
        bool isSeen = side.panelImageCharacter->IsActive() || side.phoneChat->IsActive();
        if (!side.IsOnStage() || !isSeen) return "-";
        // The picture's name is added only if the picture is active, since a side can also be seen
        // through its phone chat alone.
        std::string text = side.dialogueData->tag;
        if (side.panelImageCharacter->IsActive()) text += " " + side.dialogueData->sprite->name;
        if (side.portrait->LocalScale().x < 0) text += " turned";
        if (side.phoneChat->IsActive()) text += " writes below \"" + MessageBefore(side) + "\"";
        return text;
    }
    static std::string MessageBefore(const UIDialogueCharacter& side) {
        return side.messageBefore->IsActive() ? side.textBefore->GetText() : "";
    }
    void GoOn(size_t option) {
        ReadOn(option);
        Run(0.5_s);
        if (IsShown("UIPopupConfirmation/buttonOK")) Tap("UIPopupConfirmation/buttonOK");
        Run(0.5_s);
    }
};

// All that is seen on the way through a part.
std::vector<std::string> Read(const std::string& file, size_t option, bool leavesAtEachLine) {
    Reader game;
    game.Open(file);
    std::vector<std::string> seen;
    const SubChapter* part = G::Chapter().CurrentSubChapter();
    // Ends after 60 views, with the part, or when nothing to read comes up within a minute. Arrive
    // stands last because it taps and lets time pass, which must not happen once the part is over.
    while (seen.size() < 60 && G::Chapter().CurrentSubChapter() == part && !part->Completed() &&
           game.Arrive()) {
        // Leaves before describing, so that the text is about the restored stage and not the one
        // that was left.
        if (leavesAtEachLine) game.ComeBack();
        seen.push_back(game.Describe());
        game.GoOn(option);
    }
    return seen;
}

int CountPlaces() {
    return int(std::ranges::count_if(Preferences::Keys(),
                                     [](auto& key) { return key.starts_with(ReadingPlace::Key); }));
}

}  // namespace

TEST(ReadingPlace, EachLineIsFoundAsItWasLeft) {
    struct Case {
        const char* file;
        size_t option;
    };
    const Case cases[] = {{"s01e01c00-the-cat-objects", 1},     // a memory, in grey
                          {"s01e01c00-the-key-that-hums", 1},   // letters, and a telephone
                          {"s01e01c01-behind-the-atlases", 2},  // something flies through the picture
                          {"s01e01c02-the-sixth-button", 2}};   // somebody takes another one's place
    for (const Case& c : cases) {
        SCOPED_TRACE(c.file);
        std::vector<std::string> seen = Read(c.file, c.option, false);
        // Two empty lists would be equal as well, so the way must have been of some length.
        EXPECT_GT(seen.size(), 10u);
        EXPECT_EQ(Read(c.file, c.option, true), seen);
    }
}

TEST(ReadingPlace, EachChapterAndSideStoryHasItsOwn) {
    Reader game;
    game.StartAtHome();
    constexpr const char* sideStory = "s01e01c02-the-overdue-knight-01";
    // A chapter of 0 stands for the side story. The ASSERT inside leaves just this lambda, not the
    // test.
    auto open = [&](int chapter) {
        if (chapter) {
            G::Chapter().ForceUnlock(G::Chapter().GetChapter(chapter));
            G::Chapter().ChapterStart(chapter);
            G::UI()->ChangeState(StateMenu::loadDialogue);
        } else {
            G::StatusBar()->StartShard(sideStory);
        }
        game.Run(2_s);
        ASSERT_TRUE(game.Arrive());
    };
    auto isHome = [] { return Scenes::Active()->Name() == "SceneHome"; };
    // The side story has to stay last: the second loop stops with it still open, and the lines
    // below read it to its end.
    const int stories[] = {ChapterManager::ChapterOneID, ChapterManager::ChapterOneID + 1, 0};
    std::map<int, std::string> left;
    for (int story : stories) {
        open(story);
        std::string first = game.Describe();
        for (int line = 0; line < 3; ++line) game.GoOn(1);
        game.Arrive();
        left[story] = game.Describe();
        EXPECT_NE(left[story], first);
        game.Tap("UIDialogue/buttonClose");
        game.Run(1_s);
        game.Tap("buttonOK");
        ASSERT_TRUE(game.RunUntil(isHome));
    }
    EXPECT_EQ(CountPlaces(), 3);
    for (int story : stories) {
        open(story);
        EXPECT_EQ(game.Describe(), left[story]) << story;
        if (!story) break;
        G::UI()->ChangeState(StateMenu::home);
        ASSERT_TRUE(game.RunUntil(isHome));
    }
    // At its end a side story leads home by itself; the limit of 100 keeps a dialogue that never
    // ends from hanging the test.
    for (int line = 0; line < 100 && !isHome(); ++line) game.GoOn(1);
    ASSERT_TRUE(game.RunUntil(isHome));
    EXPECT_EQ(CountPlaces(), 2) << "the side story has been read to its end";
}

TEST(ReadingPlace, SpeaksTheLanguageOfToday) {
    Reader game;
    game.Open("s01e01c00-the-key-that-hums");
    auto before = [] {
        auto speaker =
            dynamic_cast<UIDialogueCharacter*>(UIDialogue::myInstance()->currentDialoguePanel.Get());
        return speaker && speaker->phoneChat->IsActive() ? Reader::MessageBefore(*speaker) : "";
    };
    // Looks for the first telephone chat that shows an earlier message above the current one, as
    // that message is the part to be restored.
    for (int line = 0; line < 40 && before().empty(); ++line) game.GoOn(1);
    std::string english = before();
    ASSERT_NE(english, "");
    G::Data().Save();
    Locales::Select("de");
    game.ComeBack();
    // The earlier message has to come back in the new language, as a translation of its text
    // without formatting, and not in the words that were shown when the game was saved.
    EXPECT_EQ(before(), DialogueLine::Translate(DialogueLine::RemoveUTF8Format(english)));
    EXPECT_NE(before(), english);
}

// As often as the phone ends the game.
TEST(ReadingPlace, AWonLevelIsNotAskedAgain) {
    std::optional<Reader> game(std::in_place);
    game->Open("s01e01c01-the-pressed-flower");
    // The start button can already be there beneath the loading panel, where a tap would not reach
    // it.
    auto isLevelThere = [&] { return game->IsShown("StartButton") && !game->IsShown("PanelLoading"); };
    for (int line = 0; line < 40 && !isLevelThere(); ++line) game->GoOn(1);
    ASSERT_TRUE(isLevelThere());

    // The optional receives another game here. The lambdas hold it by reference and therefore go
    // on with the new one.
    auto restart = [&] {
        KilledGame().Replace(game);
        game->StartAtHome();
        G::Chapter().ContinueStory();
        G::UI()->ChangeState(StateMenu::loadDialogue);
    };
    G::Data().Save();
    restart();
    EXPECT_TRUE(game->RunUntil([&] {
        if (game->IsShown("loadingDialogue/buttonPlay")) game->Tap("loadingDialogue/buttonPlay");
        return isLevelThere();
    })) << "it has not been played yet";
    game->Tap("StartButton");
    EXPECT_TRUE(game->RunUntil([] { return G::GameHiddenObject() && G::GameHiddenObject()->isStarted; }));
    for (int found = 0; found < 100 && !G::CoreEngineLoader()->isWon; ++found) {
        game->FindOne();
        game->Run(1_s);
    }
    // The test does not ask for a save after the win, so what the game has stored by itself must
    // be enough to lead past the level.
    restart();
    game->Arrive();
    EXPECT_NE(game->Describe().find("My things!"), std::string::npos) << game->Describe();
}

namespace {

struct LeftStage : StageGame {
    std::string Return() {
        G::Data().OnSaving();
        return Reload();
    }
    // Apart from Return, so that a test can change something between saving and loading. The old
    // stage and the loaded dialogue must both be gone before the new stage is made.
    std::string Reload() {
        Stage().object->Destroy();
        KD::ResetDiags();
        Frame();
        // The actions in the written files call the stage by this name.
        Load("Dialogue/UIDialogue")->name = "UIDialogue";
        Settle();
        return Shown();
    }
};

}  // namespace

TEST(ReadingPlace, NothingHappensTwice) {
    LeftStage game;
    game.Write(1, R"(1 (Wren-1) Ask. > !2
                     !2 (cat=+1) UIDialogue.KVP_Set type=5 > !3
                     !3 UIDialogue.KELD_WaitSeconds wait type=4 > !4
                     !4 UIDialogue.UI_DialogueCheckPointStart type=3 int=2 > 5
                     5? (Wren-1 optionType=optionText) What?|who > 6|where > 7
                     6 (Wren-1) me|and you > !8
                     7 (Wren-1) here > !9
                     !8 UIDialogue.UI_DialogueCheckPointFinish wait type=3 int=1 > 10
                     !9 UIDialogue.UI_DialogueCheckPointFinish wait type=3 int=2 > 10
                     10 (Wren-1) enough)");
    game.Open();
    game.Tap();
    game.Frame();
    EXPECT_EQ(game.Return(), "What?") << "while an action takes its time";
    EXPECT_EQ(game.User().GetKeyValue("cat")->value, "1");
    EXPECT_EQ(game.Choose(1), "me");
    EXPECT_EQ(game.Next(), "and you");
    EXPECT_EQ(game.Return(), "and you");
    // Though the file names 10 as the successor of !8, the question returns while option 2 is
    // unvisited. The first visit must survive the next Return, or !9 would lead back here instead
    // of to 10.
    EXPECT_EQ(game.Next(), "What?");
    EXPECT_EQ(game.Return(), "What?");
    EXPECT_EQ(game.Choose(2), "here");
    EXPECT_EQ(game.Next(), "enough") << "both options have been visited";
}

// Nothing of the part before is in the file that is open now.
TEST(ReadingPlace, WhoCameAlongFromThePartBeforeStaysOnTheStage) {
    LeftStage game;
    game.Write(1, "1 (Wren-1) one > 2 \n 2 (Iris-2) two");
    game.Write(2, "11 (Wren-1) three");
    game.Open();
    game.Next();
    EXPECT_EQ(game.Next(), "three");
    auto listener = [&] {
        const UIDialogueCharacter& side = *game.Stage().characterDialogueRight;
        return side.IsOnStage() ? side.dialogueData->tag : "nobody";
    };
    EXPECT_EQ(listener(), "Iris-2");
    // The second round leaves a stage that was itself restored, so the listener must be stored
    // again from there.
    for (int time = 0; time < 2; ++time) {
        EXPECT_EQ(game.Return(), "three");
        EXPECT_EQ(listener(), "Iris-2");
    }
}

TEST(ReadingPlace, AsksAgainHowToGoOnAfterTheChapter) {
    LeftStage game;
    game.Write(1, "1 (Wren-1) one > 2 \n 2 (Wren-1) last > !3 \n !3 UIDialogue.ShowChapterEnded");
    game.Open();
    game.Next();
    game.Tap();
    game.Run(5_s);
    EXPECT_TRUE(game.IsShown("continueButton"));
    // The chapter has no line left to show, so the way back must reach the action that offers the
    // button.
    game.Return();
    EXPECT_TRUE(game.IsShown("continueButton"));
}

TEST(ReadingPlace, CountsForTheSameTextInTheSamePlayOnly) {
    struct Case {
        const char* change;
        std::function<void(LeftStage&)> make;
        const char* line;
    };
    // A place holds just for the text, the play and the game in which it was stored. If one of
    // them has changed, reading begins at the first line.
    const Case cases[] = {
        {"none", [](LeftStage&) {}, "two"},
        {"another text", [](LeftStage& game) { game.Write(1, "1 (Wren-1) one > 2 \n 2 (Wren-1) 2"); }, "one"},
        {"read again", [](LeftStage& game) { ++game.At(StageGame::First)->Save().PlayNumber; }, "one"},
        {"another game", [](LeftStage&) { G::Data().OnGameReplaced(); }, "one"},
    };
    for (const Case& c : cases) {
        LeftStage game;
        game.Write(1, "1 (Wren-1) one > 2 \n 2 (Wren-1) two");
        game.Open();
        EXPECT_EQ(game.Next(), "two");
        G::Data().OnSaving();
        c.make(game);
        // Reload and not Return: another save after the change would store a new place that fits
        // it, and nothing would be tested.
        EXPECT_EQ(game.Reload(), c.line) << c.change;
    }
}

TEST(ReadingPlace, NobodyComesBackToABrokenLine) {
    Reader game;
    game.Open("s01e01c01-behind-the-atlases");
    game.GoOn(1);
    G::Data().Save();
    EXPECT_EQ(CountPlaces(), 1);
    game.ExpectError("Could not find a Node");
    // The file has no such node. The failure must also remove the stored place, so that the player
    // is not led back to it.
    KD::SetNode(7777);
    game.Run(5_s);
    EXPECT_EQ(CountPlaces(), 0);
}
