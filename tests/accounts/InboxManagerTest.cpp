/*
 * Tests how packages of the inbox are fetched, paid out and marked as read, against a fake server
 * whose responses can be lost, delayed or malformed. The Inbox fixture starts one game with the
 * inbox engine. The InboxGifts tests start several games in turn on one device folder, to see what
 * outlasts a kill. Money shows whether a gift counted once, and the number of readInbox requests
 * shows what the server was asked.
 */
#include "accounts/InboxManager.h"

#include <gtest/gtest.h>

#include "accounts/UserManager.h"
#include "core/records/save/UserData.h"
#include "economy/player/PlayerManager.h"
#include "saves/DataManager.h"
#include "support/PlayerGame.h"

namespace {

InboxPackage Gift(RewardType type, int value) {
    return {.Type = PackageType::Reward, .Data = {.Type = type, .RewardValue = value}};
}

struct Inbox : testing::Test {
    PlayerGame game;

    void Start(const std::string& userId = "ann") {
        game.AddEngines({&G::Inbox()});
        game.Start(userId);
    }
    size_t Requests(const char* messageType) { return game.backend.Requests("Inbox", messageType).size(); }
};

}  // namespace

TEST_F(Inbox, GivesWhatItBringsOnce) {
    Start();
    // Money gifts of 100 and 20 are the ones that can be paid. RewardType::None gives nothing, and
    // 99 is a type this game does not know.
    for (const InboxPackage& package : {Gift(RewardType::Money, 100), Gift(RewardType::Money, 20),
                                        Gift(RewardType::None, 5), Gift(RewardType(99), 5)})
        game.server.Give("ann", package);
    G::Inbox().Send("ann", {.Type = PackageType::Message, .Message = "Hello"});
    game.Run(1_s);
    // The gifts are not in this balance yet: they come within the 301 seconds that follow.
    double money = G::Player().Money();
    game.Run(301_s);
    EXPECT_EQ(G::Player().Money(), money + 120);
    EXPECT_EQ(G::Inbox().Packages.size(), 5u);
    for (const InboxPackage& package : G::Inbox().Packages) EXPECT_TRUE(package.IsRead);

    // Once more for each gift, now that the save holds it.
    EXPECT_EQ(Requests("readInbox"), 5u);
    game.Run(600_s);
    // Five packages were read once and the four gifts a second time; the message needs no second
    // request. 5 + 4 = 9.
    EXPECT_EQ(Requests("readInbox"), 9u);
    EXPECT_EQ(G::Player().Money(), money + 120);
    EXPECT_EQ(G::Data().UserData->Player.DueReceipts.size(), 1u) << "a newer game may know what it is";
}

// An older server let anybody send them.
TEST_F(Inbox, PutsGiftsThatTakeSomethingAway) {
    Start();
    std::vector<InboxPackage> packages = {Gift(RewardType::Money, -1000000), Gift(RewardType::Key, 0),
                                          Gift(RewardType::Money, 20)};
    // These are written straight into the store, past Give, so they get their IDs here, kept apart
    // by the values -1000000, 0 and 20.
    for (InboxPackage& package : packages) package.InboxId = "ann/" + ToString(package.Data.RewardValue);
    game.server.saved.Write("inboxes", "ann", packages);
    double money = G::Player().Money();
    for (const char* gift : {"Not a gift : Money", "Not a gift : Key"}) game.ExpectError(gift);
    game.Run(601_s);
    EXPECT_EQ(G::Player().Money(), money + 20);
    // The refused gifts must not be asked for again in the next 300 seconds, or this count would
    // grow.
    size_t asked = Requests("readInbox");
    game.Run(300_s);
    EXPECT_EQ(Requests("readInbox"), asked) << "they come back";
}

TEST_F(Inbox, ReadsNothingTwiceWhileTheResponseIsOnItsWay) {
    Start();
    game.server.Give("ann", Gift(RewardType::Money, 100));
    game.Run(1_s);
    // The delay of 3 seconds is longer than both fetches below together, so the second one finds
    // the package still unread while the first request is pending.
    game.backend.On("Inbox", "readInbox",
                    {.body = R"({"MessageType":"readInbox","MessageBody":{"Type":2,"IsRead":true,)"
                             R"("Data":{"Type":4,"RewardValue":100}}})",
                     .delay = 3_s});
    double money = G::Player().Money();
    for (int i = 0; i < 2; ++i) {
        G::Inbox().Fetch();
        game.Run(1_s);
    }
    game.Run(5_s);
    EXPECT_EQ(G::Player().Money(), money + 100);
}

// The same device from start to start, and each time the game is killed.
TEST(InboxGifts, ComeOnceWhateverHappensOnTheWay) {
    // The money is compared with found half a second after the start, and with left after a fetch
    // and playedOn more seconds.
    struct Run {
        const char* what;
        bool isResponseLost;
        Seconds playedOn;  // it saves every 3 seconds
        double found, left;
    };
    // The second run has the 100 but is killed before a save, so the third finds 0 and has to get
    // the gift again. From the fourth on the 100 is saved and must not grow.
    const Run runs[] = {
        {"the gift's response is lost", true, 5_s, 0, 0},
        {"killed before it is saved", false, 0_s, 0, 100},
        {"all goes well", false, 5_s, 0, 100},
        {"the server's last word is lost", true, 5_s, 100, 100},
        {"long afterwards", false, 5_s, 100, 100},
    };
    std::filesystem::path device;
    for (const Run& run : runs) {
        SCOPED_TRACE(run.what);
        PlayerGame game({.folder = device});
        game.AddEngines({&G::Inbox()});
        game.Start();
        // Given in the first run alone, when there is no device folder yet.
        if (device.empty()) game.server.Give("ann", Gift(RewardType::Money, 100));
        game.Run(0.5_s);
        if (run.isResponseLost) {
            game.ExpectError("ReadInbox failed");
            game.backend.On("Inbox", "readInbox", [&](const FakeWeb::Request& request) {
                // The server does its part and takes the gift as read; the game hears of a lost
                // connection instead.
                game.server.Handle(request);
                return FakeWeb::Response{.error = WebError::Connection};
            });
        }
        EXPECT_EQ(G::Player().Money(), run.found);
        G::Inbox().Fetch();
        game.Run(0.5_s + run.playedOn);
        EXPECT_EQ(G::Player().Money(), run.left);
        device = game.LeaveFolder();
    }
    std::filesystem::remove_all(device);
}

TEST(InboxGifts, AreReadForGoodOnlyWhenTheDeviceHasSavedThem) {
    std::filesystem::path device;
    // Three rounds of 0.3 seconds end before the first save at 3 seconds. The first game therefore
    // loses its 100, and the second has to get the gift again although readInbox was already asked
    // for.
    for (int start = 0; start < 2; ++start) {
        PlayerGame game({.folder = device});
        game.AddEngines({&G::Inbox()});
        game.Start();
        if (start == 0) game.server.Give("ann", Gift(RewardType::Money, 100));
        for (int i = 0; i < 3; ++i) {
            game.Run(0.3_s);
            G::Inbox().Fetch();
        }
        EXPECT_EQ(G::Player().Money(), 100);
        device = game.LeaveFolder();  // killed
    }
    std::filesystem::remove_all(device);
}

TEST_F(Inbox, StaysAsItIsWithoutAResponse) {
    Start();
    game.server.Give("ann", Gift(RewardType::Money, 100));
    game.Run(1_s);
    int errors = 0;
    G::Inbox().OnError += [&](std::string) { ++errors; };
    // The code reports success, but without a body the package must stay unread.
    game.backend.On("Inbox", "readInbox", {.body = R"({"ResponseCode":0,"MessageType":"readInbox"})"});
    game.ExpectError("ReadInbox failed");
    double money = G::Player().Money();
    G::Inbox().Fetch();
    game.Run(1_s);
    ASSERT_EQ(G::Inbox().Packages.size(), 1u);
    EXPECT_FALSE(G::Inbox().Packages[0].IsRead);

    // No code, an unknown code and no text at all: each has to leave the list as it was.
    for (const char* body : {"{}", R"({"ResponseCode":7})", ""}) {
        game.backend.On("Inbox", "fetchInbox", {.body = body});
        game.ExpectError("FetchInbox failed");
        G::Inbox().Fetch();
        game.Run(1_s);
        EXPECT_EQ(G::Inbox().Packages.size(), 1u) << body;
    }
    // One failed read and three failed fetches.
    EXPECT_EQ(errors, 4);
    EXPECT_EQ(G::Player().Money(), money);
}

TEST_F(Inbox, IsLeftAloneWhileNobodyIsSignedIn) {
    Start("");
    // For somebody signed in, a fetch would fall into this time.
    game.Run(301_s);
    EXPECT_EQ(Requests("fetchInbox"), 0u);
}
