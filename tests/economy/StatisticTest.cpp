/*
 * Drives a simulated game through pauses and resumes and checks what the statistic engine makes of
 * the dates in between. The date is set, the pause reported, the date changed and the resume
 * reported, with a frame after each report so that the engines can react. Results are read back as
 * seconds away, whole days, events and tickets in the save. The last test covers the named
 * statistics instead.
 */
#include <gtest/gtest.h>

#include "characters/VotingManager.h"
#include "core/engine/GameEngine.h"
#include "core/records/save/UserData.h"
#include "economy/player/PlayerManager.h"
#include "economy/player/StatisticEngine.h"
#include "platform/app/Application.h"
#include "platform/text/DeviceClock.h"
#include "saves/DataManager.h"
#include "support/KilledGame.h"
#include "support/PlayerGame.h"

namespace {

// Reads the count from the save, under the same Id that AddDailyTicket registers.
int DailyTickets() {
    return G::Data().UserData->GetVotingTicketSave(3)->NumOfTicket;
}

// The date jumps between the two reports, so the difference between the dates is what has to count
// as time away.
void Pause(PlayerGame& game, const std::string& from, const std::string& until) {
    game.SetDate(from);
    game.Run(0.2_s);
    Application::ReportPause(true);
    game.Frame();
    game.SetDate(until);
    Application::ReportPause(false);
    game.Frame();
}

void AddDailyTicket() {
    G::Voting().VotingTickets.push_back(
        std::make_unique<VotingTicket>(std::make_shared<VotingTicketDB>(VotingTicketDB{.Id = 3})));
}

}  // namespace

TEST(StatisticEngine, CountsTheTimeAwayAndGreetsEachNewDayOnce) {
    struct Case {
        const char *name, *from, *until;
        double secondsAway;
        int days, tickets;
    };
    // Midnight decides about the ticket, not 24 hours: from 23:30 to 00:15 is 2700 seconds and 0
    // days, yet brings one. Three and a half days are 302400 seconds, count as 3 and still bring
    // only one.
    const Case cases[] = {
        {"two minutes", "20240510 13:00:00", "20240510 13:02:00", 120, 0, 0},
        {"over midnight", "20240510 23:30:00", "20240511 00:15:00", 2700, 0, 1},
        {"three and a half days", "20240510 12:00:00", "20240514 00:00:00", 302400, 3, 1},
        {"the clock is moved back", "20240510 12:00:00", "20240508 12:00:00", -172800, 0, 0},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.name);
        PlayerGame game;
        game.Start();
        AddDailyTicket();
        std::vector<int> greetings;
        G::Statistic().OnDailyLogin += [&](int days, RewardList) { greetings.push_back(days); };
        Pause(game, c.from, c.until);
        EXPECT_EQ(G::Statistic().OfflineTime(), c.secondsAway);
        EXPECT_EQ(G::Statistic().DayElapsed, c.days);
        // As many entries as tickets, each holding the days: {3} for the longest absence, an empty
        // list where no greeting is due.
        EXPECT_EQ(greetings, std::vector<int>(c.tickets, c.days));
        EXPECT_EQ(DailyTickets(), c.tickets);
        EXPECT_FALSE(G::Statistic().IsFirstSession);

        // Initializing again on the same date must bring neither another ticket nor a second entry
        // in the rewards.
        G::Engine()->ResetEngine();
        game.Run(1_s);
        EXPECT_EQ(DailyTickets(), c.tickets);
        EXPECT_EQ(G::Statistic().DailyLoginRewards.size(), 1u);
    }
}

TEST(StatisticEngine, CountsNoTimeZones) {
    PlayerGame game;
    game.Start();
    AddDailyTicket();
    game.SetDate("20240510 18:00:00");
    game.Run(0.2_s);
    // Nine hours added to this evening time pass midnight, yet only the 20 minutes of each round
    // may count.
    for (int zone : {-8, 9, 0}) {
        Application::ReportPause(true);
        game.Frame();
        DeviceClock::SetZoneOffset(TimeSpan(zone, 0, 0));
        DeviceClock::Advance(TimeSpan(0, 20, 0));
        Application::ReportPause(false);
        game.Frame();
        EXPECT_EQ(G::Statistic().OfflineTime(), 1200) << zone;
        EXPECT_EQ(DailyTickets(), 0) << zone;
    }
}

// The save may be written in the same frame.
TEST(StatisticEngine, AKillRightAfterTheGreetingBringsNoSecondTicket) {
    std::optional<PlayerGame> game(std::in_place);
    game->Start();
    AddDailyTicket();
    std::optional<KilledGame> killed;
    // Subscribed after the first start, so that it is the start within Pause which is saved and
    // kept.
    G::Player().OnStarted += Callback<IEngine&>([&] {
        G::Data().Save();
        killed.emplace();
    });
    Pause(*game, "20240510 12:00:00", "20240511 12:00:00");
    ASSERT_EQ(DailyTickets(), 1);
    int ads = G::Player().Advertisement();

    killed->Replace(game);
    game->SetDate("20240511 12:00:30");
    game->Start();
    EXPECT_EQ(DailyTickets(), 1);
    EXPECT_EQ(G::Player().Advertisement(), ads);
}

TEST(StatisticEngine, AddsOnlyWhatIsAboveZeroAndRemovesByTheExactName) {
    PlayerGame game;
    game.Start();
    std::vector<double> added;
    int removed = 0;
    G::Statistic().OnStatisticChanged += [&](StatisticSave&, double value) { added.push_back(value); };
    G::Statistic().OnStatisticRemoved += [&](StatisticSave&) { ++removed; };
    for (double value : {1.5, 0.0, -2.0, 1.5}) G::Statistic().AddStatisticValue("Wins", value);
    EXPECT_EQ(added, (std::vector{1.5, 1.5}));
    // Reading ignores the case but removing does not: "wins" finds the 1.5 + 1.5 = 3, and its
    // removal changes nothing and raises no event.
    G::Statistic().RemoveStatisticValue("wins");
    EXPECT_EQ(G::Statistic().GetStatisticValue("wins"), 3);
    G::Statistic().RemoveStatisticValue("Wins");
    EXPECT_EQ(G::Statistic().GetStatisticValue("Wins"), 0);
    EXPECT_EQ(removed, 1);
}
