/*
 * Follows a video from its object's creation to the picture on the screen: the size of the texture
 * it is drawn to, seeking, fading in, being switched off and on, and playing with sound. Most
 * tests get their trigger from MakeTrigger, then change it or let time pass and read its player
 * and its RawImage. The clip's frames can be told apart by their pixels, which lets a test check
 * the picture itself and not just the player's frame number.
 */
#include <gtest/gtest.h>

#include "audio/AudioController.h"
#include "platform/app/Application.h"
#include "support/BrighterVideo.h"
#include "support/TestGame.h"
#include "ui/effects/VideoStream.h"
#include "ui/effects/VideoTrigger.h"

namespace {

// Creates the object switched off, so that the player has its clip before the trigger wakes up.
// The text in more goes right behind the trigger's settings and must therefore begin with a comma,
// as in the test with an Image. The reference belongs to the object and is good only as long as
// that lives.
VideoTrigger& MakeTrigger(TestGame& game, const std::string& settings = "{}", const std::string& more = "") {
    SceneObject* object =
        game.Make(R"({ "name": "video", "active": false, "size": [300, 200.5], "VideoPlayer": {},
                                        "VideoTrigger": )" +
                  settings + more + "}");
    object->GetComponent<VideoPlayer>()->SetClip(BrighterVideo::Clip());
    object->SetActive(true);
    return *object->GetComponent<VideoTrigger>();
}

}  // namespace

TEST(VideoTrigger, DrawsAsLargeAsItsObjectUnlessToldOtherwise) {
    TestGame game;
    VideoTrigger& own = MakeTrigger(game);
    EXPECT_EQ(own.renderTexture->Width(), 300);
    // A texture has whole pixels, so 200.5 is cut to 200, while the object keeps its exact size.
    EXPECT_EQ(own.renderTexture->Height(), 200);
    EXPECT_EQ(own.object->Size(), (Vector2{300, 200.5f}));

    // With a resolution of its own, the texture no longer depends on the object's 300 x 200.5.
    VideoTrigger& other = MakeTrigger(game, R"({ "renderResolution": [512, 256] })");
    EXPECT_EQ(other.renderTexture->Width(), 512);
    EXPECT_EQ(other.renderTexture->Height(), 256);
    EXPECT_EQ(other.object->Size(), other.object->Parent()->Size()) << "fills its parent";
}

TEST(VideoTrigger, FollowsTheSizeThatALayoutGivesIt) {
    TestGame game;
    SceneObject* row =
        game.Make(R"({ "size": [800, 200], "RowGroup": { "stretchChildren": true }, "children": [
        { "name": "video", "size": [300, 0], "VideoPlayer": {}, "VideoTrigger": {} }] })");
    // The object is made with a height of 0 and gets its 200 from the row during this frame. The
    // texture has to follow, and the image must show the new one.
    game.Frame();
    VideoTrigger& trigger = *row->Child(0)->GetComponent<VideoTrigger>();
    EXPECT_EQ(trigger.renderTexture->Width(), 300);
    EXPECT_EQ(trigger.renderTexture->Height(), 200);
    EXPECT_EQ(trigger.rawImage->texture, trigger.renderTexture);
}

TEST(VideoTrigger, TakesThePlaceOfAnImageInItsColour) {
    TestGame game;
    VideoTrigger& trigger = MakeTrigger(game, "{}", R"(, "Image": { "color": "#FF0000" })");
    EXPECT_EQ(trigger.rawImage->color, Color::Red);
    // A picture that caught taps would keep them from whatever lies behind it.
    EXPECT_FALSE(trigger.rawImage->tapTarget);
    EXPECT_FALSE(trigger.GetComponent<Image>());
}

TEST(VideoTrigger, ShowsTheFrameAtAPartOfItsLength) {
    // Drawing is switched on because the test reads pixels.
    TestGame game({.draw = true});
    VideoTrigger& trigger = MakeTrigger(game);
    game.Frame();
    // 5 / 48 is a little less than that as a float; only in single precision it gives 5 again.
    const std::pair<float, int> cases[] = {{0, 0},         {0.5f, 24},  {0.51f, 24},
                                           {5.0f / 48, 5}, {0.99f, 47}, {1, 47}};
    for (auto [progress, frame] : cases) {
        // The clip has 48 frames and the product is cut, not rounded: 0.51 * 48 = 24.48 gives 24,
        // and 0.99 * 48 = 47.52 gives 47. The full length would give 48, one past the end, so it
        // is held at 47.
        trigger.SetFrame(progress);
        game.Frame();
        EXPECT_TRUE(trigger._videoPlayer->IsPaused());
        EXPECT_EQ(BrighterVideo::FrameIn(trigger._videoPlayer->Picture()->GetPixels()), frame) << progress;
    }
}

TEST(VideoTrigger, PlaysWhileItIsSwitchedOn) {
    TestGame game;
    VideoTrigger& trigger = MakeTrigger(game);
    VideoPlayer& player = *trigger._videoPlayer;
    // Without the loop, the clip's end could stop the player and be mistaken for the switch.
    player.loop = true;
    game.Run(0.5_s);
    EXPECT_TRUE(player.IsPlaying());

    trigger.SetActive(false);
    EXPECT_FALSE(trigger.object->IsActive());
    // Taken after switching off, so any later change means that the hidden video ran on.
    int frame = player.Frame();
    game.Run(0.5_s);
    EXPECT_EQ(player.Frame(), frame);

    // As effects leave it that go back to their pool.
    trigger.rawImage->SetEnabled(false);
    trigger.SetActive(true);
    game.Frame();
    EXPECT_TRUE(player.IsPlaying());
    EXPECT_FALSE(trigger.rawImage->IsEnabled()) << "not before the video is on its way";
    game.Run(0.1_s);
    // The trigger has enabled the image by itself; the test never does.
    EXPECT_TRUE(trigger.rawImage->IsEnabled());
}

TEST(VideoTrigger, FadesInTheFirstTime) {
    TestGame game;
    VideoTrigger& trigger =
        MakeTrigger(game, R"({ "fadeInDuration": 0.5 })", R"(, "RawImage": { "color": "#FF0000" })");
    // Already transparent before the first frame, so the picture can't flash up. Red shows that
    // the fade changes the alpha and leaves the colour.
    EXPECT_EQ(trigger.rawImage->color, Color::Red.WithAlpha(0));
    game.Run(0.25_s);
    EXPECT_NEAR(trigger.rawImage->color.a, 0.5f, 0.1f);
    // Whoever interrupts the fade shall not be left with half a picture.
    trigger.SetActive(false);
    trigger.SetActive(true);
    game.Frame();
    // The fade had come only half way, yet switching on again gives the full colour after one
    // frame instead of a second fade.
    EXPECT_EQ(trigger.rawImage->color, Color::Red);
}

TEST(VideoTrigger, CanBeSetUpBeforeItIsEverShown) {
    TestGame game;
    SceneObject* parent = SceneObject::Create("level");
    SceneObject* object = game.Make(R"({ "active": false, "size": [300, 200], "VideoPlayer": {},
                                         "VideoTrigger": { "fadeInDuration": 0.5, "renderResolution": [64, 64] } })");
    object->SetParent(parent);
    parent->SetActive(false);
    VideoTrigger& trigger = *object->GetComponent<VideoTrigger>();
    // Set by hand, as the object hasn't been active yet.
    trigger._videoPlayer = object->GetComponent<VideoPlayer>();
    trigger._videoPlayer->SetClip(BrighterVideo::Clip());
    trigger.SetActive(false);
    // Switches on the object's own flag only; under its inactive parent it still doesn't appear.
    trigger.SetActive(true);
    // Twice as long as the fade: had it run while hidden, the alpha would be 1 below and not under
    // 0.2.
    game.Run(1_s);
    EXPECT_EQ(Log::CountErrors(), 0);

    parent->SetActive(true);
    game.Frame();
    EXPECT_LT(trigger.rawImage->color.a, 0.2f) << "fades in when it appears";
    EXPECT_LE(trigger._videoPlayer->Frame(), 1) << "and begins at the beginning";
}

TEST(VideoTrigger, FitsACameraByTheShapeOfTheScreen) {
    struct Case {
        int width, height;
        PictureFit fit;
    };
    // Width by height is 0.56, 1.33 and 1.78, so the change from Inside to Outside lies somewhere
    // between 4:3 and 16:9.
    for (Case c : {Case{1080, 1920, PictureFit::Inside},
                   {1440, 1080, PictureFit::Inside},
                   {1920, 1080, PictureFit::Outside}}) {
        TestGame game({.width = c.width, .height = c.height});
        Camera* camera = SceneObject::Create("camera")->AddComponent<Camera>();
        SceneObject* object = game.Make(R"({ "VideoPlayer": { "mode": "Camera" }, "VideoTrigger": {} })");
        VideoPlayer* player = object->GetComponent<VideoPlayer>();
        // The template names no camera; the trigger or player finds the one made before it. Both
        // values are read without a frame in between, so they are set during creation.
        EXPECT_EQ(player->camera, camera);
        EXPECT_EQ(player->fit, c.fit) << c.width << " x " << c.height;
    }
}

TEST(VideoStream, PlaysAVideoWithItsSound) {
    TestGame game;
    VideoStream& stream = *game.Make(R"({ "VideoStream": {}, "RawImage": {} })")->GetComponent<VideoStream>();
    stream.PlayVideo(BrighterVideo::Clip(), false);
    EXPECT_EQ(stream.image->texture, stream.videoPlayer->Picture());
    game.Frame();
    EXPECT_FALSE(stream.videoPlayer->IsPlaying()) << "it waits for PrepareVideo";

    // The handle is kept in the stream's own field because StopVideo ends the routine too, as
    // checked below.
    stream._coroutinePlayVideo = stream.StartRoutine(stream.PrepareVideo());
    game.Run(1.5_s);
    EXPECT_TRUE(stream.videoPlayer->IsPlaying());
    EXPECT_TRUE(stream.audioSource->IsPlaying());
    // Left alone, the routine ends by itself when the video is through.
    EXPECT_TRUE(game.RunUntil([&] { return !stream._coroutinePlayVideo.IsRunning(); }, 3_s));

    // The same start again, but stopped on the way: routine, picture and sound must all end in
    // that one call.
    stream._coroutinePlayVideo = stream.StartRoutine(stream.PrepareVideo());
    game.Run(1.5_s);
    stream.StopVideo();
    EXPECT_FALSE(stream._coroutinePlayVideo.IsRunning());
    EXPECT_FALSE(stream.videoPlayer->IsPlaying());
    EXPECT_FALSE(stream.audioSource->IsPlaying());
}
