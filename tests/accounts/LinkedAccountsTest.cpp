/*
 * Tests how social accounts are linked and unlinked, across the event queue, the sign-in service,
 * the server's account rows and the cloud save. LinkGame writes the events it hears into one text
 * and follows the progress events in isBusy, while Send plays the part of a network's sign-in.
 * When an account already belongs to another user, the game asks whether to switch, and the answer
 * decides whose save is played. Several tests start a second game on the folder the first one
 * left, to see what a restart makes of it.
 */
#include <gtest/gtest.h>

#include "accounts/ThirdPartyManager.h"
#include "backend/FirebaseManager.h"
#include "backend/records/AffiliateRequests.h"
#include "core/config/LocalConfig.h"
#include "core/engine/EventQueueEngine.h"
#include "core/records/save/UserData.h"
#include "economy/player/PlayerManager.h"
#include "platform/app/Device.h"
#include "platform/base/Log.h"
#include "platform/services/LocalSignIn.h"
#include "saves/ArchivedSaves.h"
#include "support/AccountGame.h"

namespace {

// The player has begun and is about to connect an account.
struct LinkGame : AccountGame {
    // Listening begins before the game starts, so what the start itself reports is noted too.
    LinkGame() { Listen(); }
    explicit LinkGame(const std::filesystem::path& left) : AccountGame(left) { Listen(); }

    void Listen() {
        G::User().OnAccountConnected += [this](bool success, AccountSave row) {
            events += (success ? "connected " : "not connected ") + row.AccountType + ";";
        };
        G::User().OnAccountDisconnected += [this](AccountSave row) {
            // A refused link ends with a log-out, which finds no account.
            if (!row.AccountType.empty()) events += "disconnected " + row.AccountType + ";";
        };
        G::EventQueue().OnEventCalled += [this](EventItem& item) {
            // Busy from OnProgressStart to OnProgressFinish; events in between leave the state as
            // it is.
            isBusy = item.EventName == "OnProgressStart" || (isBusy && item.EventName != "OnProgressFinish");
            // Marks the request as done in place of the network that would carry it out.
            if (item.EventName.starts_with("Do")) item.Done = true;
            if (item.EventName.starts_with("Do") || item.EventName == UserManager::TAPFILIATE_ERROR_EVENT)
                events += item.EventName + ";";
        };
    }
    void StartHere() {
        StartAll();
        Run(5_s);
        // Forgets the results of the start, so a test sees only those of its own steps.
        authResults.clear();
    }
    // As the network's sign-in does it.
    void Send(const std::string& event, const std::string& email = "ann@example.org") {
        // The network's sign-in starts the progress, and the code under test has to finish it. A
        // way out that forgets this leaves isBusy true.
        G::EventQueue().CallEvent("OnProgressStart");
        SocialAccountSave account{.AccountId = "id-there", .Email = email};
        account.Token = "the-token";
        account.RawNonce = "the-nonce";
        G::EventQueue().CallEvent(event, {account}, false);
        Run(6_s);
    }
    void RespondOnce(const std::string& api, const std::string& message, FakeWeb::Response response) {
        // Responses are used in the order they are scripted: the first request gets the given one,
        // and later ones go through to the server again.
        backend.On(api, message, response);
        backend.On(api, message, [this](const FakeWeb::Request& request) { return server.Handle(request); });
    }
    // Empties the text as it returns it, so each check sees only what is new.
    std::string TakeEvents() { return std::exchange(events, ""); }
    size_t ServerLinks() { return backend.Requests("User", "connectAccount").size(); }
    std::string RowsOnServer() {
        // Asks the server with a login request, not the game's own save, so a row counts only if
        // it was stored there. Google alone gives "Google;" and no account gives an empty text.
        LoginRequest request;
        request.UserId = G::User().UserID();
        request.DeviceId = Device::Identifier();
        std::string rows;
        for (const auto& row : SendRequest<UserSave>(request).MessageBody.Accounts)
            rows += row->AccountType + ";";
        return rows;
    }

    LocalSignIn& service = FakeService::Of<LocalSignIn>(Services::SignIn());
    std::string events;
    bool isBusy = false;
};

}  // namespace

TEST(LinkedAccounts, AreKnownToTheServerUntilTheyAreUnlinked) {
    // The same account has three names: one in the events, one in its row and one at the sign-in
    // service. Events with "IOS", for example, make a row "Apple" with the provider
    // "gc.apple.com".
    struct Case {
        const char *network, *type, *provider;
    };
    const Case cases[] = {{"Facebook", "Facebook", "facebook.com"},
                          {"Google", "Google", "google.com"},
                          {"AppleID", "AppleID", "apple.com"},
                          {"IOS", "Apple", "gc.apple.com"}};
    LinkGame game;
    game.StartHere();
    // The save is given a wrong device ID on purpose; after the links it has to hold the right one
    // again.
    std::string device = std::exchange(G::User().Save().DeviceId, "elsewhere");
    for (const Case& c : cases) {
        SCOPED_TRACE(c.type);
        std::string name = std::string("On") + c.network, type = c.type;
        game.Send(name + "LoggedOn");
        EXPECT_EQ(game.TakeEvents(), "connected " + type + ";");
        EXPECT_EQ(game.RowsOnServer(), type + ";");
        EXPECT_EQ(game.service.CurrentUser()->Providers, std::vector<std::string>{c.provider});
        EXPECT_FALSE(game.isBusy);
        // Uploads have to work again after each link and each unlink; one that was left on hold
        // would show here.
        EXPECT_TRUE(game.Upload());

        game.Send(name + "LoggedOut");
        EXPECT_EQ(game.TakeEvents(), "disconnected " + type + ";");
        EXPECT_EQ(game.RowsOnServer(), "");
        EXPECT_TRUE(game.service.CurrentUser()->Providers.empty());
        EXPECT_FALSE(game.isBusy);
        EXPECT_TRUE(game.Upload());
    }
    EXPECT_EQ(G::User().Save().DeviceId, device);
}

TEST(LinkedAccounts, EndEachFailedLink) {
    // The flag asksServer says whether connectAccount is sent at all, and tells whether the player
    // gets to see a message.
    struct Case {
        const char* name;
        std::function<void(LinkGame&)> prepare;
        std::string events;
        bool asksServer, tells;
    };
    auto refuse = [](ServiceResult result) {
        return [=](LinkGame& game) { game.service.Next("Link", result); };
    };
    auto respond = [](FakeWeb::Response response) {
        return [=](LinkGame& game) { game.RespondOnce("User", "connectAccount", response); };
    };
    // When the sign-in service refuses, the network is logged out as well. When only the server
    // fails, it is not. The account type is empty in both.
    const std::string refused = "not connected ;DoGoogleLogout;", unknown = "not connected ;";
    // Whoever cancels knows it already and gets no message. The two failures of the server come
    // after the service has agreed, so these do send connectAccount, and they stay silent.
    const Case cases[] = {
        {"no network", refuse(ServiceResult::Failed("no network")), refused, false, true},
        {"cancelled", refuse(ServiceResult::Cancelled()), refused, false, false},
        {"the server is away", respond({.error = WebError::Connection}), unknown, true, false},
        {"it says nothing", respond({.body = R"({"ResponseCode":0,"MessageType":"x"})"}), unknown, true,
         false},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.name);
        LinkGame game;
        game.StartHere();
        c.prepare(game);
        game.Send("OnGoogleLoggedOn");
        EXPECT_EQ(game.TakeEvents(), c.events);
        EXPECT_EQ(game.ServerLinks(), c.asksServer ? 1u : 0u);
        EXPECT_EQ(game.IsAsking(), c.tells);
        EXPECT_FALSE(game.isBusy);
        EXPECT_TRUE(game.Upload());
        EXPECT_EQ(game.RowsOnServer(), "");
        // The message has to go before the second try.
        if (c.tells) game.Tap("buttonOK");

        // The failure was scripted for one call, so this try reaches the working service and
        // server.
        game.Send("OnGoogleLoggedOn");
        EXPECT_EQ(game.TakeEvents(), "connected Google;") << "at the second try";
        EXPECT_EQ(game.RowsOnServer(), "Google;");
    }
}

// The settings call them linked and offer no second try.
TEST(LinkedAccounts, AreToldToTheServerAtTheNextStart) {
    // One account that goes through the sign-in service and one of the affiliate service, which
    // nobody can sign in with.
    for (SocialAccountType type : {SocialAccountType::Google, SocialAccountType::Tapfiliate}) {
        std::string name = EnumName(type);
        SCOPED_TRACE(name);
        std::filesystem::path left;
        {
            LinkGame game;
            game.StartHere();
            // Only the first request is lost. The device has its account then, while the server
            // knows nothing of it.
            game.RespondOnce("User", "connectAccount", {.error = WebError::Connection});
            G::Player().GetAccountSave(type, false)->AccountId = "id-there";
            game.Send("On" + name + "LoggedOn");
            EXPECT_EQ(game.RowsOnServer(), "");
            // The folder outlives this game, and the scope ends the game before the next one
            // starts on the same folder.
            left = game.LeaveFolder();
        }
        LinkGame game(left);
        game.StartHere();
        // Nobody has sent an event in the second game: its start alone has to bring the row to the
        // server.
        EXPECT_EQ(game.RowsOnServer(), name + ";");
    }
}

// On a new device everybody begins as a guest.
TEST(LinkedAccounts, BringTheirGameToAnotherDevice) {
    for (bool accepts : {true, false}) {
        SCOPED_TRACE(accepts ? "yes" : "no");
        std::filesystem::path left;
        std::string guest;
        {
            LinkGame game;
            guest = game.userId;
            // Google belongs to ann already, and she has 500 in the cloud. The helpers work for
            // userId, so it is changed before her game is saved there.
            game.service.AddUser({.Id = "ann", .Providers = {"google.com"}});
            game.userId = "ann";
            game.SaveInCloud(500);
            game.StartHere();
            game.Send("OnGoogleLoggedOn");
            ASSERT_TRUE(game.IsAsking());
            EXPECT_FALSE(game.isBusy) << "the busy indicator would cover the question";
            // Neither success nor failure may be reported before the player has answered.
            EXPECT_EQ(game.TakeEvents(), "");

            game.Tap(accepts ? "buttonOK" : "buttonCancel");
            game.Run(6_s);
            EXPECT_FALSE(game.isBusy);
            // A yes changes to ann with her 500 and then offers a restart. A no keeps the guest
            // with 10 and logs out of Google.
            EXPECT_EQ(G::User().UserID(), accepts ? "ann" : guest);
            EXPECT_EQ(game.TakeEvents(), accepts ? "connected Google;" : "not connected ;DoGoogleLogout;");
            EXPECT_EQ(G::Data().UserData->Player.Money, accepts ? 500 : 10);
            EXPECT_EQ(game.IsAsking(), accepts) << "whether it restarts";
            // After a yes uploads wait for the restart. Either way ann's 500 in the cloud must not
            // be overwritten by the guest's 10.
            EXPECT_EQ(game.Upload(), !accepts);
            EXPECT_EQ(game.MoneyInCloud(), 500);
            // After a no the player is still the guest, so there is no account to log out of.
            if (!accepts) continue;
            G::User().Logout();
            game.Run(12_s);  // it waits for an upload
            left = game.LeaveFolder();
        }
        LinkGame game(left);
        game.StartAll();
        game.Run(5_s);
        EXPECT_TRUE(G::User().IsGuestUser());
        EXPECT_EQ(G::Data().UserData->Player.Money, 10) << "the guest's game has waited";
    }
}

TEST(LinkedAccounts, CostNobodyTheGuestsGameWhoTurnsBack) {
    std::filesystem::path left;
    {
        LinkGame game;
        game.service.AddUser({.Id = "ann", .Providers = {"google.com"}});
        game.userId = "ann";
        // Ann's game is in use on another device, which leads to a second question after the yes
        // to the first.
        game.PlayElsewhere();
        game.StartHere();
        game.Send("OnGoogleLoggedOn");
        game.Tap("buttonOK");
        game.Run(3_s);
        ASSERT_TRUE(game.IsAsking()) << "ann plays on another device";
        // This no comes after the switch to ann has begun, so the way back to the guest is what is
        // tested. Her 500 must stay as they are, and the next start has to find the guest's 10.
        game.Tap("buttonCancel");
        game.Run(3_s);
        EXPECT_EQ(game.MoneyInCloud(), 500);
        left = game.LeaveFolder();
    }
    LinkGame game(left);
    game.StartHere();
    EXPECT_TRUE(G::User().IsGuestUser());
    EXPECT_EQ(G::Data().UserData->Player.Money, 10);
}

TEST(LinkedAccounts, BringTheirGameAfterALostConnection) {
    std::filesystem::path left;
    {
        LinkGame game;
        game.service.AddUser({.Id = "ann", .Providers = {"google.com"}});
        game.userId = "ann";
        game.SaveInCloud(500);
        game.StartHere();
        // The answer would take 1000 seconds, so the game is left between the switch to ann and
        // the arrival of her save.
        game.backend.On("CloudSave", "load", {.delay = 1000_s});
        game.Send("OnGoogleLoggedOn");
        game.Tap("buttonOK");
        // Waits until the load has really been asked for; leaving earlier would test another
        // moment.
        game.RunUntil([&] { return !game.backend.Requests("CloudSave", "load").empty(); });
        game.Frames(5);
        EXPECT_FALSE(game.Upload()) << "the guest's game is not ann's";
        left = game.LeaveFolder();
    }
    LinkGame game(left);
    game.StartHere();
    // The new game has a backend without the delay, and its start has to complete the switch.
    EXPECT_EQ(G::User().UserID(), "ann");
    EXPECT_EQ(G::Data().UserData->Player.Money, 500);
}

// After a yes, a no to the second question would take the account away again.
TEST(LinkedAccounts, AskOnlyOnceAfterADoubleTap) {
    LinkGame game;
    game.service.AddUser({.Id = "ann", .Providers = {"google.com"}});
    game.StartHere();
    // Called without the six seconds of Send, so the next event arrives while this one is still
    // being handled.
    G::EventQueue().CallEvent("OnGoogleLoggedOn", {SocialAccountSave()}, false);
    game.Send("OnGoogleLoggedOn");
    game.Tap("buttonOK");
    game.Run(6_s);
    // The one tap has answered the first question, so one that is open now would be the second.
    EXPECT_FALSE(game.IsAsking());
    EXPECT_FALSE(game.isBusy);
}

// The first screen says what it waits for.
TEST(LinkedAccounts, OfferARestartWhileTheirGameDoesNotCome) {
    LinkGame game;
    game.service.AddUser({.Id = "ann", .Providers = {"google.com"}});
    game.StartHere();
    game.Send("OnGoogleLoggedOn");
    game.backend.On("CloudSave", "load", {.error = WebError::Connection});
    // Each failed load logs an error, and the game tries again before it offers the restart.
    for (int i = 0; i < 4; ++i) game.ExpectError("Load from cloud failed");
    game.Tap("buttonOK");
    game.Run(3_s);
    // Three seconds are too short for the tries to be used up.
    EXPECT_FALSE(game.IsAsking()) << "it may still come";
    ASSERT_TRUE(game.RunUntil([&] { return game.IsAsking(); }));
    game.Run(1_s);
    game.Tap("buttonOK");
    game.Run(1_s);
    EXPECT_TRUE(game.ended);
}

TEST(LinkedAccounts, AreNotCalledSoAfterABrokenLink) {
    for (bool isLinked : {false, true}) {
        LinkGame game;
        // Linked before the start, because the start is where the two sides are compared.
        if (isLinked) Services::SignIn().Link({.Provider = "google.com"}, {});
        G::Player().SetGoogleLoggedOn(true);  // by the network's sign-in
        game.StartHere();
        // The player's save says Google is on in both cases, but the link at the service decides:
        // without it the start logs out of Google.
        EXPECT_EQ(game.TakeEvents(), isLinked ? "" : "DoGoogleLogout;");
    }
}

TEST(LinkedAccounts, KeepTheGuestsGameWhenTheyHaveNone) {
    LinkGame game;
    game.service.AddUser({.Id = "ann", .Providers = {"google.com"}});
    game.StartHere();
    game.Send("OnGoogleLoggedOn");
    game.Tap("buttonOK");
    game.Run(6_s);
    EXPECT_EQ(G::User().UserID(), "ann");
    // Ann has no save in the cloud, so the guest's 10 go with the player to her account.
    EXPECT_EQ(G::Data().UserData->Player.Money, 10);
    EXPECT_FALSE(ArchivedSaves::Find(UserSave()).UserData) << "it is ann's now";
    // From here the helpers look at ann's save in the cloud.
    game.userId = "ann";
    EXPECT_TRUE(game.Upload());
    EXPECT_EQ(game.MoneyInCloud(), 10);
}

TEST(LinkedAccounts, LeaveTheGameOfAnotherAccountOnTheDevice) {
    LinkGame game;
    // With Facebook linked the player is no guest, so the save that is left behind belongs to an
    // account of its own.
    Services::SignIn().Link({.Provider = "facebook.com"}, {});
    game.service.AddUser({.Id = "bob", .Providers = {"google.com"}});
    game.StartHere();
    // A copy, since the user's save is bob's after the switch and the archive is searched with the
    // old one.
    UserSave ann = G::User().Save();
    game.Send("OnGoogleLoggedOn");
    game.Tap("buttonOK");
    game.Run(6_s);
    EXPECT_EQ(G::User().UserID(), "bob");
    EXPECT_TRUE(ArchivedSaves::Find(ann).UserData) << "the cloud may not have all of it";
}

TEST(LinkedAccounts, StayWhenTheServerDoesNotUnlinkThem) {
    LinkGame game;
    game.StartHere();
    game.Send("OnGoogleLoggedOn");
    game.TakeEvents();
    // The sign-in service would agree, but the server does not hear of it. The account then has to
    // stay linked in the game, with no event and nothing left waiting.
    game.backend.On("User", "disconnectAccount", {.error = WebError::Connection});
    game.Send("OnGoogleLoggedOut");
    EXPECT_EQ(game.TakeEvents(), "");
    EXPECT_TRUE(G::User().GetAccount(SocialAccountType::Google));
    EXPECT_FALSE(game.isBusy);
    EXPECT_TRUE(game.Upload());
}

// One of the same address that was refused is not the player's.
TEST(LinkedAccounts, LoseNoOtherWhenOneIsRefused) {
    LinkGame game;
    game.StartHere();
    game.Send("OnFacebookLoggedOn");
    // Google was not linked, but the event carries the same address as the Facebook account. A
    // search by address alone would unlink Facebook here.
    game.Send("OnGoogleLoggedOut");
    EXPECT_EQ(game.service.CurrentUser()->Providers, std::vector<std::string>{"facebook.com"});
    EXPECT_EQ(game.RowsOnServer(), "Facebook;");
}

TEST(LinkedAccounts, IgnoreEventsWithoutOne) {
    LinkGame game;
    game.StartHere();
    // No parameter, a text in place of an account, and a null. Each has to log an error and start
    // nothing.
    for (const Variants& params : {Variants{}, {"Google"}, {nullptr}}) {
        game.ExpectError("came without an account");
        G::EventQueue().CallEvent("OnGoogleLoggedOn", params, false);
    }
    game.Run(10_s);
    EXPECT_EQ(game.TakeEvents(), "");
    // Still true if one of the events had begun a refresh and not ended it.
    EXPECT_FALSE(G::User().IsRefreshing);
}

TEST(LinkedAccounts, KeepTheirSecretsToThemselves) {
    LinkGame game;
    LocalConfig::Instance().isUsingRemoteConfig = false;
    // With the debug log on, entries that are written only then are searched too.
    LocalConfig::Instance().SetIsUsingDebugLog(true);
    game.StartHere();
    game.Send("OnGoogleLoggedOn");
    game.Upload();
    std::string all;
    // Gathers what leaves the memory of the game: the log, the preferences and the bodies of the
    // uploads.
    for (const Log::Entry& entry : Log::Entries()) all += entry.text;
    for (const std::string& key : Preferences::Keys()) all += Preferences::GetText(key);
    for (const auto* upload : game.Uploads()) all += upload->body;
    // The account's ID has to be there. This proves that the text holds the account at all;
    // otherwise the next two checks would pass on an empty text.
    EXPECT_NE(all.find("id-there"), all.npos);
    EXPECT_EQ(all.find("the-token"), all.npos);
    EXPECT_EQ(all.find("the-nonce"), all.npos);
}

// ---- The affiliate service

TEST(Affiliates, AreLinkedOnceTheyHaveRegistered) {
    LinkGame game;
    game.StartHere();
    std::string results;
    auto onCompleted = [&](bool success, const APIResult& response) {
        // Eight characters of the reason are enough to tell the failures apart.
        results += success ? "+" : "-" + response.ResponseDesc.substr(0, 8);
    };
    // A response that reports success but has no body, so there is no ID to link.
    game.RespondOnce("Affiliate", "register", {.body = R"({"ResponseCode":0,"MessageType":"x"})"});
    G::User().RegisterAffiliate("Ada", "Quill", "ada@example.org", onCompleted);
    game.Run(4_s);
    EXPECT_EQ(std::exchange(results, ""), "-The affi") << "an account without an ID is none";
    EXPECT_EQ(game.TakeEvents(), "OnTapfiliateError;");
    EXPECT_FALSE(G::User().IsAffiliateUser());

    // The scripted response is used up, so the same call now reaches the server and succeeds.
    G::User().RegisterAffiliate("Ada", "Quill", "ada@example.org", onCompleted);
    game.Run(4_s);
    EXPECT_EQ(std::exchange(results, ""), "+");
    EXPECT_EQ(game.TakeEvents(), "connected Tapfiliate;");
    EXPECT_TRUE(G::User().ReferralLink().starts_with("https://affiliates.example/"));
    EXPECT_EQ(G::Player().GetAccountSave(SocialAccountType::Tapfiliate, true)->DisplayName, "Ada Quill");
    EXPECT_TRUE(game.service.CurrentUser()->IsAnonymous) << "nobody can sign in with it";
}

// Some other account that the player links may have the address of an affiliate.
TEST(Affiliates, AreFoundByTheirOtherAccounts) {
    LinkGame game;
    game.StartHere();
    RegisterAffiliateRequest request;
    request.FirstName = "Ada";
    request.Email = "ada@example.org";
    // Registers ada at the server directly, so the game has no affiliate account of its own yet.
    game.SendRequest<RegisterAffiliateResponse>(request);
    // The address in the affiliate row leads to nobody, so only those of the accounts linked below
    // can find her.
    G::Player().GetAccountSave(SocialAccountType::Tapfiliate, false)->Email = "unknown@example.org";

    game.Send("OnFacebookLoggedOn", "bob@example.org");
    EXPECT_EQ(game.TakeEvents(), "connected Facebook;");
    // Bob's address was asked about once and has no affiliate.
    EXPECT_EQ(game.backend.Requests("Affiliate", "affiliateData").size(), 1u);
    game.Send("OnGoogleLoggedOn", "ada@example.org");
    // Ada's address has one, so linking Google brings the affiliate account along, with an event
    // of its own.
    EXPECT_EQ(game.TakeEvents(), "connected Google;connected Tapfiliate;");
    EXPECT_TRUE(G::User().IsAffiliateUser());
}
