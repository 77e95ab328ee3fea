#include <gtest/gtest.h>

#include "accounts/UserManager.h"
#include "core/engine/EventQueueEngine.h"
#include "core/records/save/UserData.h"
#include "platform/base/Log.h"
#include "platform/services/Services.h"
#include "platform/text/Random.h"
#include "saves/DataManager.h"
#include "support/AccountGame.h"

namespace {

// Home folders with one server between them.
struct TwoDevices : testing::Test {
    // One start of the game on one of them.
    struct Start : AccountGame {
        explicit Start(const std::filesystem::path& home) : AccountGame(home) {
            Services::ShareWorldAt("http://127.0.0.1:8377/world");
            backend.Otherwise([this](const WebScript::Request& request) {
                return isAway ? WebScript::Answer{.error = WebError::Connection} : server.Answer(request);
            });
            AcceptAgreement();
        }
        ~Start() {
            Application::RaiseQuit();
            // Without a connection these belong to it.
            for (const Log::Entry& entry : Log::Entries())
                if (entry.level >= Log::Level::Error && entry.text.find("cloud failed") != std::string::npos)
                    ExpectError("cloud failed");
            LeaveFolder();
        }
        bool isAway = false;
    };

    // In memory, as the tests' own folders.
    std::filesystem::path folder = TestGame().folder.string() + "-devices";
    std::unique_ptr<Start> game;
    int starts = 0;

    ~TwoDevices() { Forget(); }
    void Forget() {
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

    // What a player does until the game of the Google account is there, whatever comes between.
    int refusedQuestion = -1;  // the others are answered with yes
    int lostStep = -1;         // of all steps, before which the connection is lost for some seconds
    int questions = 0, steps = 0;
    std::string ann;
    std::string story;  // to read when it fails

    void Connect() {
        SocialAccountSave account{.AccountId = "ann-there", .Email = "ann@example.org"};
        G::EventQueue().CallEvent("OnGoogleLoggedOn", {account}, false);
        game->Run(5_s);
    }
    void AnswerNext() {
        bool isQuestion = game->IsShown("UIPopupConfirmation/buttonCancel");
        bool refuses = isQuestion && questions++ == refusedQuestion;
        story += game->TextOf("UIPopupConfirmation/textTitle") + (refuses ? ": no; " : ": yes; ");
        game->Tap(refuses ? "UIPopupConfirmation/buttonCancel" : "UIPopupConfirmation/buttonOK");
        game->Run(2_s);
    }
    bool IsThere() const {
        return G::User().UserID() == ann && !DataManager::IsCloudUnseen() && G::User().MayUpload();
    }
    void Step(const std::string& device) {
        if (steps++ == lostStep) {
            story += "(lost) ";
            game->isAway = true;
        } else if (steps > lostStep + 2) {
            game->isAway = false;
        }
        if (game->ended) {
            story += "start; ";
            StartOn(device);
        } else if (game->IsAsking()) {
            AnswerNext();
        } else if (!G::User().Authenticating && G::User().UserID() != ann) {
            EXPECT_TRUE(Money() == 0 || Money() == 5) << "somebody else's game: " << Money();
            story += "connect; ";
            Connect();
        }
        game->Run(2_s);
    }
    void GoOn(const std::string& device) {
        story += "\n" + device + ": ";
        StartOn(device);
        for (int i = 0; i < 40 && !(IsThere() && !game->IsAsking() && !game->ended); ++i) Step(device);
        EXPECT_TRUE(IsThere());
    }
};

}  // namespace

TEST_F(TwoDevices, GoOnWithTheBetterGame) {
    struct Case {
        int refused, lost;
    };
    std::vector<Case> cases = {{-1, -1}};
    for (int i = 0; i < 4; ++i) cases.push_back({i, -1});
    for (int i = 0; i < 10; ++i) cases.push_back({-1, i});
    for (const Case& c : cases) {
        Forget();
        refusedQuestion = c.refused;
        lostStep = c.lost;
        questions = steps = 0;
        story.clear();

        StartOn("phone");
        ann = G::User().UserID();
        Connect();
        Play(50, 70);
        ASSERT_TRUE(game->Upload());

        StartOn("tablet");
        Play(10, 5);
        GoOn("tablet");
        EXPECT_EQ(Money(), 70) << story;
        Play(90, 20);
        EXPECT_TRUE(game->Upload());

        GoOn("phone");
        EXPECT_EQ(Money(), 20) << story;
        if (HasFailure()) {
            ADD_FAILURE() << "refused " << c.refused << ", lost " << c.lost << story;
            break;
        }
    }
}
