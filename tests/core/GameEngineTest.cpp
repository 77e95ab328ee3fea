/*
 * Drives the host engine through initializing, starting, pausing, stopping, resetting, updating
 * and quitting, and checks in which order its sub-engines follow. Fake engines and the host's
 * events write into one string, the engines as "name.step" and the host in capitals, so a single
 * comparison shows the order, what is missing and what came twice. The fixture's Begin()
 * subscribes to the host, adds the engines and initializes it, and Take() hands out what was noted
 * since the last time.
 */
#include "core/engine/GameEngine.h"

#include <gtest/gtest.h>

#include "core/engine/AbstractEngine.h"
#include "platform/app/Application.h"
#include "platform/base/Time.h"
#include "support/TestGame.h"

namespace {

// Records its steps, and may complete them only later.
class FakeEngine : public PlainEngine {
public:
    FakeEngine(std::string name, std::string& steps, Engines needed = {})
        : needed(std::move(needed)), name(std::move(name)), steps(steps) {}

    Engines Dependencies() override { return needed; }
    Engines StartsAfter() override { return startsAfter; }
    void SetUp() override {
        Note("init");
        // With isReadyLate nothing is completed here, and the host waits until the test calls
        // ReadyAtLast().
        if (isReadyLate) ReadyLater();
    }
    void ReadyAtLast() { Ready(); }
    void StartEngine() override {
        // With startsLate the host's call is swallowed, so Begin() does not run until
        // StartAtLast() goes straight to the base class.
        if (!startsLate) BaseEngine::StartEngine();
    }
    void Begin() override {
        Note("start");
        // The step is noted first, so a failed start still shows in the string.
        if (fails) throw std::runtime_error(name + " cannot start");
    }
    void StartAtLast() { BaseEngine::StartEngine(); }
    void PauseEngine() override {
        Note("pause");
        BaseEngine::PauseEngine();
    }
    void StopEngine() override {
        Note("stop");
        BaseEngine::StopEngine();
    }
    void ResetEngine() override {
        Note("reset");
        BaseEngine::ResetEngine();
    }
    bool UseUpdate() const override { return true; }
    void UpdateEngine() override { Note("update"); }
    std::string ToString() const override { return name; }

    bool isReadyLate = false, startsLate = false, fails = false;
    // The first list orders the set-up, the second only the start.
    Engines needed, startsAfter;

private:
    void Note(const std::string& step) { steps += name + "." + step + " "; }

    std::string name;
    std::string& steps;
};

class GameEngineTest : public testing::Test {
protected:
    void Begin(std::initializer_list<FakeEngine*> engines) {
        host = G::Engine();
        host->OnInitialized += [this] { steps += "INIT "; };
        host->OnStarted += [this] { steps += "START "; };
        host->OnPaused += [this] { steps += "PAUSE "; };
        host->OnStopped += [this] { steps += "STOP "; };
        host->OnReset += [this] { steps += "RESET "; };
        for (FakeEngine* engine : engines) host->AddSubEngine(*engine);
        host->PreInit();
        host->InitializeEngine();
    }
    std::string Take() { return std::exchange(steps, ""); }

    // Declared before the game and the engines, so it is destroyed after them and can still take
    // steps that they note at their end.
    std::string steps;
    TestGame game;
    GameEngine* host = nullptr;
    FakeEngine a{"a", steps}, b{"b", steps};
};

TEST_F(GameEngineTest, StartsAllOnceTheLastIsInitialized) {
    // It is added first but needs b, so it is set up last. The start goes by the order of adding
    // again, as early needs b only for its set-up.
    FakeEngine early("early", steps, {&b});
    std::string progress;
    G::Engine()->OnSubEngineInitialized += [&](IEngine& engine, int done, int total) {
        progress += engine.ToString() + std::to_string(done) + "/" + std::to_string(total) + " ";
    };
    Begin({&early, &a, &b});
    EXPECT_EQ(Take(), "a.init b.init early.init INIT early.start a.start b.start START ");
    EXPECT_EQ(progress, "a1/3 b2/3 early3/3 ");
}

TEST_F(GameEngineTest, CountsEachEngineOnce) {
    b.isReadyLate = true;
    Begin({&a, &b});
    // Reported by hand a second time. Were reports merely counted, this would make two of two, and
    // the host would go on while b is still being set up.
    a.OnInitialized(a);
    EXPECT_FALSE(host->Initialized());
    b.ReadyAtLast();
    EXPECT_TRUE(host->Started());
    Take();
    a.OnInitialized(a);
    EXPECT_EQ(Take(), "") << "nothing begins anew";
}

// ---- Engines that wait for each other

TEST(GameEngine, SetsEachEngineUpOnceAfterThoseItNeeds) {
    // The letters must begin sorted, as next_permutation ends at the last order: "abc" leads
    // through all six.
    std::string order = "abc";
    do {
        SCOPED_TRACE(order);
        std::string steps;
        TestGame game;
        FakeEngine a("a", steps), b("b", steps, {&a}), c("c", steps, {&b, &a});
        GameEngine& host = *G::Engine();
        for (char name : order) host.AddSubEngine(name == 'a' ? a : name == 'b' ? b : c);
        host.PreInit();
        host.InitializeEngine();
        EXPECT_TRUE(steps.starts_with("a.init b.init c.init ")) << steps;
        // The three steps take 21 characters, so the search begins at the last space and finds any
        // further set-up.
        EXPECT_EQ(steps.find("init", 20), std::string::npos) << steps;

        // The host reports its reset before it sets the engines up anew, so clearing here leaves
        // only the steps of the second round.
        host.OnReset += [&] { steps.clear(); };
        host.ResetEngine();
        EXPECT_TRUE(steps.starts_with("a.init b.init c.init ")) << "after a reset " << steps;
        EXPECT_EQ(steps.find("init", 20), std::string::npos) << "after a reset " << steps;
        EXPECT_TRUE(host.Started());
    } while (std::next_permutation(order.begin(), order.end()));
}

TEST_F(GameEngineTest, SetsAnEngineUpAnewThatAResetHasInterrupted) {
    b.isReadyLate = true;
    Begin({&a, &b});
    // The reset comes while b is still being set up. So a begins anew at once, but b only when its
    // interrupted set-up has reported back.
    host->ResetEngine();
    EXPECT_EQ(Take(), "a.init b.init a.reset b.reset RESET a.init ") << "never twice at a time";
    // The first call ends the old set-up and begins the new one, the second completes that, and
    // the third has nothing left to complete.
    b.ReadyAtLast();
    EXPECT_EQ(Take(), "b.init ");
    b.ReadyAtLast();
    EXPECT_EQ(Take(), "INIT a.start b.start START ");
    b.ReadyAtLast();
    EXPECT_EQ(Take(), "") << "it was not called";
}

TEST_F(GameEngineTest, StartsAnEngineAfterThoseItWaitsFor) {
    // This turns only the start around; a is still set up first, as it was added first.
    a.startsAfter = {&b};
    Begin({&a, &b});
    EXPECT_EQ(Take(), "a.init b.init INIT b.start a.start START ");
    host->PauseEngine();
    Take();
    host->StartEngine();
    EXPECT_EQ(Take(), "b.start a.start START ") << "also after a pause";
}

TEST_F(GameEngineTest, StartsTheOthersWhenOneFails) {
    game.ExpectError("a cannot start");
    a.fails = true;
    Begin({&a, &b});
    EXPECT_TRUE(b.Started());
    EXPECT_FALSE(host->Started());
}

TEST_F(GameEngineTest, FollowsThePausesOfTheApplication) {
    // Added ahead of Begin(), so the host has an engine that it could wrongly pause or start
    // before it is initialized.
    G::Engine()->AddSubEngine(a);
    Application::ReportPause(true);
    game.Frame();
    Application::ReportPause(false);
    game.Frame();
    EXPECT_EQ(Take(), "") << "nothing is initialized yet";

    Begin({&b});
    Take();
    Application::ReportPause(true);
    game.Frame();
    EXPECT_EQ(Take(), "a.pause b.pause PAUSE ");
    EXPECT_EQ(Time::Scale(), 0);
    host->PauseEngine();
    EXPECT_EQ(Take(), "") << "paused already";

    Application::ReportPause(false);
    game.Frame();
    EXPECT_EQ(Take(), "a.start b.start START ");
    EXPECT_EQ(Time::Scale(), 1);

    // Engines may still ask for the host while they pause on quitting; it is gone only when
    // RaiseQuit() has returned.
    a.OnPaused += [this] { steps += G::Engine() ? "has host " : "has none "; };
    Application::RaiseQuit();
    EXPECT_EQ(Take(), "a.pause has host b.pause PAUSE ");
    EXPECT_FALSE(G::Engine());
}

TEST_F(GameEngineTest, GoesOnAfterAPauseThatCameBeforeTheLastStart) {
    // The host's start stays incomplete while b holds back, so the pause falls in the middle of
    // it. When b starts after all, that must not set the time going again.
    b.startsLate = true;
    Begin({&a, &b});
    host->PauseEngine();
    b.StartAtLast();
    EXPECT_EQ(Time::Scale(), 0) << "still paused";
    EXPECT_FALSE(host->Started());

    b.startsLate = false;
    host->StartEngine();
    EXPECT_TRUE(host->Started());
    EXPECT_EQ(Time::Scale(), 1);
}

TEST_F(GameEngineTest, InitializesAndStartsAnewAfterAReset) {
    Begin({&a, &b});
    Take();
    host->ResetEngine();
    EXPECT_EQ(Take(), "a.stop b.stop STOP a.reset b.reset RESET a.init b.init INIT a.start b.start START ");
}

TEST_F(GameEngineTest, AResetDuringTheStartStartsAllAgain) {
    // The host has not fully started when the reset comes, so no stop steps are expected, unlike
    // after a complete start.
    b.startsLate = true;
    Begin({&a, &b});
    b.startsLate = false;
    Take();
    host->ResetEngine();
    EXPECT_EQ(Take(), "a.reset b.reset RESET a.init b.init INIT a.start b.start START ");
}

TEST_F(GameEngineTest, UpdatesInIntervalsAndAtMostOnceAFrame) {
    Begin({&a});
    Take();
    // Three intervals fit into 0.35 s, but a frame makes one update at most. The next two frames
    // bring no time of their own and work off the other two; the last finds nothing left.
    game.Frame(0.35);
    EXPECT_EQ(Take(), "a.update ");
    game.Frame(0.0);
    game.Frame(0.0);
    game.Frame(0.0);
    EXPECT_EQ(Take(), "a.update a.update ") << "the rest carries over";
    host->StopEngine();
    Take();
    game.Frame(0.35);
    EXPECT_EQ(Take(), "") << "only while started";
}

TEST_F(GameEngineTest, QuitsWhenTheBackKeyIsPressedTwiceQuickly) {
    Begin({&a});
    int requests = 0;
    // Keeps what the host hands over for quitting. With a subscriber the game goes on until this
    // is called.
    Action agree;
    host->OnBeforeQuit += [&](std::string reason, double, Action quit) {
        EXPECT_EQ(reason, "Quit the app?");
        ++requests;
        agree = quit;
    };
    game.Key("Escape");
    game.Run(0.6_s);
    game.Key("Escape");
    EXPECT_EQ(requests, 0) << "too slow";
    // Follows the slow press at once, so these two ask for the first time; the next press makes a
    // pair with this one and asks again.
    game.Key("Escape");
    game.Key("Escape");
    EXPECT_EQ(requests, 2);
    game.Frames(2);
    EXPECT_FALSE(game.ended) << "the player has not agreed";
    agree();
    game.Frames(2);
    EXPECT_EQ(game.ended, EndKind::Quit);
}

TEST_F(GameEngineTest, RestartsWithoutSubscribers) {
    Begin({&a});
    // Nobody listens to OnBeforeQuit here, so no consent is awaited, but the end still comes only
    // with later frames.
    host->Restart("");
    EXPECT_FALSE(game.ended) << "the caller finishes first";
    game.Frames(2);
    EXPECT_EQ(game.ended, EndKind::Restart);
}

}  // namespace
