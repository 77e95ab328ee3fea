/*
 * Signs players in and out through fake services and follows the account from the service to the
 * save and to the events that announce it. A table describes four ways to sign in, so the same
 * tests run over each of them with a new game every time. SignInGame records the events by name,
 * and a service can be told beforehand how to answer its next call. The rest covers Facebook's
 * pause, invitations, liked pages and friends, and the popup at home that offers to sign in.
 */
#include <gtest/gtest.h>

#include "accounts/ThirdPartyManager.h"
#include "accounts/UserManager.h"
#include "accounts/signin/iOSManager.h"
#include "backend/GameDBEngine.h"
#include "core/config/IGameConfig.h"
#include "core/engine/EventQueueEngine.h"
#include "core/engine/MainThread.h"
#include "core/records/db/GameDB.h"
#include "economy/player/PlayerManager.h"
#include "menus/popups/UIPopupManager.h"
#include "platform/base/Time.h"
#include "platform/services/LocalSocial.h"
#include "platform/services/Services.h"
#include "support/PlayerGame.h"

namespace {

// Somebody plays, and has no account anywhere yet.
struct SignInGame : PlayerGame {
    SignInGame() {
        // Subscribed before the game starts, so events from the start are recorded too. One
        // without parameters, or whose first is not an account, is kept as an empty account and
        // still counts.
        G::EventQueue().OnEventCalled += [this](EventItem& item) {
            events[item.EventName].push_back(item.EventParams.empty()
                                                 ? SocialAccountSave()
                                                 : item.EventParams[0].GetOr(SocialAccountSave()));
        };
    }
    // Looks before it reads, so asking for an event that never came gives 0 and adds no entry.
    size_t Count(const std::string& event) const {
        return events.contains(event) ? events.at(event).size() : 0;
    }

    FacebookManager& facebook = G::ThirdParty()->Facebook;
    GoogleManager& google = G::ThirdParty()->Google;
    LocalFacebook& facebookService = FakeService::Of<LocalFacebook>(Services::Facebook());
    std::map<std::string, std::vector<SocialAccountSave>> events;
};

struct Way {
    SocialAccountType type;
    const char* login;  // events that ask for it
    const char* logout;
    const char* loggedOn;
    const char* loggedOut;
    const char* token;
    // Functions rather than references: the table is built before any game runs, and the service
    // has to be looked up in the game of the moment.
    FakeService& (*service)();
    // Both Apple rows use the manager that the test has made; the other two ignore it and take
    // their adapter from the game.
    SocialAdapter& (*adapter)(iOSManager&);
};
const Way ways[] = {
    {SocialAccountType::Google, "DoGoogleLogin", "DoGoogleLogout", "OnGoogleLoggedOn", "OnGoogleLoggedOut",
     "local-google-token", []() -> FakeService& { return FakeService::Of(Services::Google()); },
     [](iOSManager&) -> SocialAdapter& { return G::ThirdParty()->Google; }},
    {SocialAccountType::Facebook, "DoFacebookLogin", "DoFacebookLogout", "OnFacebookLoggedOn",
     "OnFacebookLoggedOut", "local-facebook-token",
     []() -> FakeService& { return FakeService::Of(Services::Facebook()); },
     [](iOSManager&) -> SocialAdapter& { return G::ThirdParty()->Facebook; }},
    {SocialAccountType::Apple, "DoIOSLogin", "DoIOSLogout", "OnIOSLoggedOn", "OnIOSLoggedOut", "",
     []() -> FakeService& { return FakeService::Of(Services::GameCenter()); },
     [](iOSManager& ios) -> SocialAdapter& { return ios; }},
    {SocialAccountType::AppleID, "DoAppleIDLogin", "DoAppleIDLogout", "OnAppleIDLoggedOn",
     "OnAppleIDLoggedOut", "local-apple-token",
     []() -> FakeService& { return FakeService::Of(Services::AppleID()); },
     [](iOSManager& ios) -> SocialAdapter& { return ios; }},
};

}  // namespace

TEST(SignIn, HandsTheAccountOnAndForgetsItAgain) {
    for (const Way& way : ways) {
        SCOPED_TRACE(way.login);
        SignInGame game;
        // Declared after the game and so destroyed before it, while the game it works with still
        // exists.
        iOSManager ios;
        game.Start();
        ios.Initialize();

        G::EventQueue().CallEvent(way.login, {}, false);
        game.Run(4_s);
        ASSERT_GE(game.Count(way.loggedOn), 1u);
        EXPECT_EQ(game.events[way.loggedOn][0].Token, way.token);
        // The 4 s leave time for a needless second request, which this count would show.
        EXPECT_EQ(way.service().Count("SignIn"), 1) << "asked again although it was done";
        auto account = G::Player().GetAccountSave(way.type, true);
        ASSERT_TRUE(account);
        EXPECT_EQ(account->DisplayName, "Ada Quill");
        // The joined text is empty only if both parts are. The token did arrive with the event
        // above, so it must have been left out of the save.
        EXPECT_EQ(account->Token + account->RawNonce, "") << "secrets travel with the event alone";

        // Copied now, because after the logout the save can no longer be found, yet the event has
        // to name the same account.
        std::string id = account->AccountId;
        G::EventQueue().CallEvent(way.logout, {}, false);
        game.Run(1_s);
        ASSERT_GE(game.Count(way.loggedOut), 1u);
        EXPECT_EQ(game.events[way.loggedOut][0].AccountId, id);
        EXPECT_FALSE(G::Player().GetAccountSave(way.type, true));
    }
}

TEST(SignIn, EndsTheBusyIndicatorWithoutAnAccount) {
    // A player who gives up and a service that fails must end alike: one cancellation, one
    // finished progress, no account. With four ways that makes eight games.
    const ServiceResult results[] = {ServiceResult::Cancelled(), ServiceResult::Failed("no network")};
    for (const Way& way : ways)
        for (const ServiceResult& result : results) {
            SCOPED_TRACE(std::string(way.login) + ", " + result.Error());
            SignInGame game;
            iOSManager ios;
            game.Start();
            ios.Initialize();
            int timesCancelled = 0;
            way.adapter(ios).OnCancelled += [&] { ++timesCancelled; };

            // The answer has to be in place before the event asks for the sign-in.
            way.service().Next("SignIn", result);
            G::EventQueue().CallEvent(way.login, {}, false);
            game.Run(3_s);
            EXPECT_EQ(timesCancelled, 1);
            EXPECT_EQ(game.Count("OnProgressFinish"), 1u);
            EXPECT_EQ(game.Count(way.loggedOn), 0u);
            EXPECT_FALSE(G::Player().GetAccountSave(way.type, true));
        }
}

TEST(SignIn, AsksBeforeThePlayerIsSignedOut) {
    SignInGame game;
    game.Start();
    game.google.Login();
    game.Run(2_s);
    Action goOn;
    game.google.OnBeforeLoggedOut = [&](std::string network, Action signOut) {
        EXPECT_EQ(network, "Google");
        // Keeps the sign-out instead of running it. The player has to stay signed on until goOn is
        // called, however long that takes.
        goOn = signOut;
    };
    game.google.LogOut();
    EXPECT_TRUE(G::Player().IsGoogleLoggedOn());
    goOn();
    EXPECT_FALSE(G::Player().IsGoogleLoggedOn());
}

// ---- Facebook

TEST(Facebook, HoldsTheGameUnderItsScreens) {
    SignInGame game;
    game.Start();
    game.facebook.Login();
    game.Run(0.5_s);
    // After half a second Facebook's screen is still open and game time stands still; one second
    // later the sign-in is done and time runs again.
    EXPECT_EQ(Time::Scale(), 0);
    game.Run(1_s);
    EXPECT_EQ(Time::Scale(), 1);
    EXPECT_TRUE(G::Player().IsFacebookLoggedOn());
}

TEST(Facebook, LetsTheGameGoOnWhenItCannotStart) {
    SignInGame game;
    // Set before Start, since it is the start of the service that fails. The later login must then
    // end its progress without asking for a sign-in.
    game.facebookService.Next("Start", ServiceResult::Failed("too old"));
    game.Start();
    game.facebook.Login();
    game.Run(1_s);
    EXPECT_EQ(game.Count("OnProgressFinish"), 1u);
    EXPECT_EQ(game.facebookService.Count("SignIn"), 0);
}

TEST(Facebook, KnowsTheInvitationThatLedToTheGame) {
    const std::pair<const char*, const char*> links[] = {
        {"", ""},
        {"https%3A%2F%2Fapps.example%2F%3Fref%3Dnotif%26request_ids%3D12%2C13%26x%3D1", "12"},
        {"https://apps.example/?request_ids=14", "14"},
        {"https://apps.example/?request_ids", ""}};
    for (const auto& [link, id] : links) {
        SignInGame game;
        // The link has to be there before the start, which is when it is read.
        game.facebookService.appLink = link;
        game.Start();
        EXPECT_EQ(game.facebook.requestId, id) << link;
    }
}

TEST(Facebook, SignsInBeforeItInvites) {
    SignInGame game;
    std::string ends;
    game.facebook.OnInviteFinished += [&](ServiceResult result) { ends += result.Succeeded() ? '+' : '-'; };
    game.Start();
    auto invitations = [&] { return game.facebookService.Count("InviteFriends"); };

    // The invitation waits for a sign-in that is cancelled and must be dropped with it. Otherwise
    // the login that follows would still send it.
    game.facebookService.Next("SignIn", ServiceResult::Cancelled());
    game.facebook.Invite();
    game.Run(2_s);
    game.facebook.Login();
    game.Run(4_s);
    EXPECT_EQ(invitations(), 0) << "the player had thought better of it";

    game.facebook.LogOut();
    // Replaces all accounts with one that has a referral link, which the message has to contain.
    // The player is signed out by now, so this invitation goes through a sign-in first.
    G::User().Save().Accounts = {
        std::make_shared<AccountSave>(AccountSave{.ReferralLink = "https://x.example/ann"})};
    game.facebook.Invite();
    game.Run(4_s);
    ASSERT_EQ(invitations(), 1);
    std::string message = game.facebookService.Last("InviteFriends").arguments[0].ToString();
    EXPECT_EQ(message, "Play Thornwake !!!\nClick here https://x.example/ann");

    game.facebookService.Next("InviteFriends", ServiceResult::Cancelled());
    game.facebook.Invite();
    game.Run(1_s);
    // Three invitations were started but only two have an end: the one sent and the one cancelled
    // in Facebook's own window. The one dropped at the sign-in reports nothing.
    EXPECT_EQ(ends, "+-");
}

TEST(Facebook, TellsTheServerWhoLikesThePage) {
    for (bool isLiked : {true, false}) {
        SignInGame game;
        game.Start();
        // The list is never empty; only whether it contains the game's own page differs. One
        // report is sent either way, and PageLiked is true only in the first round.
        game.facebookService.likedPages = {"another", isLiked ? G::GameConfig().FacebookPageID() : "third"};
        game.facebookService.Next("GetLikedPages", {});
        game.facebook.Login();
        game.Run(3_s);
        auto reports = game.backend.Requests("User", "updateUser");
        ASSERT_EQ(reports.size(), 1u);
        EXPECT_EQ(reports[0]->body.find("\"PageLiked\":true") != std::string::npos, isLiked);
    }
}

TEST(Facebook, CollectsFriendsFromAllPages) {
    TestGame game;
    // The first page, with id 1, is passed in directly. It leads to this one with 2 and 3, which
    // leads to the third with 4; that names no next page, so the search ends with "1234". A friend
    // without a name counts too.
    game.backend.On("second", "", {.body = R"({"data": [{"name": "Bo", "id": "2"}, {"id": "3"}],
                                               "paging": {"next": "http://graph.example/third"}})"});
    game.backend.On("third", "", {.body = R"({"data": [{"id": "4"}]})"});
    // The answers for this page are used in turn: the first search gets the list above, the second
    // gets this error.
    game.backend.On("third", "", {.body = "{}", .status = 500});
    std::string found, error;
    auto collect = [&] {
        found = error = "";
        FBGraphResult first{.data = {{.name = "Al", .id = "1"}},
                            .paging = {.next = "http://graph.example/second"}};
        Callback<std::vector<std::string>> onFinished = [&](std::vector<std::string> ids) {
            for (const std::string& id : ids) found += id;
        };
        Callback<std::string> onError = [&](std::string text) { error = text; };
        MainThread::Instance()->ExecuteAsync(
            FacebookManager::GetPlayersFriendNextPage(first, onFinished, onError));
        // Runs inside collect, so the local callbacks are still there while the pages arrive.
        game.Run(1_s);
    };
    collect();
    EXPECT_EQ(found, "1234");
    collect();
    // The earlier pages did load this time, but a failed search reports the error and hands over
    // none of their ids.
    EXPECT_EQ(found, "");
    EXPECT_EQ(error, "HTTP status 500");
}

// ---- The offer at home

namespace {

struct OfferGame : SignInGame {
    OfferGame() {
        StartAtHome();
        // Enables the row of the login popup and leaves the others as they are.
        for (auto& row : G::GameDB().DB->PopupPriorities) row->IsEnabled |= row->Id == "UIPopupLogin";
    }
    // Asks for the popup and reports whether it came up, so a test can expect either outcome.
    bool IsOffered() {
        G::Popup()->ShowLoginPopup({});
        Run(3_s);
        return IsShown("UIPopupLogin");
    }
};

}  // namespace

TEST(UIPopupLogin, TakesGuestsAtTheirWord) {
    OfferGame game;
    ASSERT_TRUE(game.IsOffered());
    EXPECT_FALSE(game.IsShown("buttonLoginApple") || game.IsShown("buttonLoginGamecenter"));

    game.Tap("buttonLoginGuest");
    game.Run(1_s);
    // Going on as a guest has to be confirmed. Cancelling returns to the offer and leaves
    // isLoginShown unset, so only the confirmed choice counts as an answer.
    game.Tap("UIPopupConfirmation/buttonCancel");
    game.Run(1_s);
    EXPECT_TRUE(game.IsShown("UIPopupLogin"));
    EXPECT_FALSE(G::Player().Save().isLoginShown);

    game.Tap("buttonLoginGuest");
    game.Run(1_s);
    game.Tap("UIPopupConfirmation/buttonOK");
    game.Run(2_s);
    EXPECT_FALSE(game.IsShown("UIPopupLogin"));
    EXPECT_TRUE(G::Player().Save().isLoginShown);
}

TEST(UIPopupLogin, SignsInOnceAndIsNothingForThoseWithAnAccount) {
    for (auto [button, service] :
         {std::pair("buttonLoginGooglePlay", &ways[0]), {"buttonLoginFacebook", &ways[1]}}) {
        OfferGame game;
        ASSERT_TRUE(game.IsOffered());
        game.Tap(button);
        // Taps where the Google button is, whichever button came first. In the first round that is
        // the same button again, and the service must still be asked only once.
        game.TapAt(*game.Find("buttonLoginGooglePlay"));
        game.Run(2_s);
        EXPECT_EQ(service->service().Count("SignIn"), 1);
        EXPECT_FALSE(game.IsShown("UIPopupLogin"));

        // Without the guest mark the same request no longer brings up the offer.
        G::User().Save().IsGuestUser = false;
        EXPECT_FALSE(game.IsOffered());
    }
}
