/*
 * Lets several sign-in and database clients play against one server in the same process, and
 * checks what the devices see and what the server keeps. A client's request goes through the fake
 * web to the fixture's handler and from there to the server, which writes to its saved table; the
 * response needs some frames, so a test runs the game before it looks. Other requests go straight
 * to the server and are answered at once. Which device is the current one depends on the global
 * persistent folder, which Start switches.
 */
#include "OnlineServices.h"

#include <gtest/gtest.h>

#include <filesystem>

#include "Limits.h"
#include "User.h"
#include "backend/records/AffiliateRequests.h"
#include "backend/records/CloudSave.h"
#include "backend/records/InviteRequests.h"
#include "backend/records/RateRequests.h"
#include "backend/records/UserRequests.h"
#include "core/records/db/LadderRows.h"
#include "core/records/save/UserData.h"
#include "platform/data/Files.h"
#include "platform/data/Folders.h"
#include "platform/services/SharedDatabase.h"
#include "platform/services/SharedSignIn.h"
#include "support/FullDisk.h"
#include "support/LocalBackend.h"
#include "support/TestGame.h"
#include "support/WaitUntilOpen.h"

namespace {

const std::string address = "http://127.0.0.1:8377/world";

// Some devices that use one server, all at the same time.
struct OnlineServicesTest : testing::Test {
    TestGame game;
    LocalBackend server{game};
    // With isAway the server does not see a request at all; with losesResponses it carries the
    // request out and just the answer is lost. A device can't tell the two apart, but the server's
    // data differ afterwards.
    bool isAway = false, losesResponses = false;

    OnlineServicesTest() {
        game.backend.Otherwise([this](const FakeWeb::Request& request) {
            FakeWeb::Response response{.error = WebError::Connection};
            // A request above the limit ends like a lost connection, so a client that sends too
            // much at once fails here as well.
            bool isTaken = !isAway && request.body.size() <= Limits::Request;
            if (isTaken) response = server.Handle(request);
            if (losesResponses) response = {.error = WebError::Connection};
            return response;
        });
    }

    // A later start on the same one when it has the same name.
    std::unique_ptr<SharedSignIn> Start(const std::string& device) {
        // The folder has to be set before the sign-in is made, which finds the user of an earlier
        // start there. It stays set afterwards: what a test later writes to or deletes from
        // Folders::Persistent() belongs to the device started last, even if it goes on using
        // another.
        Folders::Persistent() = game.folder / device;
        auto signIn = std::make_unique<SharedSignIn>(address + "/sign-in");
        game.Frames(5);
        return signIn;
    }
    // Expects a user after two frames and reads its Id without a check. This works without a
    // connection too.
    std::string SignInGuest(SignInService& device) {
        device.SignInAnonymously({});
        game.Frames(2);
        return device.CurrentUser()->Id;
    }
    std::string Ending(const ServiceResult& result) const {
        return result.Succeeded() ? "done" : result.IsTaken() ? "taken" : "failed";
    }
    // The callback writes to a local variable, so it has to come within the five frames. An empty
    // result would mean that it did not.
    std::string Link(SignInService& device) {
        std::string ending;
        device.Link({.Provider = "google.com"}, [&](ServiceResult result) { ending = Ending(result); });
        game.Frames(5);
        return ending;
    }
    // Returns whoever is signed in afterwards, not whether it worked: after a failure that is the
    // user from before, or an empty string if there was none.
    std::string SignIn(SignInService& device) {
        device.SignIn({.Provider = "google.com"}, {});
        game.Frames(5);
        return device.CurrentUser() ? device.CurrentUser()->Id : "";
    }
    // Goes straight to the server, past the handler above, so isAway and losesResponses have no
    // effect on it. The message needs the key of the server's content around it. The result is the
    // response code, 0 for success.
    template <class Request>
    int Send(const Request& body) {
        APIRequest<Request> request{server.content->key, body.GetMessageType(), body};
        return ReadJson<APIResult>(server.Handle(body.GetApiName(), WriteJson(request))).ResponseCode;
    }
    // Reads the server's table itself, where a row has a kind, a name within that kind and its
    // JSON. The names come in the order in which the database returns them.
    std::string NamesOf(const std::string& kind) {
        std::string names;
        for (const auto& row : server.saved.Run("SELECT name FROM saved WHERE kind = ?", {kind}))
            names += row[0] + ";";
        return names;
    }
    // UpdateDeviceId makes the given device the one on which the user plays; without a change of
    // device nobody who listens to the user would hear of the login.
    int Login(const std::string& userId, const std::string& device) {
        LoginRequest request;
        request.UserId = userId;
        request.DeviceId = device;
        request.UpdateDeviceId = true;
        return Send(request);
    }
};

}  // namespace

// ---- Who is who

TEST_F(OnlineServicesTest, AnAccountBelongsToOneUserOnAllDevices) {
    auto phone = Start("phone"), tablet = Start("tablet");
    std::string ann = SignInGuest(*phone), guest = SignInGuest(*tablet);
    std::string endings;
    // Both requests are under way before a frame runs, and the server takes them in this order:
    // the phone gets the account, and the tablet is told that it is taken and keeps its guest.
    for (SignInService* device : {phone.get(), tablet.get()})
        device->Link({.Provider = "google.com"},
                     [&](ServiceResult result) { endings += Ending(result) + ";"; });
    game.Frames(5);
    EXPECT_EQ(endings, "done;taken;");
    EXPECT_EQ(tablet->CurrentUser()->Id, guest);
    EXPECT_TRUE(tablet->CurrentUser()->IsAnonymous);

    EXPECT_EQ(SignIn(*tablet), ann);
    EXPECT_FALSE(tablet->CurrentUser()->IsAnonymous);
    EXPECT_EQ(Start("phone")->CurrentUser()->Id, ann);

    // It was the user's one account, so without it ann is a guest again, on the phone as well,
    // though the phone took no part in this.
    tablet->Unlink("google.com", {});
    game.Frames(5);
    EXPECT_TRUE(Start("phone")->CurrentUser()->IsAnonymous) << "it learns of it at the next start";
    EXPECT_EQ(Link(*Start("desk")), "failed") << "nobody is signed in";
}

TEST_F(OnlineServicesTest, StaysSignedInWithoutAConnection) {
    auto phone = Start("phone");
    std::string ann = SignInGuest(*phone);
    // From here on the device has just its own folder to go by: linking and signing in fail, but
    // neither may cost it the user it had, not even over a new start.
    isAway = true;
    EXPECT_EQ(Link(*phone), "failed");
    EXPECT_EQ(SignIn(*phone), ann) << "still the guest";
    phone = Start("phone");
    ASSERT_TRUE(phone->CurrentUser());
    EXPECT_EQ(phone->CurrentUser()->Id, ann);
    EXPECT_NE(SignInGuest(*Start("tablet")), "") << "a new guest can begin";

    isAway = false;
    // The server has linked the account although the phone hears of a failure. The second attempt
    // therefore meets an account that is taken by the same user, which has to count as done.
    losesResponses = true;
    EXPECT_EQ(Link(*phone), "failed");
    losesResponses = false;
    EXPECT_EQ(Link(*phone), "done") << "it has the account already";
}

TEST_F(OnlineServicesTest, ForgetsADeletedUserOnAllDevices) {
    auto phone = Start("phone"), tablet = Start("tablet");
    std::string ann = SignInGuest(*phone);
    Link(*phone);
    SignIn(*tablet);
    ASSERT_EQ(Login(ann, "phone"), 0);
    CloudSaveRequest save;
    save.UserId = ann;
    save.Data = {std::make_shared<ConfigData>(), std::make_shared<UserData>()};
    ASSERT_EQ(Send(save), 0);
    InviteRequest invite;
    invite.UserId = ann;
    invite.AccountType = "Facebook";
    invite.AccountIdList = {"bob"};
    ASSERT_EQ(Send(invite), 0);
    server.Give(ann, {.Message = "Hello"});
    ConnectAccountRequest partner;
    partner.UserId = ann;
    partner.AccountType = "Tapfiliate";
    // The connecting user stays ann while the address changes, so she is a partner under three
    // addresses, of which one is registered to her, one to bob and one to the guest.
    for (const std::string& registered : {ann, std::string("bob"), std::string("guest")}) {
        RegisterAffiliateRequest affiliate;
        affiliate.UserId = registered;
        partner.Email = affiliate.Email = registered + "@thornwake.example";
        ASSERT_EQ(Send(affiliate), 0);
        ASSERT_EQ(Send(partner), 0) << "whoever has registered with the address";
    }
    // Makes the guest's records those of ann, so the deletion below has to take them too: of the
    // three registered addresses just bob's may remain.
    UpdateUserIdRequest move;
    move.Table = "Accounts";
    move.Query.UserId = "guest";
    move.Data.UserId = ann;
    ASSERT_EQ(Send(move), 0);
    DatabaseRequest scores;
    // Both kinds of board, that of a level and the total, get a score of ann and one of bob, so
    // the deletion has to pick out single rows and leave the rest of the board.
    for (const char* board : {"1010101/3", "1010101_total"})
        for (const std::string& player : {ann, std::string("bob")})
            scores.steps.push_back({std::string("Leaderboards/") + board + "/" + player,
                                    WriteJson(LevelHighscore{7, "Ann", "", player})});
    server.HandleService("database", WriteJson(scores));
    auto rate = [this](const std::string& userId) {
        APIRequest<ChapterUserRate> request{server.content->key, "rate", {7, userId, 4}};
        server.Handle("ChapterRate", WriteJson(request));
    };
    rate(ann);
    rate("bob");

    // Kept from before the deletion, to be put back at the end of the test.
    const Json accounts = server.saved.ReadAny("sign-in", "users");
    // The first round deletes the user on the server, but the phone doesn't learn of it. The
    // second asks for a user who is gone already, which has to end as done, or the phone could not
    // get rid of the user.
    for (bool isLost : {true, false}) {
        losesResponses = isLost;
        std::string ending;
        phone->DeleteUser([&](ServiceResult result) { ending = Ending(result); });
        game.Frames(5);
        EXPECT_EQ(ending, isLost ? "failed" : "done");
    }
    EXPECT_FALSE(phone->CurrentUser());
    std::string kinds;
    // Looks for the Id in names and in JSON alike, so a mention of ann in somebody else's record
    // would show up as well. The one row left is the mark that keeps her Id from being used again.
    for (const auto& row :
         server.saved.Run("SELECT kind, name, json FROM saved WHERE name || json LIKE ?", {"%" + ann + "%"}))
        kinds += row[0] + ";";
    EXPECT_EQ(kinds, "users;") << "as deleted";
    for (const char* kind : {"rates ChapterId-7", "Leaderboards/1010101_total"})
        EXPECT_TRUE(server.saved.IsKnown(kind, "bob")) << kind;
    EXPECT_EQ(NamesOf("affiliates"), "bob@thornwake.example;");
    for (bool isStranger : {false, true}) {
        // Replaces the proof of the tablet, which was started last. The answer has to be the same
        // with a wrong proof as with the right one, since a device should learn of the deletion
        // either way.
        if (isStranger) Files::Write(Folders::Persistent() + "/proof", "eve.secret");
        EXPECT_EQ(Login(ann, "tablet"), APIResult::Deleted);
        EXPECT_EQ(Send(save), APIResult::Deleted);
    }
    EXPECT_TRUE(Start("tablet")->CurrentUser()) << "the login says why, and then signs out";
    server.saved.WriteAny("sign-in", "users", accounts);  // it was damaged, and is that of the day before
    EXPECT_NE(SignIn(*Start("desk")), ann) << "the account can begin anew";
}

// Nobody could reach or delete them any more.
TEST_F(OnlineServicesTest, DeletesTheGamesOfFormerGuestsWithAnAccountOfTheirDevice) {
    // Gives the user a device named after the Id, by which the search further down finds what is
    // left of a user outside the saved games.
    auto save = [this](const std::string& userId) {
        Login(userId, "device-of-" + userId);
        CloudSaveRequest request;
        request.UserId = userId;
        request.Data = {std::make_shared<ConfigData>(), std::make_shared<UserData>()};
        EXPECT_EQ(Send(request), 0);
        return userId;
    };
    auto tablet = Start("tablet");
    std::string elsewhere = save(SignInGuest(*tablet));
    auto phone = Start("phone");
    std::string guest = save(SignInGuest(*phone));
    // Signs in from the phone with another provider, past the phone's own client, so bob is a
    // second user of this device, but one with an account.
    SignInRequest other{.step = SignInRequest::Step::SignIn, .provider = "facebook.com"};
    std::string response = server.HandleService("sign-in", WriteJson(other));
    std::string bob = save(ReadJson<SignInResponse>(response).user.Id);
    std::string cid = save("cid");
    ConnectAccountRequest linked;  // of which the sign-in service knows nothing any more
    linked.UserId = cid;
    linked.AccountType = "Google";
    ASSERT_EQ(Send(linked), 0);
    // The phone now plays as the user of the account, and its guest of before is a former one with
    // a saved game that no sign-in leads to.
    save(SignIn(*phone));

    phone->DeleteUser({});
    game.Frames(5);
    EXPECT_FALSE(server.saved.IsKnown("games", guest));
    EXPECT_TRUE(server.saved.IsKnown("games", elsewhere)) << "a guest of another device";
    EXPECT_TRUE(server.saved.IsKnown("games", bob)) << "who can sign in again";
    EXPECT_TRUE(server.saved.IsKnown("games", cid)) << "who had an account";
    EXPECT_TRUE(
        server.saved.Run("SELECT 1 FROM saved WHERE json LIKE ?", {"%device-of-" + guest + "%"}).empty());
    // The guest's data are gone, but the Id is not marked as deleted: save expects 0 here, where a
    // deleted user would get APIResult::Deleted.
    save(guest);  // a copy of the device may still play as this one
}

TEST_F(OnlineServicesTest, LetsNobodyElseActForAPlayer) {
    auto phone = Start("phone");
    std::string ann = SignInGuest(*phone);
    ASSERT_EQ(Link(*phone), "done");
    // Sends a request that names ann as its user but carries the proof of somebody else, so the
    // server must go by the proof and not by the Id in the request.
    auto send = [&](SignInRequest::Step step, std::vector<std::string> providers) {
        SignInRequest request{
            .step = step, .provider = "facebook.com", .user = {.Id = ann, .Providers = providers}};
        return ReadJson<SignInResponse>(server.HandleService("sign-in", WriteJson(request), "eve.secret"));
    };
    using enum SignInRequest::Step;
    for (auto step : {SignInRequest::Step::Link, Unlink, Delete}) EXPECT_NE(send(step, {}).error, "");
    // A refresh may end without an error, as a device with an unknown proof can still get a user.
    // What counts is that this user isn't ann.
    EXPECT_NE(send(Refresh, {}).user.Id, ann);
    EXPECT_EQ(Start("phone")->CurrentUser()->Id, ann);
}

TEST_F(OnlineServicesTest, KnowsADeviceThatHasLostItsAuthTokenByItsAccount) {
    // The two rounds use different folders, so the second doesn't begin with the user of the
    // first.
    for (bool hasAccount : {false, true}) {
        auto phone = Start(hasAccount ? "phone" : "tablet");
        std::string user = SignInGuest(*phone);
        ASSERT_EQ(Login(user, "phone"), 0);
        if (hasAccount) {
            ASSERT_EQ(Link(*phone), "done");
        }

        // Without the proof the server refuses the user even on the same device. The new start
        // then has to get a working one: with the account for the same user, without it for a new
        // guest, and both can log in.
        Files::Delete(Folders::Persistent() + "/proof");
        EXPECT_NE(Login(user, "phone"), 0);
        phone = Start(hasAccount ? "phone" : "tablet");
        ASSERT_TRUE(phone->CurrentUser());
        EXPECT_EQ(phone->CurrentUser()->Id == user, hasAccount) << "a guest begins anew";
        EXPECT_EQ(Login(phone->CurrentUser()->Id, "phone"), 0);
    }
}

// Each new player takes some milliseconds, and everybody else waits meanwhile.
TEST_F(OnlineServicesTest, TakesInOnlySoMuchAtOnce) {
    DatabaseRequest scores, boards;
    // One request with 200 scores of 200 unknown players, and one that reads and watches the same
    // board 200 times. The sign-ins on the way come one by one with made-up providers and must
    // leave no user behind.
    for (int i = 0; i < 200; ++i) {
        std::string name = "invented" + std::to_string(i);
        scores.steps.push_back({"Leaderboards/1010101/3/" + name, WriteJson(LevelHighscore{.UserId = name})});
        boards.steps.push_back({"Leaderboards/1010101/1", ""});
        boards.watches.push_back({.path = "Leaderboards/1010101/1"});
        SignInRequest request{.step = SignInRequest::Step::SignIn, .provider = name};
        server.HandleService("sign-in", WriteJson(request), "eve.secret");
    }
    EXPECT_EQ(NamesOf("users"), "");
    server.HandleService("database", WriteJson(scores), "eve.secret");
    // The steps are taken in order until the limit on new players is reached, so of the 200 the
    // first two get in.
    EXPECT_EQ(NamesOf("users"), "invented0;invented1;") << Limits::Players;
    EXPECT_LT(server.HandleService("database", WriteJson(boards)).size(), 100'000u);

    // Fills a board with 100,000 rows in one statement, as writing them through the server would
    // take long. Their names alone come to more characters than the answer below may have.
    server.saved.Run(
        "WITH RECURSIVE n(i) AS (SELECT 1 UNION ALL SELECT i + 1 FROM n WHERE i < 100000)"
        " INSERT INTO saved (kind, name, json) SELECT 'Leaderboards/1010101/2', i, '1' FROM n");
    DatabaseRequest whole{{{"Leaderboards/1010101/2", ""}}, {}};
    EXPECT_LT(server.HandleService("database", WriteJson(whole)).size(), 100'000u);

    // The list has 100,001 empty objects in 300,002 characters: small to send but large in memory.
    // The server has to refuse it for the number of its records, whatever its length.
    std::string chapters = "{}";
    for (int i = 0; i < 100'000; ++i) chapters += ",{}";  // a thousand bytes each, once they are read
    std::string save =
        R"({"MessageBody":{"UserId":"eve","Data":{"UserData":{"Chapters":[)" + chapters + "]}}}}";
    EXPECT_NE(server.Handle("CloudSave", save).find("too many records"), std::string::npos);
}

TEST_F(OnlineServicesTest, TakesTheSaveOfWhoHasPlayedForYears) {
    auto save = std::make_shared<UserData>();
    // The counterpart to the limit on records: the calls are made for what they add to the save,
    // for 5,000 levels, and a save that has grown like this must still be accepted.
    for (int i = 1; i <= 5'000; ++i) {  // the ladder goes on for ever, and so do the answers
        save->GetLevelMenuChallengeSave(1010102, i);
        save->GetChapterChoiceHistorySave();
    }
    CloudSaveRequest request;
    request.UserId = "ann";
    request.Data = {std::make_shared<ConfigData>(), save};
    EXPECT_EQ(Send(request), APIResult::Success);
}

// ---- The database

TEST_F(OnlineServicesTest, AuthorizesAccessToTheDatabase) {
    const std::string own = "Leaderboards/1010101/3/ann",
                      score = WriteJson(LevelHighscore{7, "Ann", "", "ann"});
    struct Case {
        std::string path, json;
        bool forOwner, forOthers;
    };
    // An empty json is a read, "null" removes and anything else writes. A board can be read by
    // others but not replaced or removed as a whole, even by ann; a score is written by its owner,
    // and additional slashes in the path make no difference. The last case removes the score
    // again, so it has to stay behind those that use it.
    const Case cases[] = {
        {own, score, true, false},
        {own, "", true, true},
        {own + "/PlayerName", "\"Ann\"", true, false},
        {"//Leaderboards//1010101_total/ann/", score, true, false},
        {"Leaderboards/1010101/3", "", true, true},
        {"Leaderboards/1010101/3", "null", false, false},
        {"Leaderboards/1010101", "", false, false},
        {"Leaderboards", "", false, false},
        {"", "", false, false},
        {"/", "null", false, false},
        {"OnlineUserData/Users", "", false, false},
        {"OnlineUserData/Users/ann", "", true, false},
        {"CloudSave/Users/ann", "null", true, false},
        {"Notes/Users/ann", "1", false, false},
        {"OnlineUserData/Users/ann", score, false, false},
        {own + "/Highscore", "8", false, false},
        {own + "/PlayerName/a", "\"Ann\"", false, false},
        {own, R"({"Highscore":7,"a":{"b":1}})", false, false},
        {own, R"({"a/b":1})", false, false},
        {own, "7", false, false},
        {own, "{", false, false},
        {own, "null", true, false},
    };
    // Ties ann to the proof of this installation, which makes Install::AuthToken() the owner's
    // below. Without a login there would be no owner to compare with.
    ASSERT_EQ(Login("ann", "phone"), 0);
    for (const Case& c : cases) {
        for (bool isOwner : {false, true}) {
            DatabaseRequest request{{{c.path, c.json}}, {{.path = c.path}}};
            std::string authToken = isOwner ? Install::AuthToken() : "eve.secret";
            std::string text = server.HandleService("database", WriteJson(request), authToken);
            auto response = ReadJson<DatabaseResponse>(text);
            ASSERT_EQ(response.steps.size(), 1u);
            bool works = isOwner ? c.forOwner : c.forOthers;
            EXPECT_EQ(response.steps[0].refusal.empty(), works)
                << c.path.substr(0, 80) << c.json.substr(0, 80) << isOwner;
            // The request also watches the path, and a watch that is allowed brings one change
            // while a refused one brings none. This is compared for reads alone, as the right to
            // write a path doesn't tell whether it can be watched.
            if (!c.json.empty()) continue;
            EXPECT_EQ(response.changes.size(), works) << c.path;
        }
    }
    // A second server on the same game has to read what the first has left, so a refused write
    // such as "{" must not have got as far as the saved data.
    LocalBackend restarted(game);
    DatabaseRequest board{{{"Leaderboards/1010101/1", ""}}, {}};
    std::string text = restarted.HandleService("database", WriteJson(board));
    EXPECT_NE(text.find("reader-01"), text.npos) << "nothing is damaged";
}

TEST_F(OnlineServicesTest, NotifiesOtherDevicesOfWhatOneWrites) {
    SharedDatabase phone(address + "/database"), tablet(address + "/database");
    const std::string board = "Leaderboards/7_total";
    auto put = [&](SharedDatabase& device, const std::string& player, int score,
                   Callback<ServiceResult> done = {}) {
        device.Write(board + "/" + player, WriteJson(LevelHighscore{score, "", "", player}), done);
    };
    std::string heard;
    auto note = [&](const DatabaseEntry& entry) {
        const Json* score = entry.value.Find("Highscore");
        heard += entry.key + "=" + (score ? score->Write() : "none") + ";";
    };
    auto id = phone.Listen(board + "/7", Callback<DatabaseEntry>(note), {});
    // Asks for the highest score of at least 3: the order ascends, so the last one is the best.
    DatabaseQuery best{.path = board, .orderBy = "Highscore", .last = 1, .startAt = 3};
    auto noteAll = [&](const std::vector<DatabaseEntry>& all) {
        heard += "best:";
        for (const DatabaseEntry& entry : all) note(entry);
    };
    phone.Listen(best, Callback<std::vector<DatabaseEntry>>(noteAll), {});
    game.Frames(5);
    EXPECT_EQ(std::exchange(heard, ""), "7=none;best:");

    // Both scores of player 7 are sent before a frame runs, so the phone hears just the later one.
    // The query reports 7 with 6 and leaves out 8 with 4, since it wants one entry.
    put(tablet, "7", 5);
    put(tablet, "7", 6);
    put(tablet, "8", 4);
    game.Run(3_s);
    EXPECT_EQ(std::exchange(heard, ""), "7=6;best:7=6;");
    phone.StopListening(id);
    // The single listener has been stopped, so the removal is heard through the query alone, where
    // 8 moves up: its 4 is still above the limit of 3.
    tablet.Remove(board + "/7", {});
    game.Run(3_s);
    EXPECT_EQ(std::exchange(heard, ""), "best:8=4;");

    // Neither call may wait for the connection to return: both have to end as failed. The
    // listener, on the other hand, has to go on afterwards, as the last check of this test shows.
    isAway = true;
    std::string endings;
    auto end = [&](const ServiceResult& result) { endings += Ending(result) + ";"; };
    put(phone, "9", 9, end);
    phone.Read(board + "/8", [&](ServiceResult result, DatabaseEntry) { end(result); });
    game.Run(5_s);
    EXPECT_EQ(std::exchange(endings, ""), "failed;failed;");
    isAway = false;
    {
        // The disk is full until the end of this block. A write that the server can't keep has to
        // be answered as failed, and the phone must not hear of it as a new score.
        FullDisk full(0);
        game.ExpectError("answering database");
        put(phone, "8", 9, end);
        game.Run(1_s);
        EXPECT_EQ(endings, "failed;") << "the server has not kept it";
    }
    put(tablet, "9", 10);
    game.Run(5_s);
    EXPECT_EQ(heard, "best:9=10;");
}

TEST_F(OnlineServicesTest, RemovesAnyNumberOfScoresAtOnce) {
    SharedDatabase phone(address + "/database");
    int removed = 0;
    // The calls don't wait for one another, and the scores they name don't exist, so removing what
    // isn't there counts as a success. All 2,000 have to be answered within three seconds of game
    // time.
    for (int level = 1; level <= 2'000; ++level)
        phone.Remove("Leaderboards/1010101/" + std::to_string(level) + "/local-18313991509935634103",
                     [&](ServiceResult result) { removed += result.Succeeded(); });
    game.Run(3_s);
    EXPECT_EQ(removed, 2'000);
}

// Servers used to keep a file for each thing. Leaderboards came all in one, later in one for each.
TEST_F(OnlineServicesTest, TakesOverTheFilesOfAFormerServer) {
    const std::string saved = game.folder / "server/saved",
                      bob = WriteJson(LevelHighscore{7, "Bob", "", "bob"});
    // Listed from the oldest to the newest, with %2F for a slash within a name. The second file is
    // later than the first, so its empty board 999 replaces the one with bob's score. Some files
    // are damaged, and one is large enough to fill the disk below.
    const std::pair<std::string, std::string> files[] = {
        {"database/Leaderboards",
         R"({"1010101": {"3": {"bob": )" + bob + R"(}, "999": {"bob": )" + bob + "}}}"},
        {"database/Leaderboards%2F1010101%2F999", "{}"},
        {"users/bob", R"({"UserId": "bob", "Accounts": [{"AccountType": "Facebook", "AccountId": "b"}]})"},
        {"invites/ann%2FFacebook", R"({"Friends": ["b"], "Counted": 1})"},
        {"rates/ChapterId-7", R"([{"Rate": 5}, {"UserId": "bob", "Rate": 4}])"},
        {"games/eve", R"({"UserData": )"},
        {"users/dot", R"({"Accounts": ["d"]})"},
        {"rates/StoryId-1", R"(["d"])"},
        {"sign-in/users", "[]"},
        {"database/Leaderboards%2F1010101%2F7", R"({"bob": 7})"},
        {"games/bob", WriteJson(std::vector{std::string(200'000, 'x')})},
    };
    // The first file becomes nine seconds old, the second eight and so on, as files written in
    // quick succession might otherwise have the same time.
    for (int age = 10; const auto& [name, json] : files) {
        std::string file = saved + "/" + name + ".json";
        Files::Write(file, json);
        std::filesystem::last_write_time(
            file, std::filesystem::file_time_type::clock::now() - std::chrono::seconds(--age));
    }
    // The files are read twice, once with the full disk and once after it, and the five damaged
    // ones are reported both times.
    for (int start = 0; start < 2; ++start)
        for (const char* damaged :
             {"games/eve", "users/dot", "rates/StoryId-1", "sign-in/users", "%2F7.json"})
            game.ExpectError(damaged);
    {
        // There is room for 100,000, but games/bob alone has 200,000 characters, so the takeover
        // fails on the way. The former files must still be there in full, as they are what the
        // next attempt starts from.
        FullDisk full(100'000);
        EXPECT_THROW(server.saved.Open(), std::exception);
        EXPECT_EQ(Files::ListWithSubfolders(saved).size(), std::size(files))
            << "they wait until there is room";
    }
    WaitUntilOpen(server.saved);

    DatabaseRequest read{{{"Leaderboards/1010101/3/bob", ""}, {"Leaderboards/1010101/999", ""}}, {}};
    auto boards = ReadJson<DatabaseResponse>(server.HandleService("database", WriteJson(read))).steps;
    EXPECT_NE(boards[0].json.find("Bob"), std::string::npos);
    EXPECT_EQ(boards[1].json, "null") << "the later file counts";
    InviteRequest invite;
    invite.UserId = "ann";
    invite.AccountType = "Facebook";
    APIRequest<InviteRequest> request{server.content->key, invite.GetMessageType(), invite};
    std::string friends = server.Handle(invite.GetApiName(), WriteJson(request));
    EXPECT_NE(friends.find(R"("TotalPlayed":1)"), friends.npos) << friends;
    // The former file had a list of rates; now a user's rate is a row of its own under the
    // chapter's kind.
    EXPECT_EQ(*server.saved.ReadAny("rates ChapterId-7", "bob").Find("Rate")->AsInt(), 4);
    EXPECT_EQ(Files::ListWithSubfolders(saved + ".former-1").size(), std::size(files)) << "the way back";
}

// What it has written meanwhile is news; what it still had from before is not.
TEST_F(OnlineServicesTest, GoesOnAfterSomebodyWentBackToAFormerServer) {
    const std::string saved = game.folder / "server/saved", board = "Leaderboards/1010101_total";
    auto user = [](const std::string& id, const std::string& device) {
        User user;
        user.UserId = id;
        user.DeviceId = device;
        return user;
    };
    auto time = std::filesystem::file_time_type::clock::now();
    // Puts each file a second after the one before, so their order in time is that of the calls,
    // however fast the test runs.
    auto write = [&](const std::string& name, const std::string& json) {
        std::string file = saved + "/" + name + ".json";
        Files::Write(file, json);
        std::filesystem::last_write_time(file, time += std::chrono::seconds(1));
    };
    auto score = [](int points) { return Json::Parse(WriteJson(LevelHighscore{points, "", "", ""})); };
    auto restart = [&] { server.saved = SavedData((game.folder / "server").string()); };
    for (const char* id : {"ann", "bob", "cid"})
        write("users/" + std::string(id), WriteJson(user(id, "old")));
    write("sign-in/users", R"({"users": [{"Id": "ann", "Providers": ["google.com"]}]})");
    server.saved.Open();
    // What the new server changes after the takeover: ann and bob get another device, ann a score,
    // and cid is deleted with a mark left in place of the user.
    for (const char* id : {"ann", "bob"}) server.saved.Write("users", id, user(id, "new"));
    server.saved.WriteAny(board, "ann", score(500));
    server.saved.DeletePlayer("cid");
    server.saved.Write("users", "cid", User{.IsDeleted = true});

    // Puts the former folder back in its old place, as for a return to the former server, and then
    // writes what that server might have changed. The files of ann and cid stay as they were, so
    // they hold nothing new.
    std::filesystem::rename(saved + ".former-1", saved);
    write("users/bob", WriteJson(user("bob", "newest")));
    // The former server knows nothing of ann's 500 or of the deletion of cid. Its 300 must not
    // replace the 500, and the 9 of cid must not bring the player back, while the 7 of bob is new
    // and is taken over.
    write("database/Leaderboards%2F1010101_total", R"({"ann": {"Highscore": 300}, "bob": {"Highscore": 7},)"
                                                   R"( "cid": {"Highscore": 9}})");
    // Here google.com belongs to dot, but the new server has it with ann, who keeps it. The
    // accounts that just the former server knows, that of eve and the second one of ann, are
    // added.
    write("sign-in/users", R"({"users": [{"Id": "dot", "Providers": ["google.com"]},)"
                           R"( {"Id": "eve", "Providers": ["facebook.com"]},)"
                           R"( {"Id": "ann", "Providers": ["google.com", "apple.com"]}]})");
    restart();
    EXPECT_EQ(server.saved.Read<User>("users", "ann").DeviceId, "new");
    EXPECT_EQ(server.saved.Read<User>("users", "bob").DeviceId, "newest");
    EXPECT_EQ(server.saved.ReadAny(board, "ann").Write(), score(500).Write());
    EXPECT_TRUE(server.saved.IsKnown(board, "bob"));
    EXPECT_FALSE(server.saved.IsKnown(board, "cid")) << "who is deleted stays so";
    auto accounts = server.saved.Read<SignInUsers>("sign-in", "users");
    EXPECT_EQ(accounts.FindOwner("google.com").Id, "ann");
    EXPECT_EQ(accounts.FindOwner("facebook.com").Id, "eve");
    EXPECT_EQ(accounts.FindOwner("apple.com").Id, "ann") << "linked meanwhile";
}

TEST_F(OnlineServicesTest, NotifiesDevicesWhereTheirUserPlays) {
    SharedDatabase phone(address + "/database");
    std::string heard;
    phone.Listen("OnlineUserData/Users/ann", [&](DatabaseEntry entry) { heard += entry.RawJson(); }, {});
    // The login is carried out before the listener's request gets a frame, so the first thing
    // heard is the phone and not an empty entry. The second login arrives later as a change, by
    // which a device can tell that its user now plays elsewhere.
    Login("ann", "phone");
    game.Frames(5);
    Login("ann", "tablet");
    game.Run(3_s);
    EXPECT_EQ(heard, R"({"DeviceId":"phone","UserId":"ann"}{"DeviceId":"tablet","UserId":"ann"})");

    bool hasBoards = false;
    phone.Read("Leaderboards/1010101/1",
               [&](ServiceResult, DatabaseEntry entry) { hasBoards = entry.value.AsObject(); });
    game.Frames(5);
    EXPECT_TRUE(hasBoards) << "it begins with readers of the house";
}
