/*
 * Checks which settings the game uses and how they behave. G::GameConfig yields either the local
 * or the remote configuration; the remote one needs permission from the local switch, a list from
 * the server, and a Load that finds the environment in it. Other tests cover indexes out of range,
 * the cycle of test chapters, secrets in the printed text, and the log with its limit and
 * switches.
 */
#include <gtest/gtest.h>

#include "backend/RemoteConfig.h"
#include "core/config/GameRemoteConfig.h"
#include "core/config/IGameConfig.h"
#include "core/config/LocalConfig.h"
#include "platform/base/Log.h"
#include "platform/reflect/Json.h"
#include "platform/services/LocalServices.h"
#include "platform/services/Services.h"
#include "support/TestGame.h"

namespace {

// Two entries differ only in the case of their first letter. Loading "Production" takes the
// earlier one, so its address is the one expected below.
constexpr const char* configList = R"({"ConfigList": [
    {"Environtment": "Staging", "APIUrl": "https://staging"},
    {"Environtment": "production", "APIUrl": "https://first", "APIKey": "secret"},
    {"Environtment": "Production", "APIUrl": "https://second"}]})";

// The server's list of settings, fetched and in force.
void Deliver(TestGame& game, const std::string& text) {
    // Fetching brings the values and activating puts them in force, with a frame for each to
    // finish. RemoteConfig still has to Load an environment afterwards.
    ConfigService& service = Services::Config();
    FakeService::Of<LocalConfigService>(service).onServer["thornwake_hidden_objects_config_list"] = text;
    service.Fetch({}, {});
    game.Frame();
    service.Activate({});
    game.Frame();
}

}  // namespace

TEST(Config, TakesTheServersSettingsOnceAllowedAndLoaded) {
    TestGame game;
    LocalConfig& local = LocalConfig::Instance();
    local.isUsingRemoteConfig = false;
    RemoteConfig& remote = RemoteConfig::Instance();
    Deliver(game, configList);
    remote.Load("Production");
    // Addresses are compared, because the question is which of the two objects is in use, not what
    // it contains.
    EXPECT_EQ(&G::GameConfig(), &local) << "not allowed yet";

    local.isUsingRemoteConfig = true;
    EXPECT_EQ(&G::GameConfig(), &remote);
    EXPECT_EQ(G::GameConfig().APIUrl(), "https://first") << "whatever the letter case";
    EXPECT_EQ(G::GameConfig().GetPublishPrefix(), "PRO");

    remote.Load("Development");
    EXPECT_EQ(&G::GameConfig(), &local) << "the server does not know this environment";

    // Loads a known environment again, so that there are settings to lose when the server then
    // delivers an empty text.
    remote.Load("Production");
    Deliver(game, "");
    remote.Load("Production");
    EXPECT_EQ(&G::GameConfig(), &local) << "former settings do not stay";
}

TEST(Config, StaysLocalWhenTheServerSendsNothingOfUse) {
    // Four ways to be useless: nothing at all, text that is not JSON, an object without the list,
    // and a list that is a number.
    for (const char* text : {"", "no JSON", "{}", R"({"ConfigList": 5})"}) {
        TestGame game;
        LocalConfig::Instance().isUsingRemoteConfig = true;
        Deliver(game, text);
        RemoteConfig::Instance().Load("Production");
        EXPECT_EQ(&G::GameConfig(), &LocalConfig::Instance()) << text;
    }
}

TEST(Config, FallsBackToDefaultsForAnUnknownEnvironment) {
    TestGame game;
    LocalConfig& local = LocalConfig::Instance();
    // Just below the first index and just past the last.
    for (int index : {-1, 3}) {
        local.EnvIndex = index;
        EXPECT_EQ(local.GetEnvirontment(), "NULL");
        EXPECT_EQ(local.GetPublishPrefix(), "NUL");
        EXPECT_EQ(local.FirebaseMaxRequest(), 30);
        local.SetIsUsingDebugLog(true);
        EXPECT_FALSE(local.IsUsingDebugLog()) << "there is nothing to write to";
    }
}

TEST(Config, GoesRoundTheTestChapters) {
    TestGame game;
    LocalConfig& local = LocalConfig::Instance();
    EXPECT_EQ(local.TestChapterPath(), "");
    local.NextTestChapter();
    // The index moves even while there are no paths, which is why the round below starts at 1.
    EXPECT_EQ(local.TestChapterIndex(), 1) << "counts on without any";

    local.GameSettingList[0].TestChapterPath = {"a", "b", "c"};
    std::string played;
    // From index 1 the paths are b and c, then the index wraps round to a, and b follows: "bcab".
    for (int i = 0; i < 4; ++i, local.NextTestChapter()) played += local.TestChapterPath();
    EXPECT_EQ(played, "bcab");
}

TEST(Config, HelpsToolsToKeepOneBlockForEachEnvironment) {
    LocalConfig config;
    config.Environtments = {"Test", "Live"};
    // Init hands the two names to the first two blocks; the third keeps what it had.
    config.Init();
    EXPECT_EQ(config.GameSettingList[1].Environtment, "Live");
    EXPECT_EQ(config.GameSettingList[2].Environtment, "Development") << "has no environment";
    // The result is as long as the list of environments, here two: a short list is filled up with
    // "NULL", a long one is cut.
    EXPECT_EQ(config.Rearange({"a"}), (std::vector<std::string>{"a", "NULL"}));
    EXPECT_EQ(config.Rearange({"a", "b", "c"}), (std::vector<std::string>{"a", "b"}));
}

TEST(Config, KeepsItsKeysOutOfTheLog) {
    GameConfig config;
    config.APIKey = "secret";
    config.WebClientID = "client";
    config.APIUrl = "https://game";
    std::string text = config.ToString();
    EXPECT_EQ(text.find("secret"), text.npos);
    EXPECT_EQ(text.find("client"), text.npos);
    // The address must still be there, or an empty text would pass the two checks above.
    EXPECT_NE(text.find("https://game"), text.npos);
}

TEST(Log, ForgetsLongLinesSooner) {
    TestGame game;
    // Forty lines of 1 << 20 characters each: the log limits the total length and not just the
    // number of lines, and drops the oldest first.
    for (int i = 0; i < 40; ++i) Log::Info(std::string(1 << 20, 'x'));
    Log::Info("the last");
    EXPECT_LT(Log::Entries().size(), 20u);
    EXPECT_EQ(Log::Entries().back().text, "the last");
}

TEST(Log, FollowsItsSwitches) {
    struct Case {
        bool isUsingDebugLog, isEnableLogEngine;
        std::string written;
    };
    // Without the debug log, the engine line is gone too, although its own switch is on. Errors,
    // special lines and notices are written in each case.
    for (const Case& c : std::vector<Case>{{false, true, "error special notice "},
                                           {true, false, "line warning error special notice "},
                                           {true, true, "line engine warning error special notice "}}) {
        TestGame game;
        game.ExpectError("error");
        G::GameConfig().SetIsUsingDebugLog(c.isUsingDebugLog);
        G::GameConfig().SetIsEnableLogEngine(c.isEnableLogEngine);
        // Cleared after the switches are set, so that lines from the start of the game do not
        // count.
        Log::Clear();
        CDebug::Log("line");
        CDebug::LogAs(CDebug::LogType::engine, "engine");
        CDebug::LogWarning("warning");
        CDebug::LogError("error");
        CDebug::LogSpecial("special");
        CDebug::LogNotice("notice");

        std::string written;
        for (const Log::Entry& entry : Log::Entries()) {
            EXPECT_TRUE(entry.text.starts_with("[12:00:00.000].")) << entry.text;
            // The stamp "[12:00:00.000]." is 15 characters long; what follows is the message
            // itself.
            written += entry.text.substr(15) + ' ';
        }
        EXPECT_EQ(written, c.written);
    }
}
