/*
 * Plays a short clip inside a test game and tells from the pixels which frame is shown. The clip
 * has 48 frames at 24 per second, so a round takes 2 s, and the expected frame numbers follow from
 * the seconds passed to the game. Most tests use one fixture with a player that has its clip but
 * has not been started. They cover seeking, playing, pausing, sound and drawing in front of a
 * camera; the last one feeds damaged data to the reader and the decoder.
 */
#include <gtest/gtest.h>

#include "platform/audio/Audio.h"
#include "platform/base/Time.h"
#include "platform/draw/Renderer.h"
#include "platform/text/Random.h"
#include "support/BrighterVideo.h"
#include "support/TestGame.h"

namespace {

// The length of one video frame: a game frame this long moves the picture on by exactly one.
constexpr double FrameTime = 1.0 / 24;

struct Videos : testing::Test {
    // Declared before the player, because members are initialised in this order and the scene
    // object is to be created within a running game.
    TestGame game{{.width = 400, .height = 400, .draw = true}};
    VideoPlayer* player = SceneObject::Create("video")->AddComponent<VideoPlayer>();

    Videos() { player->SetClip(BrighterVideo::Clip()); }
    int ShownFrame() { return BrighterVideo::FrameIn(player->Picture()->GetPixels()); }
};

}  // namespace

// Frames of a video usually build on earlier ones, so going back, as from 33 to 32, takes more
// than decoding the next one. The jumps mix both directions.
TEST_F(Videos, ShowTheFrameThatIsAskedFor) {
    // Also backwards, and across keyframes.
    for (int frame : {0, 47, 12, 13, 40, 33, 32, 31, 5}) {
        player->SetFrame(frame);
        game.Frame();
        EXPECT_EQ(ShownFrame(), frame);
    }
    // The frames count from 0, so this asks for one behind the end and gets the last one.
    player->SetFrame(BrighterVideo::FrameCount);
    game.Frame();
    EXPECT_EQ(ShownFrame(), 47) << "there is none behind the last";
}

TEST_F(Videos, PlayAtRealSpeedToTheirEnd) {
    // The game stands still, and the video has to run nevertheless.
    Time::SetScale(0);
    player->Play();
    for (int frame = 1; frame < BrighterVideo::FrameCount; ++frame) {
        game.Frame(FrameTime);
        ASSERT_EQ(ShownFrame(), frame);
    }
    // Frame 47 has just appeared and is due its own 1/24 s, so playing ends one step later.
    EXPECT_TRUE(player->IsPlaying());
    game.Frame(FrameTime);
    EXPECT_FALSE(player->IsPlaying());
    EXPECT_EQ(ShownFrame(), 47) << "the last frame stays";

    player->Play();
    game.Frame(FrameTime);
    EXPECT_EQ(ShownFrame(), 1) << "from the beginning again";
    player->loop = true;
    // 4 s are 96 frames, two rounds of 48, which lead from frame 1 back to frame 1. The step skips
    // over both ends at once.
    game.Frame(4);
    EXPECT_EQ(ShownFrame(), 1) << "two rounds later";
}

TEST_F(Videos, PauseWhileTheirObjectIsNotShown) {
    player->Play();
    game.Frame(10 * FrameTime);
    player->object->SetActive(false);
    // This second must not move the video on. Showing the object again does not resume it either:
    // it stays paused at frame 10 until Play, which then goes on from there rather than from the
    // beginning.
    game.Frame(1);
    player->object->SetActive(true);
    game.Frame(FrameTime);
    EXPECT_TRUE(player->IsPaused());
    EXPECT_EQ(ShownFrame(), 10);
    player->Play();
    game.Frame(FrameTime);
    EXPECT_EQ(ShownFrame(), 11);
}

TEST_F(Videos, BringTheirSound) {
    AudioSource* sound = player->audioSource = player->object->AddComponent<AudioSource>();
    player->loop = true;
    player->Play();
    game.Frame(0.5);
    EXPECT_TRUE(sound->IsPlaying());
    player->Pause();
    game.Frame(1);
    EXPECT_FALSE(sound->IsPlaying());
    player->Play();
    game.Frame(0.5);
    // 0.5 s before the pause and 0.5 s after it; the second in between does not count.
    EXPECT_NEAR(sound->PlayTime().value, 1, 0.001);
    // 2.25 s of playing in all, so the second round is 0.25 s old, and its sound is that near to
    // its start.
    game.Frame(1.25);
    EXPECT_NEAR(sound->PlayTime().value, 0, 0.3) << "each round brings it anew";
    EXPECT_TRUE(sound->IsPlaying());
}

TEST_F(Videos, KeepTheirSoundInSyncAfterAHitch) {
    Audio::OpenForTest();
    player->audioSource = player->object->AddComponent<AudioSource>();
    // Returns 0.1 s of sound from right after a hitch. Stop makes both calls begin at the same
    // place. The loop keeps game and sound in step, as 2205 samples at 44100 per second are 0.05
    // s. Then the sound runs on for the whole hitch, while the game advances by no more than
    // MaxDelta.
    auto listen = [&](double hitch) {
        player->Stop();
        player->Play();
        for (int i = 0; i < 5; ++i) game.Frame(0.05), Audio::Render(2205);
        Audio::Render(int(hitch * 44100));  // the card plays on what it has
        game.Frame(Time::MaxDelta);
        return Audio::Render(4410);
    };
    // In the first run the hitch is as long as the game's step, so nothing drifts apart, and it
    // serves as the measure. After 0.6 s the sound has to be brought back to the same place.
    std::vector<float> expected = listen(Time::MaxDelta), heard = listen(0.6);
    float loudest = 0, difference = 0;
    for (size_t i = 200; i < expected.size(); ++i) {  // newer libraries blend the first ones after a start
        loudest = std::max(loudest, std::abs(expected[i]));
        difference = std::max(difference, std::abs(expected[i] - heard[i]));
    }
    // Two silent runs would agree as well, so something must be heard first.
    EXPECT_GT(loudest, 0.05f);
    EXPECT_LT(difference, loudest / 10);
}

TEST_F(Videos, AreGoneWithTheirBundle) {
    // Keeps the clip object itself alive, so the test is about a clip that was destroyed while
    // others still hold it: the player has to stop.
    std::shared_ptr<VideoClip> clip = player->Clip();
    player->Play();
    game.Frame();
    clip->Destroy();
    game.Frame();
    EXPECT_FALSE(player->IsPlaying());
}

TEST_F(Videos, PlayInFrontOfACameraInTwoFits) {
    player->camera = SceneObject::Create("camera")->AddComponent<Camera>();
    player->mode = VideoMode::Camera;
    player->Play();
    player->SetFrame(40);
    // The screen is square, the video 16:9.
    struct Case {
        PictureFit fit;
        bool coversTop;
    };
    // Inside, the video is 400 wide and 400 * 9 / 16 = 225 high, which leaves bars of 87 rows, so
    // row 10 is black. Outside, it fills the height and is cut at the sides.
    for (Case c : {Case{PictureFit::Inside, false}, {PictureFit::Outside, true}}) {
        player->fit = c.fit;
        // No time passes, so frame 40 stays while the fit changes.
        game.Frame(0);
        EXPECT_EQ(BrighterVideo::FrameIn(game.Picture()), 40);
        EXPECT_EQ(game.Picture().At(200, 10).g > 0.5f, c.coversTop) << EnumName(c.fit);
    }
    player->Stop();
    game.Frame();
    EXPECT_EQ(game.Picture().At(200, 200), Color::Black);
}

TEST(VideoClips, ThatAreDamagedNeverEndTheGame) {
    std::string whole = BrighterVideo::Bytes();
    // The empty text is among them, so the reader must check the length before it reads anything.
    for (size_t length : {size_t(0), size_t(100), size_t(2000)})
        EXPECT_THROW(BrighterVideo::Read(whole.substr(0, length)), std::runtime_error) << length << " bytes";

    // Pages with a wrong checksum are dropped, so the damage is done behind that.
    std::vector<std::string> packets = *BrighterVideo::Clip()->data;
    // A fixed seed, so that a failing round can be repeated.
    Random random(1);
    for (int round = 0; round < 100; ++round) {
        // A copy for each round, or the damage would pile up from one to the next.
        auto damaged = std::make_shared<std::vector<std::string>>(packets);
        for (int i = 0; i < 20; ++i) {
            size_t number = size_t(random.Range(0, int(damaged->size())));
            // Newer decoders free their memory twice when the third one, their setup, is damaged. None comes
            // to them that way, as its page is dropped before.
            if (number == 2) continue;
            std::string& packet = (*damaged)[number];
            // An empty packet has no byte to choose. Elsewhere the XOR with a number other than 0
            // makes sure the byte really changes.
            if (!packet.empty())
                packet[size_t(random.Range(0, int(packet.size())))] ^= char(random.Range(1, 255));
        }
        // Both outcomes are fine, decoding something or throwing a runtime_error. Any other
        // exception or a crash fails the test.
        try {
            VideoDecoder decoder(damaged);
            for (int frame : {10, 47, 0}) decoder.Decode(frame);
        } catch (const std::runtime_error&) {
            // It said so.
        }
    }
}
