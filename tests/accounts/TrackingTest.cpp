/*
 * Checks what the game tells its analytics, as text that TrackedEvents collects: one line an
 * event, with its parameters. The first tests call the tracker directly, for the form of values,
 * the sums it keeps as statistics and the events held back until the agreement is answered. The
 * others raise the game's own callbacks, set a statistic or pass an event, and compare what the
 * tracker made of it. TrackedEvents hands out what came since its last call, so the order of calls
 * matters throughout.
 */
#include <gtest/gtest.h>

#include <cmath>
#include <limits>

#include "accounts/TrackingManager.h"
#include "accounts/UserManager.h"
#include "accounts/invites/InviteManager.h"
#include "audio/jukebox/MusicManager.h"
#include "characters/CharacterManager.h"
#include "characters/InventoryManager.h"
#include "characters/TrophyManager.h"
#include "characters/VotingManager.h"
#include "core/engine/EventQueueEngine.h"
#include "core/records/db/GameDB.h"
#include "core/records/save/UserData.h"
#include "core/util/ODateTime.h"
#include "economy/player/PlayerManager.h"
#include "economy/player/StatisticEngine.h"
#include "economy/rewards/Reward.h"
#include "platform/services/LocalServices.h"
#include "platform/services/Services.h"
#include "saves/DataManager.h"
#include "story/managers/ChapterManager.h"
#include "story/managers/StoryManager.h"
#include "support/PlayerGame.h"
#include "support/TrackedEvents.h"

TEST(Tracking, TellsNumbersAsNumbersAndAllElseAsText) {
    constexpr double infinity = std::numeric_limits<double>::infinity();
    struct Case {
        TrackedValue value;
        const char* told;
    };
    // Numbers come without quotes and text with them, which tells 3 from '3'. 1 << 62 keeps all
    // its digits, while the largest uint64_t is told as the nearest double, 2^64. An enum counts
    // as its number, a bool as text. A literal converts to bool more readily than to std::string
    // in C++, so "3" also shows that it stayed text.
    const Case cases[] = {{3, "3"},
                          {3.0, "3"},
                          {-3.25f, "-3.25"},
                          {int64_t(1) << 62, "4611686018427387904"},
                          {std::numeric_limits<uint64_t>::max(), "1.8446744073709552e+19"},
                          {1e300, "1e+300"},
                          {infinity, "inf"},
                          {std::nan(""), "nan"},
                          {CurrencyType::Key, "3"},
                          {true, "'True'"},
                          {"3", "'3'"},
                          {std::string(), "''"}};
    TestGame game;
    for (const Case& c : cases) {
        G::Tracking()->DoTrack("Told", {{"Value", c.value}});
        EXPECT_EQ(TrackedEvents(), "Told Value=" + std::string(c.told) + "\n");
    }
}

TEST(Tracking, CountsAValueAsStatisticAndForBothServices) {
    TestGame game;
    G::Tracking()->DoTrack("Won", 2, {{"Level", 7}});
    G::Tracking()->DoTrack("won", 0.5);
    G::Tracking()->DoTrack("Won");
    // A negative value reaches the analytics service as -4 but leaves the statistic alone. The sum
    // is 2 + 0.5 = 2.5, with "Won" and "won" counted as one name, and the call without a value
    // adds nothing.
    G::Tracking()->DoTrack("Won", -4);
    EXPECT_EQ(G::Statistic().GetStatisticValue("Won"), 2.5);
    EXPECT_EQ(FakeService::Of(Services::Analytics()).Last("LogAppEvent").arguments.at(1).Number(), -4);
    EXPECT_EQ(TrackedEvents(), "Won Won=2.0 Level=7\nwon won=0.5\nWon\nWon\n");
}

// Who quits at the agreement may come back.
TEST(Tracking, TellsOnceAnInstallWhatTheServicesMayHear) {
    TestGame game;
    G::Tracking()->WaitForAgreement();
    G::Tracking()->DoTrackOnce("funnel__01");
    // A refusal drops the waiting event and must not mark it as told. After the next wait the same
    // event is asked for twice before the answer and once after it, and is told a single time.
    G::Tracking()->OnAgreementAnswered(false);
    EXPECT_EQ(TrackedEvents(), "");
    G::Tracking()->WaitForAgreement();
    for (int i = 0; i < 2; ++i) G::Tracking()->DoTrackOnce("funnel__01");
    G::Tracking()->OnAgreementAnswered(true);
    G::Tracking()->DoTrackOnce("funnel__01");
    EXPECT_EQ(TrackedEvents(), "funnel__01\n");
}

TEST(Tracking, FollowsTheGame) {
    PlayerGame game;
    game.Start("ann");
    // The name of the current story becomes the ending "_Dawn" of the second event for each change
    // of Vivuziv.
    Story story(std::make_shared<StoryDB>(StoryDB{.Id = 1, .Name = "Dawn"}));
    G::Story().SetCurrentStory(&story);

    Character mira(
        std::make_shared<CharacterDB>(CharacterDB{.Id = 4, .FirstName = "Mira", .LastName = "Vale"}));
    Character tom(std::make_shared<CharacterDB>(CharacterDB{.Id = 9, .FirstName = "Tom", .LastName = "Oak"}));
    VotingTicket ticket(std::make_shared<VotingTicketDB>(VotingTicketDB{.Name = "Gold", .NumOfVote = 3}));
    Vote vote(std::make_shared<VoteDB>(VoteDB{.Name = "Hero"}));
    Trophy trophy(std::make_shared<TrophyDB>(TrophyDB{.Id = 5}));
    Music song(std::make_shared<MusicDB>(MusicDB{.Id = 6}));
    MusicAlbum album(std::make_shared<MusicAlbumDB>(MusicAlbumDB{.Id = 7}));
    for (int id : {1, 2}) {
        G::Inventory().Inventories.push_back(
            std::make_unique<Inventory>(std::make_shared<InventoryDB>(InventoryDB{.Id = id})));
        G::Data().UserData->GetInventorySave(id)->Value = id + 0.5;
    }
    Inventory& icon = *G::Inventory().Inventories.front();
    std::vector<std::shared_ptr<Reward>> rewards;
    for (RewardType type : {RewardType::Key, RewardType::Exp}) {
        rewards.push_back(std::make_shared<Reward>(type, ""));
        // The size is taken after the push, so Key is worth 1.5 and Exp 2.5, as the SpecialReward
        // line below expects.
        rewards.back()->RewardValueInDouble = double(rewards.size()) + 0.5;
    }
    AccountSave account{.AccountType = "Google", .InviteData = {.TotalInvited = 8}};
    // Invited is the number of this one invitation and is told as InviteData=2.0. The three
    // numbers in braces are the totals invited, played and counted.
    InviteResponse invited{.AccountType = "Facebook", .Invited = 2, .InviteData = {3, 2, 1}};
    // Makes an action to be run later. It captures by value because type, amount and source are
    // gone once this lambda has returned.
    auto currency = [](CurrencyType type, double amount, CurrencySource source = {}) {
        return [=] { G::Player().AddCurrencyValue(type, amount, source); };
    };

    struct Case {
        Action happens;
        std::string told;
    };
    // The cases run in this order on one game. Where both directions are tried, the sign picks the
    // event: 50 is told as received, with its source in the name, -20 as used with the value 20,
    // and a change of 0 tells nothing. An empty text is a check as well: a vote or a connection
    // that failed, or a list of ratings without characters, must stay silent.
    const Case cases[] = {
        {currency(CurrencyType::Vivuziv, 50, CurrencySource::ChapterChoice),
         "NumOfVivuzivReceived_ChapterChoice NumOfVivuzivReceived_ChapterChoice=50.0\n"
         "NumOfVivuzivReceived_ChapterChoice_Dawn NumOfVivuzivReceived_ChapterChoice_Dawn=50.0\n"
         "earn_virtual_currency virtual_currency_name='DEV_Vivuziv' value=50\n"},
        {currency(CurrencyType::Vivuziv, -20),
         "NumOfVivuzivUsed NumOfVivuzivUsed=20.0\nNumOfVivuzivUsed_Dawn NumOfVivuzivUsed_Dawn=20.0\n"},
        {currency(CurrencyType::Money, 0), ""},
        {[&] { G::Player().OnFreeKeyAdded(-2, {}); }, "FreeKeyUsed FreeKeyUsed=2.0\n"},
        {[&] { G::Player().OnLevelUp(3, rewards, false); },
         "level_up level=3 Reward='Key,Exp'\nSpecialReward level=3 Reward='1.5 of Key,2.5 of Exp'\n"},
        {[&] { G::Chapter().OnChapterCompleted(nullptr); },
         "NumOfChapterCompleted NumOfChapterCompleted=1.0\n"},
        {[&] { G::Character().OnVote(mira, ticket, vote, true); },
         "NumOfVote NumOfVote=3.0\nNumOfVoteGold NumOfVoteGold=3.0\nNumOfVoteHero NumOfVoteHero=3.0\n"},
        {[&] { G::Character().OnVote(mira, ticket, vote, false); }, ""},
        {[&] { G::Character().OnRate(mira, 4.5, false); }, "NumOfRateMira Vale NumOfRateMira Vale=4.0\n"},
        {[&] {
             G::Character().OnFetchRateCompleted({&mira, &tom});
         },
         "CharacterRating BestCharacter='4_Mira Vale' WorstCharacter='9_Tom Oak'\n"},
        {[&] { G::Character().OnFetchRateCompleted({}); }, ""},
        {[&] { G::Inventory().OnBuyInventory(icon, 1); }, "NumOfInventory_1 NumOfInventory_1=3.0\n"},
        {[&] { G::Trophy().OnTrophyClaimed(trophy); }, "TrophyTapped TrophyId=5\n"},
        {[&] { G::Music().OnMusicPaused(album, song); }, "MusicPaused MusicId=6\n"},
        {[&] { G::Music().OnNextAlbum(album); }, "AlbumNext AlbumId=7\n"},
        {[&] { G::User().OnLoggedOn(); }, "Android Android=1.0\nlogin\n"},
        {[&] { G::User().OnAccountConnected(true, account); },
         "InviteData UserId='ann' IsGuestUser='True' AccountType='Google' TotalInvited=8 TotalPlayed=0 "
         "TotalCounted=0\nsign_up UserId='ann' IsGuestUser='True' method='Google'\n"},
        {[&] { G::User().OnAccountConnected(false, account); }, ""},
        {[&] { G::Invite().OnInvite(true, "", invited); },
         "InviteData InviteData=2.0 UserId='ann' IsGuestUser='True' AccountType='Facebook' TotalInvited=3 "
         "TotalPlayed=2 TotalCounted=1\n"},
    };
    // Throws away what the start and the preparation have told, or it would be counted to the
    // first case.
    TrackedEvents();
    for (const Case& c : cases) {
        c.happens();
        // The whole text is compared, so an additional event fails the case as much as a missing
        // one.
        EXPECT_EQ(TrackedEvents(), c.told);
    }
}

TEST(Tracking, ReportsACampaignOnce) {
    PlayerGame game;
    game.Start("ann");
    auto& accounts = G::Data().UserData->User.Accounts;
    // The wanted account stands in the middle, so taking simply the first or the last link would
    // be noticed.
    for (const char* type : {"Facebook", "Tapfiliate", "Google"})
        accounts.push_back(std::make_shared<AccountSave>(
            AccountSave{.AccountType = type, .ReferralLink = "https://" + std::string(type)}));

    TrackedEvents();
    EventItemPtr item = EventQueueEngine::CreateEvent("onTrackInstallSuccess", {}, false);
    // The event is raised by hand instead of through the queue, so Done can only have been set by
    // a listener.
    G::EventQueue().OnEventCalled(*item);
    EXPECT_TRUE(item->Done) << "or it would come again";
    EXPECT_EQ(TrackedEvents(),
              "AffiliateData AffiliateData=1.0 UserId='ann' IsGuestUser='True' IsAffiliateUser='True' "
              "ReferralLink='https://Tapfiliate'\n");
}

TEST(Tracking, KeepsThePlayingTimeUpToDate) {
    TestGame game;
    auto playingTime = [&] {
        // The statistic is read only after 70 frames with an update each, so it need not be
        // written in every frame.
        for (int frame = 0; frame < 70; ++frame) {
            game.Frame();
            G::Tracking()->Update();
        }
        return G::Statistic().GetStatisticValue("TotalTime");
    };
    EXPECT_EQ(playingTime(), 0) << "nobody knows since when";
    DateTime firstStart = ODateTime::Now() - TimeSpan::FromSeconds(90);
    // The first start is kept as ticks in a statistic. With it set 90 seconds back, TotalTime has
    // to come out near 90; the tolerance of 2 leaves room for the frames that pass meanwhile.
    G::Statistic().SetStatisticValue("InitialTime", double(firstStart.ticks));
    EXPECT_NEAR(playingTime(), 90, 2);
}
