/*
 * Tests AdsManager against a local ad service whose answers are scripted by call name. Begin
 * initializes the manager and lets some frames pass, and Note collects each status as a word in
 * results, so that a test can compare the whole sequence at once.
 */
#include <gtest/gtest.h>

#include "accounts/AdsManager.h"
#include "platform/services/LocalAds.h"
#include "platform/services/Services.h"
#include "support/TestGame.h"

namespace {

struct AdsManagerTest : testing::Test {
    TestGame game;
    LocalAds& service = FakeService::Of<LocalAds>(Services::Ads());
    AdsManager ads;
    std::string results;

    void Begin() {
        ads.Initialize();
        game.Frames(3);
    }
    Callback<AdsStatus> Note() {
        return [this](AdsStatus status) { results += EnumName(status) + " "; };
    }
};

}  // namespace

TEST_F(AdsManagerTest, GiveEachResultOnce) {
    struct Case {
        AdEnding ending;
        ServiceResult script;
        const char* result;
    };
    const Case cases[] = {{AdEnding::Completed, {}, "success "},
                          {AdEnding::Unknown, {}, "failed "},
                          {AdEnding::Completed, ServiceResult::Cancelled(), "failed "},
                          {AdEnding::Completed, ServiceResult::Failed("video"), "failed "}};
    ads.ShowAdmobRewardedAd(Note());
    EXPECT_EQ(results, "unavailable ") << "before the service is ready";
    Begin();
    for (const Case& c : cases) {
        results = "";
        service.ending = c.ending;
        service.Next("Show", c.script);
        ads.ShowAdmobRewardedAd(Note());
        // The result has to come in a later frame, not from within the call.
        EXPECT_EQ(results, "");
        game.Frames(5);
        EXPECT_EQ(results, c.result);
    }
}

TEST_F(AdsManagerTest, BelongToWhoAskedLast) {
    Begin();
    // The ad lasts one second. The request made after half of it takes over the result, so "former
    // " must not appear and Show is called once.
    service.Next("Show", {}, 1_s);
    ads.ShowAdmobRewardedAd([this] { results += "former "; });
    game.Run(0.5_s);
    // Whoever hears of it may ask for the next one.
    ads.ShowAdmobRewardedAd([this](AdsStatus status) {
        results += EnumName(status) + " ";
        ads.ShowAdmobRewardedAd(Note());
    });
    EXPECT_EQ(results, "");
    game.Run(1_s);
    EXPECT_EQ(results, "success unavailable ");
    EXPECT_EQ(service.Count("Show"), 1);
}

TEST_F(AdsManagerTest, AreLoadedAgainWithBackoff) {
    service.Always("Load", ServiceResult::Failed("no fill"));
    Begin();
    game.Run(60_s);
    // The waits double from 1 to 16 seconds. The next try would come at 63 seconds, after the 60
    // that are run.
    EXPECT_EQ(service.Count("Load"), 2 * 6) << "at 0, 1, 3, 7, 15 and 31 seconds";
    service.Always("Load", {});
    // Long enough to reach the try at 63 seconds, which now succeeds.
    game.Run(20_s);
    ads.ShowAdmobRewardedAd(Note());
    game.Frames(2);
    EXPECT_EQ(results, "success ");
}

TEST_F(AdsManagerTest, DoNotHoldUpAGameThatCannotHaveThem) {
    service.Next("Initialize", ServiceResult::Failed("no network"));
    Begin();
    // Initialized even after a failure, so whoever waits for it can go on; Usable tells the
    // difference.
    EXPECT_TRUE(ads.Initialized());
    EXPECT_FALSE(ads.Usable());
    ads.ShowAdmobInterstitial();
    EXPECT_EQ(service.Count("Show"), 0);
}
