/*
 * Checks how the player's records are kept on the device and exchanged with the cloud, above all
 * that no failure loses progress. Most tests start a PlayerGame with a fake backend, change a
 * record, let time pass, and then look at the preferences, at the file on the disk or at the
 * uploads. Records go from memory into the preferences and from there into a file, and the helpers
 * below look at either side of that last step. A finished cloud load replaces the records and
 * stops saving until the game restarts.
 */
#include "saves/DataManager.h"

#include <gtest/gtest.h>
#include <sys/time.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <optional>

#include "accounts/UserManager.h"
#include "backend/GameDBEngine.h"
#include "backend/records/CloudSave.h"
#include "economy/player/PlayerManager.h"
#include "platform/app/Application.h"
#include "platform/data/Folders.h"
#include "platform/data/Locales.h"
#include "platform/data/Preferences.h"
#include "platform/data/PreferencesFile.h"
#include "platform/text/Random.h"
#include "saves/ArchivedSaves.h"
#include "saves/Transaction.h"
#include "support/FullDisk.h"
#include "support/KilledGame.h"
#include "support/PlayerGame.h"

namespace {

// A save as another device left it in the cloud.
std::string CloudResponse(const std::string& userId, double money) {
    // Config and user data come together. The language differs from that of the device, so a test
    // can see that both records were taken.
    APIResponse<CloudData> response;
    response.MessageBody.UserData = std::make_shared<UserData>();
    response.MessageBody.UserData->User.UserId = userId;
    response.MessageBody.UserData->Player.Money = money;
    response.MessageBody.ConfigData = std::make_shared<ConfigData>(ConfigData{.Lang = "DE"});
    return WriteJson(response);
}

// Opens the file anew, past the values that Preferences holds in memory, so it shows only what has
// really been written.
PreferencesFile DiskFile() {
    return PreferencesFile(Folders::Persistent() + "/preferences.db");
}

// What the next start would find if the process ended now.
UserData UserOnDisk() {
    PreferenceValues values = DiskFile().Load();
    return ReadJson<UserData>(*std::get<SharedText>(values["UserData"]));
}
double MoneyOnDisk() {
    return UserOnDisk().Player.Money;
}
// Waits for pending writes first, so it tells whether a save was made at all. UserOnDisk does not
// wait and is for tests in which the file must be complete already.
UserData SavedUser() {
    Preferences::FlushAndWait();
    return UserOnDisk();
}
double SavedMoney() {
    return SavedUser().Player.Money;
}

// What a callback was told, if anything.
struct Result {
    // Has three states: empty means the callback has not come yet. So EXPECT_FALSE(said) asks
    // whether it is still silent, while a comparison with false asks whether it reported a
    // failure.
    std::optional<bool> said;
    // The callback points to this object, which therefore has to stay in place until the callback
    // has come.
    Callback<bool> Callable() {
        return [this](bool success) { said = success; };
    }
};

// A successful answer without a body: the cloud says that it holds nothing, which is something
// else than a failure.
const std::string NoSave = R"({"ResponseCode":0,"MessageType":"load"})";

}  // namespace

// ---- On the device

TEST(DataManager, KnowsTheLanguageBeforeTheFirstEngineIsReady) {
    PlayerGame game;
    Locales::Select("fr");
    Preferences::SetRecord("ConfigData", ConfigData{.Lang = "DE"});
    std::string language;
    // Hooked in before the start, at the moment the first engine reports ready. The saved language
    // must be there by then and win over the "fr" of the device.
    G::GameDB().OnInitialized += Callback<IEngine&>([&] { language = G::Data().ConfigData->Lang; });
    game.Start();
    EXPECT_EQ(language, "DE");
}

TEST(DataManager, ANewPlayerReadsTheLanguageOfTheDevice) {
    PlayerGame game;
    Locales::Select("fr");
    game.Start();
    EXPECT_EQ(G::Data().ConfigData->Lang, "FR");
    EXPECT_EQ(Locales::Selected().code, "fr");
}

TEST(DataManager, SavesEveryThreeSecondsAndWhenTheGamePausesOrEnds) {
    PlayerGame game;
    game.Start();
    EXPECT_TRUE(Preferences::Has("ConfigData") && Preferences::Has("DeviceData")) << "at the start";

    G::Data().UserData->Player.Money = 10;
    game.Run(3.1_s);
    EXPECT_EQ(SavedMoney(), 10);

    // An engine that has its turn after this one
    G::User().OnPaused += Callback<IEngine&>([] { G::Data().UserData->Player.Money = 20; });
    Application::ReportPause(true);
    game.Frame();
    // Read without waiting for the writer: once the frame is over, the process may be killed. The
    // change was made by another engine's pause handler, so the save has to come after that one.
    EXPECT_EQ(MoneyOnDisk(), 20);

    G::Data().UserData->Player.Money = 30;  // a reward that arrived meanwhile
    // No frame follows a quit, so the file must be written by the time this call returns.
    Application::RaiseQuit();
    EXPECT_EQ(MoneyOnDisk(), 30);
}

TEST(DataManager, AFullDiskKeepsTheLastSaveThatFoundRoom) {
    PlayerGame game;
    game.Start();
    G::Data().UserData->Player.Money = 10;
    G::Data().Save();
    EXPECT_EQ(SavedMoney(), 10);

    // An optional, so that the disk can get room again in the middle of the test.
    std::optional<FullDisk> full(std::in_place);
    game.ExpectError("writing the preferences");
    G::Data().UserData->Player.Money = 20;
    G::Data().Save();
    EXPECT_FALSE(Preferences::FlushAndWait());
    full.reset();
    EXPECT_EQ(MoneyOnDisk(), 10);

    // The game itself tries again with its next save after three seconds; nobody has to ask for
    // it.
    game.Run(3.1_s);
    EXPECT_EQ(SavedMoney(), 20);
}

// A child process saves without end until a timer kills it, each time at another moment.
TEST(DataManager, AKillLosesNoCompletedSave) {
    TestGame game;  // for its folder; only the children play
    int completed = 0;
    for (int round = 0; round < 200; ++round) {
        // Through this pipe the child reports the number of each save that is complete on the
        // disk. If it dies between completing a save and reporting it, the disk is one ahead, so
        // the next child may find completed or completed + 1, but nothing else.
        int report[2];
        ASSERT_EQ(pipe(report), 0);
        // Fires once, at most about 5 ms after it is set. Nothing handles SIGALRM here, so it ends
        // the process wherever it happens to be.
        itimerval moment{{}, {0, Random().Range(1, 5000)}};
        pid_t child = fork();
        if (child == 0) {
            G::Data().InitializeEngine();
            UserData& data = *G::Data().UserData;
            int number = int(data.Player.Money);
            // Money and the 500 pairs are always set to the same number before a save. A differing
            // pair means that parts of two saves were mixed. The child then exits by itself, which
            // the parent tells from a kill by the signal.
            bool isWhole = std::all_of(data.KVPs.begin(), data.KVPs.end(),
                                       [&](auto& pair) { return pair->value == std::to_string(number); });
            if (!isWhole) _exit(1);
            for (bool isFirst = true;; ++number, isFirst = false) {
                // The first report comes before the timer is set, so the parent gets at least one
                // number from each child, and that is what the child found on the disk. Later ones
                // follow FlushAndWait, so they stand for finished saves.
                if (write(report[1], &number, sizeof number) < 0) _exit(1);
                if (isFirst) setitimer(ITIMER_REAL, &moment, nullptr);
                data.Player.Money = number + 1;
                for (int i = 0; i < 500; ++i)
                    data.GetKeyValue("key" + std::to_string(i))->value = std::to_string(number + 1);
                G::Data().Save();
                Preferences::FlushAndWait();
            }
        }
        // As long as the parent held a writing end itself, the reading loop below would never come
        // to the end of the pipe.
        close(report[1]);
        int found = -1;
        ASSERT_EQ(read(report[0], &found, sizeof found), ssize_t(sizeof found));
        EXPECT_TRUE(found == completed || found == completed + 1) << found << " after " << completed;
        completed = found;
        // Runs until the child is dead and the pipe is empty, which leaves the last reported
        // number in completed for the next round.
        while (read(report[0], &completed, sizeof completed) > 0) {
        }
        close(report[0]);
        int status = 0;
        waitpid(child, &status, 0);
        ASSERT_TRUE(WIFSIGNALED(status));
    }
}

TEST(DataManager, KeepsAnUnreadableSaveAside) {
    struct Case {
        const char* name;
        std::string saved;
        double moneyInBackup, moneyNow;
    };
    const Case cases[] = {
        {"cut off", R"({"Player":{"Money":5)", 0, 0},
        {"no JSON", "\x01\x02", 0, 0},
        {"of another form", R"({"Player":[1]})", 0, 0},
        {"nothing", "null", 0, 0},
        {"empty", "", 0, 0},
        {"a number", "5", 0, 0},
        {"with a backup", R"({"Player")", 70, 70},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.name);
        PlayerGame game;
        Preferences::SetText("UserData", c.saved);
        // Zero stands for no backup. Otherwise the damaged record has to be replaced by the
        // backup, while in the other cases the player starts with nothing.
        if (c.moneyInBackup) Preferences::SetText("UserData.BAK", R"({"Player":{"Money":70}})");
        game.ExpectError("UserData is damaged");
        game.Start();
        // The damaged text is kept unchanged, even where it is empty.
        EXPECT_EQ(Preferences::GetText("UserData.Damaged-1"), c.saved);
        EXPECT_EQ(G::Data().UserData->Player.Money, c.moneyNow);
        EXPECT_EQ(SavedMoney(), c.moneyNow);
    }
}

TEST(DataManager, KeepsAsideWhatIsNoTextEither) {
    PlayerGame game;
    Preferences::SetInt("UserData", 5);
    game.ExpectError("UserData is damaged");
    game.Start();
    EXPECT_EQ(Preferences::GetInt("UserData.Damaged-1"), 5);
}

TEST(DataManager, RestoresOnlyAWholeBackup) {
    PlayerGame game;
    game.Start();
    G::Data().UserData->Player.Money = 10;
    G::Data().Backup();
    G::Data().UserData->Player.Money = 20;
    std::string backup = Preferences::GetText("DeviceData.BAK");
    // With one record missing the backup is not whole, so nothing may be restored from the others
    // either: the money stays at 20.
    Preferences::Delete("DeviceData.BAK");
    EXPECT_FALSE(G::Data().Restore());
    EXPECT_EQ(G::Data().UserData->Player.Money, 20);
    Preferences::SetText("DeviceData.BAK", backup);
    backup = Preferences::GetText("UserData.BAK");
    // This time the records are all there, but one cannot be read. It has to be noticed before the
    // first of them is replaced.
    Preferences::SetText("UserData.BAK", R"({"Player":{"Money":[]}})");
    game.ExpectError("UserData.BAK is damaged");
    EXPECT_FALSE(G::Data().Restore());
    EXPECT_EQ(G::Data().UserData->Player.Money, 20);
    Preferences::SetText("UserData.BAK", backup);
    EXPECT_TRUE(G::Data().Restore());
    EXPECT_EQ(G::Data().UserData->Player.Money, 10);
    EXPECT_EQ(SavedMoney(), 10);
}

TEST(DataManager, NothingComesBackAfterASignOut) {
    PlayerGame game;
    game.Start();
    // The answer takes a second and the sign-out comes after half of it, so the load is still on
    // its way when the records are removed.
    game.backend.On("CloudSave", "load", {.body = CloudResponse("ann", 500), .delay = 1_s});
    Result load;
    G::Data().LoadFromCloud(load.Callable());
    game.Run(0.5_s);
    bool isReset = false;
    G::User().SetUserID("");
    G::Data().Reset([&] { isReset = true; });
    // Reset has called back before it returned, as no frame ran in between.
    EXPECT_TRUE(isReset);

    // Tries the ways a save could still happen: asked for, after three seconds and on a pause. The
    // late answer arrives during this time too, and must end as a failed load.
    G::Data().Save();
    game.Run(4_s);
    Application::ReportPause(true);
    game.Frame();
    EXPECT_EQ(load.said, false);
    for (const char* key : {"UserData", "ConfigData", "DeviceData"})
        EXPECT_FALSE(Preferences::Has(key)) << key;
}

// ---- In the cloud

TEST(DataManager, UploadsThePlayersRecords) {
    PlayerGame game;
    game.Start();
    game.backend.On("CloudSave", "", {.body = NoSave});
    G::Data().UserData->Player.Money = 10;
    Result result;
    G::Data().SaveToCloud(result.Callable());
    EXPECT_EQ(SavedMoney(), 10) << "on the device at once";
    game.Run(0.5_s);
    EXPECT_EQ(result.said, true);

    ASSERT_EQ(game.Uploads().size(), 1u);
    // Reads the body of the request back into records, so this checks what really goes to the
    // server.
    auto sent = ReadJson<APIRequest<CloudSaveRequest>>(game.Uploads()[0]->body).MessageBody;
    EXPECT_EQ(sent.UserId, "ann");
    EXPECT_EQ(sent.Data.UserData->Player.Money, 10);
    EXPECT_EQ(game.Uploads()[0]->body.find("FirstTimeLogin"), std::string::npos) << "stays on the device";

    // Just over 300 seconds: the second upload comes from the timer and not from a call.
    game.Run(301_s);
    EXPECT_EQ(game.Uploads().size(), 2u) << "every five minutes";
}

TEST(DataManager, CallsBackSynchronouslyWhenNothingCanBeUploaded) {
    struct Case {
        const char* name;
        Action prepare;
        // Counts the uploads after the second call. In the first case it is the one that was
        // already running; the call under test must add none.
        size_t uploads;
    };
    const Case cases[] = {
        {"another upload runs", [] { G::Data().SaveToCloud(); }, 1},
        {"a load runs", [] { G::Data().LoadFromCloud(); }, 0},
        {"an account is being linked", [] { G::User().IsRefreshing = true; }, 0},
        {"nobody is signed in", [] { G::User().SetUserID(""); }, 0},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.name);
        PlayerGame game;
        game.Start();
        game.backend.On("CloudSave", "", {.body = NoSave, .delay = 1_s});
        c.prepare();
        Result result;
        G::Data().SaveToCloud(result.Callable());
        // Checked before another frame runs, so the callback must have come within the call.
        EXPECT_EQ(result.said, false);
        game.Run(2_s);
        EXPECT_EQ(game.Uploads().size(), c.uploads);
    }
}

TEST(DataManager, UploadsNothingBeforeItIsKnownWhoPlays) {
    PlayerGame game;
    UserData saved;
    saved.User.UserId = "ann";
    Preferences::SetRecord("UserData", saved);
    // The start cannot finish without this answer. The user id is already read from the disk, but
    // nobody has confirmed it, and the saved id alone must not be enough for an upload.
    game.backend.On("GameDB", "", {.error = WebError::Connection});  // the start waits for it
    game.Begin();
    game.Run(2_s);
    ASSERT_EQ(G::Data().UserData->User.UserId, "ann");
    Result result;
    G::Data().SaveToCloud(result.Callable());
    EXPECT_EQ(result.said, false);
    game.Run(1_s);
    EXPECT_TRUE(game.Uploads().empty());
    EXPECT_FALSE(G::User().IsLoggedOn());
}

TEST(DataManager, TakesTheSaveFromTheCloud) {
    PlayerGame game;
    game.Start();
    game.backend.On("CloudSave", "load", {.body = CloudResponse("ann", 500), .delay = 1_s});
    // Holds back uploads, as another test shows, but not loads. A load that succeeds has to clear
    // it.
    G::User().IsRefreshing = true;
    Result first, second;
    G::Data().LoadFromCloud(first.Callable());
    G::Data().LoadFromCloud(second.Callable());
    game.Run(0.5_s);
    EXPECT_FALSE(second.said) << "it waits for the running one";
    game.Run(1_s);
    EXPECT_EQ(first.said, true);
    EXPECT_EQ(second.said, true);
    // The second call joined the running load instead of asking the server again, and both
    // callbacks were told the same result.
    EXPECT_EQ(game.backend.Requests("CloudSave", "load").size(), 1u);
    EXPECT_EQ(G::Data().UserData->Player.Money, 500);
    EXPECT_EQ(G::Data().ConfigData->Lang, "DE");
    EXPECT_EQ(SavedMoney(), 500);
    EXPECT_FALSE(G::User().IsRefreshing);
}

// It would write over the loaded game. The player may go on for long before he agrees to the restart.
TEST(DataManager, SavesNothingBetweenALoadAndTheRestart) {
    // An optional, so that the game can be replaced by a new one further down, as if the process
    // had been killed and started again.
    std::optional<PlayerGame> game(std::in_place);
    game->Start();
    game->backend.On("CloudSave", "load", {.body = CloudResponse("ann", 500)});
    G::Data().LoadFromCloud();
    game->Run(1_s);
    EXPECT_FALSE(G::Data().KeepsChanges());

    G::Data().AddTransaction(Transaction(CurrencyType::Money, -20));
    G::User().Save().DisplayName = "Ann";
    // Long enough for both timers, the save after three seconds and the upload after five minutes.
    game->Run(301_s);
    EXPECT_EQ(G::Player().Money(), 500) << "nobody pays for what is lost";
    Application::ReportPause(true);
    game->Frame();
    EXPECT_TRUE(game->Uploads().empty());
    EXPECT_EQ(SavedUser().User.DisplayName, "");

    G::Data().ArchiveSave();  // for a sign-out
    // The archive too must hold the loaded game and not the name that was set after the load.
    EXPECT_EQ(ArchivedSaves::Find(G::User().Save()).UserData->User.DisplayName, "");
    KilledGame killed;
    killed.Replace(game);
    game->Start();
    EXPECT_EQ(G::Player().Money(), 500);
    EXPECT_TRUE(G::Data().KeepsChanges());
}

TEST(DataManager, StaysWithTheRunningGameWhileTheDiskHasNoRoomForAnother) {
    PlayerGame game;
    game.Start();
    G::Data().UserData->Player.Money = 10;
    auto kept = std::make_shared<UserData>();  // ahead of the cloud's
    // More experience than the 0 in the cloud's save. So the load that succeeds at the end must
    // yield the 700 kept here and not the 500 from the cloud.
    kept->Player.TotalExp = 5;
    kept->Player.Money = 700;
    ArchivedSaves::Keep({std::make_shared<ConfigData>(), kept});
    G::Data().SetCloudLoadPending();
    G::Data().Save();
    Preferences::FlushAndWait();
    // One answer for each of the two loads below.
    for (int i = 0; i < 2; ++i) game.backend.On("CloudSave", "load", {.body = CloudResponse("ann", 500)});
    auto load = [&] {
        Result result;
        G::Data().LoadFromCloud(result.Callable());
        game.Run(1_s);
        return result.said;
    };

    std::optional<FullDisk> full(std::in_place);
    game.ExpectError("writing the preferences");
    // What was loaded could not be written, so a restart would not find it. The load counts as
    // failed and the running game goes on, still saving its changes.
    EXPECT_EQ(load(), false);
    EXPECT_TRUE(G::Data().KeepsChanges());
    EXPECT_EQ(G::Data().UserData->Player.Money, 10);
    EXPECT_TRUE(G::Data().IsCloudLoadPending()) << "it is to be asked again";
    EXPECT_TRUE(game.Uploads().empty());
    full.reset();
    G::Data().Save();
    EXPECT_EQ(SavedMoney(), 10);

    EXPECT_EQ(load(), true);
    EXPECT_EQ(SavedMoney(), 700);
    EXPECT_FALSE(G::Data().IsCloudLoadPending());
}

TEST(DataManager, AFailedLoadChangesNothing) {
    struct Case {
        const char* name;
        FakeWeb::Response response;
        // Null where no error may be logged: an answer that holds no save is in order, even though
        // the load reports false.
        const char* error;
    };
    const Case cases[] = {
        {"no response ever", {.delay = 10000_s}, "Unknown Error"},
        {"an error page", {.body = "<html>", .status = 500}, "Failed to parse JSON"},
        {"refused", {.body = R"({"ResponseCode":3,"ResponseDesc":"busy"})"}, "busy"},
        {"no save", {.body = NoSave}, nullptr},
        {"an empty save", {.body = R"({"ResponseCode":0,"MessageBody":{"UserData":{}}})"}, nullptr},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.name);
        PlayerGame game;
        game.Start();
        game.backend.On("CloudSave", "load", c.response);
        G::Data().UserData->Player.Money = 10;
        if (c.error) game.ExpectError(c.error);
        Result result;
        G::Data().LoadFromCloud(result.Callable());
        // Longer than a minute, in which the load has to give up on an answer that would take
        // 10000 seconds.
        game.Run(61_s);
        EXPECT_EQ(result.said, false);
        EXPECT_EQ(G::Data().UserData->Player.Money, 10);

        G::Data().UserData->Player.Money = 11;
        // A failed load must not leave saving switched off, so the next three-second save has to
        // store the 11.
        game.Run(4_s);
        EXPECT_EQ(SavedMoney(), 11) << "it saves again";
    }
}

TEST(DataManager, GivesNobodyTheSaveOfAnother) {
    PlayerGame game;
    game.Start("ann");
    game.backend.On("CloudSave", "load", [](const FakeWeb::Request& request) {
        // The answer depends on the user id in the request: 500 for the first player, 7 for the
        // others. So the money tells whose save was taken.
        std::string user = *request.json.Find("MessageBody")->Find("UserId")->AsText();
        return FakeWeb::Response{.body = CloudResponse(user, user == "ann" ? 500 : 7)};
    });
    Result result;
    G::Data().LoadFromCloud(result.Callable());
    // The player changes while the load for the first one is under way. The callback must still
    // come, with the second player's save.
    G::User().SetUserID("bob");
    game.Run(1_s);
    EXPECT_EQ(result.said, true);
    EXPECT_EQ(G::Data().UserData->Player.Money, 7);
}

// The device has a new record then, and the cloud may hold years of play.
TEST(DataManager, UploadsNothingBeforeItKnowsWhatTheCloudHolds) {
    struct Case {
        const char* name;
        const char* onDevice;  // none: the player has changed
        std::string inCloud;
        double moneyAfter;
    };
    const Case cases[] = {
        {"damaged, a save in the cloud", "{", CloudResponse("ann", 500), 500},
        {"damaged, none in the cloud", "{", NoSave, 10},
        {"damaged in part, a save in the cloud", R"({"Player":[1],"User":{"DisplayName":"Ann"}})",
         CloudResponse("ann", 500), 500},
        {"another player, a save in the cloud", nullptr, CloudResponse("ann", 500), 500},
        {"another player, none in the cloud", nullptr, NoSave, 10},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.name);
        PlayerGame game;
        if (c.onDevice) {
            // A damaged record has to make the game wait for the cloud by itself. For a change of
            // player the test sets that below.
            game.ExpectError("UserData");
            Preferences::SetText("UserData", c.onDevice);
        }
        game.Start();
        if (!c.onDevice) G::Data().SetCloudLoadPending();
        G::Data().UserData->Player.Money = 10;
        // Stands in the same order as the answers queued below: first the lost connection, then
        // the nine refusals. Each turn of the loop uses up one answer and expects its error.
        std::vector<std::string> errors = {"Unknown Error"};
        game.backend.On("CloudSave", "load", {.error = WebError::Connection});
        for (int code : {3, 5, 7, 8, 400, 401, 403, 404, 500}) {
            errors.push_back("refused with " + std::to_string(code));
            APIResult refusal{code, errors.back(), "", "load"};
            game.backend.On("CloudSave", "load", {.body = WriteJson(refusal)});
        }
        game.backend.On("CloudSave", "load", {.body = c.inCloud});
        game.backend.On("CloudSave", "save", {.body = NoSave});

        Result result;
        // The upload always follows a load attempt. As long as the load has not learned what the
        // cloud holds, the upload must be refused.
        auto loadAndSave = [&] {
            G::Data().LoadFromCloud();
            game.Run(1_s);
            G::Data().SaveToCloud(result.Callable());
            game.Run(1_s);
        };
        for (const std::string& error : errors) {
            game.ExpectError(error);
            loadAndSave();
            EXPECT_EQ(result.said, false) << "nobody has said what is there: " << error;
            EXPECT_TRUE(game.Uploads().empty());
        }

        // Now the cloud answers. If it holds a save, that one replaces the 10 and uploads stay
        // refused until the restart. If it says there is none, the 10 may go up.
        loadAndSave();
        EXPECT_EQ(result.said, c.moneyAfter == 10) << "else the game has to restart before";
        EXPECT_EQ(G::Data().UserData->Player.Money, c.moneyAfter);
    }
}

TEST(DataManager, RemembersWhatItDoesNotKnowOfTheCloud) {
    // Carries the contents of the file from the first game to the second. The block ends the first
    // one before the second is made.
    PreferenceValues left;
    {
        PlayerGame game;
        game.Start();
        G::Data().SetCloudLoadPending();
        Preferences::FlushAndWait();
        left = DiskFile().Load();
    }
    PlayerGame game;
    // Written before the start, so that the second game finds it like its own. It never calls
    // SetCloudLoadPending, so only the file can hold the upload back.
    DiskFile().Write(left);
    game.Start();
    G::Data().SaveToCloud();
    game.Run(1_s);
    EXPECT_TRUE(game.Uploads().empty());
}

// Instead of a save the server may send anything, and the detail of the failure is all of it.
TEST(DataManager, KeepsUnreadableResponsesOutOfTheLog) {
    PlayerGame game;
    game.Start();
    // The closing brace is missing, so the answer cannot be parsed. The expected error is logged,
    // but what the server sent must not be in it.
    game.backend.On("CloudSave", "load", {.body = R"({"Email":"ann@example.org")"});
    game.ExpectError("Failed to parse JSON");
    G::Data().LoadFromCloud();
    game.Run(1_s);
    for (const Log::Entry& entry : Log::Entries())
        EXPECT_EQ(entry.text.find("ann@example.org"), std::string::npos) << entry.text;
}
