/*
 * Checks what reaches the phone when a player shares text or pictures, and what the game does
 * around it. The fixture keeps the sharing manager and the fake phone service at hand, so a test
 * shares something, runs a few frames and then reads the recorded call. Easter eggs are bought by
 * sharing, the status bar and a frame come and go around the picture, and local notifications go
 * through the same phone service.
 */
#include <gtest/gtest.h>

#include "accounts/NotificationManager.h"
#include "accounts/ThirdPartyManager.h"
#include "accounts/UserManager.h"
#include "core/engine/MainThread.h"
#include "core/records/save/UserData.h"
#include "platform/data/Files.h"
#include "platform/services/LocalServices.h"
#include "platform/services/Services.h"
#include "story/features/EasterEggManager.h"
#include "support/PlayerGame.h"
#include "support/StageGame.h"
#include "support/TrackedEvents.h"

namespace {

struct Sharing : testing::Test {
    // Declared first because members are initialised in order, and the two references below are
    // looked up in the running game.
    PlayerGame game;
    ShareSocialManager& sharing = G::ThirdParty()->ShareSocial;
    FakeService& phone = FakeService::Of(Services::Native());

    explicit Sharing(TestGame::Options options = {}) : game(options) { game.StartAtHome(); }

    SharedContent Shared() { return *phone.Last("Share").arguments.at(0).Get<SharedContent>(); }
    // What is told of sharing, without the rest.
    std::string Told() {
        // Reading empties the list, so a second call tells only what has happened since the first.
        std::istringstream events(TrackedEvents());
        std::string told;
        for (std::string event; std::getline(events, event);)
            if (event.starts_with("share") || event.starts_with("ScreenshotTapped")) told += event + "\n";
        return told;
    }
};

// Turns drawing on at a known size, so that single pixels can be compared.
struct SharedPicture : Sharing {
    SharedPicture() : Sharing({.width = 640, .height = 360, .draw = true}) {}
};

}  // namespace

TEST_F(Sharing, FindsTheEasterEggThatThePlayerCanPayFor) {
    auto link = std::make_shared<AccountSave>();
    link->AccountType = "Tapfiliate";
    link->ReferralLink = "https://x.example/ann";
    G::User().Save().Accounts.push_back(link);

    struct Case {
        double price;
        bool isFound;
    };
    for (const Case& c : {Case{0, true}, Case{1e9, false}}) {
        EasterEgg* egg =
            G::EasterEgg().GetEasterEgg("place " + std::to_string(c.isFound), EasterEggType::Share);
        egg->Save().Price = c.price;
        egg->Save().CurrencyType = CurrencyType::Money;
        G::EasterEgg().SetCurrentEasterEgg(egg);
        TrackedEvents();
        sharing.ShareScreenshotWithText("Test", "Look!");
        game.Frames(5);

        EXPECT_EQ(Shared().text, "Look! https://x.example/ann");
        EXPECT_EQ(egg->Bought(), c.isFound);
        // The egg is let go whether or not the player could pay for it.
        EXPECT_FALSE(G::EasterEgg().CurrentEasterEgg());
        std::string told = Told();
        size_t rewards = 0;
        // Moving one character on after each hit keeps the search from finding the same place
        // again. A bought egg gives two hits, one in each event, and an unpaid one gives none.
        for (size_t at = 0; (at = told.find("RewardType0=", at)) != std::string::npos; ++at) ++rewards;
        EXPECT_EQ(rewards, c.isFound ? 2u : 0u) << "with each of the two events: " << told;
        EXPECT_NE(told.find("Text='Look!'"), std::string::npos) << told;
    }

    sharing.ShareTextOnly("Test", "Read this");
    EXPECT_EQ(Shared().text, "Read this");
    EXPECT_EQ(Told().find("ScreenshotTapped"), std::string::npos);
}

TEST_F(Sharing, KeepsItsFrameUntilTheLastPictureIsTaken) {
    int ends = 0;
    sharing.OnTakeScreenshotComplete += [&] { ++ends; };
    sharing.ShareGameScreenshot("Test");
    // Queued, so the second picture is asked for while the first is still under way. They share
    // the frame, and the completion event has to wait for the later one.
    MainThread::Instance()->ExecuteAsync(Action([this] { sharing.ShareGameScreenshot("Test"); }));
    game.Frame();
    EXPECT_TRUE(game.IsShown("imageShareFrame"));
    EXPECT_EQ(ends, 0) << "buttons stay hidden for the second picture";
    game.Frame();
    EXPECT_FALSE(game.IsShown("imageShareFrame"));
    EXPECT_EQ(ends, 1);
    game.Frames(2);
    EXPECT_EQ(phone.Count("Share"), 2);
}

TEST_F(SharedPicture, ShowsTheScreenInItsFrame) {
    Pixels before = game.Picture();
    sharing.ShareGameScreenshot("Test");
    game.Frames(5);
    EXPECT_EQ(Shared().text.find("I am spending the night in a library"), 0u) << Shared().text;
    Pixels shared = Pixels::Decode(Shared().pngBytes);
    ASSERT_EQ(shared.width, 640);
    // The same pixel, close to an edge, is compared three times: before sharing, in the shared
    // picture and on the screen afterwards.
    EXPECT_NE(shared.At(320, 2), before.At(320, 2)) << "the frame";
    EXPECT_EQ(game.Picture().At(320, 2), before.At(320, 2)) << "it has gone";

    // The file already has other content, so the check passes only if the new picture is written
    // by the time the callback runs. A PNG file begins with the byte 0x89 and the letters PNG.
    Files::Write(sharing.GetScreenShotFile(), "an older one");
    bool isSaved = false;
    auto check = [&] { isSaved = Files::Read(sharing.GetScreenShotFile())->starts_with("\x89PNG"); };
    G::ThirdParty()->StartRoutine(sharing.CaptureScreen(check));
    game.Frames(5);
    EXPECT_TRUE(isSaved);
}

TEST_F(Sharing, LocalNotificationsWaitOnceEach) {
    NotificationManager& notifications = *G::Notification();
    notifications.AddLocalNotification("A title", "A text", 60_s, 1);
    notifications.AddLocalNotification("Another title", "with the same number", 60_s, 1);
    notifications.AddLocalNotification("", "No title", 60_s, 2);
    notifications.AddLocalNotification("TextYes", "TextNo", 60_s, 3);
    // Of the four, the second repeats number 1 and the third has no title, which leaves two.
    // Generating twice must not send them twice. The title "TextYes" arrives as "Yes", so texts
    // are looked up on the way.
    for (int i = 0; i < 2; ++i) notifications.GenerateLocalNotification();
    EXPECT_EQ(phone.Count("Notify"), 2);
    EXPECT_EQ(phone.Last("Notify").arguments.at(0).Get<LocalNotification>()->title, "Yes");
}

TEST_F(Sharing, ShowsTheStatusBarButNotAboveADialogue) {
    for (bool isDialogue : {false, true}) {
        if (isDialogue) game.Load("Dialogue/UIDialogue");
        game.Tap("extraButton");
        game.Tap("screenCaptureButton");
        // Read right after the tap, before the picture is done: the bar stays for the picture at
        // home and is hidden above a dialogue. Some frames later it has to be back in both cases.
        EXPECT_EQ(game.IsShown("panelStatus"), !isDialogue);
        game.Frames(5);
        EXPECT_TRUE(game.IsShown("panelStatus"));
    }
    EXPECT_EQ(phone.Count("Share"), 2);
}

TEST(SharedStage, HidesAnEggUntilTheStoryGoesOn) {
    StageGame game;
    // Both lines carry an egg. Sharing on the first line buys its egg, and the story has to move
    // on before the second one becomes current, still unbought.
    game.Write(1, "1 (Wren-1 easterEgg=true) It is purring. > 2 \n 2 (Wren-1 easterEgg=true) That was me.");
    game.Open();
    EasterEgg* shared = G::EasterEgg().CurrentEasterEgg();
    ASSERT_TRUE(shared);
    G::ThirdParty()->ShareSocial.ShareGameScreenshot("Test");
    game.Next();
    EXPECT_TRUE(shared->Bought());
    EasterEgg* next = G::EasterEgg().CurrentEasterEgg();
    ASSERT_TRUE(next);
    EXPECT_FALSE(next->Bought());
}
