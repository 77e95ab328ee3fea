#include "accounts/UserManager.h"

#include <gtest/gtest.h>

#include <cmath>
#include <regex>

#include "User.h"
#include "accounts/ThirdPartyManager.h"
#include "backend/FirebaseManager.h"
#include "core/records/save/DeviceData.h"
#include "economy/player/PlayerManager.h"
#include "hidden_object/result/Leaderboards.h"
#include "platform/app/Device.h"
#include "platform/data/Files.h"
#include "platform/data/Preferences.h"
#include "platform/services/FakeService.h"
#include "platform/services/Services.h"
#include "saves/ArchivedSaves.h"
#include "saves/DataManager.h"
#include "support/AccountGame.h"
#include "support/FullDevice.h"
#include "support/FullDisk.h"

// ---- Signing in

TEST(UserManager, SignsANewPlayerInAsAGuest) {
    PlayerGame game;
    // Each queued result serves one call. The two failures give the two minuses in "--+", and the
    // third attempt, for which nothing is queued, gives the plus.
    FakeService::Of(Services::SignIn()).Next("SignInAnonymously", ServiceResult::Failed("no network"));
    FakeService::Of(Services::SignIn()).Next("SignInAnonymously", ServiceResult::Failed("no network"));
    std::string results;
    G::User().OnAuthCompleted += [&](bool success) { results += success ? '+' : '-'; };
    game.StartAll();
    G::Data().DeviceData->FirstTimeLogin = false;
    int hooks = 0;
    G::User().OnLoggedOnHook([&] { ++hooks; });
    G::User().LoginGuest();
    game.Run(10_s);

    EXPECT_EQ(results, "--+");
    // The hook is registered before the login and must fire once for the success, not once for
    // each attempt.
    EXPECT_EQ(hooks, 1);
    EXPECT_TRUE(G::User().IsGuestUser());
    EXPECT_EQ(G::User().Save().DeviceId, Device::Identifier());
    EXPECT_TRUE(game.backend.Requests("CloudSave", "load").empty())
        << "there is nothing, and it may take long";
}

TEST(UserManager, MakesGuestNamesOfTwoWordsAndTwoDigits) {
    PlayerGame game;
    game.Start();
    std::set<std::string> names;
    for (int i = 0; i < 200; ++i) {
        std::string name = G::User().GenerateGuestName();
        // The first word only has to begin with a capital and may hold more than letters, the
        // second is plain letters, and neither digit may be a 9.
        EXPECT_TRUE(std::regex_match(name, std::regex("[A-Z].* [A-Z][a-z]+ [0-8][0-8]"))) << name;
        names.insert(name);
    }
    // Names are random and may repeat, but 200 draws must leave at least 191 different ones, so up
    // to nine repeats pass.
    EXPECT_GT(names.size(), 190u);
}

TEST(UserManager, BeginsANewInstallWithoutTheFormerPlayer) {
    AccountGame game;
    // The records go while the sign-in service may still remember its user, as after a reinstall.
    // With no trace of a former game on the device, that user must be signed out and the game
    // restarted.
    Preferences::DeleteAll();
    game.Begin();
    game.Run(3_s);
    EXPECT_FALSE(Services::SignIn().CurrentUser());
    EXPECT_FALSE(G::User().IsLoggedOn());
    EXPECT_EQ(game.ended, EndKind::Restart);
}

// Of which a sign-out would delete all the rest.
TEST(UserManager, KnowsThePlayerWhenOneRecordIsLost) {
    struct Case {
        const char* key;
        const char* text;  // null: it is gone
        double money;      // the cloud has 500
    };
    // Without DeviceData or ConfigData the game of 10 in UserData is still there and is kept.
    // Without UserData only the cloud can help, so 500 is expected.
    const Case cases[] = {
        {"DeviceData", nullptr, 10},      {"DeviceData", "{\"First", 10}, {"DeviceData", "null", 10},
        {"ConfigData", nullptr, 10},      {"ConfigData", "\x01", 10},     {"UserData", nullptr, 500},
        {"UserData", "{\"Player\"", 500},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(std::string(c.key) + (c.text ? c.text : " gone"));
        AccountGame game;
        game.SaveInCloud(500);
        Preferences::Delete(c.key);
        // A record that is merely gone must pass without an error, while one that can't be parsed
        // has to be logged as damaged.
        if (c.text) {
            game.ExpectError("is damaged");
            Preferences::SetText(c.key, c.text);
        }
        game.StartAll();
        game.Run(3_s);
        EXPECT_EQ(G::User().UserID(), game.userId);
        EXPECT_EQ(G::Data().UserData->Player.Money, c.money);
        // Taking the save from the cloud needs a restart, which the player is asked to confirm.
        // Keeping the local 10 must not raise that dialog.
        EXPECT_EQ(game.IsAsking(), c.money == 500) << "whether it restarts";
    }
}

// Also when the sign-in is known long before the rest of the start, and when the run that found the damage
// ended before it could save anything.
TEST(UserManager, KnowsThePlayerWhenAllRecordsAreLost) {
    struct Case {
        const char* name;
        const char* file;  // null: it has been put aside
    };
    for (const Case& c :
         {Case{"damaged", "damaged"}, {"emptied by a power cut", ""}, {"put aside", nullptr}}) {
        SCOPED_TRACE(c.name);
        std::filesystem::path left;
        {
            // The inner block ends the first game before its files are changed and a second one
            // opens the same folder.
            AccountGame game;
            game.SaveInCloud(500);
            left = game.LeaveFolder();
        }
        // In all three cases this set-aside file lies in the folder. It marks the difference from
        // the new install tested above, where the preferences are empty as well but the player has
        // to be signed out.
        Files::Move(left / "preferences.db", left / "preferences.db.damaged-1");
        // An empty text is not null, so the power-cut case does write a file, of zero bytes, and
        // expects the error for damage too. Only the null case leaves no preferences.db at all.
        if (c.file) Files::Write(left / "preferences.db", c.file);
        AccountGame game(left);
        if (c.file) game.ExpectError("is damaged");
        game.Begin();
        game.Run(3_s);
        EXPECT_EQ(G::User().UserID(), game.userId);
        EXPECT_EQ(G::Data().UserData->Player.Money, 500);
    }
}

TEST(UserManager, PlaysOnWhileTheServerIsAwayAndUploadsLater) {
    AccountGame game;
    bool isAway = true;
    // The flag is captured by reference, so clearing it later changes the answer to the next login
    // without setting a new one.
    auto respond = [&](const FakeWeb::Request& request) {
        if (isAway) return FakeWeb::Response{.error = WebError::Connection};
        return game.server.Handle(request);
    };
    game.backend.On("User", "login", respond);
    game.StartAll();
    game.Run(5_s);
    // The player is let in although the server never answered. Uploading is a separate permission,
    // which has to wait for the server's word on other devices.
    EXPECT_EQ(game.authResults, "+");
    EXPECT_FALSE(game.Upload()) << "another device may be ahead";
    isAway = false;
    // This leaves time for the login to be tried again. Its late success must allow uploads
    // without reporting a second sign-in, hence still a single plus.
    game.Run(30_s);
    EXPECT_TRUE(game.Upload());
    EXPECT_EQ(game.authResults, "+");
}

TEST(UserManager, DropsThePasswordOfAnOldSave) {
    AccountGame game;
    // Written as raw JSON, since a save that still has the password field can't be relied on to
    // come from the present types.
    Preferences::SetText("UserData",
                         R"({"User":{"UserId":")" + game.userId +
                             R"(","Password":"hunter2"},"Player":{"PrivacyAgreementAccepted":true}})");
    game.StartAll();
    game.Run(5_s);
    EXPECT_TRUE(game.Upload());
    // The device's record is searched for the password itself and the uploaded body for the name
    // of the field, so neither copy may keep it.
    EXPECT_EQ(Preferences::GetText("UserData").find("hunter2"), std::string::npos);
    EXPECT_EQ(game.Uploads().back()->body.find("Password"), std::string::npos);
}

TEST(UserManager, EndsTheSignInThatThePlayerCancels) {
    AccountGame game;
    game.StartAll();
    game.Run(5_s);
    G::User().Authenticating = true;  // as after a tap on "Google"
    FakeService::Of(Services::SignIn()).Next("Link", ServiceResult::Cancelled());
    G::Firebase().ConnectToFirebase({.AccountType = "Google"});
    game.Run(1_s);
    // The plus is from the start and the minus from the cancelled link. The cancellation has to be
    // reported, or whoever waits for the result would go on waiting.
    EXPECT_EQ(game.authResults, "+-");
    EXPECT_FALSE(game.IsAsking()) << "who cancels needs no message";
}

// ---- The save in the cloud

TEST(UserManager, AsksForTheCloudSaveUntilTheServerResponds) {
    for (bool hasSave : {true, false}) {
        SCOPED_TRACE(hasSave ? "a save" : "no save");
        AccountGame game;
        // The record on the device belongs to another user id, "former", and has 10. It must give
        // way to a cloud save of 500, but be kept when the cloud has none.
        Preferences::SetRecord("UserData", game.Save("former", 10));
        if (hasSave) game.SaveInCloud(500);
        // Several answers are set for the same route and are used up in turn: lost connections,
        // error codes, a page that isn't JSON and JSON of the wrong shape. None of them may be
        // taken to mean that there is no save; only the last handler really asks the server.
        game.backend.On("CloudSave", "load", {.error = WebError::Connection});
        for (int code : {400, 403, 404, 500})
            game.backend.On("User", "login", {.body = WriteJson(APIResult{code, "", "", "login"})});
        game.backend.On("User", "login",
                        [&](const FakeWeb::Request& request) { return game.server.Handle(request); });
        game.backend.On("CloudSave", "load", {.body = WriteJson(APIResult{403, "a wrong key", "", "load"})});
        game.backend.On("CloudSave", "load", {.body = "<html>", .status = 502});
        game.backend.On("CloudSave", "load", {.body = R"({"message":"Bad gateway"})", .status = 502});
        game.backend.On("CloudSave", "load", [&](const FakeWeb::Request& request) {
            FakeWeb::Response response = game.server.Handle(request);
            // The true answer is slow as well, so that the checks after the first five seconds
            // fall into a time when nothing is decided yet.
            response.delay = 5_s;
            return response;
        });
        game.ExpectError("Unknown Error");
        game.ExpectError("a wrong key");
        game.ExpectError("Failed to parse JSON");
        game.StartAll();
        game.Run(5_s);
        EXPECT_FALSE(game.Upload());
        // Neither a plus nor a minus: an unclear answer is no failure of the sign-in, and the game
        // keeps asking.
        EXPECT_EQ(game.authResults, "");

        game.Run(20_s);
        EXPECT_EQ(game.authResults, "+");
        EXPECT_EQ(G::Data().UserData->Player.Money, hasSave ? 500 : 10);
        EXPECT_EQ(game.IsAsking(), hasSave);
        EXPECT_EQ(game.backend.Requests("User", "updateOnlineUserData").size(), hasSave ? 0u : 1u);
        // With a save of 500 taken over, an upload before the restart must be refused. Without
        // one, this upload is what brings the local 10 into the cloud.
        EXPECT_EQ(game.Upload(), !hasSave) << "it restarts first";
        EXPECT_EQ(game.MoneyInCloud(), hasSave ? 500 : 10);
        if (!hasSave) continue;
        // The notice names this very device, so it must not count as playing elsewhere, even while
        // the restart is still waiting for the player's tap.
        game.TellPresence(R"({"DeviceId":")" + Device::Identifier() + R"("})");
        game.Run(2_s);
        EXPECT_TRUE(G::User().MayUpload()) << "the player still plays here";
        game.Tap("buttonOK");
        game.Run(1_s);
        EXPECT_EQ(game.ended, EndKind::Restart);
    }
}

// The sign-in service tells of a new player and of the linked account in no fixed order.
TEST(UserManager, LooksForTheSaveOfWhoeverSignsIn) {
    for (bool isAccountFirst : {true, false}) {
        AccountGame game;
        game.StartAll();
        game.Run(5_s);
        // The save is stored for the id that the game object holds at that moment, so the id is
        // changed first. The 500 then belong to ann and not to the guest who was signed in at the
        // start.
        game.userId = "ann";
        game.SaveInCloud(500);

        SignedInUser ann{.Id = "ann"};
        // Exactly one of the two OnConnected calls runs in each pass, either before or after
        // OnLoggedOn. Both orders must end with ann's save loaded and the restart offered.
        if (isAccountFirst) G::Firebase().OnConnected(ann, {});
        G::Firebase().OnLoggedOn(ann);
        if (!isAccountFirst) G::Firebase().OnConnected(ann, {});
        game.Run(2_s);
        EXPECT_EQ(G::Data().UserData->Player.Money, 500) << "account first: " << isAccountFirst;
        EXPECT_TRUE(game.IsAsking());
    }
}

// ---- On a full disk

namespace {

// Gives the full-disk tests a folder from an earlier run with room to spare, because a first start
// could not store its downloads on a full disk.
std::filesystem::path PlayOnce() {
    AccountGame game;
    game.StartAll();
    game.Run(15_s);  // until the device has the music as well
    return game.LeaveFolder();
}

// There is no room for their files.
void HoldUpChapters(AccountGame& game) {
    // Posts still reach the server, so logins and uploads work. Other requests are given an
    // endless delay and never complete, which keeps downloads from adding write errors of their
    // own.
    game.backend.Otherwise([&game](const FakeWeb::Request& request) {
        return request.isPost ? game.server.Handle(request) : FakeWeb::Response{.delay = Seconds(INFINITY)};
    });
}

}  // namespace

// Plays with money 30 that can't be written to the disk and expects the next run to get it back
// from the cloud. The flag chooses between an upload whose response is awaited and one that is
// sent off at quitting.
static void PlayOnAFullDisk(bool isAnswered) {
    std::filesystem::path left = PlayOnce();
    {
        // Declared before the game and filled after it: the game can still open its folder with
        // room to spare, and, as locals are destroyed in reverse order, the device stays full
        // until the game is gone.
        std::optional<FullDevice> full;
        AccountGame game(left);
        full.emplace();
        HoldUpChapters(game);
        game.ExpectError("writing the preferences");
        game.StartAll();
        game.Run(5_s);
        EXPECT_EQ(G::User().UserID(), game.userId);
        EXPECT_EQ(G::Data().UserData->Player.Money, 10);

        // The disk still has the 10 from before. From here on the 30 exist only in memory, and the
        // flush below must admit that it failed.
        G::Data().UserData->Player.Money = 30;
        game.Run(3.1_s);
        EXPECT_FALSE(Preferences::FlushAndWait());
        game.Run(3_s);
        ASSERT_TRUE(game.IsAsking());
        EXPECT_EQ(game.TextOf("UIPopupConfirmation/textTitle"), "No room on the shelf");
        game.Tap("buttonOK");
        game.Run(6_s);
        // The notice was confirmed, and the writes go on failing, yet it must not come back within
        // this run.
        EXPECT_FALSE(game.IsAsking()) << "once is enough";
        if (isAnswered)
            ASSERT_TRUE(game.Upload());
        else
            Application::RaiseQuit();  // which uploads, too
        left = game.LeaveFolder();
    }
    AccountGame game(left);  // there is room again
    game.StartAll();
    game.Run(5_s);
    // The preferences on the disk are older than the cloud, so starting from them without asking
    // would throw the 30 away.
    EXPECT_EQ(G::Data().UserData->Player.Money, 30) << "the cloud is ahead";
    Application::RaiseQuit();
    // Once the newer save is taken and the game has quit with room on the disk, the marker has to
    // be gone.
    EXPECT_FALSE(std::filesystem::exists(game.folder / "cloud-is-ahead"));
}

TEST(UserManager, PlaysOnWithTheSavedGameOnAFullDisk) {
    PlayOnAFullDisk(true);
    PlayOnAFullDisk(false);
}

// It would be asked for again after each restart.
TEST(UserManager, RestartsForASaveOnceItFindsRoom) {
    AccountGame game(PlayOnce());
    Preferences::SetRecord("UserData", game.Save("former", 10));
    // The record of "former" has to be on the disk before the disk is filled, or the game would
    // not have this save to play on with.
    Preferences::FlushAndWait();
    UserData save = game.Save(game.userId, 500);
    save.Player.PrivacyAgreementAccepted = true;
    game.SaveInCloud(save);
    HoldUpChapters(game);
    std::optional<FullDisk> full(std::in_place);
    game.ExpectError("writing the preferences");
    game.StartAll();
    game.Run(5_s);
    EXPECT_EQ(game.authResults, "+") << "the player need not wait";
    // The cloud's 500 are known but can't be stored, so the player goes on with the 10 instead of
    // being sent into a restart that would find the same old record.
    EXPECT_EQ(G::Data().UserData->Player.Money, 10);
    game.Tap("buttonOK");
    game.Run(5_s);
    EXPECT_FALSE(game.IsAsking());

    full.reset();
    // With room again, the game must try the cloud save anew by itself, without a new sign-in, and
    // only now offer the restart.
    game.Run(31_s);
    EXPECT_EQ(G::Data().UserData->Player.Money, 500);
    game.Tap("buttonOK");
    game.Run(1_s);
    EXPECT_EQ(game.ended, EndKind::Restart);
}

// ---- One device at a time

TEST(UserManager, AsksWhereToPlayBeforeItUploads) {
    struct Case {
        const char* button;
        double experience, earned;  // on this device
        double money;               // in the cloud at the end
    };
    // The device's game of 10 wins only if the player stays and has something to show for it: 70
    // of experience, or 3 in the statistic with no experience at all. With neither, staying takes
    // the 500, and signing out leaves the 500 in the cloud untouched.
    const Case cases[] = {{"buttonOK", 0, 0, 500},
                          {"buttonOK", 70, 0, 10},
                          {"buttonOK", 0, 3, 10},
                          {"buttonCancel", 70, 0, 500}};
    for (const Case& c : cases) {
        SCOPED_TRACE(std::string(c.button) + " with " + std::to_string(c.experience) + ", " +
                     std::to_string(c.earned));
        bool stays = std::string(c.button) == "buttonOK";
        AccountGame game;
        UserData save = game.Save(game.userId, 10);
        save.Player.TotalExp = c.experience;
        save.StatisticSaveList.push_back(
            std::make_shared<StatisticSave>(StatisticSave{"NumOfVivuzivReceived", c.earned}));
        Preferences::SetRecord("UserData", save);
        game.PlayElsewhere();
        game.StartAll();
        ASSERT_TRUE(game.RunUntil([&] { return game.IsAsking(); }));
        // Over five minutes without an answer must not count as one: nothing is uploaded and the
        // cloud keeps its 500.
        game.Run(310_s);
        EXPECT_FALSE(game.Upload());
        EXPECT_EQ(game.MoneyInCloud(), 500);

        game.Tap(c.button);
        game.Run(2_s);
        EXPECT_EQ(game.authResults, stays ? "+" : "-");
        EXPECT_EQ(game.Upload(), c.money == 10);
        EXPECT_EQ(game.MoneyInCloud(), c.money);
        EXPECT_EQ(game.IsAsking(), c.money == 500) << "whether it restarts";
        // Signing out removes the record of the player from the device, while staying keeps it
        // whichever of the two saves is chosen.
        EXPECT_EQ(Preferences::Has("UserData"), stays);
    }
}

TEST(UserManager, TakesWhatTheOtherDeviceSavesUntilItStops) {
    AccountGame game;
    game.PlayElsewhere();
    game.StartAll();
    game.Run(5_s);
    // The login that the tap sends is answered after 3 s, and the other device stores its 600
    // after 2 s. The save must therefore be loaded after that answer; one loaded at the time of
    // the question would still say 500.
    game.backend.On("User", "login", [&](const FakeWeb::Request& request) {
        FakeWeb::Response response = game.server.Handle(request);
        response.delay = 3_s;
        return response;
    });
    game.Tap("buttonOK");
    game.Run(2_s);
    game.SaveInCloud(600);
    game.Run(5_s);
    EXPECT_EQ(G::Data().UserData->Player.Money, 600);
}

// The start waits for the choice, and without one nothing would be uploaded.
TEST(UserManager, GoesOnHereWhenTheBackKeyAnswers) {
    AccountGame game;
    game.PlayElsewhere();
    game.StartAll();
    game.Run(5_s);
    ASSERT_TRUE(game.IsAsking());
    EXPECT_EQ(game.authResults, "");
    // Closing the question with the back key has to count as staying, just as buttonOK does.
    game.Key("Escape");
    game.Run(2_s);
    EXPECT_EQ(game.authResults, "+");
    EXPECT_TRUE(G::User().MayUpload());
}

// Money is earned and spent without any experience.
TEST(UserManager, KeepsWhatWasPlayedSinceItsUploadWhenAnotherDeviceOnlyLookedIn) {
    for (bool stays : {true, false}) {
        SCOPED_TRACE(stays ? "stays" : "signs out and in again");
        std::filesystem::path left;
        {
            AccountGame game;
            Services::SignIn().Link({.Provider = "google.com"}, {});
            game.StartAll();
            game.Run(5_s);
            ASSERT_TRUE(game.Upload());
            bool isAway = false;
            game.backend.On("", "save", [&](const FakeWeb::Request& request) {
                // The first save reaches the server but its response is lost, so the cloud has 20
                // while the device believes that the upload failed. After isAway is set, the
                // upload at quitting doesn't arrive at all.
                if (!isAway) game.server.Handle(request);
                return FakeWeb::Response{.error = WebError::Connection};
            });
            G::Player().AddCurrencyValue(CurrencyType::Money, 10);
            game.ExpectError("Save to cloud failed");
            ASSERT_FALSE(game.Upload()) << "the response is lost";
            // This makes 30 on the device against 20 in the cloud, with no experience gained that
            // could tell which one is ahead.
            G::Player().AddCurrencyValue(CurrencyType::Money, 10);
            isAway = true;
            Application::RaiseQuit();
            LoginRequest request;
            request.UserId = game.userId;
            request.DeviceId = "elsewhere";
            // The other device claims the account without saving anything, so the cloud still has
            // the 20 that came from here.
            request.UpdateDeviceId = true;
            game.SendRequest<void>(request);
            left = game.LeaveFolder();
        }
        {
            AccountGame game(left);
            ASSERT_EQ(game.MoneyInCloud(), 20);
            game.StartAll();
            game.Run(5_s);
            game.Tap(stays ? "buttonOK" : "buttonCancel");
            game.Run(2_s);
            EXPECT_EQ(game.IsAsking(), !stays) << "whether it restarts";
            left = game.LeaveFolder();
        }
        // An optional, because the case of signing out needs one more restart, for which the game
        // is ended and built again on the same folder.
        std::optional<AccountGame> game(std::in_place, left);
        game->StartAll();
        game->Run(5_s);
        if (!stays) {
            // After the sign-out the device is with somebody else. Signing in to the account again
            // must bring back the 30 that were kept on the device, not the 20 of the cloud.
            Services::SignIn().SignIn({.Provider = "google.com"}, {});
            game->Run(5_s);
            game->Tap("buttonOK");  // still on another device
            game->Run(2_s);
            EXPECT_TRUE(game->IsAsking()) << "it restarts";
            game->LeaveFolder();
            game.reset();
            game.emplace(left);
            game->StartAll();
            game->Run(5_s);
        }
        EXPECT_EQ(G::Data().UserData->Player.Money, 30);
        EXPECT_TRUE(game->Upload());
        // The helper looks up the cloud by this id, which has to be the player who is signed in
        // now.
        game->userId = G::User().UserID();
        EXPECT_EQ(game->MoneyInCloud(), 30);
    }
}

// Its file is damaged, or the process ended in the middle of a sign-out.
TEST(UserManager, AsksTheServerAlsoWhenTheSignInIsLost) {
    for (const char* button : {"buttonOK", "buttonCancel"}) {
        SCOPED_TRACE(button);
        bool stays = std::string(button) == "buttonOK";
        AccountGame game;
        // Only the sign-in service forgets the player; the record on the device stays. The frames
        // let the sign-out take effect before the game starts.
        Services::SignIn().SignOut();
        game.Frames(2);
        game.PlayElsewhere();
        game.StartAll();
        game.Run(5_s);
        ASSERT_TRUE(game.IsAsking());
        EXPECT_FALSE(game.Upload());
        game.Tap(button);
        game.Run(2_s);
        // Neither answer may write the local game over the cloud's. Staying signs the player in
        // again and keeps a record, leaving removes both, and each ends in a restart.
        EXPECT_EQ(game.MoneyInCloud(), 500);
        EXPECT_EQ(G::User().IsLoggedOn(), stays);
        EXPECT_EQ(Preferences::Has("UserData"), stays);
        EXPECT_TRUE(game.IsAsking()) << "it restarts";
    }
}

TEST(UserManager, KeepsWhatWasPlayedSinceItReceivedTheGame) {
    std::filesystem::path left;
    {
        AccountGame game;
        // Without a record of its own the device receives the 500 from the cloud, which is the
        // starting point for telling later what was played here.
        Preferences::Delete("UserData");
        game.PlayElsewhere();
        game.StartAll();
        game.Run(5_s);
        game.Tap("buttonOK");
        game.Run(2_s);
        ASSERT_TRUE(game.IsAsking()) << "it restarts";
        left = game.LeaveFolder();
    }
    {
        AccountGame game(left);
        game.StartAll();
        game.Run(5_s);
        ASSERT_EQ(G::Data().UserData->Player.Money, 500);
        // Gives 530 on this device. The other device then claims the game with its 500, and the 30
        // played here since the transfer must still win when the player stays.
        G::Player().AddCurrencyValue(CurrencyType::Money, 30);
        Application::RaiseQuit();
        game.PlayElsewhere();
        left = game.LeaveFolder();
    }
    AccountGame game(left);
    game.StartAll();
    game.Run(5_s);
    game.Tap("buttonOK");
    game.Run(2_s);
    EXPECT_EQ(G::Data().UserData->Player.Money, 530);
}

TEST(UserManager, StopsWhenThePlayerGoesOnElsewhere) {
    struct Case {
        const char* presence;
        bool isElsewhere;
    };
    // Only an object whose DeviceId is a non-empty string of another device may stop the game. A
    // missing, empty or wrongly typed id, a bare string and null have to be ignored, or a broken
    // notice would lock the player out.
    const Case cases[] = {
        {R"({"DeviceId":"elsewhere","UserId":"x"})", true},
        {R"({"DeviceId":""})", false},
        {R"({"UserId":"x"})", false},
        {R"({"DeviceId":[1]})", false},
        {R"("elsewhere")", false},
        {"null", false},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.presence);
        AccountGame game;
        game.StartAll();
        game.Run(5_s);
        ASSERT_TRUE(game.Upload());
        size_t uploads = game.Uploads().size();

        game.TellPresence(c.presence);
        game.Run(2_s);
        EXPECT_EQ(game.IsAsking(), c.isElsewhere);
        EXPECT_EQ(game.Upload(), !c.isElsewhere);
        if (!c.isElsewhere) continue;
        game.Tap("buttonOK");
        game.Run(2_s);
        // The sign-out that follows must not upload, since that would overwrite what the other
        // device has saved by now.
        EXPECT_EQ(game.Uploads().size(), uploads);
        EXPECT_FALSE(Preferences::Has("UserData"));
        EXPECT_EQ(game.ended, EndKind::Restart) << "without another notice";
    }
}

// ---- Signing out

// Since the last upload much may have been played, and nobody can sign in as a guest a second time.
TEST(UserManager, KeepsTheGameOfWhoIsSignedOutUnasked) {
    struct Case {
        const char* name;
        bool isGuest;
        double experience;  // the cloud has 50, and 500 of money
        double money;       // after the next sign-in
    };
    // The guest keeps the 10, as no account could bring them back. For an account the experience
    // decides: 70 against the cloud's 50 keeps the 10, and 30 against 50 takes the 500.
    const Case cases[] = {
        {"a guest", true, 70, 10}, {"ahead of the cloud", false, 70, 10}, {"behind it", false, 30, 500}};
    for (const Case& c : cases) {
        SCOPED_TRACE(c.name);
        std::filesystem::path left;
        std::string ann;
        {
            AccountGame game;
            ann = game.userId;
            if (!c.isGuest) Services::SignIn().Link({.Provider = "google.com"}, {});
            game.StartAll();
            game.Run(5_s);
            G::Data().UserData->Player.TotalExp = c.experience;
            game.TellPresence(R"({"DeviceId":"elsewhere"})");
            game.Run(2_s);
            game.Tap("buttonOK");
            game.Run(2_s);
            // Stored after the sign-out, as if the other device had played on. The choice between
            // the two saves can thus only be made at the next sign-in.
            UserData further = game.Save(ann, 500);
            further.Player.TotalExp = 50;
            game.SaveInCloud(further);
            EXPECT_EQ(game.ended, EndKind::Restart);
            left = game.LeaveFolder();
        }
        AccountGame game(left);
        game.StartAll();
        game.Run(5_s);
        // The next run begins as a new guest in all the cases. A former guest's game passes to
        // that new id at once, but an account's game must stay hidden until its owner signs in.
        EXPECT_NE(G::User().UserID(), ann);
        if (!c.isGuest) {
            EXPECT_EQ(G::Data().UserData->Player.Money, 0) << "the game of another player";
            Services::SignIn().SignIn({.Provider = "google.com"}, {});
            game.Run(5_s);
            EXPECT_EQ(G::User().UserID(), ann);
        }
        EXPECT_EQ(G::Data().UserData->Player.Money, c.money);
        // The save taken over has to carry the id of whoever is signed in now, which for the guest
        // differs from the one it was saved under.
        EXPECT_EQ(G::Data().UserData->User.UserId, G::User().UserID());
        EXPECT_TRUE(game.IsAsking()) << "it restarts with that game";
    }
}

TEST(UserManager, UploadsBeforeAnOrdinaryLogoutOnly) {
    struct Case {
        const char* name;
        Action leave;
        double moneyInCloud;
    };
    // The cloud has 10 when the player leaves. A log-out adds the 20. In the second case the
    // running upload carries 20 and the money changes to 30 after it, so another one must follow.
    // A deleted account uploads nothing and stays at 10.
    const Case cases[] = {
        {"log-out", [] { G::User().Logout(); }, 20},
        {"while another upload runs",
         [] {
             G::Data().SaveToCloud();
             G::Data().UserData->Player.Money = 30;
             G::User().Logout();
         },
         30},
        {"deleted account", [] { G::Firebase().DeleteAccount(); }, 10},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.name);
        AccountGame game;
        game.StartAll();
        game.Run(5_s);
        ASSERT_TRUE(game.Upload());
        G::Data().UserData->Player.Money = 20;
        game.backend.On("CloudSave", "save", [&](const FakeWeb::Request& request) {
            FakeWeb::Response response = game.server.Handle(request);
            // Keeps the first upload of the second case unanswered when Logout is called, and
            // still leaves time within the 4 s for two uploads in a row.
            response.delay = 0.8_s;
            return response;
        });
        c.leave();
        game.Run(4_s);
        EXPECT_EQ(game.MoneyInCloud(), c.moneyInCloud);
        EXPECT_FALSE(G::User().IsLoggedOn());
        EXPECT_FALSE(Preferences::Has("UserData"));
        EXPECT_TRUE(game.IsAsking());
    }
}

// An account can be signed in to again; a guest who logs out is gone for good, as with a connection.
TEST(UserManager, GivesTheNextGuestNothingOfOneWhoLoggedOut) {
    for (bool isGuest : {true, false}) {
        SCOPED_TRACE(isGuest ? "a guest" : "an account");
        std::filesystem::path left;
        {
            AccountGame game;
            if (!isGuest) Services::SignIn().Link({.Provider = "google.com"}, {});
            game.StartAll();
            game.Run(5_s);
            // The upload at log-out gets no response, so the game of 10 is left on the device
            // alone when the wait for it ends.
            game.backend.On("CloudSave", "save", {.delay = 1000_s});
            G::User().Logout();
            game.Run(12_s);
            ASSERT_FALSE(G::User().IsLoggedOn());
            left = game.LeaveFolder();
        }
        AccountGame game(left);
        game.StartAll();
        game.Run(5_s);
        // Neither kind of player may leave the 10 to the next guest. For the account they are only
        // put by, and come back once it signs in again.
        EXPECT_EQ(G::Data().UserData->Player.Money, 0);
        if (isGuest) continue;
        Services::SignIn().SignIn({.Provider = "google.com"}, {});
        game.Run(5_s);
        EXPECT_EQ(G::Data().UserData->Player.Money, 10);
    }
}

TEST(UserManager, KeepsTheGameOfAnAccountWhoseDeletionGetsNoResponse) {
    AccountGame game;
    Services::SignIn().Link({.Provider = "google.com"}, {});
    game.StartAll();
    game.Run(5_s);
    // A copy, because the sign-out below clears the manager's own save, and the archive is
    // searched by this player.
    UserSave ann = G::User().Save();
    FakeService::Of(Services::SignIn()).Next("DeleteUser", {}, 1000_s);
    G::Firebase().DeleteAccount();
    // Changed after the deletion was asked for. As nobody confirmed the deletion, the archive must
    // have this latest state and not an earlier one.
    G::Player().Save().Money = 500;
    G::User().Logout();
    game.Run(12_s);
    ASSERT_FALSE(G::User().IsLoggedOn());
    CloudData archived = ArchivedSaves::Find(ann);
    ASSERT_TRUE(archived.UserData);
    EXPECT_EQ(archived.UserData->Player.Money, 500);
    EXPECT_FALSE(G::Firebase().isFirebaseAccountDeleted) << "the player would be told so";
}

TEST(UserManager, LeavesNothingOfADeletedAccount) {
    AccountGame game;
    game.StartAll();
    game.Run(5_s);
    ArchivedSaves::Keep({G::Data().ConfigData, G::Data().UserData});
    Preferences::SetText("UncountedVotes", "[]");
    // Gives the player a challenge save for the same pair, 7 and 19, that the path of the score is
    // made of.
    G::Data().UserData->GetLevelMenuChallengeSave(7, 19);
    std::string score = Leaderboards::PathOf(7, 19) + "/" + G::User().UserID();
    Leaderboards::Database().Write(score, "1");
    for (int i = 0; i < 2; ++i) G::Firebase().DeleteAccount();  // with a double tap
    game.Run(3_s);
    // Begins as true so that the test fails if the read is never answered. The callback needs the
    // frame below to run.
    bool isLeft = true;
    Leaderboards::Database().Read(
        score, [&](ServiceResult, DatabaseEntry entry) { isLeft = !entry.value.IsNull(); });
    game.Frame();
    EXPECT_FALSE(isLeft) << "on the leaderboards";
    EXPECT_TRUE(Preferences::Has("UncountedVotes")) << "they may be another player's";
    Preferences::Delete("UncountedVotes");
    // Goes through all the records left on the device, so an archived copy would be found under
    // whatever key it was kept.
    for (const std::string& key : Preferences::Keys()) EXPECT_FALSE(ArchivedSaves::Holds(key)) << key;
}

// On another device, or on this one when the game ended before the response.
TEST(UserManager, ForgetsThePlayerWhoWasDeletedMeanwhile) {
    AccountGame game;
    User deleted;
    deleted.IsDeleted = true;
    // The server marks the player as deleted before the game starts, while the device still has
    // the record and the sign-in.
    game.server.saved.Write("users", game.userId, deleted);
    game.StartAll();
    game.Run(5_s);
    EXPECT_TRUE(game.IsAsking()) << "it tells, and restarts";
    EXPECT_GT(FakeService::Of(Leaderboards::Database()).Count("Remove"), 0) << "the best scores go as well";
    EXPECT_FALSE(Preferences::Has("UserData"));
    for (const std::string& key : Preferences::Keys()) EXPECT_FALSE(ArchivedSaves::Holds(key)) << key;
}

// It would be lost with the game that the device forgets, and given to the next player.
TEST(UserManager, SignsOutOnlyAfterThePurchaseThatCameMeanwhile) {
    AccountGame game;
    game.StartAll();
    game.Run(5_s);
    int uploads = 0;
    game.backend.On("CloudSave", "save", [&](const FakeWeb::Request& request) {
        // The first upload is under way for 2 s when the purchase comes after 1 s, so it lacks the
        // receipt. The second fails, and only a further one can carry it. Signing out after either
        // of the first two would lose the purchase.
        if (++uploads == 2) return FakeWeb::Response{.error = WebError::Connection};
        FakeWeb::Response response = game.server.Handle(request);
        response.delay = 2_s;
        return response;
    });
    game.ExpectError("Save to cloud failed");
    G::User().Logout();
    game.Run(1_s);
    G::ThirdParty()->IAP.Buy("vivuziv_jar");
    EXPECT_TRUE(game.RunUntil([] { return !G::User().IsLoggedOn(); }));
    // Asks the server directly, because after the sign-out the device no longer has the save in
    // which the receipt could be looked up.
    CloudLoadRequest load;
    load.UserId = game.userId;
    std::shared_ptr<UserData> save = game.SendRequest<CloudData>(load).MessageBody.UserData;
    ASSERT_TRUE(save);
    EXPECT_EQ(save->Player.Receipts.size(), 1u);
}

// Ann has signed out before the store's response. It comes while a guest buys the same.
TEST(UserManager, KeepsAPurchaseForItsBuyerWhenOthersBuyTheSame) {
    struct Case {
        const char* name;
        ServiceResult result;
        size_t given;
    };
    // The purchase of ann must count in neither case: the guest ends with one receipt for their
    // own payment, or with none after cancelling. Matching by product alone would give 2 or 1.
    for (const Case& c : {Case{"pays", {}, 1}, Case{"changes their mind", ServiceResult::Cancelled(), 0}}) {
        SCOPED_TRACE(c.name);
        AccountGame game;
        game.StartAll();
        game.Run(5_s);
        FakeService::Of(Services::Store()).Next("Buy", c.result);
        G::ThirdParty()->IAP.Buy("vivuziv_jar");
        game.Run(1_s);
        // It has the same product but another buyer, and it arrives outside the answer to the
        // guest's own Buy.
        Services::Store().OnUnfinished(
            {.completed = true, .productId = "vivuziv_jar", .transactionId = "of ann", .buyerId = "ann"});
        game.Run(1_s);
        EXPECT_EQ(G::Data().UserData->Player.Receipts.size(), c.given);
    }
}

TEST(UserManager, SignsOutWithoutAConnectionAfterAWhile) {
    AccountGame game;
    game.StartAll();
    game.Run(5_s);
    game.backend.On("CloudSave", "save", {.delay = 1000_s});
    G::User().Logout();
    // The wait for the last upload must last more than 9 s and end before 12 s. The 12 s that
    // other tests allow after a log-out without a response rest on this limit.
    game.Run(9_s);
    EXPECT_TRUE(G::User().IsLoggedOn());
    game.Run(3_s);
    EXPECT_FALSE(G::User().IsLoggedOn());
}
