#include "accounts/InboxManager.h"

#include <gtest/gtest.h>

#include "accounts/UserManager.h"
#include "economy/player/PlayerManager.h"
#include "support/PlayerGame.h"

namespace {

struct Inbox : testing::Test {
    PlayerGame game;

    void Start(const std::string& userId = "ann") {
        game.AddEngines({&G::Inbox()});
        game.Start(userId);
    }
    static InboxPackage Gift(RewardType type, int value) {
        return {.Type = PackageType::Reward, .Data = {.Type = type, .RewardValue = value}};
    }
    size_t Asked(const char* messageType) { return game.backend.Requests("Inbox", messageType).size(); }
};

}  // namespace

TEST_F(Inbox, GivesWhatItBringsOnce) {
    Start();
    for (const InboxPackage& package :
         {Gift(RewardType::Money, 100), Gift(RewardType::Money, 20), Gift(RewardType::None, 5),
          Gift(RewardType(99), 5), InboxPackage{.Type = PackageType::Message, .Message = "Hello"}})
        G::Inbox().Send("ann", package);
    game.Run(1_s);
    double money = G::Player().Money();
    game.Run(301_s);
    EXPECT_EQ(G::Player().Money(), money + 120);
    EXPECT_EQ(G::Inbox().Packages.size(), 5u);
    for (const InboxPackage& package : G::Inbox().Packages) EXPECT_TRUE(package.IsRead);

    size_t asked = Asked("readInbox");
    game.Run(300_s);
    EXPECT_EQ(Asked("readInbox"), asked);
    EXPECT_EQ(G::Player().Money(), money + 120);
}

TEST_F(Inbox, ReadsNothingTwiceWhileTheAnswerIsOnItsWay) {
    Start();
    G::Inbox().Send("ann", Gift(RewardType::Money, 100));
    game.Run(1_s);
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

TEST_F(Inbox, StaysAsItIsWithoutAnAnswer) {
    Start();
    G::Inbox().Send("ann", Gift(RewardType::Money, 100));
    game.Run(1_s);
    int errors = 0;
    G::Inbox().OnError += [&](std::string) { ++errors; };
    game.backend.On("Inbox", "readInbox", {.body = R"({"ResponseCode":0,"MessageType":"readInbox"})"});
    game.ExpectError("ReadInbox failed");
    double money = G::Player().Money();
    G::Inbox().Fetch();
    game.Run(1_s);
    ASSERT_EQ(G::Inbox().Packages.size(), 1u);
    EXPECT_FALSE(G::Inbox().Packages[0].IsRead);

    for (const char* body : {"{}", R"({"ResponseCode":7})", ""}) {
        game.backend.On("Inbox", "fetchInbox", {.body = body});
        game.ExpectError("FetchInbox failed");
        G::Inbox().Fetch();
        game.Run(1_s);
        EXPECT_EQ(G::Inbox().Packages.size(), 1u) << body;
    }
    EXPECT_EQ(errors, 4);
    EXPECT_EQ(G::Player().Money(), money);
}

TEST_F(Inbox, IsLeftAloneWhileNobodyIsSignedIn) {
    Start("");
    game.Run(301_s);
    EXPECT_EQ(Asked("fetchInbox"), 0u);
}
