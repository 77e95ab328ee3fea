/*
 * Checks coroutine routines against a clock that the tests move by hand. A start runs a routine up
 * to its first wait; Frame then advances time, resumes what is due and lastly what waits for the
 * frame's end. Routines write to a shared log, where a bar marks the point between those two
 * resumptions, so one string shows both what ran and when. Later fixtures add nesting, errors,
 * stopping and routines tied to an object's life, and the last tests use components in a TestGame.
 */
#include "platform/routine/Routine.h"

#include <gtest/gtest.h>

#include <stdexcept>

#include "platform/base/Log.h"
#include "platform/base/PerGame.h"
#include "platform/base/Time.h"
#include "platform/tween/Tween.h"
#include "support/TestGame.h"

namespace {

struct Load : AsyncOperation {
    void Finish() { done = true; }
};

// A host with its own clock, whose routines write down what they do.
class RoutineTest : public testing::Test {
protected:
    RoutineTest() { Log::Clear(); }
    // The host is stopped here because members die in reverse order: livingGuards and log would be
    // gone before host, and a Guard in a suspended routine would count down in a dead integer. A
    // test that provokes an error must raise expectedErrors.
    ~RoutineTest() override {
        EXPECT_EQ(Log::CountErrors(), expectedErrors);
        host.StopAll();
        EXPECT_EQ(Routines::CountRunning(), 0);
        EXPECT_EQ(livingGuards, 0) << "something in a routine was destroyed twice or never";
        PerGameBase::EndAll();
    }

    void Frame(double seconds = 0.125) {
        Time::Advance(seconds);
        Routines::ResumeDue();
        log += "|";
        Routines::ResumeEndOfFrame();
    }

    std::string TakeLog() { return std::exchange(log, ""); }

    // Counts itself, to see that a routine's locals and parameters end exactly once.
    struct Guard {
        explicit Guard(int* count) : count(count) { ++*count; }
        // Copies count too. Declaring this also suppresses the move constructor, so a Guard moved
        // into a coroutine's frame is counted like a copy.
        Guard(const Guard& other) : Guard(other.count) {}
        ~Guard() { --*count; }
        int* count;
    };
    Guard MakeGuard() { return Guard(&livingGuards); }

    Routine Note(std::string text, RoutineWait wait) {
        co_await wait;
        log += text;
    }

    RoutineList host;
    std::string log;
    int livingGuards = 0;
    int expectedErrors = 0;
};

}  // namespace

TEST_F(RoutineTest, EachWaitEndsInItsFrame) {
    auto load = std::make_shared<Load>();
    load->Finish();
    RoutineHandle ended = host.Start(Note("", NextFrame()));
    ended.Stop();

    struct Case {
        const char* what;
        RoutineWait wait;
        double scale;
        int frames;  // of 0.125 s, after that of the start
    };
    // With frames of 0.125 s, 0.26 s have passed only after the third, at 0.375 s. At scale 0.5 a
    // frame brings 0.0625 s of game time, so 0.25 s take 4 frames, but 2 in real time.
    const Case cases[] = {
        {"next frame", NextFrame(), 1, 1},
        {"no time at all", Wait(0_s), 1, 1},
        {"no time, paused", Wait(0_s), 0, 1},
        {"short real time, paused", WaitReal(0.0001_s), 0, 1},
        {"exactly on a frame", Wait(0.25_s), 1, 2},
        {"between frames", Wait(0.26_s), 1, 3},
        {"slow game time", Wait(0.25_s), 0.5, 4},
        {"real time", WaitReal(0.25_s), 0.5, 2},
        {"holds already", WaitUntil([] { return true; }), 1, 1},
        {"done already", RoutineWait(load), 1, 1},
        {"ended already", ended, 1, 1},
    };
    for (const Case& c : cases) {
        Time::SetScale(c.scale);
        RoutineHandle handle = host.Start(Note("", c.wait));
        Routines::ResumeDue();  // this frame's turn is still to come when the start is in an update
        int frames = 0;
        for (; handle && frames < 10; ++frames) Frame();
        EXPECT_EQ(frames, c.frames) << c.what;
    }
    Time::SetScale(1);
}

// 1.0 / 60 has no exact binary form, so sixty of them need not add up to exactly 1. The routine
// must still end after the 60th, neither earlier nor later.
TEST_F(RoutineTest, RoundTimesEndOnTheirFrameDespiteRounding) {
    RoutineHandle handle = host.Start(Note("", Wait(1_s)));
    for (int i = 0; i < 60; ++i) {
        EXPECT_TRUE(handle) << i;
        Frame(1.0 / 60);
    }
    EXPECT_FALSE(handle);
}

// All four are over in the second frame, at 0.25 s. Although b was due at 0.2 s, a began first and
// so comes first.
TEST_F(RoutineTest, WaitsEndInTheOrderTheyBegan) {
    host.Start(Note("a", Wait(0.25_s)));
    host.Start(Note("b", WaitReal(0.2_s)));
    Frame();
    host.Start(Note("c", NextFrame()));
    host.Start(Note("d", WaitUntil([] { return true; })));
    TakeLog();
    Frame();
    EXPECT_EQ(TakeLog(), "abcd|");
}

TEST_F(RoutineTest, EndOfFrameComesAfterDrawing) {
    struct Local {
        static Routine Twice(std::string* log) {
            co_await EndOfFrame();
            *log += "1";
            co_await EndOfFrame();  // begun at a frame's end: the next one's
            *log += "2";
            co_await NextFrame();
            *log += "3";
        }
    };
    host.Start(Local::Twice(&log));
    Frame();
    Frame();
    Frame();
    EXPECT_EQ(log, "|1|23|");
}

namespace {
struct NestedRoutine : RoutineTest {
    Routine Outer() {
        Guard guard = MakeGuard();
        log += "a";
        co_await Inner(MakeGuard(), 2);
        log += "d";
        co_await Inner(MakeGuard(), 0);
        log += "e";
    }
    Routine Inner(Guard, int waits) {
        log += "b";
        for (int i = 0; i < waits; ++i) co_await NextFrame();
        log += "c";
    }

    Routine Fail(int waits) {
        Guard guard = MakeGuard();
        for (int i = 0; i < waits; ++i) co_await NextFrame();
        throw std::runtime_error("broken");
    }
    // With 0 the error is thrown during the start, with 1 after a resumption, and both must
    // surface at the co_await. The last call is outside the try, so its error ends this routine
    // and goes to the log.
    Routine Catch() {
        for (int waits : {0, 1}) {
            try {
                co_await Fail(waits);
            } catch (const std::runtime_error& error) {
                log += error.what();
            }
        }
        co_await Fail(1);
        log += "never";
    }

    Routine WaitFor(RoutineHandle other) {
        co_await other;
        log += "after";
    }

    Routine Many() {
        for (int i = 0; i < 100000; ++i) co_await Inner(MakeGuard(), 0);
    }
};
}  // namespace

template <class T>
concept Awaitable = requires(Routine::promise_type& outer, T what) {
    outer.await_transform(std::forward<T>(what));
};
static_assert(Awaitable<Routine> && !Awaitable<Routine&>, "a stored routine could be awaited twice");

// In the second frame Inner ends with c, and Outer passes through d, an Inner without waits and e
// before the bar, losing no frame between them.
TEST_F(NestedRoutine, ContinuesInTheSameFrame) {
    RoutineHandle handle = host.Start(Outer());
    EXPECT_EQ(TakeLog(), "ab");
    Frame();
    Frame();
    EXPECT_EQ(TakeLog(), "|cdbce|");
    EXPECT_FALSE(handle);

    host.Start(Many());  // needs no stack for each
    EXPECT_EQ(Routines::CountRunning(), 0);
}

TEST_F(NestedRoutine, ErrorsReachTheOuterRoutineAndThenTheLog) {
    host.Start(Catch());
    EXPECT_EQ(TakeLog(), "broken");
    Frame();
    EXPECT_EQ(TakeLog(), "broken|");
    Frame();
    EXPECT_EQ(TakeLog(), "|");
    EXPECT_TRUE(Log::Contains("broken"));
    expectedErrors = 1;
}

// The first routine begins its second wait in frame 1, after both waiters began theirs, so a
// single pass in order of beginning would reach the waiters too early. They must still go on in
// the frame in which it ends.
TEST_F(NestedRoutine, AnotherRoutinesEndIsNoticedInItsFrame) {
    RoutineHandle first = host.Start(Inner(MakeGuard(), 2));
    host.Start(WaitFor(host.Start(WaitFor(first))));
    Frame();
    TakeLog();
    Frame();
    EXPECT_EQ(TakeLog(), "cafterafter|");
}

namespace {
struct StoppedRoutine : NestedRoutine {
    // A coroutine must not be destroyed while it is executing, so after StopAll the handle is
    // empty at once but the code runs on to its next co_await. If that is a nested routine, Inner
    // must not begin, or its b and c would appear in the log.
    Routine StopItself(bool nested) {
        Guard guard = MakeGuard();
        co_await NextFrame();
        host.StopAll();
        EXPECT_FALSE(self);
        self = host.Start(Note("new", NextFrame()));
        log += "still here";
        if (nested) co_await Inner(MakeGuard(), 0);
        co_await NextFrame();
        log += "never";
    }
    Routine StopInPredicate() {
        Guard guard = MakeGuard();
        auto stop = [this] {
            host.StopAll();
            return true;
        };
        co_await WaitUntil(stop);
        log += "never";
    }
    Routine FailInPredicate() {
        auto fail = []() -> bool { throw std::runtime_error("no answer"); };
        co_await WaitUntil(fail);
        log += "never";
    }
    RoutineHandle self;
};
}  // namespace

TEST_F(StoppedRoutine, ARoutineThatStopsItselfRunsToItsNextWait) {
    for (bool nested : {false, true}) {
        self = host.Start(StopItself(nested));
        Frame();
        EXPECT_EQ(TakeLog(), "still here|");
        EXPECT_EQ(livingGuards, 0);
        Frame();
        EXPECT_EQ(TakeLog(), "new|");
    }
}

TEST_F(StoppedRoutine, EndsNestedRoutinesAndSparesOthers) {
    RoutineList other;
    RoutineHandle stopped = host.Start(Outer());
    other.Start(Note("spared", NextFrame()));
    stopped.Stop();
    stopped.Stop();
    EXPECT_EQ(livingGuards, 0);
    TakeLog();
    Frame();
    EXPECT_EQ(TakeLog(), "spared|");
    RoutineHandle().Stop();
}

TEST_F(StoppedRoutine, PredicatesMayStopTheirRoutineOrFail) {
    host.Start(StopInPredicate());
    Frame();
    host.Start(FailInPredicate());
    Frame();
    Frame();
    EXPECT_EQ(TakeLog(), "|||");
    EXPECT_TRUE(Log::Contains("no answer"));
    expectedErrors = 1;
}

namespace {
struct Guest : RefTarget {
    explicit Guest(std::string* log) : log(log) {}
    Routine Talk() {
        co_await NextFrame();
        auto isQuiet = [this] { return log->empty(); };
        co_await WaitUntil(isQuiet);
        *log += "talk";
    }
    std::string* log;
};
struct RoutineOfAGuest : NestedRoutine {
    Routine Listen(Guest* guest) {
        co_await guest->Talk();
        log += "gone";
    }
};
}  // namespace

// After the reset Talk must not run again, since it and its predicate reach log through the
// destroyed Guest. The routine in talk simply ends, while Listen goes on as if the Talk it awaits
// had finished.
TEST_F(RoutineOfAGuest, EndsWithTheObjectThatItIsAMemberOf) {
    auto guest = std::make_unique<Guest>(&log);
    RoutineHandle talk = host.Start(guest->Talk());
    RoutineHandle listen = host.Start(Listen(guest.get()));
    Frame();
    guest.reset();
    Frame();
    EXPECT_EQ(TakeLog(), "|gone|");
    EXPECT_FALSE(talk);
    EXPECT_FALSE(listen);
}

namespace {
struct RoutineByHand : NestedRoutine {
    Routine Report() {
        co_yield 7;
        co_await Say("inner");
        co_await Wait(100_s);
        co_yield nullptr;
    }
    Routine Say(std::string text) { co_yield text; }
};
}  // namespace

// Each Step runs to the next yield or wait, also inside a nested routine, and returns false once
// the routine is over. The wait of 100 s takes no time and shows as the text Wait; nullptr shows
// as empty text, hence the two commas at the end.
TEST_F(RoutineByHand, StepsIgnoreWaitsAndShowWhatIsYielded) {
    Routine routine = Report();
    std::string yielded;
    while (routine.Step(&yielded)) log += yielded + ",";
    EXPECT_EQ(log, "7,inner,Wait,,");
    EXPECT_FALSE(routine.Step());

    Routine failing = Fail(1);
    EXPECT_TRUE(failing.Step());
    EXPECT_THROW(failing.Step(), std::runtime_error);
}

namespace {
struct Walker : Component {
    CLASS(Walker, Component)
    Routine Walk(std::function<void()> meet, int* steps) {
        co_await NextFrame();
        meet();
        ++*steps;
        co_await NextFrame();
        ++*steps;
    }
    Routine Slide() {
        co_await MoveLocalXTo(object, 100, 0.5_s);
        object->name = "there";
    }
};
REGISTER_CLASS(Walker)
}  // namespace

TEST(RoutineOfAComponent, EndsWhenItsObjectIsHiddenOrDestroyed) {
    TestGame game;
    SceneObject *parent, *object;
    Walker* walker;
    struct Case {
        const char* what;
        std::function<void()> meet;
        int steps;
    };
    // The meet function runs inside the routine, so the first step counts even if it stops the
    // routine: 1 means that it ended at the following wait. Disabling the component does not end
    // it, while hiding the parent does so for good, even when it is shown again at once.
    const Case cases[] = {
        {"nothing", [] {}, 2},
        {"component disabled", [&] { walker->SetEnabled(false); }, 2},
        {"hidden and shown again", [&] { parent->SetActive(false), parent->SetActive(true); }, 1},
        {"component destroyed", [&] { walker->Destroy(); }, 1},
        {"object destroyed", [&] { object->Destroy(); }, 1},
    };
    for (const Case& c : cases) {
        parent = SceneObject::Create("parent");
        object = SceneObject::Create("object", parent);
        walker = object->AddComponent<Walker>();
        int steps = 0;
        walker->StartRoutine(walker->Walk(c.meet, &steps));
        game.Frames(3);
        EXPECT_EQ(steps, c.steps) << c.what;
    }

    parent->SetActive(false);
    game.ExpectError("No routine can start");
    walker = parent->AddComponent<Walker>();
    // The start is refused because parent is hidden, so the null steps pointer is never used.
    EXPECT_FALSE(walker->StartRoutine(walker->Walk([] {}, nullptr)));
}

TEST(RoutineOfAComponent, GoesOnWhenTheTweenItWaitsForHasEnded) {
    TestGame game;
    for (bool isKilled : {false, true}) {
        SceneObject* object = SceneObject::Create("object");
        auto walker = object->AddComponent<Walker>();
        walker->StartRoutine(walker->Slide());
        game.Run(0.4_s);
        EXPECT_EQ(object->name, "object");
        // The check follows at 0.45 s, before the tween's 0.5 s are over, so the kill and not the
        // time lets the routine go on.
        if (isKilled) Tween::KillAll(object);
        game.Run(isKilled ? 0.05_s : 0.2_s);
        EXPECT_EQ(object->name, "there") << isKilled;
    }
}
