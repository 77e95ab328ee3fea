/*
 * Runs the whole game to check the way from opening a chapter to its first line, including
 * downloads, files that fail to come, and players who leave halfway. LoadingGame offers two ways
 * in: OpenPrologue starts the game as a new player whose prologue must be downloaded, while
 * OpenChapter needs a game already started and ends at a loading page that waits for its button.
 * IsReadyToPlay, HasLine and IsHome let game time pass until the state is reached and return false
 * if it never is. Answers of the fake backend and changed database rows have to be in place before
 * the loading they are meant to affect.
 */
#include <gtest/gtest.h>

#include "backend/GameDBEngine.h"
#include "backend/records/LocalCopy.h"
#include "backend/records/ResourceCatalogue.h"
#include "core/config/LocalConfig.h"
#include "core/records/db/GameDB.h"
#include "devtools/DebugConsole.h"
#include "dialogue/loading/UILoadingDialogue.h"
#include "dialogue/scene/UIDialogue.h"
#include "menus/UIManager.h"
#include "menus/status/UIStatus.h"
#include "platform/data/Files.h"
#include "platform/data/Folders.h"
#include "platform/object/Scenes.h"
#include "story/features/EasterEggManager.h"
#include "story/managers/ChapterManager.h"
#include "support/OwnContent.h"
#include "support/PlayerGame.h"
#include "support/SmallDialogue.h"

namespace {

// The whole game, with the real dialogues.
struct LoadingGame : PlayerGame {
    LoadingGame() { AcceptAgreement(); }
    // As after an update of the content: the prologue that came with the install is no more of use.
    void DownloadPrologue() {
        // Works on a copy inside the test's own folder, so the changed manifest never touches the
        // shipped files that other tests use.
        std::string shipped = folder / "shipped", manifest = shipped + "/streaming_assets_manifest.json";
        std::filesystem::copy(Folders::Shipped(), shipped, std::filesystem::copy_options::recursive);
        Folders::Shipped() = shipped;
        ListStreamingAssets list;
        ReadJson(Files::Read(manifest).value(), list);
        // Takes the Android files off the list except the main atlas, the bundle index and the
        // JSON files. They still lie in the copied folder, but what is not listed has to be
        // downloaded.
        std::erase_if(list.files, [](const std::string& file) {
            return file.starts_with("/Android") && !file.ends_with("/atlas_main") &&
                   !file.ends_with("/assetbundles") && !file.ends_with(".json");
        });
        Files::Write(manifest, WriteJson(list));
    }
    void OpenPrologue() {
        // Both the manifest and knowsPrologue must be changed before StartAll, which leads a
        // player who does not know the prologue straight into it.
        DownloadPrologue();
        knowsPrologue = false;
        StartAll();
    }
    static void OpenChapter(int id) {
        Chapter* chapter = G::Chapter().GetChapter(id);
        // Unlocked first, so that any chapter can be opened whatever the player has reached.
        G::Chapter().ForceUnlock(chapter);
        G::Chapter().ChapterStart(chapter);
        G::UI()->ChangeState(StateMenu::loadDialogue);
    }
    bool IsReadyToPlay() {
        return RunUntil([this] { return IsShown("loadingDialogue/buttonPlay"); });
    }
    bool HasLine() {
        // The dialogue may be active before its first panel exists, so both are needed before a
        // line can be said to stand on the stage.
        return RunUntil([] { return KD::isActive && UIDialogue::myInstance()->currentDialoguePanel; });
    }
    bool IsHome() {
        return RunUntil([] { return Scenes::Active()->Name() == "SceneHome"; });
    }
    static void Rename(size_t part, const std::string& file) {
        // The rows are there only once the database is initialized, so the change is hung on that
        // event, and Rename has to be called before the start. The lambda runs long after this
        // method has returned, hence the captures by value.
        G::GameDB().OnInitialized += [=] { G::GameDB().DB->SubChapters[part]->DialogueFile = file; };
    }
};

}  // namespace

TEST(DialogueLoading, BeginsThePrologueByItselfAndFetchesTheRestMeanwhile) {
    LoadingGame game;
    game.OpenPrologue();
    ASSERT_TRUE(game.HasLine());
    EXPECT_EQ(UIDialogue::myInstance()->keldAssign->assignedDialogue, "s01e01c00-closing-time");
    // The first line is already on the stage; this is time for the remaining files to come in
    // behind it.
    game.Run(40_s);
    EXPECT_FALSE(UILoadingDialogue::Instance()->isDownloadingDialogueData);
    for (const char* name : {"s01e01c00-the-key-that-hums", "lamp-room", "vfx_lamp-room"})
        EXPECT_TRUE(LocalCopy(name).Exists()) << name;
}

TEST(DialogueLoading, FillsItsBarOnceForAllDownloads) {
    LoadingGame game;
    game.OpenPrologue();
    game.RunUntil([&] { return game.IsShown("loadingDialogue/panelProgress"); });
    int former = 0;
    game.RunUntil([&] {
        // The condition is evaluated again and again during the wait and doubles as the check that
        // the number never falls. It reads the text before asking whether the panel is gone, so
        // the last value, which must be 100, is not lost.
        int percentage = std::stoi(game.TextOf("loadingDialogue/textPercentage"));
        EXPECT_GE(percentage, former);
        former = percentage;
        return !game.IsShown("loadingDialogue/panelProgress");
    });
    EXPECT_EQ(former, 100);
}

TEST(DialogueLoading, WaitsForPlayBeforeOtherChapters) {
    LoadingGame game;
    game.StartAll();
    // The same chapter is opened twice. The label changes on the second visit, because the chapter
    // has been begun by then.
    for (const char* label : {"Begin", "Turn the page"}) {
        game.OpenChapter(ChapterManager::ChapterOneID);
        ASSERT_TRUE(game.IsReadyToPlay());
        EXPECT_EQ(game.TextOf("loadingDialogue/buttonPlay"), label);
        // Ample time for the dialogue to begin by itself, which it must not do here.
        game.Run(5_s);
        EXPECT_FALSE(KD::isActive);
        game.Tap("loadingDialogue/buttonPlay");
        EXPECT_TRUE(game.HasLine());
        G::UI()->ChangeState(StateMenu::home);
        ASSERT_TRUE(game.IsHome());
    }
}

TEST(DialogueLoading, SharesTheChaptersQuoteWithoutItsButtons) {
    LoadingGame game;
    game.StartAll();
    game.OpenChapter(ChapterManager::ChapterOneID);
    ASSERT_TRUE(game.IsReadyToPlay());
    game.Run(1_s);
    // Looked up after the chapter was opened, since it depends on the story being played.
    EasterEgg* quote =
        G::EasterEgg().GetEasterEgg(G::UI()->CurrentPlayingStoryData(), EasterEggType::ChapterQuote);
    game.Tap("shareQuote");
    // The buttons vanish at once so that they are not in the shared picture, and are back a second
    // later.
    EXPECT_FALSE(game.IsShown("loadingDialogue/buttonPlay"));
    EXPECT_FALSE(game.IsShown("shareQuote"));
    game.Run(1_s);
    EXPECT_TRUE(quote->Bought());
    EXPECT_FALSE(KD::isActive) << "the page has not been turned";
    EXPECT_TRUE(game.IsShown("shareQuote"));
    game.Tap("loadingDialogue/buttonPlay");
    EXPECT_TRUE(game.HasLine());
}

TEST(DialogueLoading, FindsPicturesOfTheInterfaceAsWell) {
    LoadingGame game;
    game.StartAll();
    // Gives the game a content folder inside the test's own, so that the file written below does
    // not end up among the real ones.
    UseContentIn(game.folder / "content");
    Json file = SmallDialogue("1 You have found a key.");
    file.Set("pd_sprite_0", "Pictures/item_key.png");
    Files::Write(Folders::Content() + "/texts/Dialogues/VRQ-001-keys/keys.json", file.Write());
    LocalConfig::Instance().isUsingRemoteConfig = false;
    LocalConfig::Instance().GameSettingList[0].IsUsingOnlineDialogue = false;
    game.OpenChapter(ChapterManager::ChapterOneID);
    // Takes the place of the chapter's own file, as long as it is set before the loading page
    // comes to look for it.
    G::Chapter().subChapterFileName = "keys";
    ASSERT_TRUE(game.IsReadyToPlay());
    game.Run(1_s);
    game.Tap("loadingDialogue/buttonPlay");
    ASSERT_TRUE(game.RunUntil([] { return KD::isActive; }));
    ASSERT_TRUE(KD::nodeData->sprite);
    EXPECT_EQ(KD::nodeData->sprite->name, "item_key");
}

TEST(DialogueLoading, PlaysOnlyThePartThatWasAskedForLast) {
    LoadingGame game;
    game.OpenPrologue();
    ASSERT_TRUE(game.HasLine());
    std::vector<int> begun;
    KD::OnNodeChange +=
        Callback<KD::NodeDataPtr>([&](KD::NodeDataPtr node) { begun.push_back(node->nodeID); });
    std::vector<SubChapter*> parts = G::Chapter().CurrentChapter()->SubChapters();
    // The requests come 0.4 seconds apart, while earlier ones may still be loading, and include
    // repeats and a step back. Only the last, part 3, may reach the stage.
    for (int part : {2, 2, 1, 3, 3, 3}) {
        G::Chapter().CurrentChapter()->SetCurrentSubChapter(parts[size_t(part)]);
        UIDialogue::myInstance()->CheckSubChapter();
        game.Run(0.4_s);
    }
    ASSERT_TRUE(game.RunUntil([] { return KD::isActive; }));
    EXPECT_FALSE(game.IsShown("panelLoadingSubChapter")) << "the stage is free before the part begins";
    game.Run(5_s);
    EXPECT_EQ(UIDialogue::myInstance()->keldAssign->assignedDialogue, parts[3]->DialogueFile());
    // Exactly one node was entered in all this time, so no earlier request began late and the part
    // asked for three times did not begin three times.
    EXPECT_EQ(begun.size(), 1u);
}

TEST(DialogueLoading, LeadsHomeWhenTheFileIsMissingAndOnlyThen) {
    // A chapter cannot start without its first part, so the player is sent home with a message.
    // When the second part is the one not found, the error is logged but the chapter can still be
    // played.
    for (bool isNeeded : {true, false}) {
        SCOPED_TRACE(isNeeded);
        LoadingGame game;
        game.StartAll();
        std::vector<SubChapter*> parts = G::Chapter().GetChapter(ChapterManager::ChapterOneID)->SubChapters();
        for (const auto& row : G::GameDB().DB->SubChapters)
            if (row->Id == parts[isNeeded ? 0 : 1]->ID()) row->DialogueFile = "nowhere";
        game.ExpectError("'nowhere' not found");
        game.OpenChapter(ChapterManager::ChapterOneID);
        EXPECT_EQ(game.IsReadyToPlay(), !isNeeded);
        EXPECT_EQ(Scenes::Active()->Name(), isNeeded ? "SceneHome" : "SceneDialogue");
        EXPECT_EQ(game.IsShown("UIPopupConfirmation"), isNeeded);
    }
}

TEST(DialogueLoading, LetsPartsShareAFile) {
    LoadingGame game;
    // The second part now names the file of the first, so the same file is asked for twice during
    // one loading.
    game.Rename(1, "s01e01c00-closing-time");
    game.OpenPrologue();
    EXPECT_TRUE(game.HasLine());
}

TEST(DialogueLoading, CanBeLeftWithoutNetwork) {
    LoadingGame game;
    // An endless delay means that the answer never comes, so the prologue stays on its loading
    // page. It has to be set before the start, which requests the file.
    game.backend.On("s01e01c00-closing-time", "", {.delay = Seconds(INFINITY)});
    game.OpenPrologue();
    game.Run(10_s);
    game.Tap("UIDialogue/buttonClose");
    game.Run(1_s);
    // Closing asks first, and only this confirmation leads home.
    game.Tap("buttonOK");
    EXPECT_TRUE(game.IsHome());
}

TEST(DialogueLoading, StaysAwayOnceThePlayerHasLeft) {
    LoadingGame game;
    game.OpenPrologue();
    ASSERT_TRUE(game.HasLine());
    UIDialogue::myInstance()->ButtonPressedExit();
    UIDialogue::myInstance()->ExitDialogue();
    // Comes after the exit and must neither load a part nor bring the dialogue back. The three
    // seconds below give it time to show if it did.
    UIDialogue::myInstance()->CheckSubChapter();  // a way to another part had begun
    EXPECT_TRUE(game.IsHome());
    game.Run(3_s);
    EXPECT_EQ(G::UI()->currentStateMenu, StateMenu::home);
    EXPECT_FALSE(game.IsShown("UIPopupConfirmation")) << "the question whether to leave";
}

// By the small menu, and by a notification.
TEST(DialogueLoading, EndsASideStoryWhereverThePlayerGoes) {
    LoadingGame game;
    game.StartAtHome();
    // Remembered before the side story, which takes its place as the current chapter. Leaving must
    // bring this one back, also in the second round.
    const Chapter* chapter = G::Chapter().CurrentChapter();
    for (bool byMenu : {true, false}) {
        G::StatusBar()->StartShard("s01e01c02-the-overdue-knight-01");
        ASSERT_TRUE(game.IsReadyToPlay());
        EXPECT_NE(G::Chapter().CurrentChapter(), chapter);
        game.Run(1_s);
        game.Tap("loadingDialogue/buttonPlay");
        ASSERT_TRUE(game.HasLine());
        if (byMenu) {
            game.Tap("extraButton");
            game.Tap("storyBackgroundButton");
        } else {
            G::UI()->ChangeState(StateMenu::storyBackground);
        }
        EXPECT_TRUE(game.RunUntil([] { return Scenes::Active()->Name() == "SceneStoryBackground"; }));
        EXPECT_EQ(G::Chapter().CurrentChapter(), chapter) << byMenu;
    }
}

TEST(DialogueLoading, GivesWayToAnotherChapter) {
    LoadingGame game;
    game.StartAll();
    for (int chapter : {ChapterManager::ChapterOneID, ChapterManager::ChapterOneID + 1}) {
        // In the second round the first chapter is still waiting at its play button, and opening
        // the next must replace it.
        game.OpenChapter(chapter);
        game.Run(5_s);
        ASSERT_TRUE(game.IsReadyToPlay());
    }
    game.Tap("loadingDialogue/buttonPlay");
    ASSERT_TRUE(game.HasLine());
    // The loop ended with the later chapter, so its first part has to be the one that plays.
    EXPECT_EQ(UIDialogue::myInstance()->keldAssign->assignedDialogue,
              G::Chapter().CurrentChapter()->FirstSubChapter->DialogueFile());

    game.Run(3_s);
    const SubChapter* first = G::Chapter().CurrentSubChapter();
    G::DebugConsole()->FindButton("Complete Sub Chapter", DebugCategory::Story)->btn->OnClick();
    EXPECT_NE(G::Chapter().CurrentSubChapter(), first) << "developers can still skip parts";
}

TEST(DialogueLoading, DoesNotWaitForeverForAPicture) {
    LoadingGame game;
    game.backend.On("street-thornwake", "", {.delay = Seconds(INFINITY)});
    game.OpenPrologue();
    bool hasLine = game.RunUntil(
        [&] {
            // Tapping as part of the wait moves the game on wherever it stands still for the
            // player, so only the picture that never comes could hold it up.
            game.TapAt({960, 600});
            return KD::isActive && UIDialogue::myInstance()->currentDialoguePanel;
        },
        90_s);
    EXPECT_TRUE(hasLine);
}

// It came with the install.
TEST(DialogueLoading, BeginsThePrologueWithoutADownload) {
    LoadingGame game;
    // Posts still reach the server, but any other request waits forever. OpenPrologue is not used
    // here, so the manifest still lists the shipped files, and a dialogue that begins within ten
    // seconds cannot have waited for a download.
    game.backend.Otherwise([&](const FakeWeb::Request& request) {
        return request.isPost ? game.server.Handle(request) : FakeWeb::Response{.delay = Seconds(INFINITY)};
    });
    game.knowsPrologue = false;
    game.StartAll();
    EXPECT_TRUE(game.RunUntil([] { return KD::isActive; }, 10_s));
}

TEST(DialogueLoading, TakesWhatAuthorsHaveChangedSinceTheStart) {
    LoadingGame game;
    game.StartAll();
    for (ResourceFile& file : G::GameDB().ProjectResource->ResourceFiles)
        if (file.FileName == "s01e01c01-behind-the-atlases") file.CRC32 = "former";
    for (const char* error : {"trying to load from cache", "cache load failed"}) game.ExpectError(error);
    LoadingGame::OpenChapter(ChapterManager::ChapterOneID);
    EXPECT_TRUE(game.IsReadyToPlay());
}

// Home leads past it, for good.
TEST(DialogueLoading, ThePrologueCanBeTriedAgainWhenTheServerKeptSendingDamage) {
    for (const char* answer : {"buttonOK", "buttonCancel"}) {
        SCOPED_TRACE(answer);
        LoadingGame game;
        bool isWell = false;
        // Looks at isWell on each request, so the server can recover in the middle of the test
        // without a new answer being set up.
        auto respond = [&](const FakeWeb::Request& request) {
            return isWell ? game.server.Handle(request) : FakeWeb::Response{.body = "damaged"};
        };
        game.backend.On("s01e01c00-closing-time", "", respond);
        // Eight attempts with two errors each make 16 expected errors. They have to be announced
        // before the start causes them.
        for (int tries = 0; tries < 8; ++tries)
            for (const char* error : {"trying to load from cache", "cache load failed"})
                game.ExpectError(error);
        game.OpenPrologue();
        ASSERT_TRUE(game.RunUntil([&] { return game.IsShown("UIPopupConfirmation"); }, 150_s));
        // The server recovers before the answer is given, so that trying again can succeed.
        isWell = true;
        game.Run(1_s);
        game.Tap("UIPopupConfirmation/" + std::string(answer));
        // Compared as text, because == between two const char* would compare addresses.
        bool triesAgain = answer == std::string_view("buttonOK");
        EXPECT_TRUE(triesAgain ? game.HasLine() : game.IsHome());
        game.Run(1_s);
        EXPECT_EQ(G::Chapter().CurrentChapter()->ID(),
                  triesAgain ? ChapterManager::PrologueID : ChapterManager::ChapterOneID);
        EXPECT_FALSE(game.IsShown("UIPopupConfirmation"));
    }
}
