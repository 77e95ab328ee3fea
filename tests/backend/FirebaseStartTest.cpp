/*
 * Checks how the game starts up with Firebase: which environment it chooses from the settings on
 * the server, and what happens when a step fails or the settings do not fit. A test first prepares
 * the version settings and the answers of the services, then starts the game and waits until the
 * manager is initialized or the time is up. The chosen environment is recognized by the backend
 * address that the game configuration gives afterwards.
 */
#include <gtest/gtest.h>

#include "backend/FirebaseManager.h"
#include "core/config/IGameConfig.h"
#include "core/config/LocalConfig.h"
#include "support/FirebaseGame.h"

namespace {

// There is no entry for development, so that environment keeps the address built into the program.
// Both entries carry the same key, which the last test looks for in the log.
constexpr const char* lists = R"({"ConfigList": [
    {"Environtment": "production", "APIUrl": "https://production", "APIKey": "key-of-the-backend",
     "IsUsingDebugLog": true},
    {"Environtment": "Staging", "APIUrl": "https://staging", "APIKey": "key-of-the-backend"}]})";

}  // namespace

TEST(FirebaseStart, ChoosesTheEnvironmentThatThisVersionBelongsTo) {
    struct Case {
        std::string production, staging, development, expected;
    };
    // The running version is 1.0.0. When several environments list it, production comes before
    // staging and staging before development.
    const Case cases[] = {{"1.0.0", "1.0.0", "", "https://production"},
                          {"0.9.0", "1.0.0", "1.0.0", "https://staging"},
                          {"", "", "1.0.0", "http://127.0.0.1:8377/api"}};  // not listed: the program's own
    for (const Case& c : cases) {
        FirebaseGame game;
        game.SetVersions(c.production, c.staging, c.development);
        game.Setting("config_list") = lists;
        game.Start();
        EXPECT_TRUE(game.RunUntil([] { return G::Firebase().Initialized(); }, 0.1_s));
        EXPECT_EQ(G::GameConfig().APIUrl(), c.expected);
    }
}

TEST(FirebaseStart, AsksForAnUpdateWhenNoEnvironmentKnowsThisVersion) {
    TestGame game;
    LocalConfigService& server = FakeService::Of<LocalConfigService>(Services::Config());
    server.onServer["thornwake_hidden_objects_development"] = "2.0.0";
    game.LoadScene("0_SceneInitial");
    EXPECT_TRUE(game.RunUntil([&] { return game.IsShown("UIPopupConfirmation"); }, 3_s));
    // The popup does not let the start go on behind it: ten seconds later the manager is still not
    // initialized.
    game.Run(10_s);
    EXPECT_FALSE(G::Firebase().Initialized());
}

TEST(FirebaseStart, RetriesWithBackoffUntilEachStepWorks) {
    // These are functions and not pointers because the loop builds a new game for each case, and
    // the service has to be looked up while that game exists.
    FakeService* (*const signIn)() = [] { return &FakeService::Of(Services::SignIn()); };
    FakeService* (*const config)() = [] { return &FakeService::Of(Services::Config()); };
    struct Case {
        const char* method;
        FakeService* (*service)();
    };
    const Case cases[] = {{"CheckDependencies", signIn},
                          {"Fetch", config},
                          {"Activate", config},
                          {"EnsureInitialized", config}};
    for (const Case& c : cases) {
        FirebaseGame game;
        game.SetVersions("", "", "0.9.0");  // settings that this version cannot use
        c.service()->Always(c.method, ServiceResult::Failed("out of order"));
        game.Start();
        game.Run(60_s);
        EXPECT_FALSE(G::Firebase().Initialized()) << c.method;
        // The waits double from 1 second: 1, 2, 4, 8 and 16 add up to 31. The next try would come
        // at 63 seconds, after the 60 that were run.
        EXPECT_EQ(c.service()->Count(c.method), 6) << c.method << " after 0, 1, 3, 7, 15 and 31 seconds";

        game.SetVersions("", "", "1.0.0");
        c.service()->Always(c.method, {});
        // That pending try is due about 3 seconds from now, so it falls well within the 31 seconds
        // allowed.
        EXPECT_TRUE(game.RunUntil([] { return G::Firebase().Initialized(); }, 31_s)) << c.method;
        game.Run(1_s);
        EXPECT_EQ(game.TakeEvents(), "") << c.method;
    }
}

TEST(FirebaseStart, FallsBackToTheSettingsOfAnEarlierRun) {
    FirebaseGame game;
    game.SetVersions("1.0.0", "", "");
    game.Setting("config_list") = lists;
    // Plays the earlier run: fetched settings count only once they are activated, and each step
    // needs a frame to finish. They have to be usable, or the start would keep retrying as in the
    // test above.
    Services::Config().Fetch({}, {});
    game.Frame();
    Services::Config().Activate({});
    game.Frame();

    FakeService::Of(Services::Config()).Always("Fetch", ServiceResult::Failed("no network"));
    game.Start();
    // Stored settings spare the player the long backoff, as the start goes on within 1.5 seconds
    // although fetching keeps failing.
    EXPECT_TRUE(game.RunUntil([] { return G::Firebase().Initialized(); }, 1.5_s));
    EXPECT_EQ(G::GameConfig().APIUrl(), "https://production");
}

TEST(FirebaseStart, KeepsTheSecretsOfTheSettingsOutOfTheLog) {
    FirebaseGame game;
    LocalConfig::Instance().SetIsUsingDebugLog(true);
    game.SetVersions("1.0.0", "", "");
    game.Setting("config_list") = lists;
    game.Start();
    game.Run(1_s);
    // The key was really read, and the address from the same entry was logged, so its absence from
    // the log is not for want of either.
    EXPECT_EQ(G::GameConfig().APIKey(), "key-of-the-backend");
    EXPECT_TRUE(game.HasLogged("https://production"));
    EXPECT_FALSE(game.HasLogged("key-of-the-backend"));
}
