/*
 * The chain of daily logins is followed through game time: which day is open, when the next one
 * opens, and when the chain starts over. SetDays writes the table and rebuilds the missions from
 * it, Pass moves the clock, Claim takes what is open, and Look turns the state into a short text.
 * The tests alternate these steps and stay close to the limits of one and two days after a claim.
 */
#include <gtest/gtest.h>

#include "core/util/ODateTime.h"
#include "economy/player/PlayerManager.h"
#include "saves/DataManager.h"
#include "support/ShopGame.h"

namespace {

constexpr int Day = 86400;

// The days of the chain as the player finds them: "+" claimed, "o" to be claimed, "." not yet.
struct DailyLogin : testing::Test {
    ShopGame game;

    DailyLogin() { SetDays({"Day 1", "Day 2", "Day 3"}); }
    // Ids follow the order of the names, from 1 on, whereas the chain itself is ordered by name.
    // The rebuild at the end puts the new rows into use.
    void SetDays(std::vector<std::string> names) {
        auto& rows = G::GameDB().DB->PlayerMissions;
        rows.clear();
        for (const std::string& name : names)
            rows.push_back(std::make_shared<PlayerMissionDB>(PlayerMissionDB{.Id = int(rows.size()) + 1,
                                                                             .Name = name,
                                                                             .RewardTemplateID = "341",
                                                                             .DurationInSecond = Day}));
        game.RebuildFromTables();
    }
    // Negative seconds turn the clock back.
    static void Pass(double seconds) {
        ODateTime::SetWrapTime(ODateTime::WrapTime() + TimeSpan::FromSeconds(seconds));
    }
    static std::string Look() {
        std::string days;
        // Completed is asked first, so a claimed day shows "+" even if it also counts as started.
        for (PlayerMission* day : G::PlayerMission().GetDailyLoginMission())
            days += day->Completed() ? '+' : day->Started() ? 'o' : '.';
        return days;
    }
    // Skips days that are not open, so calling it with nothing to claim does nothing.
    static void Claim() {
        for (PlayerMission* day : G::PlayerMission().GetDailyLoginMission()) {
            if (!day->Started()) continue;
            day->Complete();
            day->ClaimReward();
            day->ClaimReward();  // a double tap
        }
    }
};

}  // namespace

TEST_F(DailyLogin, OpensADayAtATimeAndRepeatsTheLast) {
    EXPECT_EQ(Look(), "o..");
    const char* claimed[] = {"+..", "++.", "+++", "+++"};
    const char* nextDay[] = {"+o.", "++o", "++o", "++o"};
    for (int i = 0; i < 4; ++i) {
        Claim();
        EXPECT_EQ(Look(), claimed[i]);
        // One second short of a day changes nothing; the next second opens the following day.
        // After the third claim no further day exists, so the third opens again and is claimed
        // twice in all.
        Pass(Day - 1);
        EXPECT_EQ(Look(), claimed[i]);
        Pass(1);
        EXPECT_EQ(Look(), nextDay[i]) << "after " << i + 1 << " days";
    }
    EXPECT_EQ(G::PlayerMission().ListPlayerMission[2]->TotalClaimed(), 2);
}

TEST_F(DailyLogin, BeginsAnewWhenADayWasMissed) {
    Look();
    Claim();
    // The last second in which the chain holds. The full two days further down are one second too
    // many.
    Pass(2 * Day - 1);
    EXPECT_EQ(Look(), "+o.") << "at the last moment";
    Pass(Day);
    EXPECT_EQ(Look(), "o..") << "the second was not claimed";
    Claim();
    Pass(2 * Day);
    EXPECT_EQ(Look(), "o..") << "nobody was here on the second day";
    // Starting over does not wipe the count of earlier claims.
    EXPECT_EQ(G::PlayerMission().ListPlayerMission[0]->TotalClaimed(), 2);
}

TEST_F(DailyLogin, GivesNothingTwiceWhenTheClockIsMovedBack) {
    Look();
    Claim();
    Pass(-3 * Day);
    EXPECT_EQ(Look(), "+..");
    // Three days back and four forward make one day since the claim, so the second day opens as
    // usual.
    Pass(4 * Day);
    EXPECT_EQ(Look(), "+o.") << "a day after the claim";
    Pass(-3 * Day);
    EXPECT_EQ(Look(), "+o.") << "what is open stays open";
}

TEST_F(DailyLogin, GivesEachRewardOnce) {
    // The three balances are added up, so it does not matter which of them the gift goes to.
    double before = G::Player().Money() + G::Player().VivUziv() + G::Player().Key();
    auto gift = G::PlayerMission().ListPlayerMission[0]->listReward;
    ASSERT_FALSE(gift.empty());
    Look();
    Claim();
    double expected = 0;
    // Claim takes the reward twice; if the second call paid as well, the balance would exceed this
    // sum.
    for (auto& reward : gift) expected += reward->RewardValueInDouble * reward->RewardQuantity;
    EXPECT_EQ(G::Player().Money() + G::Player().VivUziv() + G::Player().Key(), before + expected);
}

TEST_F(DailyLogin, FollowsTheNamesAsTexts) {
    SetDays({"Day 2", "Day 10", "Day 1"});
    std::string order;
    // As texts, "Day 10" comes before "Day 2", because '1' sorts before '2'.
    for (PlayerMission* day : G::PlayerMission().GetDailyLoginMission()) order += day->Name() + " ";
    EXPECT_EQ(order, "Day 1 Day 10 Day 2 ");
}
