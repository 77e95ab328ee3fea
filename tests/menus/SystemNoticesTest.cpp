/*
 * Raises questions and notices of the engine, the accounts and the network in a fully started
 * game, mostly by calling their events directly, and checks how they can be answered. The
 * fixture's two callbacks write the player's choice into one string, which the tests read after a
 * tap or the back key. It also counts the finished progress events. Other tests let the connection
 * go and return at chosen moments to see when its notice opens, closes or stays away.
 */
#include <gtest/gtest.h>

#include "accounts/ThirdPartyManager.h"
#include "accounts/UserManager.h"
#include "backend/FirebaseManager.h"
#include "backend/NetworkManager.h"
#include "core/config/LocalConfig.h"
#include "core/engine/EventQueueEngine.h"
#include "core/engine/GameEngine.h"
#include "economy/player/PlayerManager.h"
#include "menus/popups/UIPopupManager.h"
#include "support/PlayerGame.h"

namespace {

// Begins after the whole start of the game, which must not have dropped anybody who listens.
struct NoticeGame : PlayerGame {
    NoticeGame() {
        StartAll();
        Run(3_s);
        // Subscribed after the start, so progress that finishes during the start is not counted.
        G::EventQueue().OnEventCalled += [this](EventItem& item) {
            if (item.EventName == "OnProgressFinish") ++timesFinished;
        };
    }
    bool IsAsking() const { return IsShown("UIPopupConfirmation"); }

    void SetConnected(bool connected) {
        // Both fields are set before the event is raised, so a listener that reads them finds the
        // new state.
        G::Network()->DebugStatus = connected ? 2 : 1;
        G::Network()->Connected = connected;
        G::Network()->OnNetworkStateChanged(connected);
    }

    std::string answer = "none";
    // Both callbacks hold the address of this object, so a game must not be copied or moved.
    Action yes = [this] { answer = "yes"; };
    Action no = [this] { answer = "no"; };
    int timesFinished = 0;
};

}  // namespace

TEST(SystemNotices, TakeTheBackKeyAsAnAnswerWhereOneIsNeeded) {
    struct Case {
        const char* name;
        std::function<void(NoticeGame&)> ask;
        const char* afterBackKey;
        const char* afterSecondButton;  // none: there is only one
    };
    const Case cases[] = {
        {"quit", [](auto& game) { G::Engine()->OnBeforeQuit("Quit?", 0, game.yes); }, "none", "none"},
        {"restart", [](auto& game) { G::Engine()->OnBeforeRestart("New data", 0, game.yes); }, "yes",
         nullptr},
        {"forced log-out", [](auto& game) { G::User().Listener.OnForceLogout("Elsewhere", game.yes); }, "yes",
         nullptr},
        {"account in use",
         [](auto& game) { G::User().Listener.OnAlreadyLoggedOn("Elsewhere", game.yes, game.no); }, "yes",
         "no"},
        {"former account",
         [](auto& game) { G::User().Listener.OnBeforeUsePrevAccount("Take it?", game.yes, game.no); }, "no",
         "no"},
        {"Facebook", [](auto& game) { G::ThirdParty()->Facebook.OnBeforeLoggedOut("Facebook", game.yes); },
         "none", "none"},
        {"Google", [](auto& game) { G::ThirdParty()->Google.OnBeforeLoggedOut("Google", game.yes); }, "none",
         "none"},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.name);
        NoticeGame game;
        // Asks anew in the same game for each key or button. The answer is reset first, so "none"
        // afterwards means that no callback ran, as when a question that was given only a yes is
        // refused.
        auto answer = [&](const std::function<void()>& press) {
            game.answer = "none";
            c.ask(game);
            // The notice may have to wait its turn in the queue; the second that follows lets it
            // finish opening.
            EXPECT_TRUE(game.RunUntil([&] { return game.IsAsking(); }, 5_s));
            game.Run(1_s);
            press();
            game.Run(1_s);
            EXPECT_FALSE(game.IsAsking());
            return game.answer;
        };
        EXPECT_EQ(answer([&] { game.Tap("buttonOK"); }), "yes");
        EXPECT_EQ(answer([&] { game.Key("Escape"); }), c.afterBackKey);
        // A null cannot be compared with a string, and there is no second button to tap.
        if (c.afterSecondButton) {
            EXPECT_EQ(answer([&] { game.Tap("buttonCancel"); }), c.afterSecondButton);
        }
    }
}

TEST(SystemNotices, AskOnceHoweverOftenTheBackKeyIsPressed) {
    NoticeGame game;
    for (int press = 0; press < 5; ++press) {
        game.Key("Escape");
        game.Run(0.08_s);
    }
    game.Run(1_s);
    // One tap must end it all: five presses within 0.4 s must not leave further questions waiting
    // behind the first.
    game.Tap("buttonCancel");
    game.Run(2_s);
    EXPECT_FALSE(game.IsAsking());
    EXPECT_FALSE(game.ended);
}

TEST(SystemNotices, HideTheBusyIndicatorWhenThePlayerStaysSignedIn) {
    for (bool byBackKey : {true, false}) {
        NoticeGame game;
        G::ThirdParty()->Google.OnBeforeLoggedOut("Google", game.yes);
        game.Run(2_s);
        // The event may not come while the question is open, and after the refusal it comes
        // exactly once.
        EXPECT_EQ(game.timesFinished, 0);
        if (byBackKey)
            game.Key("Escape");
        else
            game.Tap("buttonCancel");
        game.Run(1_s);
        EXPECT_EQ(game.timesFinished, 1);
    }
}

TEST(SystemNotices, SendPlayersOfAnOldVersionToTheStore) {
    for (bool byBackKey : {true, false}) {
        NoticeGame game;
        LocalConfig::Instance().isUsingRemoteConfig = false;
        LocalConfig::Instance().GameSettingList[0].StoreUrl = "https://store.example/game";
        G::Firebase().OnNeedUpdate();
        game.Run(2_s);
        if (byBackKey)
            game.Key("Escape");
        else
            game.Tap("buttonOK");
        game.Frames(2);
        EXPECT_EQ(game.openedLinks, std::vector<std::string>{"https://store.example/game"});
        EXPECT_EQ(game.ended, EndKind::Quit);
    }
}

TEST(SystemNotices, CloseThemselvesWhenTheConnectionIsBack) {
    struct Case {
        const char* name;
        Seconds lost;  // how long
    };
    // With 0 s the connection returns before the notice has had any time to open.
    for (const Case& c : {Case{"open", 2_s}, Case{"still fading in", 0.3_s}, Case{"still waiting", 0_s}}) {
        SCOPED_TRACE(c.name);
        NoticeGame game;
        game.SetConnected(false);
        game.Run(c.lost);
        game.SetConnected(true);
        game.Run(3_s);
        EXPECT_FALSE(game.IsAsking());
    }
}

TEST(SystemNotices, TellNothingOfAConnectionThatIsBackBeforeTheirTurn) {
    NoticeGame game;
    game.SetConnected(false);
    game.Run(1_s);
    game.SetConnected(true);
    game.Run(2_s);
    G::Popup()->Queue().OnChangeStateFinished(StateMenu::home);  // from now on nothing opens for a moment
    game.SetConnected(false);
    game.Run(1_s);
    game.SetConnected(true);
    // The condition is watched for the whole 4 s, so a notice that opens only briefly fails too.
    EXPECT_FALSE(game.RunUntil([&] { return game.IsAsking(); }, 4_s));
}

TEST(SystemNotices, ComeBackWhileTheConnectionStaysLost) {
    NoticeGame game;
    game.SetConnected(false);
    game.Run(2_s);
    game.Tap("buttonOK");
    game.Run(4_s);
    // The notice returns between 4 and 7 s after it was answered.
    EXPECT_FALSE(game.IsAsking());
    game.Run(3_s);
    EXPECT_TRUE(game.IsAsking());
}

TEST(SystemNotices, RestartAtOnceWhenThereIsNothingToSay) {
    NoticeGame game;
    G::Engine()->OnBeforeRestart("", 0, game.yes);
    // Checked before a frame has run, so the callback must come within the call itself.
    EXPECT_EQ(game.answer, "yes");
    game.Run(2_s);
    EXPECT_FALSE(game.IsAsking());
}

TEST(SystemNotices, AnnounceANewLevel) {
    NoticeGame game;
    G::Player().AddCurrencyValue(CurrencyType::Exp, G::Player().GetNextLevelExp());
    game.Run(2_s);
}
