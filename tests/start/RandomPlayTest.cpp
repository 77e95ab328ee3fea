#include <gtest/gtest.h>

#include "../../bench/MonkeyTester.h"
#include "economy/player/PlayerManager.h"
#include "platform/app/Device.h"
#include "platform/text/DeviceClock.h"
#include "platform/text/Random.h"
#include "saves/DataManager.h"
#include "support/ExpectLostNetwork.h"
#include "support/KilledGame.h"
#include "support/PlayerGame.h"

namespace {

// A phone in the hands of somebody who plays by chance. It loses the network, and is switched off and on.
// What goes wrong is written as an error, which fails the test unless the network was to blame.
class RestlessPhone {
public:
    explicit RestlessPhone(int seed) : random(seed) {
        game->knowsPrologue = random.Range(0, 4) > 0;
        SwitchOn();
        if (game->knowsPrologue) G::Player().Save().VivUziv = G::Player().Save().Money = 5000;
    }

    void Play(Seconds time) {
        for (double left = time.value; left > 0; --left) {
            if (random.Range(0, 60) == 0) isOffline = !isOffline;
            Device::SetReachability(isOffline ? Device::Network::None : Device::Network::Local);
            DeviceClock::Advance(TimeSpan::FromSeconds(1));
            game->Run(1_s);
            EXPECT_NE(game->ended, EndKind::Quit) << "nobody would play on";
            if (game->ended || random.Range(0, 300) == 0) Restart();
        }
        Look();
    }

    std::set<std::string> seenScreens;

private:
    void SwitchOn() {
        game->backend.On("", "", [this](const FakeWeb::Request& request) {
            FakeWeb::Response response = game->server.Handle(request);
            if (isOffline) response.error = WebError::Connection;
            return response;
        });
        game->StartAll();
        player = MonkeyTester::Begin(random.Range(1, 1000000));
    }

    void Restart() {
        Look();
        isOffline = false;
        KilledGame killed;
        killed.Replace(game, TestGame::Options{.folder = game->LeaveFolder()});
        SwitchOn();
    }

    void Look() {
        seenScreens.insert(player->seenScreens.begin(), player->seenScreens.end());
        ExpectLostNetwork(*game);
    }

    Random random;
    std::optional<PlayerGame> game{std::in_place};
    Ref<MonkeyTester> player;
    bool isOffline = false;
};

}  // namespace

// --gtest_random_seed=N plays others; `build/bench/monkey N` plays for longer.
TEST(RandomPlay, FindsAWayHomeFromEverywhere) {
    std::set<std::string> seen;
    int first = testing::GTEST_FLAG(random_seed);
    for (int seed = first; seed < first + 3 && !HasFailure(); ++seed) {
        SCOPED_TRACE("seed " + std::to_string(seed));
        RestlessPhone phone(seed);
        phone.Play(600_s);
        seen.merge(phone.seenScreens);
    }
    EXPECT_GT(seen.size(), 30u);
}
