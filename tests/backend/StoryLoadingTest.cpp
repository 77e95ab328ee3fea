/*
 * Takes the player through the story's loading screen and the timeline that has a cover of its
 * own. The fixture starts the whole game with the agreement already accepted, and its helpers
 * change the menu state and wait for the scene that belongs to it. From there the tests tap
 * buttons, script slow or refused files and count download jobs, in which the game's main job is
 * included.
 */
#include <gtest/gtest.h>

#include <cmath>

#include "backend/download/DownloadEngine.h"
#include "backend/loading/UILoadingStory.h"
#include "backend/records/LocalCopy.h"
#include "core/data/DataManager.h"
#include "core/engine/G.h"
#include "core/records/save/UserData.h"
#include "platform/data/Files.h"
#include "platform/object/Scenes.h"
#include "story/managers/ChapterManager.h"
#include "story/managers/StoryManager.h"
#include "support/PlayerGame.h"
#include "ui/framework/UIManager.h"

namespace {

struct StoryLoading : testing::Test {
    PlayerGame game;

    StoryLoading() {
        // Has to be registered before StartAll, because the user data is set up during the start
        // and the agreement would otherwise stand in the way.
        G::Data().OnInitialized += [] { G::Data().UserData->Player.PrivacyAgreementAccepted = true; };
        game.StartAll();
        game.Run(1_s);
    }
    // Returns nothing because ASSERT_TRUE needs a void function. The extra second lets the scene
    // settle, and tests that measure time have to count it in.
    void Open(StateMenu state, const std::string& scene) {
        G::UI()->ChangeState(state);
        ASSERT_TRUE(ComesTo(scene));
        game.Run(1_s);
    }
    void OpenStory() { Open(StateMenu::loadingStory, "SceneLoadingStory"); }
    void OpenTimeline() { Open(StateMenu::storyBackground, "SceneStoryBackground"); }
    // Gives false when the scene has not become active in time, so a test can choose between
    // ending and going on.
    bool ComesTo(const std::string& scene, Seconds atMost = 60_s) {
        return game.RunUntil([&] { return Scenes::Active()->Name() == scene; }, atMost);
    }
    std::string File(const std::string& name) const { return LocalCopy(name).Path(); }
};

}  // namespace

TEST_F(StoryLoading, FetchesTheStoryAndLeadsIntoItsFirstDialogueOnce) {
    OpenStory();
    ASSERT_TRUE(ComesTo("SceneDialogue"));
    Chapter* chapter = G::Chapter().CurrentChapter();
    EXPECT_TRUE(chapter->Played());
    for (const char* file :
         {"bg_loading_story-1", "atlas_shopitem-1", "frame_big-1", "s01e01c01-a-book-that-bites"})
        EXPECT_TRUE(Files::Exists(File(file))) << file;
    EXPECT_FALSE(Files::Exists(File("s01e02c01-counting-stairs"))) << "its chapter is not released";

    // The count is taken before the second visit, so any new request for the file would show. The
    // chapter has been played by then, which is why the same screen now leads home and not into
    // the dialogue.
    size_t requests = game.backend.Requests("frame_big-1").size();
    OpenStory();
    EXPECT_TRUE(ComesTo("SceneHome"));
    EXPECT_EQ(game.backend.Requests("frame_big-1").size(), requests) << "it is there already";
}

TEST_F(StoryLoading, CanBeLeft) {
    OpenStory();
    // Closing asks for confirmation first, while the play button used further down leaves at once.
    game.Tap("buttonClose");
    game.Run(1_s);
    game.Tap("buttonOK");
    EXPECT_TRUE(ComesTo("SceneStoryMenu"));

    OpenStory();
    game.Tap("buttonPlay");
    // The short limit ties the change to the button.
    EXPECT_TRUE(ComesTo("SceneHome", 2_s));
    EXPECT_EQ(G::Download().NumOfJobs(), 1) << "the main one";
    // A download that went on after leaving would end by switching the scene; twenty seconds give
    // it the time to do so.
    game.Run(20_s);
    EXPECT_EQ(Scenes::Active()->Name(), "SceneHome");
}

TEST_F(StoryLoading, HidesItsControlsOnSharedPictures) {
    OpenStory();
    game.Tap("buttonShare");
    const char* const controls[] = {"buttonShare", "buttonClose", "progressBar"};
    // Checked before another frame has run, since the controls are hidden just for the picture and
    // are back within five frames.
    for (const char* control : controls) EXPECT_FALSE(game.IsShown(control)) << control;
    game.Frames(5);
    for (const char* control : controls) EXPECT_TRUE(game.IsShown(control)) << control;
}

TEST_F(StoryLoading, HasOneDownloadAtATime) {
    OpenStory();
    auto& screen = game.Get<UILoadingStory>("loading");
    // Ends the download that opening the screen has begun, so the jobs counted below come from the
    // calls in this test.
    screen.StopDownload();
    screen.listDownloadFiles = {"frame_big-1"};
    for (int i = 0; i < 2; ++i) screen.StartDownload();
    game.Frames(2);
    EXPECT_EQ(G::Download().NumOfJobs(), 2) << "this one and the main one";

    screen.StopDownload();
    screen.StartDownload();
    // Hidden before a frame has passed since StartDownload, so the request has to be dropped
    // although it was made while the screen was visible.
    screen.object->SetActive(false);
    game.Frames(2);
    EXPECT_EQ(G::Download().NumOfJobs(), 1) << "a hidden screen starts nothing";
}

TEST_F(StoryLoading, MovesItsBarSmoothly) {
    OpenStory();
    auto& bar = game.Get<Image>("imagePercentage");
    float former = bar.fillAmount, longestStep = 0;
    // Runs at each check of RunUntil and so measures every step of the bar, which may stand still
    // but not go back.
    auto isFull = [&] {
        longestStep = std::max(longestStep, bar.fillAmount - former);
        EXPECT_GE(bar.fillAmount, former);
        former = bar.fillAmount;
        return former == 1;
    };
    EXPECT_TRUE(game.RunUntil(isFull));
    // With steps below 0.12 the way from 0 to 1 takes at least nine checks, as eight of them reach
    // less than 0.96.
    EXPECT_LT(longestStep, 0.12f);
}

TEST_F(StoryLoading, SaysWhenItTakesLong) {
    game.backend.On("bg_loading_story-1", "", {.delay = Seconds(INFINITY)});
    OpenStory();
    // Together with the second in Open this is about 9 seconds, and 17 after the next wait, so the
    // text has to change between the two.
    game.Run(8_s);
    EXPECT_EQ(game.TextOf("textLoading"), "Opening the story …");
    game.Run(8_s);
    EXPECT_EQ(game.TextOf("textLoading"), "This takes longer than usual …");
}

TEST_F(StoryLoading, GoesOnWithoutFilesThatOneRetryBringsLater) {
    bool isFound = false;
    const char* const missing[] = {"logo_story_title-1", "frame_big-1"};  // of the first and the second part
    for (const char* file : missing) {
        // The answer depends on isFound at the time of the request, so the same handler first
        // refuses the file and later delivers it.
        game.backend.On(file, "", [&](const WebScript::Request& request) -> WebScript::Answer {
            if (!isFound) return {.status = 404};
            return game.server.Answer(request);
        });
        // Until the job has ended it is tried a second time.
        for (const char* error : {"trying to load from cache", "cache load failed"})
            for (int i = 0; i < 2; ++i) game.ExpectError(error);
        game.ExpectError("Download Failed : ");
    }
    OpenStory();
    // The story begins without the two files, and the offer to try again appears on top of the
    // dialogue.
    ASSERT_TRUE(ComesTo("SceneDialogue"));
    ASSERT_TRUE(game.IsShown("UIPopupConfirmation"));

    // Has to change before the tap, because the tap starts the retry.
    isFound = true;
    game.Tap("buttonOK");
    for (const char* file : missing)
        EXPECT_TRUE(game.RunUntil([&] { return Files::Exists(File(file)); })) << file;
    // Gives the finished retry time to change the scene or to ask again; it must do neither.
    game.Run(5_s);
    EXPECT_EQ(Scenes::Active()->Name(), "SceneDialogue");
    EXPECT_FALSE(game.IsShown("UIPopupConfirmation"));
}

TEST_F(StoryLoading, CoversTheTimelineUntilItIsFilled) {
    OpenTimeline();
    EXPECT_TRUE(game.IsShown("textDisclaimer"));
    ASSERT_TRUE(game.RunUntil([&] { return !game.IsShown("panelProgress"); }));
    game.Run(5_s);
    // Leaving and coming back is needed for the second half, where the disclaimer has been seen
    // and the cover can be dismissed by a tap.
    game.Key("Escape");
    ASSERT_TRUE(ComesTo("SceneHome"));

    OpenTimeline();
    EXPECT_FALSE(game.IsShown("textDisclaimer")) << "once a story is enough";
    game.Tap("buttonPlay");
    game.Run(0.5_s);
    EXPECT_FALSE(game.IsShown("panelProgress"));
}
