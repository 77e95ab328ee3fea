/*
 * Checks how a referrer string from the phone becomes one campaign report to the backend.
 * ReferrerGame plays on a fake backend, sends referrers to the object by its name and collects the
 * trackInstall requests that came of them. The tests differ in when a user ID exists and in what
 * the backend responds.
 */
#include "accounts/ThirdPartyGo.h"

#include <gtest/gtest.h>

#include "accounts/UserManager.h"
#include "backend/records/AffiliateRequests.h"
#include "core/engine/EventQueueEngine.h"
#include "core/engine/GameEngine.h"
#include "platform/object/SendByName.h"
#include "support/PlayerGame.h"

namespace {

const std::string success = R"({"ResponseCode":0})";

struct ReferrerGame : PlayerGame {
    ReferrerGame() {
        ThirdPartyGo::Instance();
        G::Engine()->AddSubEngine(G::EventQueue());
        Start("");
    }
    void ReceiveReferrer(const std::string& referrer) {
        SendByName("ThirdPartyGo", "OnReferrerReceived", referrer);  // as the phone's side calls it
    }
    std::vector<const FakeWeb::Request*> Reports() const {
        return backend.Requests("Affiliate", "trackInstall");
    }
};

}  // namespace

TEST(ThirdPartyGo, ReportsTheCampaignOnceSomebodyIsSignedIn) {
    ReferrerGame game;
    game.backend.On("Affiliate", "trackInstall", {.body = success});
    int successes = 0;
    G::EventQueue().OnEventCalled +=
        [&](EventItem& item) { successes += item.EventName == "onTrackInstallSuccess"; };
    game.ReceiveReferrer("utm_source=a&utm_medium=b");
    // Comes while the first still waits for a user. The report below has "a" and "b", so the
    // earlier campaign is kept.
    game.ReceiveReferrer("utm_source=c&utm_medium=d");
    game.Run(10_s);
    EXPECT_EQ(game.Reports().size(), 0u);

    G::User().SetUserID("ann");
    game.Run(10_s);
    ASSERT_EQ(game.Reports().size(), 1u);
    auto sent = ReadJson<APIRequest<TrackInstallRequest>>(game.Reports()[0]->body).MessageBody;
    EXPECT_EQ(sent.UserId + " " + sent.Source + " " + sent.Medium, "ann a b");
    EXPECT_EQ(successes, 1);

    game.ReceiveReferrer("utm_source=c&utm_medium=d");
    game.Run(10_s);
    EXPECT_EQ(game.Reports().size(), 1u) << "it is known by now";
}

TEST(ThirdPartyGo, ReportsAgainAfterAFailure) {
    ReferrerGame game;
    // The responses are used in this order: the first delivery fails, the second succeeds, and the
    // third sends nothing, which makes two requests for three deliveries.
    game.backend.On("Affiliate", "trackInstall", {.error = WebError::Connection});
    game.backend.On("Affiliate", "trackInstall", {.body = success});
    G::User().SetUserID("ann");
    for (int i = 0; i < 3; ++i) {
        game.ReceiveReferrer("utm_source=a&utm_medium=b");
        game.Run(5_s);
    }
    EXPECT_EQ(game.Reports().size(), 2u);
}
