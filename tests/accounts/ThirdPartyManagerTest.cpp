/*
 * Drives the manager of third-party services through its engine steps with one service under the
 * test's control. The fixture registers SlowService and asks for initialization before Firebase is
 * ready; each test then lets the service respond, throw or stay silent. The service's list of
 * steps and the count of OnInitialized calls show what the manager did.
 */
#include "accounts/ThirdPartyManager.h"

#include <gtest/gtest.h>

#include "backend/FirebaseManager.h"
#include "support/MarkInitialized.h"
#include "support/TestGame.h"
#include "support/TrackedEvents.h"

namespace {

// Notes its steps, and reports ready only when told.
class SlowService : public IThirdParty {
public:
    void Initialize() override {
        steps += "initialize ";
        // The step is noted before the throw, so a failed service still shows that it was asked.
        if (fails) throw std::runtime_error("out of order");
    }
    void Start() override { steps += "start "; }
    void Update() override { steps += "update "; }
    void BecomeReady() { ReportReady(); }
    std::string ToString() const override { return "SlowService"; }

    bool fails = false;
    std::string steps;
};

class ThirdPartyManagerTest : public testing::Test {
protected:
    ThirdPartyManagerTest() {
        host.AddThirdParty(service);
        host.OnInitialized += [this] { ++timesReady; };
        host.PreInit();
        host.StartInitializeEngine();
    }
    void MakeFirebaseReady() {
        MarkInitialized(G::Firebase());
        game.Frames(2);  // the ads need a response
    }

    // Members are built in this order: the game is there before host is bound to the manager, and
    // it is the last to go.
    TestGame game;
    ThirdPartyManager& host = *G::ThirdParty();
    SlowService service;
    int timesReady = 0;
};

}  // namespace

TEST_F(ThirdPartyManagerTest, WaitsForTheSettingsAndForEveryService) {
    EXPECT_EQ(service.steps, "") << "the settings are not there yet";
    host.OnInitialized += [] { EXPECT_EQ(TrackedEvents(), "") << "others go first"; };

    MakeFirebaseReady();
    // Asking again must not initialize the service twice: its steps stay at one "initialize ".
    host.StartInitializeEngine();
    EXPECT_EQ(service.steps, "initialize ");
    EXPECT_EQ(timesReady, 0);

    service.BecomeReady();
    service.BecomeReady();
    EXPECT_EQ(timesReady, 1);
    EXPECT_EQ(TrackedEvents(), "app_open\n");
}

TEST_F(ThirdPartyManagerTest, GoesOnWithoutAServiceThatFails) {
    service.fails = true;
    game.ExpectError("out of order");
    MakeFirebaseReady();
    EXPECT_TRUE(host.Initialized());

    host.StartEngine();
    host.UpdateTimeElapsed(1);
    // Neither "start " nor "update " was added, so a failed service is left out of the later
    // steps.
    EXPECT_EQ(service.steps, "initialize ");
    EXPECT_FALSE(service.Usable());
    EXPECT_TRUE(host.Started() && host.Notif.Started());
}

TEST_F(ThirdPartyManagerTest, GoesOnWithoutAServiceThatNeverResponds) {
    game.ExpectError("SlowService does not answer");
    MakeFirebaseReady();
    game.Run(10_s);
    // Ten seconds of silence are still waited for, twenty are not.
    EXPECT_FALSE(host.Initialized());
    game.Run(10_s);
    EXPECT_TRUE(host.Initialized());
    EXPECT_FALSE(service.Usable());
}

TEST_F(ThirdPartyManagerTest, KeepsItsServicesThroughAReset) {
    MakeFirebaseReady();
    service.BecomeReady();
    size_t count = host.ThirdParties.size();

    host.ResetEngine();
    EXPECT_FALSE(host.Initialized());
    host.StartInitializeEngine();
    // Ready again without another BecomeReady or Initialize: the service's first answer still
    // counts after a reset.
    EXPECT_EQ(timesReady, 2);
    EXPECT_EQ(host.ThirdParties.size(), count);
    EXPECT_EQ(service.steps, "initialize ");
}
