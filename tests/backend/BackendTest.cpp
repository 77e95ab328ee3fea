/*
 * Sends JSON requests to the server and checks the response codes, the records that come back and
 * what is left in its database. The fixture wraps each record in an APIRequest with the content's
 * key, hands it to Handle with the device's token, and reads the answer as an APIResponse; tests
 * of malformed input write the JSON by hand. Code 0 means success. Each test has its own game
 * folder and database, and requests within a test build on each other, so their order matters.
 */
#include "Backend.h"

#include <gtest/gtest.h>

#include <climits>

#include "Limits.h"
#include "backend/records/AffiliateRequests.h"
#include "backend/records/CloudSave.h"
#include "backend/records/ContentRequests.h"
#include "backend/records/InboxRequests.h"
#include "backend/records/InviteRequests.h"
#include "backend/records/RateRequests.h"
#include "backend/records/UserRequests.h"
#include "platform/data/Files.h"
#include "support/FullDisk.h"
#include "support/LocalBackend.h"
#include "support/TestGame.h"
#include "support/WaitUntilOpen.h"

namespace {

// Sends requests to the server as the game does, without a game that runs.
struct ServerTest : testing::Test {
    TestGame game;
    LocalBackend server{game};

    ServerTest() {
        // The content is copied before its key changes, so whoever else holds the shared object
        // keeps the old key.
        server.content = std::make_shared<Content>(*server.content);
        // The requests that are written by hand spell out this same key.
        server.content->key = "the key";
    }

    // The record itself knows its API and message type. The overload below takes them apart from
    // the body, for records without them and for sending a body under the wrong type. With
    // Response left void, only the code is of interest.
    template <class Response = void, class Request>
    APIResponse<Response> Send(const Request& body) {
        return Send<Response>(body.GetApiName(), body.GetMessageType(), body);
    }
    template <class Response = void, class Request>
    APIResponse<Response> Send(const std::string& apiName, const std::string& messageType,
                               const Request& body) {
        APIRequest<Request> request{server.content->key, messageType, body};
        return ReadJson<APIResponse<Response>>(server.Handle(apiName, WriteJson(request), authToken));
    }
    // Goes with each Send, so a test assigns it to speak as another device.
    std::string authToken = Install::AuthToken();  // of the device that sends the request

    // Returns only the code. With update set, the user is bound to this device from then on,
    // instead of being refused on it.
    int Login(const std::string& userId, const std::string& device, bool update = false) {
        LoginRequest request;
        request.UserId = userId;
        request.DeviceId = device;
        request.UpdateDeviceId = update;
        return Send(request).ResponseCode;
    }
    // The names are relative to the folder, which the check for "players.db" at their start relies
    // on.
    std::vector<std::string> FilesIn(const std::string& folder) {
        return Files::ListWithSubfolders((game.folder / folder).string());
    }
};

// The user is named twice, in the request and within the saved data. Both parts of Data are
// pointers and have to be made first.
CloudSaveRequest SavedGame(const std::string& userId, double money) {
    CloudSaveRequest request;
    request.UserId = userId;
    request.Data = {std::make_shared<ConfigData>(), std::make_shared<UserData>()};
    request.Data.UserData->User.UserId = userId;
    request.Data.UserData->Player.Money = money;
    return request;
}

}  // namespace

TEST_F(ServerTest, RefusesWhatIsNoRequest) {
    // WriteJson adds the quotes, so the key can be pasted into the requests as a JSON value.
    std::string key = WriteJson(server.content->key);
    struct Case {
        std::string apiName, text;
        int code;
    };
    // The order of the checks shows in the codes. Text that does not parse gives 400; "[]" parses
    // but has no key, so it gives 403. With the right key, an unknown API or message type gives
    // 404 even without a body, and only then does a missing, misshapen or overlong body give 400.
    const Case cases[] = {
        {"User", "", 400},
        {"User", "[1, 2", 400},
        {"User", "[]", 403},
        {"User", R"({"RequestToken":"guessed","MessageType":"login","MessageBody":{"UserId":"ann"}})", 403},
        {"User", R"({"RequestToken":)" + key + R"(,"MessageType":"logan"})", 404},
        {"../User", R"({"RequestToken":)" + key + R"(,"MessageType":"login"})", 404},
        {"User", R"({"RequestToken":)" + key + R"(,"MessageType":"login"})", 400},
        {"User", R"({"RequestToken":)" + key + R"(,"MessageType":"login","MessageBody":[7]})", 400},
        {"User", R"({"RequestToken":)" + key + R"(,"MessageType":"login","MessageBody":{"UserId":{}}})", 400},
        {"User",
         R"({"RequestToken":)" + key +
             R"(,"MessageType":"login","MessageBody":{"UserId":"ann","DeviceId":")" + std::string(5000, 'x') +
             "\"}}",
         400},
    };
    for (const Case& c : cases)
        EXPECT_EQ(ReadJson<APIResult>(server.Handle(c.apiName, c.text)).ResponseCode, c.code) << c.text;
    // No refused request may leave a row behind, not even the one that names the user "ann".
    EXPECT_TRUE(server.saved.Run("SELECT 1 FROM saved").empty());
}

TEST_F(ServerTest, KeepsNamesFromOutsideWithinItsFolder) {
    for (const char* name :
         {"../../evil", "/tmp/evil", "..", ".", "a/../../../evil", "\\..\\evil", "~", "Ann"}) {
        EXPECT_EQ(Login(name, "phone"), 0) << name;
        // The refusal proves that the first login was remembered under this name, and not merely
        // answered with 0.
        EXPECT_EQ(Login(name, "other"), APIResult::OtherDevice) << name;
    }
    // Comparing only the start of the name also allows files that a database keeps beside its own.
    for (const std::string& file : FilesIn("server")) EXPECT_TRUE(file.starts_with("players.db")) << file;
}

TEST_F(ServerTest, BindsAUserToOneDevice) {
    EXPECT_EQ(Login("ann", "phone"), 0);
    // An empty device is let in but does not become the bound one: the tablet is still refused on
    // the next line.
    EXPECT_EQ(Login("ann", ""), 0) << "a device without a name is none";
    EXPECT_EQ(Login("ann", "tablet"), APIResult::OtherDevice);
    // The binding belongs to the user, not to the device, so the tablet that ann may not use yet
    // is free for bob.
    EXPECT_EQ(Login("bob", "tablet"), 0);
    EXPECT_EQ(Login("ann", "tablet", true), 0);
    EXPECT_EQ(Login("ann", "phone"), APIResult::OtherDevice);
}

TEST_F(ServerTest, AuthorizesOnlyThePlayersOwnDevices) {
    // A token is the name of the device, a dot and its secret. The others are a different device,
    // the right device with a wrong secret, and no token at all.
    const std::string phone = "phone.secret", others[] = {"eve.guessed", "phone.guessed", ""};
    authToken = phone;
    EXPECT_EQ(Login("ann", "phone"), 0);
    server.Give("ann", {});
    FetchInboxRequest inbox;
    inbox.UserId = "ann";
    // Reading a package names only its id and no user, so the real id is needed to find out whose
    // it is.
    const std::string package = Send<std::vector<InboxPackage>>(inbox).MessageBody.at(0).InboxId;

    struct Route {
        const char *apiName, *messageType, *body;
    };
    // Each request touches ann in some way. The doubled UserId must count as hers, although eve
    // comes first. In updateOnlineUserData she is once the user in Query and once the one in Data,
    // and either needs her token. In sendInbox it is the sender who matters, not the receiver.
    // resetInbox stands last, because it would remove the package that readInbox asks for.
    const Route requests[] = {
        {"User", "login", R"({"UserId":"ann","DeviceId":"phone"})"},
        {"User", "login", R"({"UserId":"eve","UserId":"ann","UpdateDeviceId":true})"},
        {"User", "connectAccount", R"({"UserId":"ann","AccountType":"Google"})"},
        {"User", "disconnectAccount", R"({"UserId":"ann","AccountType":"Google"})"},
        {"User", "updateUser", R"({"Query":{"UserId":"ann"}})"},
        {"User", "updateOnlineUserData",
         R"({"Table":"Accounts","Query":{"UserId":"ann"},"Data":{"UserId":"eve"}})"},
        {"User", "updateOnlineUserData",
         R"({"Table":"Accounts","Query":{"UserId":"eve"},"Data":{"UserId":"ann"}})"},
        {"CloudSave", "save", R"({"UserId":"ann","Data":{"ConfigData":{},"UserData":{}}})"},
        {"CloudSave", "load", R"({"UserId":"ann"})"},
        {"Invite", "invite", R"({"UserId":"ann","AccountType":"Google"})"},
        {"Invite", "fetchReward", R"({"UserId":"ann","AccountType":"Google"})"},
        {"Invite", "resetInvite", R"({"UserId":"ann","AccountType":"Google"})"},
        {"ChapterRate", "rate", R"({"ChapterId":7,"UserId":"ann","Rate":1})"},
        {"ChapterRate", "fetch", R"({"ChapterId":7,"UserId":"ann"})"},
        {"Inbox", "fetchInbox", R"({"UserId":"ann"})"},
        {"Inbox", "readInbox", R"({"InboxId":"PACKAGE"})"},
        {"Inbox", "sendInbox", R"({"UserId":"eve","Source":"ann","Package":{"Type":1}})"},
        {"Inbox", "resetInbox", R"({"UserId":"ann"})"},
    };
    for (const Route& route : requests) {
        std::string body = route.body;
        // 7 is the length of the word PACKAGE, which gives way to the id found above.
        if (size_t at = body.find("PACKAGE"); at != body.npos) body.replace(at, 7, package);
        std::string request = R"({"RequestToken":"the key","MessageType":")" +
                              std::string(route.messageType) + R"(","MessageBody":)" + body + "}";
        auto codeFor = [&](const std::string& device) {
            return ReadJson<APIResult>(server.Handle(route.apiName, request, device)).ResponseCode;
        };
        // The strangers go first: had the owner's request already run, it could have changed what
        // they are asking for.
        for (const std::string& other : others)
            EXPECT_EQ(codeFor(other), APIResult::Unauthorized) << request << other;
        EXPECT_EQ(codeFor(phone), 0) << request;
    }
    // The secret part of the token must not be readable in any file that the server writes.
    for (const std::string& file : FilesIn("server"))
        EXPECT_EQ(Files::Read(game.folder / "server" / file)->find("secret"), std::string::npos) << file;
}

TEST_F(ServerTest, GivesNobodyTheIdOfADamagedUser) {
    authToken = "phone.secret";
    ASSERT_EQ(Login("ann", "phone"), 0);
    // Replaces ann's record with text that cannot be read as a user. If the server took that for
    // "no such user", the next login would get her id as a new one. It is tried twice, since the
    // first failure must not clear the way for the second.
    server.saved.WriteAny("users", "ann", "damaged");
    for (int i = 0; i < 2; ++i) {
        game.ExpectError("users/ann");
        EXPECT_EQ(Login("ann", "phone"), APIResult::Unauthorized);
    }
}

TEST_F(ServerTest, MovesTheAccountsOfAGuestWhoSignsIn) {
    auto connect = [&](const char* user, const char* type, const char* id) {
        ConnectAccountRequest request;
        request.UserId = user;
        request.AccountType = type;
        request.AccountId = id;
        return Send<UserSave>(request);
    };
    // An account type that the server does not know is refused.
    EXPECT_NE(connect("guest", "Letter", "?").ResponseCode, 0);
    connect("guest", "Google", "guest's");
    connect("guest", "Facebook", "old");
    // A user has one account of each type: "new" replaces "old", which leaves Google and Facebook.
    EXPECT_EQ(connect("guest", "Facebook", "new").MessageBody.Accounts.size(), 2u);
    connect("ann", "Google", "ann's");

    // Query says whose accounts move, Data who gets them.
    UpdateUserIdRequest move;
    move.Table = "Accounts";
    move.Data.UserId = "ann";
    move.Query.UserId = "guest";
    std::string ids;
    for (const AccountSave& account : Send<std::vector<AccountSave>>(move).MessageBody) {
        EXPECT_EQ(account.UserId, "ann");
        ids += account.AccountId + " ";
    }
    // Ann has a Google account already and keeps it, so "guest's" does not come over. She had none
    // of Facebook, so she gains "new".
    EXPECT_EQ(ids, "ann's new ");

    DisconnectAccountRequest disconnect;
    disconnect.UserId = "ann";
    disconnect.AccountType = "Google";
    EXPECT_EQ(Send(disconnect).ResponseCode, 0);
    UpdateFacebookLikeRequest like;
    like.Data.PageLiked = true;
    like.Query.UserId = "ann";
    std::vector<UserSave> users = Send<std::vector<UserSave>>(like).MessageBody;
    ASSERT_EQ(users.size(), 1u);
    EXPECT_TRUE(users[0].PageLiked);
    // Of her two accounts only the one of Facebook is left after Google was disconnected.
    EXPECT_EQ(users[0].Accounts.size(), 1u);
}

// One that was offline learns only later that the player has gone on elsewhere. What it uploads until then
// may be the better game, which the other one does not know.
TEST_F(ServerTest, TakesNoGameThatIsBehindOrLacksAPurchase) {
    // Ann is bound to the tablet, so each save from the phone comes from another device.
    Login("ann", "tablet");
    struct Case {
        const char* device;
        double experience;
        std::vector<std::string> purchases;
        int code;
        const char* statistic = "";  // has counted one
    };
    // Each row meets what the rows before it have saved. The phone is refused at 40 against 50 but
    // accepted at 60, being ahead. Lacking the counted statistic is not held against the tablet at
    // 60. Receipts are compared as a set: "two" and "one" may come in either order, but 70 points
    // do not make up for the missing "two".
    const Case cases[] = {{"tablet", 50, {}, 0},
                          {"phone", 40, {}, APIResult::OtherDevice},
                          {"tablet", 40, {}, APIResult::Outdated},       // restored from a backup
                          {"phone", 60, {}, 0, "NumOfFreeKeyReceived"},  // time alone brings them
                          {"tablet", 50, {}, APIResult::Outdated},
                          {"tablet", 60, {"one"}, 0},
                          {"phone", 60, {}, APIResult::ReceiptsMissing},
                          {"phone", 60, {"two", "one"}, 0},
                          {"tablet", 70, {"one"}, APIResult::ReceiptsMissing}};
    for (const Case& c : cases) {
        // The money is the same in all rows, so only the values of the case can decide.
        CloudSaveRequest request = SavedGame("ann", 70);
        request.Data.UserData->User.DeviceId = c.device;
        request.Data.UserData->Player.TotalExp = c.experience;
        if (*c.statistic) request.Data.UserData->GetStatisticSave(c.statistic)->Value = 1;
        for (const std::string& id : c.purchases)
            request.Data.UserData->Player.Receipts.push_back(
                std::make_shared<ReceiptSave>(ReceiptSave{.Id = id}));
        EXPECT_EQ(Send(request).ResponseCode, c.code)
            << c.device << " " << c.experience << " " << c.purchases.size();
    }
}

TEST_F(ServerTest, KeepsSavedGamesWhateverComesLater) {
    EXPECT_EQ(Send(SavedGame("ann", 70)).ResponseCode, 0);
    EXPECT_EQ(Send(SavedGame("bob", 5)).ResponseCode, 0);
    CloudLoadRequest load;
    load.UserId = "ann";
    // A request that lost its content would otherwise save an empty game.
    EXPECT_NE(Send("CloudSave", "save", load).ResponseCode, 0);

    // A second server on the same folder knows only what the first has written there, as after a
    // restart.
    Backend restarted(server.content, (game.folder / "server").string());
    APIRequest<CloudLoadRequest> request{server.content->key, "load", load};
    auto response = ReadJson<APIResponse<CloudData>>(
        *restarted.Handle("CloudSave", WriteJson(request), Install::AuthToken()));
    EXPECT_EQ(response.MessageBody.UserData->Player.Money, 70);

    // For an unknown user the load succeeds with an empty game, which the game can tell by the
    // empty UserId.
    load.UserId = "nobody";
    auto none = Send<CloudData>(load);
    EXPECT_EQ(none.ResponseCode, 0);
    EXPECT_EQ(none.MessageBody.UserData->User.UserId, "");
}

TEST_F(ServerTest, ServesContentWhenThereIsNoRoomForPlayersData) {
    // Returns the raw text, because the failed login below answers with nothing, which could not
    // be read as a response.
    auto send = [&](const std::string& apiName, const std::string& messageType, const std::string& body) {
        return server.Handle(apiName, R"({"RequestToken":"the key","MessageType":")" + messageType +
                                          R"(","MessageBody":)" + body + "}");
    };
    {
        // The disk is full only until the end of this block.
        FullDisk full(0);
        game.ExpectError("answering User");
        EXPECT_EQ(send("User", "login", R"({"UserId":"ann"})"), "") << "the game retries";
        // Content must still be served while the database cannot be written. The size shows that
        // it is the real data, not a short error.
        EXPECT_GT(send("GameDB", "fetch", "{}").size(), 100'000u);
    }
    // The login needs the database, which has to be open again first.
    WaitUntilOpen(server.saved);
    EXPECT_EQ(Login("ann", "phone"), 0);
}

TEST_F(ServerTest, PutsADamagedRecordAside) {
    Send(SavedGame("ann", 70));
    // The table and key are where the save above went, so the load below meets the damaged text.
    server.saved.WriteAny("games", "ann", "damaged");
    CloudLoadRequest load;
    load.UserId = "ann";
    EXPECT_EQ(Send<CloudData>(load).MessageBody.UserData->User.UserId, "");
    // The text is kept under the same key in another table, so nothing is lost although the player
    // gets an empty game. A damaged user is handled differently: there the login is refused.
    EXPECT_EQ(*server.saved.ReadAny("damaged games", "ann").AsText(), "damaged");
    game.ExpectError("games/ann");
}

TEST_F(ServerTest, GivesEachGiftOnce) {
    // The two gifts are equal in content and must still stay two packages.
    for (int i = 0; i < 2; ++i) server.Give("ann", {.Type = PackageType::Reward, .Data = {.RewardValue = 5}});
    FetchInboxRequest fetch;
    fetch.UserId = "ann";
    auto packages = Send<std::vector<InboxPackage>>(fetch).MessageBody;
    ASSERT_EQ(packages.size(), 2u);
    EXPECT_FALSE(packages[0].IsRead);

    ReadInboxRequest read;
    read.InboxId = packages[0].InboxId;
    InboxPackage first = Send<InboxPackage>(read).MessageBody;
    EXPECT_TRUE(first.IsRead);
    // The first reading says that the reward was not given yet, so the game may hand it out. Each
    // later one has Rewarded set, so asking again brings nothing more.
    EXPECT_FALSE(first.Data.Rewarded);
    EXPECT_TRUE(Send<InboxPackage>(read).MessageBody.Data.Rewarded);
    EXPECT_FALSE(Send<std::vector<InboxPackage>>(fetch).MessageBody[1].IsRead);

    // An id put together from the user's name and a number is not accepted.
    read.InboxId = "ann/1";
    EXPECT_NE(Send(read).ResponseCode, 0);
    ResetInboxRequest reset;
    reset.UserId = "ann";
    Send(reset);
    EXPECT_TRUE(Send<std::vector<InboxPackage>>(fetch).MessageBody.empty());
}

TEST_F(ServerTest, LetsPlayersSendOnlyMessages) {
    SendInboxRequest send;
    send.UserId = "ann";
    // The reward is attached to a mere message. The message arrives, but its value has to be 0 by
    // then.
    send.Package = {.Type = PackageType::Message,
                    .Message = "Hello",
                    .Data = {.Type = RewardType::Money, .RewardValue = 9}};
    EXPECT_NE(Send(send).ResponseCode, 0) << "from nobody";
    send.Source = "bob";
    EXPECT_EQ(Send(send).ResponseCode, 0);
    FetchInboxRequest fetch;
    fetch.UserId = "ann";
    auto packages = Send<std::vector<InboxPackage>>(fetch).MessageBody;
    ASSERT_EQ(packages.size(), 1u);
    EXPECT_EQ(packages[0].Message, "Hello");
    EXPECT_EQ(packages[0].Data.RewardValue, 0);

    // Starts at 1 because one message lies there already, so the loop ends with exactly
    // Limits::Packages of them.
    for (size_t i = 1; i < Limits::Packages; ++i) EXPECT_EQ(Send(send).ResponseCode, 0);
    EXPECT_NE(Send(send).ResponseCode, 0) << "the inbox is full";
    server.Give("ann", {.Type = PackageType::Reward});  // there is always room for the server's own
    EXPECT_EQ(Send<std::vector<InboxPackage>>(fetch).MessageBody.size(), Limits::Packages + 1);
    // The inbox of cid is still empty, so the two refusals below are due to the package and not to
    // lack of room.
    send.UserId = "cid";
    send.Package.Type = PackageType::Reward;
    EXPECT_NE(Send(send).ResponseCode, 0);
    // One character more than a text may have.
    send.Package = {.Type = PackageType::Message, .Message = std::string(Limits::Text + 1, 'x')};
    EXPECT_NE(Send(send).ResponseCode, 0);
}

TEST_F(ServerTest, SumsUpTheRatesOfAll) {
    auto rate = [&](const char* user, double value) {
        return Send("CharacterRate", "rate", CharacterUserRate{77, user, value}).ResponseCode;
    };
    // Ann's 5 replaces her 1, so the sum is 4 + 5 = 9 from two users and the mean is 4.5. The 1e9
    // of eve is refused and counts nowhere.
    EXPECT_EQ(rate("ann", 1), 0);
    EXPECT_EQ(rate("bob", 4), 0);
    EXPECT_EQ(rate("ann", 5), 0) << "she thinks better of it";
    EXPECT_NE(rate("eve", 1e9), 0);
    // A chapter with the same number must not mix with the rates of the character.
    Send("ChapterRate", "rate", ChapterUserRate{77, "ann", 1});

    CharacterRateFetchRequest fetch;
    fetch.CharacterId = 77;
    fetch.UserId = "ann";
    CharacterRate all = Send<CharacterRate>(fetch).MessageBody;
    EXPECT_EQ(all.CharacterId, 77);
    EXPECT_EQ(all.TotalRate, 9);
    EXPECT_EQ(all.Rate, 4.5);
    EXPECT_EQ(all.UserRate, 5);
    ASSERT_EQ(all.CharacterUserRateList.size(), 2u);
    EXPECT_EQ(all.CharacterUserRateList[0].UserId, "") << "bob's name is not for ann";
}

TEST_F(ServerTest, CountsEveryVote) {
    // A game sends the total it believes in, and the server adds only what is new in it. Ann's 3
    // and bob's 2 make 5. Her 9 is 6 more than her 3, which gives 11. The late 6 and the repeated
    // 9 bring nothing beyond what was counted.
    auto vote = [&](const char* id, int total) {
        CharacterVoteSave row{id, 7, 1, 2, total};
        return Send<CharacterVoteSave>("CharacterVote", "vote", row).MessageBody.NumOfVote;
    };
    EXPECT_EQ(vote("0/ann", 3), 3) << "three at once";
    EXPECT_EQ(vote("0/bob", 2), 5) << "by somebody who did not know of those";
    EXPECT_EQ(vote("0/eve", -5), 5) << "nobody can take votes away";
    EXPECT_EQ(vote("0/ann", 9), 11) << "with some that were lost";
    EXPECT_EQ(vote("0/ann", 6), 11) << "late";
    EXPECT_EQ(vote("0/ann", 9), 11) << "once more";
}

TEST_F(ServerTest, CountsOnlySoManyVotesAtOnce) {
    struct Case {
        int character, award, season, votes, counted;
    };
    // The id is made from the number of votes, so the second row comes from another voter than the
    // first and adds to the 20. Its INT_MAX is cut to Limits::Votes; added in full, it would
    // overflow an int. Season 3 has a count of its own, and an unknown character, award or season
    // counts nothing.
    const Case cases[] = {
        {9, 1, 2, 20, 20}, {9, 1, 2, INT_MAX, 20 + Limits::Votes},
        {9, 1, 3, 1, 1},   {999, 1, 2, 1, 0},
        {9, 999, 2, 1, 0}, {9, 1, 999, 1, 0},
    };
    for (const Case& c : cases) {
        CharacterVoteSave row{"0/x" + std::to_string(c.votes), c.character, c.award, c.season, c.votes};
        EXPECT_EQ(Send<CharacterVoteSave>("CharacterVote", "vote", row).MessageBody.NumOfVote, c.counted)
            << c.character << " " << c.award << " " << c.season;
    }
}

TEST_F(ServerTest, CountsVotesOfSeveralPlayersTogether) {
    // Takes the row by value and adds to the total this player last saw, so the caller's row keeps
    // the old total until it is assigned.
    auto vote = [&](CharacterVoteSave row, int votes) {
        row.NumOfVote += votes;
        return Send<CharacterVoteSave>("CharacterVote", "vote", row).MessageBody;
    };
    // Bob starts from 0 and sends 1, yet gets 6 back, because ann's 5 are in there.
    CharacterVoteSave ann = vote({"0/ann", 7, 1, 2}, 5), bob = vote({"0/bob", 7, 1, 2}, 1);
    EXPECT_EQ(bob.NumOfVote, 6);
    EXPECT_EQ(vote(ann, 20).NumOfVote, 26);
    // Her row still says 5, so she sends 25 and then 28. Only 3 of the second are new: 26 + 3 =
    // 29.
    EXPECT_EQ(vote(ann, 23).NumOfVote, 29) << "another ticket, before the response to the first";
    // Bob's row says 6 and he sends 16. Measured against the 29 that would be nothing, so his 10
    // must be measured against the 6 he was told.
    EXPECT_EQ(vote(bob, 10).NumOfVote, 39) << "he does not know of hers";

    APIRequest<void> fetch{server.content->key, "fetch"};
    for (int i = 0; i < 3; ++i) server.Handle("CharacterVote", WriteJson(fetch));
    auto remembered = [&] { return server.saved.ReadAny("votes", "counted").AsList()->size(); };
    EXPECT_EQ(remembered(), 4u) << "not what games only fetch";
    // Bob's row still says 6, so 11 is one more than the 10 already counted, which makes 40. The
    // 1,100 single votes then lead to 1,140.
    bob = vote(bob, 11);
    for (int i = 0; i < 1'100; ++i) bob = vote(bob, 1);
    EXPECT_EQ(bob.NumOfVote, 1'140);
    // What the server remembers of the votes stays bounded, while the count above is still exact.
    EXPECT_LE(remembered(), 1'000u);
}

// Before any player votes, readers of the house have: each season begins with a contest.
TEST_F(ServerTest, LetsReadersVoteInEachSeason) {
    // Fetches the votes as of the given date and keeps those of the highest season, which is taken
    // to be the present one.
    auto season = [&](const char* date) {
        game.SetDate(date);
        APIRequest<void> fetch{server.content->key, "fetch"};
        auto all =
            ReadJson<APIResponse<Table<CharacterVoteSave>>>(server.Handle("CharacterVote", WriteJson(fetch)));
        int present = 0;
        for (const auto& row : all.MessageBody) present = std::max(present, row->VotingPeriodeId);
        return FindRows(all.MessageBody, &CharacterVoteSave::VotingPeriodeId, present);
    };
    Table<CharacterVoteSave> winter = season("20270101 12:00:00");
    ASSERT_GE(winter.size(), 15u);
    // A copy, so that the vote does not change the row in winter.
    CharacterVoteSave vote = *winter.front();
    // Keeps the old count, while the row that is sent has one vote more.
    int before = vote.NumOfVote++;
    Send<CharacterVoteSave>("CharacterVote", "vote", vote);
    EXPECT_EQ(season("20270102 12:00:00").front()->NumOfVote, before + 1);

    Table<CharacterVoteSave> spring = season("20270302 12:00:00");
    EXPECT_EQ(spring.size(), winter.size());
    EXPECT_NE(spring.front()->VotingPeriodeId, vote.VotingPeriodeId);
    // The new season starts from the same figures as winter did, without the vote that was added
    // there.
    EXPECT_EQ(spring.front()->NumOfVote, before);
}

TEST_F(ServerTest, RewardsInvitesOfThoseWhoCameOnce) {
    // At least 1, so that some friend has to come even if the content asks for none.
    int needed = std::max(server.content->database.Get().Invite.RewardCounter, 1);
    InviteRequest invite;
    invite.UserId = "ann";
    invite.AccountType = "Facebook";
    // One friend more than needed. The last one never joins, so those invited and those who came
    // differ in number.
    for (int i = 0; i <= needed; ++i) invite.AccountIdList.push_back("friend" + std::to_string(i));
    EXPECT_EQ(Send<InviteResponse>(invite).MessageBody.Invited, needed + 1);
    // The same friends do not count as invited a second time.
    EXPECT_EQ(Send<InviteResponse>(invite).MessageBody.Invited, 0);

    FetchRewardRequest fetch;
    fetch.UserId = "ann";
    fetch.AccountType = "Facebook";
    // Having invited is not enough: nobody has connected an account yet.
    EXPECT_EQ(Send<FetchRewardResponse>(fetch).MessageBody.RewardType, RewardType::None);
    for (int i = 0; i < needed; ++i) {
        ConnectAccountRequest connect;
        connect.UserId = "player" + std::to_string(i);
        connect.AccountType = "Facebook";
        connect.AccountId = "friend" + std::to_string(i);
        Send(connect);
    }
    EXPECT_EQ(Send<InviteResponse>(invite).MessageBody.InviteData.TotalPlayed, needed);
    // The reward can be fetched again until the game confirms it with Received, so a lost response
    // does not cost it.
    for (int i = 0; i < 2; ++i)
        EXPECT_NE(Send<FetchRewardResponse>(fetch).MessageBody.RewardType, RewardType::None);
    fetch.Received = 1;
    EXPECT_EQ(Send<FetchRewardResponse>(fetch).MessageBody.RewardType, RewardType::None);
}

TEST_F(ServerTest, KnowsAffiliatesByTheirAddress) {
    RegisterAffiliateRequest join;
    join.UserId = "ann";
    join.FirstName = "Ann";
    join.LastName = "Lee";
    join.Email = "Ann@example.org";
    std::string id = Send<RegisterAffiliateResponse>(join).MessageBody.id;
    EXPECT_NE(id, "");
    // The address is taken now, so joining a second time fails.
    EXPECT_NE(Send(join).ResponseCode, 0);
    AffiliateDataRequest find;
    find.Email = "ann@example.org";
    AffiliateData found = Send<AffiliateDataResponse>(find).MessageBody;
    EXPECT_EQ(found.id, id);
    EXPECT_EQ(found.firstname + found.lastname, "") << "anybody may know the address";
    EXPECT_NE(found.referral_link.link, "");
    find.Email = "bob@example.org";
    EXPECT_NE(Send(find).ResponseCode, 0);
}
