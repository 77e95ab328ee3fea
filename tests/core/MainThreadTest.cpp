/*
 * Checks that work handed to the main thread runs in later frames, after its delay or condition,
 * and that a job runner keeps to its limit. Jobs report their end through a callback, which the
 * fixture stores so that each test decides when a job is done.
 */
#include "core/engine/MainThread.h"

#include <gtest/gtest.h>

#include "core/engine/MainThreadJob.h"
#include "platform/base/Time.h"
#include "platform/object/Scenes.h"
#include "support/TestGame.h"

namespace {

TEST(MainThread, RunsActionsLater) {
    TestGame game;
    std::string done;
    bool isReady = false;
    MainThread& thread = *MainThread::Instance();
    thread.ExecuteAsync([&] { done += "now "; });
    thread.ExecuteAsync([&] { done += "later "; }, 1_s);
    // The delay counts from the moment the condition holds, so 0.9 seconds after isReady are too
    // few and 1.1 enough.
    thread.WaitUntilExecuteAsync(
        "test", [&] { return isReady; }, [&] { done += "ready "; }, 1_s);
    EXPECT_EQ(done, "");
    game.Frames(2);
    EXPECT_EQ(done, "now ");
    game.Run(1_s);
    EXPECT_EQ(done, "now later ");
    isReady = true;
    game.Run(0.9_s);
    EXPECT_EQ(done, "now later ");
    game.Run(0.2_s);
    EXPECT_EQ(done, "now later ready ");

    thread.WaitUntil([] { return false; }, [&] { done = "at once"; });
    EXPECT_EQ(done, "at once") << "this one waits for nothing";
}

class Jobs : public testing::Test {
protected:
    void Queue(MainThreadJob* runner, int count) {
        // Sized before any job runs, as each one stores its callback at its own index.
        finish.resize(count);
        for (int i = 0; i < count; ++i)
            runner->ExecuteAsync([this, i](Action done) {
                started += std::to_string(i);
                finish[i] = done;
            });
    }
    std::string Take() { return std::exchange(started, ""); }

    TestGame game;
    std::string started;
    std::vector<Action> finish;
};

TEST_F(Jobs, RunOnlySoManyAtATime) {
    MainThreadJob* runner = MainThreadJob::CreateJob("test", 2, false);
    Queue(runner, 5);
    EXPECT_EQ(Take(), "");
    game.Run(1_s);
    EXPECT_EQ(Take(), "01");
    finish[0]();
    // A second report must not count again, or job 1 would lose its place and the next round would
    // start "23".
    finish[0]();
    game.Run(1_s);
    EXPECT_EQ(Take(), "12") << "1 is started again as it has not finished";
    Time::SetScale(0);
    game.Run(5_s);
    EXPECT_EQ(Take(), "");
    Time::SetScale(1);
    runner->MaxNum = 10;
    game.Run(1_s);
    EXPECT_EQ(Take(), "1234");
    // By now each job has started at least once, so none of these callbacks is empty; 0 reports
    // yet again.
    for (Action& done : finish) done();
    game.Run(2_s);
    EXPECT_EQ(Take(), "");
    EXPECT_EQ(runner->NumOfExecution(), 0);
}

TEST_F(Jobs, MayOutliveTheirRunner) {
    Ref<MainThreadJob> runner = MainThreadJob::CreateJob("test", 2, true);
    Queue(runner, 1);
    game.Run(1_s);
    EXPECT_FALSE(runner) << "nothing is left to start";
    // The job ends after its runner is gone, so the callback must not rely on the runner.
    finish[0]();
}

}  // namespace
