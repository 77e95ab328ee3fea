/*
 * Checks Timer, whose state follows from its start, its duration and the game's clock, and
 * ODateTime, which provides that clock. The tests move the clock or the device's time zone instead
 * of waiting, then read the timer again.
 */
#include "core/util/Timer.h"

#include "platform/text/DeviceClock.h"
#include "support/TestGame.h"

TEST(Timer, FollowsTheGameClock) {
    TestGame game;
    game.SetDate("20240510 12:00:00");
    Timer timer;
    timer.Start(ODateTime::Now().AddSeconds(10), 5);

    struct Case {
        int second;
        TimerState state;
    };
    // The start belongs to the running time and the end does not: with a start at 10 and 5 seconds
    // to last, 14 is still running and 15 is finished.
    const Case cases[] = {{9, TimerState::Delayed},
                          {10, TimerState::Started},
                          {14, TimerState::Started},
                          {15, TimerState::Finished}};
    for (const Case& c : cases) {
        // Sets the distance from the real clock anew and does not add to it, so the seconds count
        // from 12:00:00 each time.
        ODateTime::SetWrapTime(TimeSpan::FromSeconds(c.second));
        EXPECT_EQ(timer.State(), c.state) << c.second;
        // None of these values stops at zero: at second 9 the elapsed time is -1, at 15 the delay
        // is -5.
        EXPECT_EQ(timer.Delay().TotalSeconds(), 10 - c.second);
        EXPECT_EQ(timer.TimeElapsed().TotalSeconds(), c.second - 10);
        EXPECT_EQ(timer.TimeRemaining().TotalSeconds(), 15 - c.second);
    }

    // The clock still stands at second 15. With 7.5 seconds the timer ends at 17.5, so it is
    // running again; taking off 30, more than it has, finishes it.
    timer.AddDuration(2.5);
    EXPECT_EQ(timer.State(), TimerState::Started);
    EXPECT_EQ(timer.TimeTotal().TotalSeconds(), 7.5);
    timer.ReduceDuration(30);
    EXPECT_EQ(timer.State(), TimerState::Finished);

    // A start at the epoch stands for a timer that was never started.
    timer.StartTime = ODateTime::Epoch;
    EXPECT_EQ(timer.State(), TimerState::None);
    EXPECT_EQ(timer.TimeRemaining(), TimeSpan());
}

TEST(Timer, BetweenTwoTimesLastsWholeSeconds) {
    const DateTime start(2024, 5, 10);
    struct Case {
        double seconds, duration;
    };
    // Halves go to the even number, so 2.5 becomes 2 but 3.5 becomes 4. An end at or before the
    // start gives a duration of 0 and no state.
    const Case cases[] = {{90.6, 91}, {2.5, 2}, {3.5, 4}, {0, 0}, {-5, 0}};
    for (const Case& c : cases) {
        Timer timer(start, start.AddSeconds(c.seconds));
        EXPECT_EQ(timer.DurationInSecond, c.duration) << c.seconds;
        EXPECT_EQ(timer.TimeTotal().TotalSeconds(), c.duration) << c.seconds;
        EXPECT_EQ(timer.State() == TimerState::None, c.seconds <= 0) << c.seconds;
    }
}

TEST(Timer, LastsAsLongWhereverThePlayerTravels) {
    TestGame game;
    ODateTime::SetHomeZone(TimeSpan());
    Timer upgrade;
    upgrade.Start(3600);
    // The device's local time jumps by these hours, yet the full hour must remain.
    for (int hours : {-17, -1, 1, 9}) {
        DeviceClock::SetZoneOffset(TimeSpan(hours, 0, 0));
        EXPECT_EQ(upgrade.TimeRemaining(), TimeSpan(1, 0, 0)) << hours;
    }
}

TEST(ODateTime, KeepsTheOnlineTimeOnceItKnowsIt) {
    TestGame game;
    game.SetDate("20240510 12:00:00");
    ODateTime::SetTimeDiff(TimeSpan(9, 0, 0));
    DateTime heard;
    // Listeners are called after the new time has been set, so they can already use Now.
    ODateTime::OnTimeSynced() += Action([&] { heard = ODateTime::Now(); });

    DateTime online(2024, 5, 10, 12, 1);
    ODateTime::sync(online);
    EXPECT_EQ(heard, online);
    EXPECT_TRUE(ODateTime::IsSynced());
    // The device was a minute behind when it synced. That minute stays: 13:00 on the device is
    // 13:01, and the 9 hours set before no longer count.
    game.SetDate("20240510 13:00:00");
    EXPECT_EQ(ODateTime::Now(), online + TimeSpan(1, 0, 0));
}
