/*
 * Drives tweens with a clock that moves when a test tells it to, then compares what they wrote
 * with numbers worked out by hand. The fixture's frame helpers advance the time and update the
 * running tweens once, so a single long frame can cross several steps or rounds. Tweens write to a
 * scene object, to its widgets or to a plain number, and callbacks add to a text log that shows
 * their order. The running tweens, the clock and the error log are shared by the process, so the
 * fixture checks and clears them around the tests. The last test looks at the easing curves alone,
 * without a clock.
 */
#include "platform/tween/Tween.h"

#include <gtest/gtest.h>

#include "platform/base/Log.h"
#include "platform/base/PerGame.h"
#include "platform/base/Time.h"
#include "platform/draw/Material.h"
#include "platform/ui/Canvas.h"
#include "platform/ui/Image.h"
#include "platform/ui/Text.h"
#include "platform/ui/UiTween.h"

namespace {

// Objects outside of any scene, and a clock of their own.
class TweenTest : public testing::Test {
protected:
    // The log is shared between tests, and the destructor counts its errors, so it has to start
    // empty.
    TweenTest() : object(new SceneObject("object")) { Log::Clear(); }
    // The order matters: the object goes first, so that tweens bound to it have lost their target,
    // and the update then drops them. What still counts as running after that has no owner and was
    // left behind by the test, which has to kill it itself.
    ~TweenTest() override {
        EXPECT_EQ(Log::CountErrors(), 0);
        object.reset();
        Tween::UpdateAll();
        EXPECT_EQ(Tween::CountRunning(), 0);
        PerGameBase::EndAll();
    }

    // The time moves before the update, so a tween that is already running sees the whole step at
    // once, however long it is.
    void Frame(double seconds) {
        Time::Advance(seconds);
        Tween::UpdateAll();
    }
    // Adding 0.5 before the cut to int rounds to the nearest frame: 0.5 s gives int(30.5) = 30
    // frames, even if the product comes out slightly below 30.
    void Frames(double seconds) {
        for (int i = 0; i < int(seconds * 60 + 0.5); ++i) Frame(1.0 / 60);
    }
    // A tween of `value`, to look at time alone.
    Tween ValueTo(double to, Seconds duration) {
        // Bound to `object`, so it ends with it and is found by KillAll(object). The getter
        // supplies the starting value, and the linear ease makes the expected numbers plain shares
        // of the time.
        return TweenTo(
                   object.get(), [this] { return value; }, [this](double now) { value = now; }, to, duration)
            .SetEase(Ease::Linear);
    }
    // The callback keeps a pointer to the fixture and a copy of the text, so it may run long after
    // this call but not after the test.
    Action Note(std::string text) {
        return [this, text] { log += text; };
    }
    // Empties the log as it reads it, so the next check sees only what was added since.
    std::string TakeLog() { return std::exchange(log, ""); }

    // Held by pointer so that a test can destroy it while tweens still run on it.
    std::unique_ptr<SceneObject> object;
    double value = 0;
    std::string log;
};

}  // namespace

TEST_F(TweenTest, EveryTargetGoesHalfwayAndEndsExactly) {
    SceneObject& o = *object;
    auto group = o.AddComponent<CanvasGroup>();
    auto image = o.AddComponent<Image>();
    auto text = o.AddComponent<Text>();
    auto material = std::make_shared<Material>();
    // The rotation cases build on this. From 350 the short way to 10 leads over 360, so it is at 0
    // after half the time.
    o.SetLocalRotation({0, 0, 350});

    struct Case {
        const char* what;
        std::function<Tween()> start;
        std::function<float()> read;
        float half, end;
    };
    // The cases share one object and run in order, so many start where an earlier one ended.
    // "position" goes from the 0.3 of "x" to 1.3 and is halfway at 0.8; "height" goes from the 1.7
    // of "scale" to 0.7, halfway at 1.2. "world" needs the x of 0 that "z" leaves behind. Moving a
    // case changes the expected halves.
    const Case cases[] = {
        {"x", [&] { return MoveLocalXTo(&o, 0.3f, 1_s); }, [&] { return o.LocalPosition().x; }, 0.15f, 0.3f},
        {"y", [&] { return MoveYTo(&o, 0.7f, 1_s); }, [&] { return o.AnchoredPosition().y; }, 0.35f, 0.7f},
        {"position",
         [&] {
             return MoveTo(&o, {1.3f, 0}, 1_s);
         },
         [&] { return o.AnchoredPosition().x; }, 0.8f, 1.3f},
        {"z",
         [&] {
             return MoveLocalTo(&o, {0, 0, 3}, 1_s);
         },
         [&] { return o.LocalPosition().z; }, 1.5f, 3},
        {"world", [&] { return MoveWorldXTo(&o, 0.1f, 1_s); }, [&] { return o.Position().x; }, 0.05f, 0.1f},
        {"scale", [&] { return ScaleTo(&o, 1.7f, 1_s); }, [&] { return o.LocalScale().z; }, 1.35f, 1.7f},
        {"height", [&] { return ScaleYTo(&o, 0.7f, 1_s); }, [&] { return o.LocalScale().y; }, 1.2f, 0.7f},
        {"size",
         [&] {
             return ResizeTo(&o, {9, 7}, 1_s);
         },
         [&] { return o.SizeDelta().y; }, 3.5f, 7},
        {"short way", [&] { return RotateTo(&o, 10, 1_s); }, [&] { return o.LocalRotation().z; }, 0, 10},
        {"full way",
         [&] {
             // Starts at the 10 that the short way ended on and does not take the shortcut back
             // over 0, so halfway is (10 + 350) / 2 = 180.
             return RotateFullyTo(&o, {0, 0, 350}, 1_s);
         },
         [&] { return o.LocalRotation().z; }, 180, 350},
        {"group", [&] { return FadeTo(group, 0.2f, 1_s); }, [&] { return group->alpha; }, 0.6f, 0.2f},
        {"image", [&] { return FadeTo(image, 0.2f, 1_s); }, [&] { return image->color.a; }, 0.6f, 0.2f},
        {"fill", [&] { return FillTo(image, 0.2f, 1_s); }, [&] { return image->fillAmount; }, 0.6f, 0.2f},
        {"colour", [&] { return ColorTo(text, Color::Red, 1_s); }, [&] { return text->color.g; }, 0.5f, 0},
        {"material", [&] { return FloatTo(material, "_Glow", 0.7f, 1_s); },
         [&] { return material->GetFloat("_Glow"); }, 0.35f, 0.7f},
    };
    for (const Case& c : cases) {
        // The tween is made here and not in the table, because it must begin from the state the
        // previous case left.
        Tween tween = c.start().SetEase(Ease::Linear);
        Frame(0.5);
        EXPECT_NEAR(c.read(), c.half, 1e-5f) << c.what;
        EXPECT_TRUE(tween.IsRunning()) << c.what;
        Frame(0.5);
        // Compared without a tolerance: the last update has to write the target itself, as
        // interpolation in floats could miss 0.3 or 0.7 by a bit.
        EXPECT_EQ(c.read(), c.end) << c.what;
        EXPECT_FALSE(tween.IsRunning()) << c.what;
    }
}

TEST_F(TweenTest, CountsWriteExactTextsFromTheFirstUpdateOn) {
    auto text = object->AddComponent<Text>();
    text->SetText("before");
    // No ease is set, and the default one is three quarters through at half time: 1234567891 *
    // 0.75 = 925925918.25, which the cast to long cuts to 925925918. A float could not hold these
    // numbers exactly, so the counting has to be done in double.
    CountTo(text, 0, 1234567891, 1_s, [](double number) { return std::to_string(long(number)); });
    EXPECT_EQ(text->GetText(), "before");
    Frame(0.5);
    EXPECT_EQ(text->GetText(), "925925918");
    Frame(0.5);
    EXPECT_EQ(text->GetText(), "1234567891");
}

TEST_F(TweenTest, SwingsEndWhereTheyBegan) {
    const Vector3 place{3, 0.1f, 7};
    const std::function<Tween()> swings[] = {
        [&] {
            return PunchPosition(object.get(), {30, 0, 0}, 0.5_s);
        },
        [&] { return ShakePosition(object.get(), 0.5_s, 30); },
    };
    // Both swings last 0.5 s, which is the 30 frames below. The place is set again for each, as
    // the swing takes it as its centre.
    for (auto& start : swings) {
        object->SetLocalPosition(place);
        start();
        float furthest = 0;
        for (int i = 0; i < 30; ++i) {
            Frame(1.0 / 60);
            furthest = std::max(furthest, (object->LocalPosition() - place).Length());
        }
        // The swing must be clearly visible, yet stay near its strength of 30; the 1 above that is
        // tolerance.
        EXPECT_GT(furthest, 10);
        EXPECT_LE(furthest, 31);
        EXPECT_EQ(object->LocalPosition(), place);
    }
    // Starts at x = 3, so halfway is (3 + 103) / 2 = 53, where the single jump is at its peak of
    // -300. The starting height of 0.1 may still have a part in y, which the tolerance allows for.
    JumpLocalTo(object.get(), {103, 0, 0}, -300, 1, 0.5_s).SetEase(Ease::Linear);
    Frame(0.25);
    EXPECT_NEAR(object->LocalPosition().x, 53, 0.01f);
    EXPECT_NEAR(object->LocalPosition().y, -300, 0.1f);
    Frame(0.25);
    EXPECT_EQ(object->LocalPosition(), Vector3(103, 0, 0));
}

TEST_F(TweenTest, DelaysAndLoops) {
    struct Case {
        const char* what;
        std::function<void(Tween)> set;
        double at0_75, at1_25, at2;  // of a tween from 0 to 100 in 1 s
    };
    // The frames below reach 0.75, 1.25 and 2 s. With the delay, 0.25 s of the tween have passed
    // at first, hence 25. At 1.25 s a restarted round is at 25, while one going back has come down
    // from 100 to 75. At 2 s two rounds are over and stay at 100, but the endless tween is already
    // at the start of its third, at 0.
    const Case cases[] = {
        {"plain", [](Tween) {}, 75, 100, 100},
        {"delay", [](Tween t) { t.SetDelay(0.5_s); }, 25, 75, 100},
        {"restart", [](Tween t) { t.SetLoops(2); }, 75, 25, 100},
        {"back", [](Tween t) { t.SetLoops(2, LoopType::PingPong); }, 75, 75, 0},
        {"endless", [](Tween t) { t.SetLoops(Endless); }, 75, 25, 0},
    };
    for (const Case& c : cases) {
        value = 0;
        Tween tween = ValueTo(100, 1_s);
        // The handle is passed by value, and the settings still take effect: copies of a Tween
        // refer to the same running one.
        c.set(tween);
        Frame(0.75);
        EXPECT_NEAR(value, c.at0_75, 1e-4) << c.what;
        Frame(0.5);
        EXPECT_NEAR(value, c.at1_25, 1e-4) << c.what;
        Frame(0.75);
        EXPECT_NEAR(value, c.at2, 1e-4) << c.what;
        // The endless tween would otherwise go on writing `value` during later cases. For those
        // that have ended this does nothing.
        tween.Kill();
    }
}

TEST_F(TweenTest, EndlessOnesThatCannotGoOnEndImmediately) {
    // A round that takes no time could be repeated without end inside one update. Such a tween,
    // like an empty sequence, instead finishes in its first update and reports completion as
    // usual.
    ValueTo(10, 0_s).SetLoops(Endless).OnComplete(Note("a"));
    Sequence().SetLoops(Endless).OnComplete(Note("b"));
    Frame(0.5);
    EXPECT_EQ(value, 10);
    EXPECT_EQ(TakeLog(), "ab");
    ValueTo(20, 0_s).SetLoops(Endless).Complete();
    EXPECT_EQ(value, 20);

    // Within a sequence the next step has its turn.
    Sequence().Append(ValueTo(30, 1_s).SetLoops(Endless)).AppendCallback(Note("next"));
    // The endless step counts as one round of 1 s here, so its end and the callback behind it both
    // fall into this frame.
    Frame(1);
    EXPECT_EQ(value, 30);
    EXPECT_EQ(log, "next");
}

TEST_F(TweenTest, StandsStillWithTheGameUnlessOnRealTime) {
    Time::SetScale(0);
    MoveLocalXTo(object.get(), 100, 1_s).SetEase(Ease::Linear);
    ValueTo(100, 1_s).SetRealTime();
    // Even a delay of zero goes through the update; the log at the end shows that it was called
    // exactly once over both frames.
    CallAfter(object.get(), 0_s, Note("called"));
    Frame(0.5);
    EXPECT_EQ(object->AnchoredPosition().x, 0);
    EXPECT_NEAR(value, 50, 1e-4);
    Time::SetScale(0.5);
    Frame(0.5);
    // Half a second at half speed is 0.25 s for the game, so 25 of 100. The tween on real time has
    // had its full second by then.
    EXPECT_NEAR(object->AnchoredPosition().x, 25, 1e-4);
    EXPECT_EQ(value, 100);
    EXPECT_EQ(log, "called");
}

TEST_F(TweenTest, ATweenMadeWithinAFrameHasNotLivedThroughIt) {
    // The clock moves before the tween exists, so this half second must not count for it.
    Time::Advance(0.5);
    ValueTo(100, 1_s);
    value = 20;  // it begins later, from here
    Tween::UpdateAll();
    EXPECT_EQ(value, 20);
    // The start is read at the first update, not at creation: from 20 to 100, half the time gives
    // 20 + 40 = 60.
    Frame(0.5);
    EXPECT_NEAR(value, 60, 1e-4);
    Frames(0.5);
    EXPECT_EQ(value, 100);
}

TEST_F(TweenTest, KillLeavesTheValueAndCompleteWritesTheEnd) {
    Tween killed = ValueTo(100, 1_s).OnComplete(Note("killed"));
    Frame(0.25);
    killed.Kill();
    // Killing twice is allowed; the second call finds nothing to end.
    killed.Kill();
    Frame(0.25);
    EXPECT_NEAR(value, 25, 1e-4);

    value = 0;
    Tween finite = ValueTo(100, 1_s).OnComplete(Note("replaced"));
    Frame(0.25);
    // There is one completion callback per tween, and a later one takes the place of the earlier.
    finite.OnComplete(Note("done"));
    finite.Complete();
    EXPECT_EQ(value, 100);
    finite.Complete();

    value = 0;
    Tween endless = ValueTo(100, 1_s).SetLoops(Endless, LoopType::PingPong).OnComplete(Note("endless"));
    Frame(1.25);
    endless.Complete();  // on its way back
    // Completing an endless tween ends the round it is in. That round leads back to 0, so 0 is its
    // end and not 100.
    EXPECT_EQ(value, 0);
    // A single entry proves four things: no callback after Kill, none from the replaced one, no
    // second call from completing twice, and none from the endless tween.
    EXPECT_EQ(log, "done");
}

TEST_F(TweenTest, AnObjectsTweensIncludeThoseOfItsWidgets) {
    SceneObject other("other");
    auto group = object->AddComponent<CanvasGroup>();
    Tween fade = FadeTo(group, 0, 1_s);
    Tween move = MoveTo(object.get(), {1, 1}, 1_s);
    Tween inSequence = MoveTo(object.get(), {1, 1}, 1_s);
    // The sequence has no target of its own, so KillAll(object) takes the step out of it but
    // leaves the sequence running.
    Tween sequence = Sequence().AppendInterval(1_s).Append(inSequence);
    Tween others = MoveTo(&other, {1, 1}, 1_s);

    EXPECT_TRUE(Tween::IsTweening(group));
    Tween::KillAll(group);
    EXPECT_FALSE(fade.IsRunning());
    EXPECT_TRUE(move.IsRunning());
    // The first fade is dead already; a new one is needed to show that killing by object reaches
    // the tweens of its widgets.
    FadeTo(group, 0, 1_s);
    Tween::KillAll(object.get());
    EXPECT_FALSE(Tween::IsTweening(object.get()));
    EXPECT_FALSE(inSequence.IsRunning());
    EXPECT_TRUE(others.IsRunning());
    EXPECT_TRUE(sequence.IsRunning());
    // Without an owner nothing else would end it, and the fixture's destructor would count it as
    // still running.
    sequence.Kill();
    Tween::CompleteAll(&other);
    EXPECT_EQ(other.AnchoredPosition(), (Vector2{1, 1}));
}

TEST_F(TweenTest, EndsSilentlyWithItsTarget) {
    auto other = std::make_unique<SceneObject>("other");
    Tween move = MoveTo(other.get(), {1, 1}, 1_s).OnComplete(Note("move"));
    Sequence(other.get()).AppendInterval(0.5_s).AppendCallback(Note("owned"));
    // An endless sequence whose only step has lost its target has nothing left to play, so it must
    // end by itself.
    Tween moot = Sequence().Append(MoveTo(other.get(), {1, 1}, 0.5_s)).SetLoops(Endless);
    Frame(0.25);
    other.reset();
    // Checked before any update: a handle reports the loss of the target at once.
    EXPECT_FALSE(move.IsRunning());
    Frame(1);
    EXPECT_FALSE(moot.IsRunning());
    EXPECT_EQ(log, "");
}

TEST_F(TweenTest, CallbacksMayDoAnything) {
    Tween second = ValueTo(1, 1_s).OnComplete(Note("never"));
    Tween first, replacement;
    // Runs in the middle of an update, kills the tweens of the object and adds 100 new ones, so
    // the list of running tweens changes while it is being worked through. The one that completes
    // no longer counts as running when its callback is called.
    auto replaceAll = [&] {
        EXPECT_FALSE(first.IsRunning());
        Tween::KillAll(object.get());
        for (int i = 0; i < 100; ++i) replacement = MoveLocalXTo(object.get(), 5, 0_s);
    };
    first = ValueTo(1, 0.5_s).OnComplete(replaceAll);
    Tween killsItself;
    // The variable is declared beforehand because the callback refers to it, and it is assigned by
    // the time the first update calls it.
    killsItself = ValueTo(1, 0.25_s).OnUpdate([&] { killsItself.Kill(); }).OnComplete(Note("never"));
    Frame(0.5);
    EXPECT_FALSE(second.IsRunning());
    // Has no duration, yet still runs: it was made during this update, so its first turn comes
    // with the next.
    EXPECT_TRUE(replacement.IsRunning());
    Frame(0.5);
    EXPECT_EQ(object->AnchoredPosition().x, 5);

    // The target disappears during the tween's own update. Completion must not follow, and nothing
    // may be written to the object any more.
    MoveLocalXTo(object.get(), 5, 0_s).OnUpdate([&] { object.reset(); }).OnComplete(Note("never"));
    Frame(0.5);
    EXPECT_EQ(log, "");
}

TEST_F(TweenTest, SequencesPlayTheirStepsInOrderAndPassTimeOn) {
    Sequence()
        .AppendCallback(Note("a"))
        .Append(ValueTo(10, 1_s).OnComplete(Note("b")))
        .Append(ValueTo(100, 0_s))
        .AppendCallback(Note("c"))
        .Append(ValueTo(200, 1_s))
        .Join(MoveLocalXTo(object.get(), 7, 2_s).SetEase(Ease::Linear))
        .AppendInterval(1_s)
        .AppendCallback(Note("d"))
        .OnComplete(Note("e"));
    Frame(0.5);
    EXPECT_NEAR(value, 5, 1e-4);
    EXPECT_EQ(TakeLog(), "a");
    // Reaches 1.5 s. The first step ends at 1 s, the one without duration jumps to 100, and the
    // remaining 0.5 s go to the next step and to the joined move: 7 * 0.5 / 2 = 1.75.
    Frame(1);
    EXPECT_NEAR(value, 150, 1e-4);  // from 100, for the half second that was left
    EXPECT_NEAR(object->AnchoredPosition().x, 1.75f, 1e-4);
    EXPECT_EQ(TakeLog(), "bc");
    // Now at 3.75 s. The joined move lasts until 3 s and holds up the interval, although the step
    // it started with ended at 2 s. The interval is over at 4 s, which the last frame reaches.
    Frame(2.25);
    EXPECT_EQ(object->AnchoredPosition().x, 7);
    EXPECT_EQ(TakeLog(), "");
    Frame(0.25);
    EXPECT_EQ(TakeLog(), "de");
}

TEST_F(TweenTest, SequencesRepeat) {
    auto make = [&] {
        return Sequence()
            .Append(ValueTo(10, 1_s))
            .Append(Sequence().Append(ValueTo(30, 1_s)))
            .AppendCallback(Note("x"));
    };
    struct Case {
        LoopType type;
        double at2_5, at3_5, at4;
        const char* log;
    };
    // One round takes 2 s, to 10 and then to 30. At 2.5 s a restart is halfway to 10 again, at 5,
    // while the way back has come from 30 to 20. The callback step runs in each restarted round
    // but not on the way back, hence "xx" and "x".
    const Case cases[] = {{LoopType::Restart, 5, 20, 30, "xx"}, {LoopType::PingPong, 20, 5, 0, "x"}};
    for (const Case& c : cases) {
        value = 0;
        Tween tween = make().SetLoops(2, c.type);
        Frame(2.5);
        EXPECT_NEAR(value, c.at2_5, 1e-4) << EnumName(c.type);
        Frame(1);
        EXPECT_NEAR(value, c.at3_5, 1e-4) << EnumName(c.type);
        Frame(0.5);
        EXPECT_NEAR(value, c.at4, 1e-4) << EnumName(c.type);
        EXPECT_FALSE(tween.IsRunning());
        EXPECT_EQ(TakeLog(), c.log);
    }
}

TEST_F(TweenTest, ACompletedSequenceLeavesOutItsCallbackSteps) {
    Tween sequence = Sequence()
                         .Append(ValueTo(10, 1_s).OnComplete(Note("step")))
                         .AppendCallback(Note("callback"))
                         .Append(ValueTo(20, 1_s))
                         .OnComplete(Note(" all"));
    sequence.Complete();
    EXPECT_EQ(value, 20);
    // Completing still runs the completion callbacks of the steps and of the sequence, in that
    // order; only the steps made by AppendCallback are skipped.
    EXPECT_EQ(log, "step all");
}

TEST(Ease, CurvesStartAndEndExactlyAndCrossTheirMiddle) {
    for (Ease ease : EnumValues<Ease>()) {
        EXPECT_EQ(Evaluate(ease, 0), 0) << EnumName(ease);
        EXPECT_EQ(Evaluate(ease, 1), 1) << EnumName(ease);
        // Close to the ends the curve must be close too, so that no special case for exactly 0 or
        // 1 hides a visible jump.
        EXPECT_NEAR(Evaluate(ease, 0.001f), 0, 0.01f) << EnumName(ease);
        EXPECT_NEAR(Evaluate(ease, 0.999f), 1, 0.01f) << EnumName(ease);
    }
    struct Case {
        Ease ease;
        float quarter, half;
    };
    // Worked out from the usual formulas. OutQuad at a quarter is 1 - 0.75² = 0.4375, InOutQuad is
    // 2 * 0.25² = 0.125, and InOutExpo is 2^(20 * 0.25 - 10) / 2 = 1/64 = 0.015625.
    const Case cases[] = {{Ease::Linear, 0.25f, 0.5f},
                          {Ease::OutQuad, 0.4375f, 0.75f},
                          {Ease::InOutQuad, 0.125f, 0.5f},
                          {Ease::InOutSine, 0.146447f, 0.5f},
                          {Ease::InOutExpo, 0.015625f, 0.5f}};
    for (const Case& c : cases) {
        EXPECT_NEAR(Evaluate(c.ease, 0.25f), c.quarter, 1e-5f) << EnumName(c.ease);
        EXPECT_NEAR(Evaluate(c.ease, 0.5f), c.half, 1e-5f) << EnumName(c.ease);
    }
}
