/*
 * Works buttons, scroll indicators and a zoomable picture the way a player would, with taps and
 * pointers, and checks what they let through or show. Presses are counted by listeners.
 * PictureGame adds two-finger gestures for the zoom tests, whose positions assume a screen of 1920
 * x 1080.
 */
#include <gtest/gtest.h>

#include "platform/audio/AudioSource.h"
#include "platform/base/Time.h"
#include "platform/ui/Input.h"
#include "platform/ui/ScrollView.h"
#include "support/TestGame.h"
#include "ui/widgets/ButtonExtension.h"
#include "ui/widgets/PinchZoom.h"
#include "ui/widgets/UIScrollViewHelper.h"

TEST(ButtonExtension, RefusesPressesDuringItsDelayAndSaysHowLong) {
    TestGame game;
    auto button = game.Make(R"({"name": "button", "size": [200, 80], "Image": {}, "ButtonExtension": {}})")
                      ->GetComponent<ButtonExtension>();
    int presses = 0;
    std::string ticks;
    button->AddListener([&] { ++presses; }, 3_s);
    button->delayTimerTick += [&](float left) { ticks += std::to_string(int(left)) + " "; };

    game.Tap("button");
    game.Run(0.5_s);
    // Half a second into the delay of three: this tap is dropped, not kept for later, as the count
    // after the last tap shows.
    game.Tap("button");
    EXPECT_EQ(presses, 1);
    game.Run(3_s);
    // The time left is cut to whole seconds, and a last tick reports 0.
    EXPECT_EQ(ticks, "3 2 1 0 ");
    game.Tap("button");
    EXPECT_EQ(presses, 2);
}

TEST(ButtonExtension, StaysBusyUntilItsOwnerHasFinished) {
    TestGame game;
    auto button = game.Make(R"({"name": "button", "size": [200, 80], "Image": {}, "ButtonExtension": {}})")
                      ->GetComponent<ButtonExtension>();
    int presses = 0;
    for (bool autoFinish : {true, false}) {
        presses = 0;
        // The second listener replaces the first; if both were called, a single click would
        // already count 2.
        button->AddListener([&] { ++presses; }, autoFinish);
        button->OnPointerClick(nullptr);
        button->OnPointerClick(nullptr);
        EXPECT_EQ(presses, autoFinish ? 2 : 1);
    }
    // What an owner does to say it has finished; the next click gets through and makes it 2.
    button->isDelayInProgress = false;
    button->OnPointerClick(nullptr);
    EXPECT_EQ(presses, 2);
}

TEST(UIScrollViewHelper, ShowsWhereThereIsMoreToSee) {
    TestGame game;
    game.Make(R"({
        "name": "view", "size": [400, 400], "ScrollView": {}, "UIScrollViewHelper": { "isVerticalScrolling": true },
        "children": [
            { "name": "content", "size": [400, 1000] },
            { "name": "indicatorUpper" }, { "name": "indicatorBottom" }
        ]
    })");
    struct Case {
        float position;
        bool upper, bottom;
    };
    // Position 1 is the top and 0 the bottom. Of 1000 units 400 are in view, so 600 remain to
    // scroll; 0.05 is 30 units from the end and already counts as there.
    for (auto [position, upper, bottom] :
         {Case{1, false, true}, Case{0.5f, true, true}, Case{0.05f, true, false}}) {
        game.Get<ScrollView>("view").SetVerticalPosition(position);
        game.Frame();
        EXPECT_EQ(game.IsShown("indicatorUpper"), upper) << position;
        EXPECT_EQ(game.IsShown("indicatorBottom"), bottom) << position;
    }
}

namespace {

// A game with one picture that fills the screen. The frame in the constructor lays it out before a
// finger touches it.
struct PictureGame : TestGame {
    SceneObject* picture =
        Make(R"({"name": "picture", "at": "stretch", "Image": {}, "PinchZoom": {}, "children": [
                {"name": "touchBlockLayer", "active": false}]})");
    PictureGame() { Frame(); }

    // Two fingers move apart, or together, in as many frames.
    void Pinch(int frames, float change) {
        Vector2 middle{960, 540};
        float distance = 400;
        // The first round only puts the fingers down, hence one more than frames. Each finger
        // moves by change, so the gap between them changes by twice that.
        for (int i = 0; i <= frames; ++i, distance += change) {
            Input::ReportPointer(0, middle - Vector2{distance, 0}, true);
            Input::ReportPointer(1, middle + Vector2{distance, 0}, true);
            Frame();
        }
    }
    void Lift() {
        Input::ReportPointer(0, {}, false);
        Input::ReportPointer(1, {}, false);
        Frames(2);
    }
    float Scale() const { return picture->LocalScale().x; }
};

}  // namespace

TEST(PinchZoom, EnlargesWithinItsLimitsAndBlocksButtonsMeanwhile) {
    PictureGame game;
    game.Pinch(10, 1);
    // Ten frames widen the gap by 20 pixels, which adds 0.7 to the scale, or 0.035 a pixel.
    EXPECT_NEAR(game.Scale(), 1.7f, 1e-4);
    EXPECT_TRUE(game.IsShown("touchBlockLayer"));
    // The fingers are still down and jump back to 400 first. The 200 pixels after that would add
    // 7, so the limit of 6 is reached.
    game.Pinch(100, 1);
    EXPECT_EQ(game.Scale(), 6);
    game.Lift();
    EXPECT_FALSE(game.IsShown("touchBlockLayer"));

    game.Pinch(100, -1);
    EXPECT_EQ(game.Scale(), 1);
}

TEST(PinchZoom, LeavesNoGapBesideAPictureThatShrinks) {
    PictureGame game;
    game.picture->SetLocalScale({1.5f, 1.5f, 1});
    // At 1.5 times its size the picture reaches 1920 * 0.5 / 2 = 480 beyond each side, so this is
    // as far as it goes without a gap. At scale 1 only the middle is left.
    game.picture->SetAnchoredPosition({480, 0});
    game.Pinch(100, -1);
    EXPECT_EQ(game.picture->AnchoredPosition(), Vector2());
}

TEST(PinchZoom, MovesTheEnlargedPictureUpToItsEdges) {
    PictureGame game;
    game.picture->SetLocalScale({1.5f, 1.5f, 1});
    game.Press("picture");
    game.MovePointer({1060, 540});
    EXPECT_EQ(game.picture->AnchoredPosition().x, 100);
    // The pointer is 940 from where it began, but the picture stops at its edge.
    game.MovePointer({1900, 540});
    EXPECT_EQ(game.picture->AnchoredPosition().x, 480);
    game.Release();

    // Keeps the drag apart from the double tap, which puts scale and place back.
    game.Run(1_s);
    game.TapAt({300, 300});
    game.TapAt({300, 300});
    EXPECT_EQ(game.Scale(), 1);
    EXPECT_EQ(game.picture->AnchoredPosition(), Vector2());
}

TEST(ButtonSound, IsHeardForEveryButtonThatReacts) {
    TestGame game;
    game.Load("Prefabs/UIManager");
    game.Make(R"({ "name": "button", "size": [100, 100], "Image": {}, "Button": {} })");
    auto& sound = game.Get<AudioSource>("buttonSound");
    // The silent case has to come first, since a sound from an earlier tap could still be playing.
    game.Get<Button>("button").interactable = false;
    game.Tap("button");
    EXPECT_FALSE(sound.IsPlaying());
    game.Get<Button>("button").interactable = true;
    game.Tap("button");
    EXPECT_TRUE(sound.IsPlaying());
}
