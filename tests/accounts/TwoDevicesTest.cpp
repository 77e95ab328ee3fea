#include <gtest/gtest.h>

#include "accounts/UserManager.h"
#include "core/records/save/UserData.h"
#include "platform/services/Services.h"
#include "platform/text/Random.h"
#include "saves/DataManager.h"
#include "support/PlayerGame.h"

namespace {

// Home folders with one server between them.
struct TwoDevices : testing::Test {
    // One start of the game on one of them.
    struct Start : PlayerGame {
        explicit Start(const std::filesystem::path& home) : PlayerGame({.folder = home}) {
            Services::ShareWorldAt("http://127.0.0.1:8377/world");
            backend.Otherwise([this](const WebScript::Request& request) {
                return isAway ? WebScript::Answer{.error = WebError::Connection} : server.Answer(request);
            });
            BeginWithEmptyPurse();
            AcceptAgreement();
        }
        ~Start() {
            Application::RaiseQuit();
            LeaveFolder();
        }
        bool isAway = false;
    };

    // In memory, as the tests' own folders.
    std::filesystem::path folder = TestGame().folder.string() + "-devices";
    std::unique_ptr<Start> game;
    int starts = 0;

    ~TwoDevices() {
        game.reset();
        std::filesystem::remove_all(folder);
    }

    void StartOn(const std::string& device) {
        game.reset();
        std::filesystem::path home = folder / device, server = folder / "server";
        std::filesystem::create_directories(server);
        if (std::filesystem::create_directories(home))
            std::filesystem::create_directory_symlink(server, home / "server");
        game = std::make_unique<Start>(home);
        Random::Seed(uint64_t(++starts));  // a test's numbers begin alike, and so would the players' IDs
        game->StartAll();
        game->Run(5_s);
    }
    void Play(double experience, double money) {
        G::Data().UserData->Player.TotalExp = experience;
        G::Data().UserData->Player.Money = money;
    }
    double Money() const { return G::Data().UserData->Player.Money; }
    bool Upload() {
        bool isUploaded = false;
        G::Data().SaveToCloud([&](bool success) { isUploaded = success; });
        game->Run(1_s);
        return isUploaded;
    }
    bool IsAsking() const { return game->IsShown("UIPopupConfirmation"); }
    void Answer(const char* button) {
        ASSERT_TRUE(IsAsking());
        game->Tap(button);
        game->Run(3_s);
    }
};

}  // namespace

TEST_F(TwoDevices, TakeTurnsWithOneGame) {
    StartOn("phone");
    std::string ann = G::User().UserID();
    ASSERT_NE(ann, "");
    Services::SignIn().Link({.Provider = "google.com"}, {});
    game->Run(1_s);
    Play(50, 70);
    ASSERT_TRUE(Upload());

    StartOn("tablet");
    EXPECT_NE(G::User().UserID(), ann);
    EXPECT_EQ(Money(), 0);
    Services::SignIn().SignIn({.Provider = "google.com"}, {});
    game->Run(3_s);
    Answer("buttonOK");  // it plays on the phone
    EXPECT_EQ(G::User().UserID(), ann);
    EXPECT_EQ(Money(), 70);

    StartOn("tablet");
    EXPECT_FALSE(IsAsking());
    Play(90, 20);
    ASSERT_TRUE(Upload());

    StartOn("phone");
    EXPECT_EQ(Money(), 70);
    Answer("buttonOK");
    EXPECT_EQ(Money(), 20);
}
