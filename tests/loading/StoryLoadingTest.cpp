/*
 * Plays the story's loading screen and the timeline against a fake backend, and checks what is
 * fetched, what is visible meanwhile and which scene the player ends in. The fixture starts a game
 * with the agreement accepted; OpenStory and OpenTimeline change the menu state and wait until the
 * scene is there. Tests then steer the backend's answers, tap buttons and let game time pass.
 * StoryPicture does the same with drawing switched on, so that the brightness of the screen can be
 * measured.
 */
#include <gtest/gtest.h>

#include <cmath>
#include <numeric>

#include "backend/GameDBEngine.h"
#include "backend/download/DownloadEngine.h"
#include "backend/records/LocalCopy.h"
#include "core/records/db/GameDB.h"
#include "loading/UILoadingStory.h"
#include "menus/UIManager.h"
#include "platform/data/Files.h"
#include "platform/object/Scenes.h"
#include "story/managers/ChapterManager.h"
#include "story/managers/StoryManager.h"
#include "support/PlayerGame.h"

namespace {

struct StoryLoading : testing::Test {
    PlayerGame game;

    explicit StoryLoading(TestGame::Options options = {}) : game(options) {
        game.AcceptAgreement();
        game.StartAll();
        game.Run(1_s);
    }
    void Open(StateMenu state, const std::string& scene) {
        G::UI()->ChangeState(state);
        // A failed ASSERT leaves only this helper; the test that called it goes on.
        ASSERT_TRUE(ComesTo(scene));
        game.Run(1_s);
    }
    void OpenStory() { Open(StateMenu::loadingStory, "SceneLoadingStory"); }
    void OpenTimeline() { Open(StateMenu::storyBackground, "SceneStoryBackground"); }
    bool ComesTo(const std::string& scene, Seconds atMost = 60_s) {
        return game.RunUntil([&] { return Scenes::Active()->Name() == scene; }, atMost);
    }
    std::string File(const std::string& name) const { return LocalCopy(name).Path(); }

    // The server does not have it until `isFound`.
    void Miss(const std::string& file, int times = 2) {
        // The flag is read anew at each request, so a test can set it midway and the next attempt
        // gets the real file from the server.
        game.backend.On(file, "", [this](const FakeWeb::Request& request) -> FakeWeb::Response {
            if (!isFound) return {.status = 404};
            return game.server.Handle(request);
        });
        // Until the job has ended it is tried a second time.
        for (const char* error : {"trying to load from cache", "cache load failed"})
            for (int i = 0; i < times; ++i) game.ExpectError(error);
    }
    // Shared by all files given to Miss: setting it releases them all at once.
    bool isFound = false;
};

struct StoryPicture : StoryLoading {
    StoryPicture() : StoryLoading({.width = 320, .height = 180, .draw = true}) {}
};

// Takes each pixel as opaque: the four channels are summed per pixel, the 255 of alpha is taken
// off and the rest shared among three colours. White gives (1020 - 255) / 3 = 255, black (255 -
// 255) / 3 = 0.
double Brightness(const Pixels& picture) {  // 0 to 255
    double sum = std::accumulate(picture.rgba.begin(), picture.rgba.end(), 0.0);
    return (sum / (picture.width * picture.height) - 255) / 3;
}

}  // namespace

TEST_F(StoryLoading, FetchesTheStoryAndLeadsIntoItsFirstDialogueOnce) {
    G::GameDB().DB->Chapters.back()->IsAvailable = false;
    // An unplayed prologue is what leads into the dialogue. Arriving there marks it as played, so
    // the second visit below ends at home instead.
    G::Chapter().GetChapter(ChapterManager::PrologueID)->Save().Played = false;
    OpenStory();
    ASSERT_TRUE(ComesTo("SceneDialogue"));
    Chapter* chapter = G::Chapter().CurrentChapter();
    EXPECT_TRUE(chapter->Played());
    for (const char* file :
         {"bg_loading_story-1", "atlas_shopitem-1", "frame_big-1", "s01e01c01-a-book-that-bites"})
        EXPECT_TRUE(Files::Exists(File(file))) << file;
    const std::string& lastPart = G::GameDB().DB->SubChapters.back()->DialogueFile;
    EXPECT_FALSE(Files::Exists(File(lastPart))) << "its chapter is not released";

    // The count before the second visit is kept, because the file was already requested during the
    // first.
    size_t requests = game.backend.Requests("frame_big-1").size();
    OpenStory();
    EXPECT_TRUE(ComesTo("SceneHome"));
    EXPECT_EQ(game.backend.Requests("frame_big-1").size(), requests) << "it is there already";
}

TEST_F(StoryLoading, CanBeLeft) {
    OpenStory();
    game.Tap("buttonClose");
    game.Run(1_s);
    game.Tap("buttonOK");
    EXPECT_TRUE(ComesTo("SceneStoryMenu"));

    OpenStory();
    game.Tap("buttonPlay");
    EXPECT_TRUE(ComesTo("SceneHome", 2_s));
    EXPECT_EQ(G::Download().NumOfJobs(), 1) << "the main one";
    // Long enough for a download left behind to finish; it must not move the player out of the
    // home scene.
    game.Run(20_s);
    EXPECT_EQ(Scenes::Active()->Name(), "SceneHome");
}

TEST_F(StoryLoading, SharesPicturesOfTheStoryWithoutItsControls) {
    struct Case {
        const char* control;
        bool isOnStoryPicture;
    };
    const Case cases[] = {
        {"progressBar", false}, {"buttonShare", false}, {"buttonClose", false}, {"buttonPlay", true}};
    OpenStory();
    game.Tap("buttonShare");
    // Looked at directly after the tap, while the controls are hidden for the picture. buttonPlay
    // stays, and five frames later all four are back.
    for (const Case& c : cases) EXPECT_EQ(game.IsShown(c.control), c.isOnStoryPicture) << c.control;
    game.Frames(5);
    for (const Case& c : cases) EXPECT_TRUE(game.IsShown(c.control)) << c.control;

    OpenTimeline();
    game.Tap("buttonShare");
    // The timeline hides nothing: even the two controls that vanish on the loading screen stay
    // visible after the tap.
    for (const char* control : {"progressBar", "buttonShare", "buttonPlay"})
        EXPECT_TRUE(game.IsShown(control)) << control;
}

TEST_F(StoryLoading, HasOneDownloadAtATime) {
    OpenStory();
    auto& screen = game.Get<UILoadingStory>("loading");
    // The screen's own download is stopped first, so that the jobs counted below come from the
    // list set here.
    screen.StopDownload();
    screen.listDownloadFiles = {"frame_big-1"};
    // The second start must not add a job: one for the screen and the main one make two.
    for (int i = 0; i < 2; ++i) screen.StartDownload();
    game.Frames(2);
    EXPECT_EQ(G::Download().NumOfJobs(), 2) << "this one and the main one";

    screen.StopDownload();
    screen.StartDownload();
    // Hidden after the start but before another frame runs, which leaves the main job alone.
    screen.object->SetActive(false);
    game.Frames(2);
    EXPECT_EQ(G::Download().NumOfJobs(), 1) << "a hidden screen starts nothing";
}

TEST_F(StoryLoading, FillsTheBarWithEachOfItsTwoDownloads) {
    // One file of each download is slowed down, so that the bar can be watched during both.
    for (const char* file : {"bg_loading_story-1", "frame_big-1"}) {
        game.backend.On(file, "", [this](const FakeWeb::Request& request) {
            FakeWeb::Response response = game.server.Handle(request);
            response.delay = 2_s;
            return response;
        });
    }
    G::UI()->ChangeState(StateMenu::loadingStory);
    ASSERT_TRUE(ComesTo("SceneLoadingStory"));
    std::vector<int> ends;  // before the bar begins anew
    int percentage = 0;
    // Reads the bar again and again until the scene is left. A fall marks a new beginning, so 0,
    // 50, 100, 0, 60, 100 records 100 at the fall, and the last 100 is added after the loop. The
    // scene is checked first, because the text belongs to it.
    game.RunUntil([&] {
        if (Scenes::Active()->Name() != "SceneLoadingStory") return true;
        int former = std::exchange(percentage, std::stoi(game.TextOf("textPercentage")));
        if (percentage < former) ends.push_back(former);
        return false;
    });
    ends.push_back(percentage);
    EXPECT_EQ(ends, (std::vector<int>{100, 100}));
}

TEST_F(StoryPicture, IsNeverDarkNorCovered) {
    OpenStory();
    // The condition does the checking itself: every 0.2 seconds the picture is measured, until the
    // loading scene is gone.
    auto hasGone = [&] {
        EXPECT_GT(Brightness(game.Picture()), 45);
        EXPECT_FALSE(game.IsShown("panelStatus"));
        game.Run(0.2_s);
        return Scenes::Active()->Name() != "SceneLoadingStory";
    };
    EXPECT_TRUE(game.RunUntil(hasGone));
}

TEST_F(StoryLoading, LetsThePlayerLeaveWhenThePicturesOfTheTimelineTakeLong) {
    Miss("bg_loading_story-1", 1);
    OpenTimeline();
    ASSERT_TRUE(game.RunUntil([&] { return game.IsShown("UIPopupConfirmation"); }));
    // This answer never comes, so the test can reach home only through the player's own taps.
    game.backend.On("bg_loading_story-1", "", {.delay = Seconds(INFINITY)});
    game.Run(5_s);
    game.Key("Escape");  // the notice that a file is missing
    game.Run(1_s);
    game.Tap("buttonPlay");
    game.Run(0.5_s);
    game.Tap("closeButton");
    EXPECT_TRUE(ComesTo("SceneHome"));
}

TEST_F(StoryLoading, GoesOnWithoutFilesThatRetriesBringLater) {
    const char* const missing[] = {"logo_story_title-1", "frame_big-1"};  // of the first and the second part
    for (const char* file : missing) Miss(file);
    G::Chapter().GetChapter(ChapterManager::PrologueID)->Save().Played = false;
    OpenStory();
    ASSERT_TRUE(ComesTo("SceneDialogue"));
    ASSERT_TRUE(game.IsShown("UIPopupConfirmation"));

    // Set only once the dialogue is reached, which shows that the story did not wait for either
    // file.
    isFound = true;
    for (const char* file : missing) {
        // The notices come one after the other: OK on the first brings the title logo, OK on the
        // next brings the frame.
        ASSERT_TRUE(game.RunUntil([&] { return game.IsShown("UIPopupConfirmation/buttonOK"); }));
        game.Run(1_s);
        game.Tap("buttonOK");
        EXPECT_TRUE(game.RunUntil([&] { return Files::Exists(File(file)); })) << file;
    }
    // The late arrivals must neither change the scene nor leave a notice open.
    game.Run(5_s);
    EXPECT_EQ(Scenes::Active()->Name(), "SceneDialogue");
    EXPECT_FALSE(game.IsShown("UIPopupConfirmation"));
}

TEST_F(StoryLoading, CoversTheTimelineUntilItIsFilled) {
    OpenTimeline();
    EXPECT_TRUE(game.IsShown("textDisclaimer"));
    auto isOpaque = [&](const char* panel) { return game.Get<CanvasGroup>(panel).alpha == 1; };
    bool isBarOverEntries = false;
    ASSERT_TRUE(game.RunUntil([&] {
        // Remembers a single bad moment: the bar fully visible while neither the cover nor the
        // story panel is opaque, so that entries could be seen behind it.
        isBarOverEntries |= isOpaque("panelProgress") && !isOpaque("pictureCover") && !isOpaque("panelStory");
        return !game.IsShown("panelProgress");
    }));
    EXPECT_FALSE(isBarOverEntries);
    game.Run(5_s);
    game.Key("Escape");
    ASSERT_TRUE(ComesTo("SceneHome"));

    // On the second visit the disclaimer has been seen, and going on must not bring the progress
    // panel back.
    OpenTimeline();
    EXPECT_FALSE(game.IsShown("textDisclaimer")) << "once a story is enough";
    game.Tap("buttonPlay");
    game.Run(0.5_s);
    EXPECT_FALSE(game.IsShown("panelProgress"));
}
