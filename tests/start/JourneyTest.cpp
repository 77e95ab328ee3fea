/*
 * Closes a game whose life timers are running and opens it 40 minutes later, in another time zone
 * or from an older save. The fixture brings the game to a known state in zone 9, StartAgain swaps
 * it for a new one, and State() puts the timers into one text to compare. The expected text is the
 * same in both tests, since the zone must not count as time passed.
 */
#include <gtest/gtest.h>

#include <cmath>

#include "core/records/save/UserData.h"
#include "economy/player/PlayerManager.h"
#include "hidden_object/meta/BoosterManager.h"
#include "platform/data/Preferences.h"
#include "platform/reflect/Json.h"
#include "platform/text/DeviceClock.h"
#include "saves/DataManager.h"
#include "support/KilledGame.h"
#include "support/PlayerGame.h"

namespace {

// An hour of lives without limit has begun, and one life comes back each half an hour.
struct Journey : testing::Test {
    // The member game is built before this body runs but started in it, so its start already sees
    // zone 9.
    Journey() {
        GoTo(9);
        game->StartAtHome();
        G::BoosterManager().SetUnlimitedUntil(BoosterType::lifes, ODateTime::Now().AddSeconds(3600));
        Lives().SetAmount(1);
        game->Run(0.1_s);
        EXPECT_EQ(State(), "1 life, next in 30, without limit for 60");
    }
    static void GoTo(int zone) { DeviceClock::SetZoneOffset(TimeSpan(zone, 0, 0)); }
    static Booster& Lives() { return *G::BoosterManager().GetBooster(BoosterType::lifes); }
    static std::string State() {
        // Rounding to whole minutes hides the fractions of a second that the game runs between
        // setting and reading.
        auto minutes = [](TimeSpan span) { return std::to_string(std::lround(span.TotalMinutes())); };
        return std::to_string(Lives().amount()) + " life, next in " +
               minutes(Lives().boosterTimer->TimeRemaining()) + ", without limit for " +
               minutes(DateTime(G::Player().Save().UnlimitedBoosterUntilValues.at(0)) - ODateTime::Now());
    }
    // The game is closed for 40 minutes.
    void StartAgain(
        int zone, const std::function<void()>& changeSave = [] {}) {
        // Taken in UTC before the zone changes: from 9 to -8 the local clock goes back 17 hours,
        // yet 2400 seconds pass.
        DateTime utc = DeviceClock::UtcNow();
        G::Data().Save();
        KilledGame killed;
        killed.Replace(game);
        // Runs between the two games, so the new one starts from the changed save.
        changeSave();
        GoTo(zone);
        DeviceClock::Set(DeviceClock::ToLocal(utc.AddSeconds(2400)));
        game->StartAtHome();
    }

    std::optional<PlayerGame> game{std::in_place};
};

// As versions wrote it that knew nothing of journeys.
void MakeOld() {
    std::string save = Preferences::GetText("UserData");
    size_t at = save.find("\"HomeZone\"");
    // Turns the key into "NoHomeZone", so the save holds no "HomeZone" while the JSON stays valid.
    ASSERT_NE(at, std::string::npos);
    Preferences::SetText("UserData", save.insert(at + 1, "No"));
}

}  // namespace

TEST_F(Journey, TakesTimeAlongWhileTheGameIsClosed) {
    StartAgain(-8);
    // Of the 40 minutes, 30 bring the second life and 10 count towards the next; 60 - 40 leaves 20
    // without limit.
    EXPECT_EQ(State(), "2 life, next in 20, without limit for 20");
}

TEST_F(Journey, BeginsWithAnOlderSaveWhereThePlayerIs) {
    StartAgain(9, MakeOld);
    EXPECT_EQ(State(), "2 life, next in 20, without limit for 20");
    // Here the zone changes under a running game, west and east, and must move neither timer.
    for (int zone : {-8, 14, 10}) {
        GoTo(zone);
        game->Run(0.6_s);
        EXPECT_EQ(State(), "2 life, next in 20, without limit for 20") << zone;
    }
}
