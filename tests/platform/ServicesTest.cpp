/*
 * Checks the local versions of online services, among them sign-in, database, config, ads and
 * store. A call is made through Services and its callback is normally delivered while a later
 * frame runs, so the tests step the game before they look at such results. FakeService::Of gives
 * the object behind a service, on which a test queues endings for coming calls and reads the calls
 * made. Tests of persistence drop a service or create a second one within the same game to imitate
 * a new run.
 */
#include <gtest/gtest.h>

#include "platform/data/Files.h"
#include "platform/data/Folders.h"
#include "platform/services/LocalAds.h"
#include "platform/services/LocalServices.h"
#include "platform/services/LocalSignIn.h"
#include "platform/services/LocalStore.h"
#include "platform/services/Services.h"
#include "platform/text/DeviceClock.h"
#include "support/FullDisk.h"
#include "support/TestGame.h"

TEST(Services, CallBackOnceInALaterFrame) {
    TestGame game;
    int calls = 0;
    auto count = [&] { ++calls; };
    Services::SignIn().SignInAnonymously(count);
    Services::Config().Fetch(0_s, count);
    Services::Ads().Load("Android_Rewarded", count);
    // This callback waits for a frame like the others, unlike that of the unloaded rewarded ad in
    // EndInEveryWay.
    Services::Ads().Show("Android_Interstitial", count);  // not loaded
    Services::Store().Buy("gems", "", count);
    Services::Storage().GetDownloadAddress("files", "a.bundle", count);
    Services::Database("https://scores").Read("players", count);
    Services::Mail().Send({}, {}, count);
    EXPECT_EQ(calls, 0);
    game.Frame();
    EXPECT_EQ(calls, 8);
    game.Run(10_s);
    EXPECT_EQ(calls, 8);
}

TEST(Services, CallBackInALaterFrameAlsoWhenCalledAtItsBeginning) {
    TestGame game;
    bool isCalled = false;
    // The handler runs within the first Frame, so a callback queued there could be delivered in
    // that same frame. It has to wait for the second one instead.
    Application::OnPause() += [&] { Services::Config().Fetch(0_s, [&] { isCalled = true; }); };
    Application::ReportPause(true);
    game.Frame();
    EXPECT_FALSE(isCalled);
    game.Frame();
    EXPECT_TRUE(isCalled);
}

// Endings are queued per method and used up one per call: the first Fetch fails after 0.5 s, the
// second is cancelled, the third throws and the fourth, with nothing left, succeeds. The delayed
// failure therefore comes last, and the call that threw is counted as well.
TEST(Services, EndAsTheTestSays) {
    TestGame game;
    FakeService& config = FakeService::Of(Services::Config());
    config.Next("Fetch", {ServiceResult::Kind::Failed, {"fetch failed", "throttled"}}, 0.5_s);
    config.Next("Fetch", ServiceResult::Cancelled());
    config.NextThrows("Fetch", "not started");

    std::string log;
    auto note = [&](ServiceResult r) {
        log += r.Succeeded() ? "ok;" : r.IsCancelled() ? "cancelled;" : r.Error() + ";";
    };
    Services::Config().Fetch(0_s, note);
    Services::Config().Fetch(0_s, note);
    EXPECT_THROW(Services::Config().Fetch(0_s, note), std::runtime_error);
    Services::Config().Fetch(0_s, note);
    game.Run(0.4_s);
    EXPECT_EQ(log, "cancelled;ok;");
    game.Run(0.2_s);
    EXPECT_EQ(log, "cancelled;ok;throttled;");
    EXPECT_EQ(config.Count("Fetch"), 4);
}

// Only the written form of a call hides the secrets; the recorded argument keeps them, so that a
// test can still see what was passed.
TEST(Services, KeepSecretsOutOfTexts) {
    TestGame game;
    Services::SignIn().SignIn({"google.com", "SECRET", "SECRET", "SECRET"}, {});
    Services::Mail().Send({"mail.example", 465, "me", "SECRET"}, {}, {});
    for (FakeService* service : {&FakeService::Of(Services::SignIn()), &FakeService::Of(Services::Mail())})
        EXPECT_EQ(service->Calls().back().ToString().find("SECRET"), std::string::npos);
    EXPECT_EQ(FakeService::Of(Services::SignIn()).Last("SignIn").arguments[0].Get<Credential>()->IdToken,
              "SECRET");
}

TEST(SignIn, KeepsTheUserAcrossRuns) {
    TestGame game;
    SignInService& signIn = Services::SignIn();
    int changes = 0;
    signIn.OnUserChanged += Action([&] { ++changes; });
    signIn.SignInAnonymously({});
    game.Frame();
    ASSERT_TRUE(signIn.CurrentUser());
    std::string id = signIn.CurrentUser()->Id;
    EXPECT_TRUE(signIn.CurrentUser()->IsAnonymous);

    signIn.Link({.Provider = "google.com"}, {});
    game.Frame();
    // A second service in the same game reads what the first has saved, as a restarted program
    // would.
    LocalSignIn nextRun;
    ASSERT_TRUE(nextRun.CurrentUser());
    EXPECT_EQ(nextRun.CurrentUser()->Id, id);
    EXPECT_EQ(nextRun.CurrentUser()->ProviderId(), "google.com");
    EXPECT_FALSE(nextRun.CurrentUser()->IsAnonymous);

    signIn.SignOut();
    EXPECT_FALSE(signIn.CurrentUser());
    game.Frame();
    signIn.SignIn({.Provider = "google.com"}, {});
    game.Frame();
    EXPECT_EQ(signIn.CurrentUser()->Id, id);
    // Signing in, out and in again make 3; linking keeps the same user and raises no change.
    EXPECT_EQ(changes, 3);
}

// The account at apple.com already belongs to Ann, so the anonymous user cannot link it, and
// google.com was never linked, so there is nothing to remove.
TEST(SignIn, LinksAnAccountToOneUserOnly) {
    TestGame game;
    FakeService::Of<LocalSignIn>(Services::SignIn())
        .AddUser({"1", "Ann", "ann@example.com", false, {"apple.com"}});
    SignInService& signIn = Services::SignIn();
    ServiceResult linked, unlinked;
    std::vector<std::string> providers;
    signIn.SignInAnonymously({});
    signIn.Link({.Provider = "apple.com"}, [&](ServiceResult result) { linked = result; });
    signIn.Unlink("google.com", [&](ServiceResult result) { unlinked = result; });
    signIn.GetProviders("ann@example.com",
                        [&](ServiceResult, std::vector<std::string> found) { providers = found; });
    game.Frame();
    EXPECT_FALSE(linked.Succeeded());
    EXPECT_FALSE(unlinked.Succeeded());
    EXPECT_EQ(providers, std::vector<std::string>{"apple.com"});
}

TEST(SignIn, PutsADamagedFileAside) {
    TestGame game;
    // Written before the service is first asked for, so that it meets the damage when it reads its
    // file.
    Files::Write(game.folder.string() + "/services/sign-in.json", "{\"users\":[");
    game.ExpectError("sign-in.json");
    EXPECT_FALSE(Services::SignIn().CurrentUser());
    EXPECT_TRUE(Files::Exists(game.folder.string() + "/services/sign-in.json.damaged"));
}

TEST(SignIn, WorksWhileTheDiskIsFull) {
    TestGame game;
    SignInService& signIn = Services::SignIn();
    int changes = 0;
    signIn.OnUserChanged += Action([&] { ++changes; });
    // Each change now fails to be saved and reports an error naming the file, but the user still
    // changes in memory and listeners are told.
    FullDisk full(0);
    game.ExpectError("sign-in.json");
    signIn.SignInAnonymously({});
    game.Frame();
    EXPECT_TRUE(signIn.CurrentUser());
    EXPECT_EQ(changes, 1);
    game.ExpectError("sign-in.json");
    signIn.SignOut();
    game.Frame();
    EXPECT_FALSE(signIn.CurrentUser());
    EXPECT_EQ(changes, 2);
}

TEST(Database, ReadsBackWhatWasWritten) {
    struct Case {
        const char *path, *json, *readPath, *readJson;
    };
    // The read is queued in the same frame as the write and must see its result. A path below a
    // plain value reads as null, the .sv object is replaced by a number, the empty path is the
    // root, and slashes at the ends of a path do not matter.
    const Case cases[] = {
        {"a/b", R"({"x":1,"y":[1,2.5,"t"]})", "a/b", R"({"x":1,"y":[1,2.5,"t"]})"},
        {"a/b", R"({"x":1})", "a", R"({"b":{"x":1}})"},
        {"a/b", "7", "a/b/c", "null"},
        {"a/b", R"({"x":{},"y":null})", "a", "null"},        // nothing empty is kept
        {"a", "9007199254740993", "a", "9007199254740993"},  // beyond what a double holds
        {"a", R"({".sv":"timestamp"})", "a", "1715342400000"},
        {"", R"({"a":true})", "/a/", "true"},
    };
    for (const Case& c : cases) {
        TestGame game;
        DatabaseService& database = Services::Database("https://scores");
        std::string read;
        database.Write(c.path, c.json);
        database.Read(c.readPath, [&](ServiceResult, DatabaseEntry entry) { read = entry.RawJson(); });
        game.Frame();
        EXPECT_EQ(read, c.readJson) << c.path << " = " << c.json;
    }
}

TEST(Database, RefusesDamagedJson) {
    TestGame game;
    ServiceResult result;
    Services::Database("https://scores").Write("a", "{\"x\":", [&](ServiceResult r) { result = r; });
    game.Frame();
    EXPECT_FALSE(result.Succeeded());
    EXPECT_NE(result.Error(), "");
}

TEST(Database, NotifiesListenersOfEveryChange) {
    TestGame game;
    DatabaseService& database = Services::Database("https://scores");
    std::string heard;
    // The first call reports the current value, here null, and comes in a later frame. Of the
    // three writes below only the first is heard: the second lies outside the path and the third
    // leaves the value as it was.
    auto id =
        database.Listen("players/7", [&](DatabaseEntry e) { heard += e.key + "=" + e.RawJson() + ";"; });
    EXPECT_EQ(heard, "");
    game.Frame();
    EXPECT_EQ(heard, "7=null;");
    database.Write("players/7/name", "\"Ann\"");
    database.Write("players/8/name", "\"Bob\"");  // somebody else's
    database.Write("players/7/name", "\"Ann\"");  // no change
    game.Frame();
    EXPECT_EQ(heard, R"(7=null;7={"name":"Ann"};)");
    database.StopListening(id);
    database.Remove("players/7");
    game.Frame();
    EXPECT_EQ(heard, R"(7=null;7={"name":"Ann"};)");

    FakeService::Of(database).Next("Listen", ServiceResult::Failed("no permission"));
    std::string error;
    database.Listen("secret", Callback<DatabaseEntry>(),
                    [&](ServiceResult result) { error = result.Error(); });
    game.Frame();
    EXPECT_EQ(error, "no permission");
}

TEST(Database, QueriesInAscendingOrder) {
    struct Case {
        DatabaseQuery query;
        const char* keys;
    };
    // Scores are ordered as numbers, not as text: 9, 10, 30.5, 100. Asking for the last two does
    // not reverse them, both bounds are inclusive, and an entry without a score falls outside the
    // range. Without orderBy the keys decide.
    const Case cases[] = {
        {{.path = "board", .orderBy = "Highscore"}, "new ann cid bob dan "},  // who has no score comes first
        {{.path = "board", .orderBy = "Highscore", .last = 2}, "bob dan "},
        {{.path = "board", .orderBy = "Highscore", .first = 2}, "new ann "},
        {{.path = "board", .orderBy = "Highscore", .startAt = 10, .endAt = 30.5}, "cid bob "},
        {{.path = "board"}, "ann bob cid dan new "},
        {{.path = "nobody", .orderBy = "Highscore"}, ""},
    };
    TestGame game;
    DatabaseService& database = Services::Database("https://scores");
    database.Write("board", R"({"ann":{"Highscore":9},"bob":{"Highscore":30.5},"cid":{"Highscore":10},
                                "dan":{"Highscore":100},"new":{"Name":"x"}})");
    game.Frame();
    for (const Case& c : cases) {
        std::string keys;
        auto note = [&](std::vector<DatabaseEntry> found) {
            for (auto& entry : found) keys += entry.key + " ";
        };
        auto id = database.Listen(c.query, Callback<std::vector<DatabaseEntry>>(note));
        game.Frame();
        // The callback refers to keys, which ends with this pass, so the listener has to be
        // removed before then.
        database.StopListening(id);
        EXPECT_EQ(keys, c.keys);
    }
}

TEST(Database, KeepsItsDataAcrossRuns) {
    TestGame game;
    Services::Database("https://a/b").Write("x", "1");
    game.Frame();
    // Drops the open databases, so that the next use has to read the saved data again. Two
    // addresses, one the beginning of the other, must not share data.
    Services::All().databases.clear();
    std::string here, elsewhere;
    Services::Database("https://a/b").Read("x", [&](ServiceResult, DatabaseEntry e) { here = e.RawJson(); });
    Services::Database("https://a").Read("x", [&](ServiceResult, DatabaseEntry e) {
        elsewhere = e.RawJson();
    });
    game.Frame();
    EXPECT_EQ(here, "1");
    EXPECT_EQ(elsewhere, "null");
}

// Fetching only brings the values in; GetText does not show them until Activate has run.
TEST(Config, CountsAfterActivation) {
    TestGame game;
    ConfigService& config = Services::Config();
    FakeService::Of<LocalConfigService>(config).onServer["version"] = "2";
    config.Fetch(0_s, {});
    game.Frame();
    EXPECT_EQ(config.GetText("version"), "");
    config.Activate({});
    game.Frame();
    EXPECT_EQ(config.GetText("version"), "2");
}

TEST(Config, SendsWhatItsFileHolds) {
    TestGame game;
    Folders::Content() = game.folder;
    std::string file = game.folder.string() + "/remote-config.json";
    ConfigService& config = Services::Config();
    // Values set in onServer win over the file's, so own stays test. A value that is not text is
    // given as compact JSON, as list shows.
    FakeService::Of<LocalConfigService>(config).onServer["own"] = "test";
    bool worked = false;
    auto fetch = [&] {
        config.Fetch(0_s, [&](ServiceResult result) { worked = result.Succeeded(); });
        game.Frame();
        config.Activate({});
        game.Frame();
    };
    Files::Write(file, R"({"version": "1.0", "list": {"a": [1]}, "own": "file"})");
    fetch();
    EXPECT_EQ(config.GetText("version"), "1.0");
    EXPECT_EQ(config.GetText("list"), R"({"a":[1]})");
    EXPECT_EQ(config.GetText("own"), "test");

    // One is broken JSON and the other is valid but no object; both make the fetch fail, and
    // activating afterwards leaves the earlier values in place.
    for (const char* damaged : {"{", "[]"}) {
        game.ExpectError("remote-config.json");
        Files::Write(file, damaged);
        fetch();
        EXPECT_FALSE(worked) << damaged;
        EXPECT_EQ(config.GetText("version"), "1.0") << damaged;
    }
}

TEST(Ads, EndInEveryWay) {
    struct Case {
        bool load;
        AdEnding played;
        ServiceResult script;
        AdEnding expected;
    };
    // With an empty script the ending set in played is reported. A cancelled script turns into
    // Skipped and a failed one into Failed, although played says Completed; an ad that was not
    // loaded is Unavailable.
    const Case cases[] = {
        {true, AdEnding::Completed, {}, AdEnding::Completed},
        {true, AdEnding::Unknown, {}, AdEnding::Unknown},
        {true, AdEnding::Completed, ServiceResult::Cancelled(), AdEnding::Skipped},
        {true, AdEnding::Completed, ServiceResult::Failed("video"), AdEnding::Failed},
        {false, AdEnding::Completed, {}, AdEnding::Unavailable},
    };
    for (const Case& c : cases) {
        TestGame game;
        auto& ads = FakeService::Of<LocalAds>(Services::Ads());
        ads.ending = c.played;
        ads.Next("Show", c.script);
        if (c.load) ads.Load("Android_Rewarded", {});
        game.Frame();
        std::vector<AdEnding> endings;
        ads.Show("Android_Rewarded", [&](AdEnding ending, ServiceResult) { endings.push_back(ending); });
        // The one synchronous callback: the button that offers the reward needs it.
        EXPECT_EQ(endings.size(), c.load ? 0u : 1u);
        game.Frame();
        EXPECT_EQ(endings, std::vector<AdEnding>{c.expected});
    }
}

TEST(Store, CallsLateSubscribersSynchronously) {
    for (bool works : {true, false}) {
        TestGame game;
        StoreService& store = Services::Store();
        // Queued for one call only, so if the second Initialize made an attempt of its own, that
        // one would succeed. It must not, and early hears a single answer.
        if (!works) FakeService::Of(store).Next("Initialize", ServiceResult::Failed("no account"));
        std::vector<bool> early, late;
        store.WhenReady([&](bool ready) { early.push_back(ready); });
        store.Initialize({"gems"});
        store.Initialize({"gems"});
        EXPECT_TRUE(early.empty());
        game.Frames(2);
        store.WhenReady([&](bool ready) { late.push_back(ready); });
        EXPECT_EQ(early, std::vector<bool>{works});
        EXPECT_EQ(late, early);
        EXPECT_EQ(store.Find("gems") != nullptr, works);
    }
}

TEST(Store, SellsOrSaysWhyNot) {
    struct Case {
        const char* product;
        ServiceResult script;
        const char* reason;
    };
    // The castle is not among the products given to Initialize, so buying it fails although the
    // script is empty. A failure's own text becomes the reason, while a cancellation gets a fixed
    // one.
    const Case cases[] = {
        {"gems", {}, ""},
        {"gems", ServiceResult::Cancelled(), "UserCancelled"},
        {"gems", ServiceResult::Failed("PaymentDeclined"), "PaymentDeclined"},
        {"castle", {}, "ProductUnavailable"},
    };
    for (const Case& c : cases) {
        TestGame game;
        Services::Store().Initialize({"gems"});
        FakeService::Of(Services::Store()).Next("Buy", c.script);
        game.Frame();
        PurchaseResult purchase;
        Services::Store().Buy(c.product, "ann", [&](PurchaseResult result) { purchase = result; });
        game.Frame();
        EXPECT_EQ(purchase.failureReason, c.reason);
        EXPECT_EQ(purchase.completed, std::string(c.reason).empty());
        // A transaction id exists exactly when the purchase was completed, but the buyer is
        // returned in either case.
        EXPECT_EQ(purchase.transactionId.empty(), !purchase.completed);
        EXPECT_EQ(purchase.buyerId, "ann");
    }
}
