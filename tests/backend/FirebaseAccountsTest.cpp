#include <gtest/gtest.h>

#include "backend/FirebaseManager.h"
#include "backend/GameDBEngine.h"
#include "core/config/IGameConfig.h"
#include "core/config/LocalConfig.h"
#include "core/records/db/GameDB.h"
#include "core/records/save/UserData.h"
#include "hidden_object/result/Leaderboards.h"
#include "platform/services/LocalSignIn.h"
#include "saves/DataManager.h"
#include "story/managers/ChapterManager.h"
#include "support/FirebaseGame.h"

namespace {

struct AccountsGame : FirebaseGame {
    // The service under its concrete type, so that tests can add users and script answers, which
    // the manager's view of it does not offer.
    LocalSignIn& service = FakeService::Of<LocalSignIn>(Services::SignIn());

    std::string UserId() const { return service.CurrentUser() ? service.CurrentUser()->Id : ""; }
    std::string EventsSoon() {
        // Answers arrive in later frames, so events read straight after a call would be missing.
        Run(0.6_s);
        return TakeEvents();
    }
    void SignInGuest() {
        G::Firebase().LoginGuest();
        // Taking the event here lets the test that follows compare its own events from an empty
        // start.
        std::string events = EventsSoon();
        EXPECT_EQ(events, "logged on " + UserId() + ";");
    }
    static SocialAccountSave Account(const std::string& type, const std::string& email = "") {
        return {.AccountType = type, .Email = email, .Token = "the-token", .RawNonce = "the-nonce"};
    }
};

}  // namespace

TEST(FirebaseAccounts, ReportEachChangeOfTheUserOnce) {
    AccountsGame game;
    // This goes to the service directly, before the manager starts, so the manager finds a user
    // whom it did not sign in itself and still has to report.
    game.service.SignInAnonymously({});  // kept from an earlier run
    game.Frame();
    std::string id = game.UserId();
    game.Start();
    EXPECT_EQ(game.EventsSoon(), "logged on " + id + ";");
    G::Firebase().LoginGuest();
    EXPECT_EQ(game.EventsSoon(), "") << "somebody is signed in";

    G::Firebase().Logout();
    EXPECT_EQ(game.EventsSoon(), "logged out " + id + ";");
    game.SignInGuest();
}

TEST(FirebaseAccounts, LetAGuestTryAgain) {
    AccountsGame game;
    game.Start();
    for (ServiceResult error : {ServiceResult::Failed("no network"), ServiceResult::Cancelled()}) {
        // The scripted answer holds for one call, so the attempt after the loop succeeds. A
        // cancelled sign-in is reported like a failed one.
        game.service.Next("SignInAnonymously", error);
        G::Firebase().LoginGuest();
        EXPECT_EQ(game.EventsSoon(), "guest failed;");
    }
    game.SignInGuest();
}

TEST(FirebaseAccounts, LinkWhoIsSignedIn) {
    AccountsGame game;
    game.Start();
    game.SignInGuest();
    std::string id = game.UserId();
    // "AppleID" and "Apple" are two providers: the first links apple.com, the second Game Center.
    // The lower-case "facebook" is accepted too, and the event repeats the type as it was given.
    for (const char* type : {"Google", "facebook", "AppleID", "Apple"}) {
        G::Firebase().ConnectToFirebase(game.Account(type));
        EXPECT_EQ(game.EventsSoon(), "connected " + id + " " + type + ";");
    }
    EXPECT_EQ(game.service.CurrentUser()->Providers,
              (std::vector<std::string>{"google.com", "facebook.com", "apple.com", "gc.apple.com"}));
}

TEST(FirebaseAccounts, SignInWithAnAccountWhenNobodyIs) {
    AccountsGame game;
    game.service.AddUser({.Id = "ann", .Providers = {"google.com"}});
    game.Start();
    G::Firebase().ConnectToFirebase(game.Account("Google"));
    // With nobody signed in, connecting turns into signing in, so two events come, and the user is
    // known before the connection is reported.
    EXPECT_EQ(game.EventsSoon(), "logged on ann;connected ann Google;");
}

TEST(FirebaseAccounts, SayWhyConnectingFailed) {
    const ServiceResult plain = ServiceResult::Failed("trouble");
    // The failure carries a list of texts, and the last one is what the player gets to see.
    // `plain` has no such list, so a general message key takes its place when linking.
    const ServiceResult explained = {ServiceResult::Kind::Failed, {"call failed", "link", "Account in use"}};
    struct Case {
        bool isSignedIn;
        const char *type, *method;
        ServiceResult result;
        std::string expected;
    };
    // The first two rows start with nobody signed in, so connecting goes through signing in. For
    // "Apple" a Game Center credential is needed first and can fail by itself. The last row has a
    // type that cannot be linked, which ends as cancelled and not as failed.
    const Case cases[] = {
        {false, "Google", "SignIn", plain, "failed Google SignIn failed;"},
        {false, "Apple", "GetGameCenterCredential", plain, "failed Apple Get Credential failed;"},
        {true, "Google", "Link", explained, "failed Google Account in use;"},
        {true, "Google", "Link", plain, "failed Google PanelSettingAccount_FirebaseConnectFailed;"},
        {true, "Google", "Link", ServiceResult::Cancelled(), "cancelled;"},
        {true, "Tapfiliate", "Link", plain, "cancelled;"},
    };
    for (const Case& c : cases) {
        AccountsGame game;
        game.Start();
        if (c.isSignedIn) game.SignInGuest();
        game.service.Next(c.method, c.result);
        G::Firebase().ConnectToFirebase(game.Account(c.type));
        EXPECT_EQ(game.EventsSoon(), c.expected);
    }
}

TEST(FirebaseAccounts, DisconnectTheRightProvider) {
    struct Case {
        const char* type;
        std::vector<std::string> providers, left;
    };
    const Case cases[] = {
        {"Facebook", {"google.com", "facebook.com"}, {"google.com"}},
        {"AppleID", {"apple.com", "google.com"}, {"google.com"}},
    };
    for (const Case& c : cases) {
        AccountsGame game;
        game.service.AddUser({.Id = "ann", .Email = "ann@example.org", .Providers = c.providers});
        game.Start();
        G::Firebase().ConnectToFirebase(game.Account("Google"));
        // The events of signing in are thrown away, so that the comparisons below see just the
        // disconnecting.
        game.EventsSoon();
        // The address has to match the signed-in user as well as the type; otherwise nothing is
        // unlinked and nothing reported.
        G::Firebase().DisconnectFromFirebase(game.Account(c.type, "nobody@example.org"));
        EXPECT_EQ(game.EventsSoon(), "") << "no such address";
        G::Firebase().DisconnectFromFirebase(game.Account(c.type, "ann@example.org"));
        EXPECT_EQ(game.EventsSoon(), std::string("disconnected ann ") + c.type + ";");
        EXPECT_EQ(game.service.CurrentUser()->Providers, c.left);
    }
}

TEST(FirebaseAccounts, AreDeletedWithTheirRecords) {
    AccountsGame game;
    game.Start();
    G::Firebase().OnDeletingData += Leaderboards::AddPaths;
    game.SignInGuest();
    std::string id = game.UserId();

    G::GameDB().DB = std::make_shared<GameDB>();
    ChapterDB chapter;
    chapter.Id = 7;
    G::Chapter().Chapters.push_back(std::make_unique<Chapter>(std::make_shared<ChapterDB>(chapter)));
    // Level 10 stands before level 2 on purpose: the expected removals follow the order of the
    // rows, not of the numbers.
    for (int level : {10, 2}) {
        LevelMenuChallengeDB row{.ChapterId = 7, .Level = level};
        G::GameDB().DB->LevelMenuChallenges.push_back(std::make_shared<LevelMenuChallengeDB>(row));
    }
    G::Data().UserData->GetLevelMenuChallengeSave(7, 19);  // in a loop, which has no rows
    DatabaseService& database = Services::Database(G::GameConfig().DBUrl());
    // The database starts out empty, so the final comparison can cover its whole content. This
    // call is recorded as well, which is why removals with an empty path are skipped further down.
    database.Remove("");
    std::vector<std::string> paths, removed;
    for (const char* path :
         {"CloudSave/Users", "OnlineUserData/Accounts", "OnlineUserData/Users", "Leaderboards/7/10",
          "Leaderboards/7/2", "Leaderboards/7_total", "Leaderboards/7/19"}) {
        // Each path gets an entry for the player and one for somebody else, so that removing too
        // much would show as well as removing too little.
        paths.push_back(path);
        for (const std::string& user : {id, std::string("other")})
            database.Write(paths.back() + "/" + user, "1");
    }
    game.Frame();

    G::Firebase().DeleteAccount();
    EXPECT_EQ(game.EventsSoon(), "logged out " + id + ";");
    EXPECT_TRUE(G::Firebase().isFirebaseAccountDeleted);
    for (const FakeService::Call& call : FakeService::Of(database).Calls())
        if (call.method == "Remove" && !call.arguments[0].ToString().empty())
            removed.push_back(call.arguments[0].ToString());
    // Now the paths are those of the player's own entries. The comparison includes their order:
    // saves and online data first, then the level rows, the total and at last level 19, which only
    // the save knows.
    for (std::string& path : paths) path += "/" + id;
    EXPECT_EQ(removed, paths);
    std::string left;
    database.Read("", [&](ServiceResult, DatabaseEntry all) { left = all.RawJson(); });
    game.Frame();
    // Nothing but the entries of "other" is left. The keys come back in numeric order, 2 before
    // 10, unlike the order in which they were written.
    EXPECT_EQ(
        left,
        R"({"CloudSave":{"Users":{"other":1}},)"
        R"("Leaderboards":{"7":{"2":{"other":1},"10":{"other":1},"19":{"other":1}},"7_total":{"other":1}},)"
        R"("OnlineUserData":{"Accounts":{"other":1},"Users":{"other":1}}})");
}

TEST(FirebaseAccounts, StayWhenTheyCannotBeDeleted) {
    AccountsGame game;
    game.Start();
    G::Firebase().DeleteAccount();
    EXPECT_EQ(game.EventsSoon(), "failed Firebase PanelSettingAccount_DeleteFailed;")
        << "the service has lost the player";

    game.SignInGuest();
    game.service.Next("DeleteUser", ServiceResult::Failed("sign in again first"));
    G::Firebase().DeleteAccount();
    // The flag is set at once, before the service has answered, and has to be taken back when the
    // answer is a failure.
    EXPECT_TRUE(G::Firebase().isFirebaseAccountDeleted);
    EXPECT_EQ(game.EventsSoon(), "failed Firebase PanelSettingAccount_DeleteFailed;");
    EXPECT_FALSE(G::Firebase().isFirebaseAccountDeleted);
    FakeService& database = FakeService::Of(Services::Database(G::GameConfig().DBUrl()));
    // As long as the account exists, its records must too, so a refused deletion may not have
    // asked the database to remove anything.
    EXPECT_EQ(database.Count("Remove"), 0) << "so do their records";
}

TEST(FirebaseAccounts, KeepTheirTokensOutOfTheLog) {
    AccountsGame game;
    LocalConfig::Instance().isUsingRemoteConfig = false;
    // Without the debug log the test would prove nothing, since tokens cannot turn up in a log
    // that is not written.
    LocalConfig::Instance().SetIsUsingDebugLog(true);
    game.Start();
    game.SignInGuest();
    for (const char* type : {"Google", "Facebook", "AppleID"}) {
        game.service.Next("Link", ServiceResult::Failed("trouble"));
        game.ExpectError("onFirebaseAuthFailed");
        G::Firebase().ConnectToFirebase(game.Account(type, "ann@example.org"));
        game.EventsSoon();
    }
    // The address is part of the same account data, so finding it shows that the account was
    // logged and the tokens were left out.
    EXPECT_TRUE(game.HasLogged("ann@example.org"));
    EXPECT_FALSE(game.HasLogged("the-token") || game.HasLogged("the-nonce"));
}
