/*
 * Checks how the Firebase manager asks the storage service for download addresses and passes on
 * changes in the online database. Requests wait in a queue that is worked off while game time
 * runs, so a test queues them, runs the game and compares the collected answers. The start has to
 * be finished first, which is why most tests run the game for a while before they ask.
 */
#include <gtest/gtest.h>

#include "backend/FirebaseManager.h"
#include "core/config/IGameConfig.h"
#include "core/config/LocalConfig.h"
#include "support/FirebaseGame.h"

namespace {

struct DataGame : FirebaseGame {
    LocalStorage& storage = FakeService::Of<LocalStorage>(Services::Storage());
    std::string results;

    void Request(const std::string& file) {
        G::Firebase().GetDownloadURL(
            G::GameConfig().GetResourceURL() + file,
            [this](bool ok, std::string text) { results += (ok ? "ok " : "no ") + text + ";"; });
    }
    std::string ResultsAfter(Seconds time) {
        Run(time);
        return std::exchange(results, "");
    }
};

}  // namespace

TEST(DownloadAddress, ComesWithinASecond) {
    DataGame game;
    game.Start();
    game.Run(5_s);
    // All of them are queued in the same frame, so the default limits must let 500 through in
    // little more than a second.
    for (int i = 0; i < 500; ++i) game.Request("/Android/AssetBundles/a b");
    game.Run(1.1_s);
    EXPECT_EQ(game.storage.Count("GetDownloadAddress"), 500);
    EXPECT_TRUE(game.results.starts_with("ok http://127.0.0.1:8377/files/Android/AssetBundles/a%20b;"));
}

TEST(DownloadAddress, ReachesTheCallerOnceWhateverHappens) {
    const ServiceResult busy = ServiceResult::Failed("Http Code: 429 slow down");
    struct Case {
        std::vector<ServiceResult> results;
        Seconds delay;
        std::string expected;
    };
    // An answer with code 429 is tried again, and the fourth call finds nothing scripted and
    // succeeds. Other failures go to the caller at once, without another try. The delays of 4
    // seconds check that a slow answer still arrives once.
    const Case cases[] = {
        {{busy, busy, busy}, 0_s, "ok http://127.0.0.1:8377/files/a;"},
        {{ServiceResult()}, 4_s, "ok http://127.0.0.1:8377/files/a;"},
        {{ServiceResult::Failed("not found")}, 4_s, "no Exception : not found;"},
        {{ServiceResult::Cancelled()}, 0_s, "no Exception : Cancelled...;"},
    };
    for (const Case& c : cases) {
        DataGame game;
        game.Start();
        for (const ServiceResult& result : c.results)
            game.storage.Next("GetDownloadAddress", result, c.delay);
        game.Run(1_s);
        game.Request("/a");
        EXPECT_EQ(game.ResultsAfter(10_s), c.expected);
    }
}

TEST(DownloadAddress, IsRefusedBeforeTheStorageIsReady) {
    DataGame game;
    game.Start();
    // Fetching the settings takes 5 seconds here, so the first request comes in the middle of the
    // start and is refused rather than kept for later.
    FakeService::Of(Services::Config()).Next("Fetch", {}, 5_s);
    game.Request("/a");
    EXPECT_EQ(game.ResultsAfter(2_s), "no Storage not ready !!!;");
    game.Run(5_s);
    game.Request("/a");
    // The request for "/a" is still in the queue, so the exception scripted now hits that one. It
    // becomes an answer like any other failure, and "/b" is served after it.
    game.storage.NextThrows("GetDownloadAddress", "bad reference");
    game.Request("/b");
    EXPECT_EQ(game.ResultsAfter(2_s), "no Exception : bad reference;ok http://127.0.0.1:8377/files/b;");
}

TEST(DownloadAddress, RequestsOnlySoManyAtATime) {
    DataGame game;
    LocalConfig::Instance().isUsingRemoteConfig = false;
    LocalConfig::Instance().GetGameSetting().FirebaseMaxRequest = 2;
    game.Start();
    game.Run(1_s);
    for (int i = 0; i < 5; ++i) game.Request("/a");
    // With a limit of 2, five requests need three rounds: 2, then 4, then the one that is left.
    for (int expected : {2, 4, 5}) {
        game.Run(1_s);
        EXPECT_EQ(game.storage.Count("GetDownloadAddress"), expected);
    }
}

TEST(OnlineDatabase, NotifiesOfEachChange) {
    DataGame game;
    game.Start();
    DatabaseService& database = Services::Database(G::GameConfig().DBUrl());
    std::string seen;
    G::Firebase().AddValueListener("OnlineUserData/Users/ann",
                                   [&](DatabaseEntry entry) { seen += entry.RawJson() + ";"; });
    // A new listener first gets the current value, here null as nothing is stored yet. This frame
    // delivers it before the write; the later write for "bob" is outside the path and stays
    // unseen.
    game.Frame();
    database.Write("OnlineUserData/Users/ann", R"({"DeviceId":"phone"})");
    database.Write("OnlineUserData/Users/bob", "1");
    game.Frame();
    EXPECT_EQ(seen, R"(null;{"DeviceId":"phone"};)");
}
