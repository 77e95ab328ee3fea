/*
 * Changes the reachability of a fake device and checks what the network manager makes of it: which
 * changes it announces and after how long, and how a debug status overrides the device.
 */
#include "backend/NetworkManager.h"

#include <gtest/gtest.h>

#include "platform/app/Device.h"
#include "support/TestGame.h"

using Network = Device::Network;

TEST(NetworkManager, DebouncesALossButNotAReturn) {
    TestGame game;
    std::string reported;
    G::Network()->OnNetworkStateChanged += [&](bool connected) { reported += connected ? "+" : "-"; };
    game.Frames(4);

    Device::SetReachability(Network::None);
    game.Run(4.9_s);
    Device::SetReachability(Network::Carrier);
    game.Frame();
    EXPECT_EQ(reported, "") << "a short loss";

    Device::SetReachability(Network::None);
    // Together the two losses last 9.8 seconds, but the return between them starts the count
    // again, so the report is due between 4.9 and 5.1 seconds of this one.
    game.Run(4.9_s);
    EXPECT_EQ(reported, "") << "the time of the loss before does not count";
    game.Run(0.2_s);
    EXPECT_EQ(reported, "-");
    EXPECT_FALSE(G::Network()->Connected);
    game.Run(11_s);
    EXPECT_EQ(reported, "-") << "once";

    Device::SetReachability(Network::Local);
    game.Frame();
    EXPECT_EQ(reported, "-+");
}

TEST(NetworkManager, LetsDevelopersPlayBothStates) {
    TestGame game;
    struct Case {
        int debugStatus;
        Network network;
        bool isOnline;
    };
    // Status 0 follows the device, 2 is online without a network, and 1 and 3 are offline with
    // one.
    const Case cases[] = {
        {0, Network::Local, true}, {0, Network::None, false},  {1, Network::Local, false},
        {2, Network::None, true},  {3, Network::Local, false},
    };
    for (const Case& c : cases) {
        G::Network()->DebugStatus = c.debugStatus;
        Device::SetReachability(c.network);
        EXPECT_EQ(G::Network()->checkInternetConnection(), c.isOnline) << "status " << c.debugStatus;
    }
}
