/*
 * Plays the same account's game on two simulated devices. Each is a home folder with a link to one
 * server folder, so progress passes between them only through the cloud. StartOn ends the running
 * game and starts another; Connect signs in, Play sets the progress, and GoOn answers questions
 * and restarts until Ann's game is there. The tests disturb this path with lost responses, full
 * disks, old backups and other players, then compare coins, lines read and purchases. TwoShoppers
 * adds a store for each device and random acts, and checks that whatever was paid or given is
 * there exactly once.
 */
#include <gtest/gtest.h>

#include "accounts/InboxManager.h"
#include "accounts/ThirdPartyManager.h"
#include "accounts/UserManager.h"
#include "accounts/invites/InviteManager.h"
#include "backend/FirebaseManager.h"
#include "backend/GameDBEngine.h"
#include "core/engine/EventQueueEngine.h"
#include "core/records/save/UserData.h"
#include "dialogue/runtime/KD.h"
#include "economy/Wealth.h"
#include "economy/player/PlayerManager.h"
#include "economy/shop/GameItemManager.h"
#include "platform/data/Files.h"
#include "platform/data/Folders.h"
#include "platform/services/Services.h"
#include "platform/text/DeviceClock.h"
#include "platform/text/ParseNumber.h"
#include "platform/text/Random.h"
#include "saves/DataManager.h"
#include "story/managers/ChapterManager.h"
#include "support/AccountGame.h"
#include "support/ExpectLostNetwork.h"
#include "support/FullDevice.h"
#include "support/RememberingStore.h"

namespace {

// Home folders with one server between them.
struct TwoDevices : testing::Test {
    // One start of the game on one of them.
    struct Start : AccountGame {
        explicit Start(const std::filesystem::path& home) : AccountGame(home) {
            Services::UseOnlineServices("http://127.0.0.1:8377/world");
            // Two ways to lose a request. When isAway is set, the server never sees it. When
            // losesResponses is set, the server has already carried it out and only the device
            // believes that it failed. The delay is for responses that went through the server.
            backend.Otherwise([this](const FakeWeb::Request& request) {
                if (isAway) return FakeWeb::Response{.error = WebError::Connection};
                FakeWeb::Response response = server.Handle(request);
                if (losesResponses) response = {.error = WebError::Connection};
                response.delay = delay;
                return response;
            });
            AcceptAgreement();
        }
        ~Start() {
            // A killed game gets no quit, so whatever it would still save or upload at that moment
            // is missing.
            if (!isKilled) Application::RaiseQuit();
            ExpectLostNetwork(*this);
            LeaveFolder();
        }
        bool isAway = false, losesResponses = false, isKilled = false;
        Seconds delay;
    };

    // In memory, as the tests' own folders.
    std::filesystem::path folder = TestGame().folder.string() + "-devices";
    std::unique_ptr<Start> game;
    int starts = 0;

    ~TwoDevices() { Forget(); }
    // The game goes first, since its destructor still works in the folders. The number of starts
    // is kept, so the seeds, and with them the players' IDs, differ from those before.
    void Forget() {
        game.reset();
        std::filesystem::remove_all(folder);
    }

    // Ends the game on the other device before anything else, which lets it save and upload as it
    // quits. The preparation runs when the new game exists but has not started, so responses
    // registered there already meet the first requests.
    void StartOn(const std::string& device, const std::function<void()>& prepare = {}) {
        game.reset();
        std::filesystem::path home = folder / device, server = folder / "server";
        std::filesystem::create_directories(server);
        // True only when the folder is new, so the link to the server is made once. A folder
        // restored from a backup brings its own link.
        if (std::filesystem::create_directories(home))
            std::filesystem::create_directory_symlink(server, home / "server");
        game = std::make_unique<Start>(home);
        Random::Seed(uint64_t(++starts));  // a test's numbers begin alike, and so would the players' IDs
        if (prepare) prepare();
        game->StartAll();
        game->Run(8_s);  // until it has the music as well
    }
    // Ends the game, so that its files are complete, and leaves none running: the caller has to
    // start the next one. Links are copied as links; otherwise the backup would hold an old server
    // too, and restoring the device would turn back the cloud.
    void BackUp(const std::string& device) {
        game.reset();
        std::filesystem::remove_all(folder / "backup");
        std::filesystem::copy(
            folder / device, folder / "backup",
            std::filesystem::copy_options::recursive | std::filesystem::copy_options::copy_symlinks);
    }
    // Moves the backup into place, which uses it up: a second restore needs another BackUp.
    void RestoreBackup(const std::string& device) {
        game.reset();
        std::filesystem::remove_all(folder / device);
        std::filesystem::rename(folder / "backup", folder / device);
    }
    // Writes into the save directly. The experience says how far a game is, the money serves as a
    // mark by which the tests recognize whose game they see.
    void Play(double experience, double money) {
        G::Data().UserData->Player.TotalExp = experience;
        G::Data().UserData->Player.Money = money;
    }
    double Money() const { return G::Data().UserData->Player.Money; }

    // Taps through the beginning of chapter 1.
    void Read(int lines) {
        G::Chapter().GotoSubChapter(
            G::Chapter().GetChapter(ChapterManager::ChapterOneID)->FirstSubChapter->ID());
        auto isThere = [&] {
            if (game->IsShown("loadingDialogue/buttonPlay")) game->Tap("loadingDialogue/buttonPlay");
            return KD::isActive;
        };
        ASSERT_TRUE(game->RunUntil(isThere, 60_s));
        for (int i = 0; i < lines; ++i) {
            game->Run(2_s);
            game->ReadOn();
        }
    }
    double LinesRead() const { return G::Data().UserData->GetStatisticSave("LinesRead")->Value; }

    // What a player does until the game of the Google account is there, whatever comes between.
    int refusedQuestion = -1;  // the others are answered with yes
    int lostStep = -1;         // of all steps, before which the connection is lost for some seconds
    int questions = 0, steps = 0;
    std::string ann;
    std::string story;  // to read when it fails

    std::string network = "Google";
    // Signs in as the phone's side would report it. The account ID is the same on each network, so
    // the name of the network is what makes another account. The caller may find a question
    // waiting afterwards.
    void Connect() {
        SocialAccountSave account{.AccountId = "ann-there", .Email = "ann@example.org"};
        G::EventQueue().CallEvent("On" + network + "LoggedOn", {account}, false);
        game->Run(5_s);
    }
    // Ann has an account, and in the cloud a save with 70 coins.
    void PlayOnPhone() {
        StartOn("phone");
        ann = G::User().UserID();
        Connect();
        Play(50, 70);
        ASSERT_TRUE(game->Upload());
    }
    void AnswerNext() {
        bool isQuestion = game->IsShown("UIPopupConfirmation/buttonCancel");
        // Only popups with a cancel button count as questions, because the counter is not reached
        // for the others. With refusedQuestion = 1 the first question gets a yes, the second a no
        // and the rest a yes, however many mere notices come between.
        bool refuses = isQuestion && questions++ == refusedQuestion;
        story += game->TextOf("UIPopupConfirmation/textTitle") + (refuses ? ": no; " : ": yes; ");
        game->Tap(refuses ? "UIPopupConfirmation/buttonCancel" : "UIPopupConfirmation/buttonOK");
        game->Run(2_s);
    }
    // The ID alone is not enough: right after signing in it may be Ann's already while her game is
    // still to be loaded.
    bool IsThere() const {
        return G::User().UserID() == ann && !DataManager::IsCloudLoadPending() && G::User().MayUpload();
    }
    void Step(const std::string& device) {
        // With lostStep = 3 the connection goes in the step that finds steps at 3, stays away in
        // the next, and returns in the one after, where steps has become 6 and exceeds 3 + 2. A
        // start in between ends the loss earlier, since the new game begins connected. With -1 no
        // step matches.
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
            // Ann's game has 70 or 20 coins in the tests that come here, so neither may show up
            // under another player's ID.
            EXPECT_TRUE(Money() != 70 && Money() != 20) << "somebody else's game: " << Money();
            story += "connect; ";
            Connect();
        }
        game->Run(2_s);
    }
    void GoOn(const std::string& device) {
        story += "\n" + device + ": ";
        StartOn(device);
        // Stops when Ann's game is there, nothing is being asked and no restart is due. The limit
        // of 40 steps turns a game that asks or restarts without end into a failure.
        for (int i = 0; i < 40 && !(IsThere() && !game->IsAsking() && !game->ended); ++i) Step(device);
        EXPECT_TRUE(IsThere());
    }
};

}  // namespace

TEST_F(TwoDevices, GoOnWithoutTheirAuthTokens) {
    StartOn("phone");
    Play(50, 70);
    ASSERT_TRUE(game->Upload());
    std::string guest = G::User().UserID();
    game.reset();
    // Without this file the device cannot go on as the same guest. It has to become a new one,
    // keep its 70 coins and be able to upload them under the new ID.
    ASSERT_TRUE(std::filesystem::remove(folder / "phone/proof"));
    starts += 100;  // the next seeds would give a new guest the same ID
    StartOn("phone");
    EXPECT_EQ(Money(), 70);
    EXPECT_NE(G::User().UserID(), guest) << "others may have taken the place of a guest";
    EXPECT_TRUE(game->Upload());
}

TEST_F(TwoDevices, GoOnWhereTheOtherStopped) {
    StartOn("phone");
    ann = G::User().UserID();
    Connect();
    Play(50, 70);
    // Nothing was uploaded by hand: the 70 coins reach the cloud while the phone's game quits, at
    // the beginning of this call.
    StartOn("tablet");
    GoOn("tablet");
    EXPECT_EQ(Money(), 70);
    // 70 - 50 leaves 20 coins with the experience unchanged, so the phone cannot recognize the
    // later game by its experience.
    G::Player().AddCurrencyValue(CurrencyType::Money, -50);  // which brings no experience
    GoOn("phone");
    EXPECT_EQ(Money(), 20) << story;
}

// Which brings no experience. Time alone brings free keys and rewarded ads to the device that is not played.
TEST_F(TwoDevices, LoseNothingThatWasRead) {
    StartOn("phone");
    ann = G::User().UserID();
    Connect();
    ASSERT_TRUE(game->Upload());
    GoOn("tablet");
    Read(5);
    ASSERT_TRUE(game->Upload());
    double read = LinesRead();
    EXPECT_GT(read, 3);

    DeviceClock::Advance(TimeSpan(5, 0, 0));
    GoOn("phone");
    EXPECT_EQ(LinesRead(), read) << story;
    Read(5);
    double readThere = LinesRead();
    EXPECT_GT(readThere, read);
    game->isAway = true;  // before any of it is uploaded

    GoOn("tablet");
    EXPECT_EQ(LinesRead(), read) << "the phone has told nobody yet";
    // The phone comes back with more lines than the cloud has. It must keep its own game and
    // upload it, for the tablet can get these lines from nowhere else.
    GoOn("phone");
    EXPECT_EQ(LinesRead(), readThere) << story;
    GoOn("tablet");
    EXPECT_EQ(LinesRead(), readThere) << story;
}

TEST_F(TwoDevices, GoOnWithTheBetterGame) {
    struct Case {
        int refused, lost;
    };
    // Fifteen runs: one undisturbed, four that refuse the first to fourth question, and ten that
    // lose the connection at one of the first ten steps. Questions and steps are counted on
    // through both devices, so a later number may fall on the phone.
    std::vector<Case> cases = {{-1, -1}};
    for (int i = 0; i < 4; ++i) cases.push_back({i, -1});
    for (int i = 0; i < 10; ++i) cases.push_back({-1, i});
    for (const Case& c : cases) {
        Forget();
        refusedQuestion = c.refused;
        lostStep = c.lost;
        questions = steps = 0;
        story.clear();

        PlayOnPhone();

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
            // Stops at the first failing case, so the story that was added to the message is the
            // one of that case.
            break;
        }
    }
}

// Ann's phone was offline since she has connected her account. Bob plays on the tablet.
TEST_F(TwoDevices, BeginAnewWhileTheGameIsOnTheOtherAlone) {
    for (const char* itsNetwork : {"", "Facebook"}) {
        for (bool isLoginLost : {false, true}) {
            SCOPED_TRACE(itsNetwork + std::string(isLoginLost ? ", without a response to the login" : ""));
            Forget();
            StartOn("phone");
            ann = G::User().UserID();
            // Stays in force until this game ends, its quit included, so Ann's 70 coins exist on
            // the phone alone while the server already knows her account.
            game->backend.On("CloudSave", "save", {.error = WebError::Connection});
            Connect();
            Play(50, 70);

            StartOn("tablet");
            if (*itsNetwork) {
                network = itsNetwork;
                Connect();
                network = "Google";
            }
            std::string bob = G::User().UserID();
            Play(90, 5);
            if (isLoginLost) {
                // One login fails, and the second registration hands the later ones to the server
                // again. The server never sees the failed one, so the tablet has to repeat it.
                game->backend.On("User", "login", {.error = WebError::Connection});
                game->backend.On("User", "login", [this](const FakeWeb::Request& request) {
                    return game->server.Handle(request);
                });
            }
            GoOn("tablet");
            // Ann's account has no game in the cloud yet. The tablet must begin a new one with 0
            // coins instead of giving her Bob's 5.
            EXPECT_EQ(Money(), 0) << story;
            EXPECT_TRUE(game->Upload());
            G::User().Logout();
            game->Run(5_s);

            // GoOn waits for the player named in ann, so Bob takes her place until his own game is
            // found again with its 5 coins. A guest cannot sign in, so for him a plain start has
            // to be enough.
            std::string annsOwn = std::exchange(ann, bob);
            if (*itsNetwork) {
                network = itsNetwork;
                GoOn("tablet");
                network = "Google";
            } else {
                StartOn("tablet");
            }
            EXPECT_EQ(Money(), 5) << story;
            ann = annsOwn;
            // The phone comes first because it alone has the 70 coins. Its upload has to replace
            // the new, empty game before the tablet looks for it.
            for (const char* device : {"phone", "tablet"}) {
                GoOn(device);
                EXPECT_EQ(Money(), 70) << story;
                EXPECT_TRUE(game->Upload());
            }
        }
    }
}

// On the phone the account was connected before the login could be repeated.
TEST_F(TwoDevices, BeginAnewAlsoWhenTheOtherHasNeverLoggedIn) {
    StartOn("phone", [this] {
        game->backend.On("User", "login", {.error = WebError::Connection});
        game->backend.On("CloudSave", "save", {.error = WebError::Connection});
    });
    ann = G::User().UserID();
    Connect();
    ASSERT_TRUE(G::Firebase().IsConnectedTo(SocialAccountType::Google));
    Play(50, 70);

    StartOn("tablet");
    Play(90, 5);
    GoOn("tablet");
    EXPECT_EQ(Money(), 0) << story;
    EXPECT_TRUE(game->Upload());
    GoOn("phone");
    EXPECT_EQ(Money(), 70) << story;
}

TEST_F(TwoDevices, BeginAnewOnceThereIsRoom) {
    StartOn("phone");
    ann = G::User().UserID();
    game->backend.On("CloudSave", "save", {.error = WebError::Connection});
    Connect();
    Play(50, 70);

    StartOn("tablet");
    Play(90, 5);
    ASSERT_TRUE(game->Upload());
    {
        // The disk is full until the end of this block. The game is ended inside it, so that its
        // last writes find no room either and the sign-in has to be made good at the next start.
        FullDevice disk;
        Connect();
        while (game->IsAsking()) AnswerNext();
        game->ExpectError("writing the preferences");
        game.reset();
    }
    GoOn("tablet");
    EXPECT_EQ(Money(), 0) << story;
    GoOn("phone");
    EXPECT_EQ(Money(), 70) << story;
}

TEST_F(TwoDevices, GoOnWithTheBetterGameAlsoWhenToldToStayOnAFullDisk) {
    PlayOnPhone();
    GoOn("tablet");
    Play(90, 20);
    ASSERT_TRUE(game->Upload());

    StartOn("phone");
    ASSERT_TRUE(game->IsAsking());
    {
        FullDevice disk;
        AnswerNext();
        game->Run(5_s);
        // Ann has agreed to take the later game, but it cannot be stored. The phone keeps showing
        // its own 70 coins, and must not upload them over the tablet's 20 later on.
        EXPECT_EQ(Money(), 70) << "there is no room for another";
        game->ExpectError("writing the preferences");
        game.reset();
    }
    for (const char* device : {"phone", "tablet"}) {
        GoOn(device);
        EXPECT_EQ(Money(), 20) << story;
        EXPECT_TRUE(game->Upload());
    }
}

// A full disk refused the file that says who has signed in, and found room for all that came later.
TEST_F(TwoDevices, KeepAnAccountsGameWhenTheNextStartIsAGuests) {
    PlayOnPhone();
    GoOn("tablet");
    // From here on the 20 coins are known to the tablet alone. Logging out without a connection
    // must not cost them.
    game->isAway = true;
    Play(90, 20);
    G::User().Logout();
    game->Run(15_s);

    for (int i = 0; i < 2; ++i) StartOn("tablet");  // the second time with the guest's own game
    Play(10, 5);
    std::string signIn = Folders::Persistent() + "/services/sign-in.json", guests = *Files::Read(signIn);
    Connect();
    while (game->IsAsking()) AnswerNext();
    ASSERT_TRUE(game->ended);
    EXPECT_EQ(Money(), 20) << story;
    // Puts back the file as it was for the guest, while all else on the tablet already belongs to
    // Ann. The next starts therefore take the player for the guest, and have to find his 5 coins
    // without writing over her 20.
    Files::Write(signIn, guests);

    for (int i = 0; i < 2; ++i) StartOn("tablet");
    EXPECT_TRUE(G::User().IsGuestUser());
    EXPECT_EQ(Money(), 5);
    for (const char* device : {"tablet", "phone"}) {
        GoOn(device);
        EXPECT_EQ(Money(), 20) << story;
        EXPECT_TRUE(game->Upload());
    }
}

TEST_F(TwoDevices, ForgetADeletedPlayerWhenTheResponseIsLost) {
    for (bool playsOn : {false, true}) {
        SCOPED_TRACE(playsOn ? "plays on" : "starts anew");
        Forget();
        StartOn("phone");
        Play(50, 70);
        ASSERT_TRUE(game->Upload());
        // A copy, since the game it comes from is ended before the comparison.
        UserSave guest = G::User().Save();
        // The server deletes the player but the device hears of a failure. It must learn the truth
        // later, either from requests that fail while it plays on or at its next start.
        game->losesResponses = true;
        G::Firebase().DeleteAccount();
        game->Run(1_s);
        game->losesResponses = false;
        ASSERT_TRUE(game->IsAsking()) << "it may not have worked";
        game->Tap("buttonOK");
        if (playsOn) {
            game->ExpectError("Save to cloud failed");
            game->ExpectError("FetchInbox failed");
            game->Run(301_s);
        } else {
            StartOn("phone");
        }
        ASSERT_TRUE(game->IsAsking());
        EXPECT_TRUE(
            game->TextOf("UIPopupConfirmation/textDescription").starts_with("Your account is deleted"));

        StartOn("phone");
        EXPECT_NE(G::User().UserID(), guest.UserId);
        EXPECT_NE(G::User().Save().DisplayName, guest.DisplayName);
        EXPECT_EQ(Money(), 0);
    }
}

// Who signs in is noted before it is known that the account has a game of its own. The guest's stays behind.
TEST_F(TwoDevices, KeepNeitherNameNorAddressOfADeletedAccount) {
    auto signIn = [&] {
        G::ThirdParty()->Google.Login();
        game->Run(10_s);
    };
    StartOn("phone");
    signIn();
    ASSERT_TRUE(game->Upload());
    ann = G::User().UserID();
    StartOn("tablet");
    CloudLoadRequest guest;
    // Noted before the sign-in, which changes the ID. Later the server is asked directly for the
    // save that the guest has left there.
    guest.UserId = G::User().UserID();
    signIn();
    for (int i = 0; i < 5 && game->IsAsking(); ++i) AnswerNext();
    StartOn("tablet");
    ASSERT_TRUE(IsThere()) << story;
    std::shared_ptr<UserData> left = game->SendRequest<CloudData>(guest).MessageBody.UserData;
    ASSERT_TRUE(left);
    EXPECT_EQ(WriteJson(*left).find("ada.quill@"), std::string::npos) << "the phone could not delete that";

    // Puts the address into another place on the server under Ann's ID, so the deletion has to
    // clear more than her save.
    game->server.saved.WriteAny("damaged games", ann, "ada.quill@google.example");
    G::Firebase().DeleteAccount();
    game->Run(5_s);
    StartOn("tablet");
    EXPECT_NE(G::User().UserID(), ann);
    // Ends the game before its files are searched, so that what it writes while quitting is
    // searched as well.
    game.reset();
    for (const char* place : {"server", "tablet"})
        for (const std::string& file : Files::ListWithSubfolders(folder / place))
            for (const char* trace : {"ada.quill@", "Ada Quill"})
                EXPECT_EQ(Files::Read(folder / place / file)->find(trace), std::string::npos) << file;
}

// The response never came, and the next start finds no connection at first.
TEST_F(TwoDevices, KnowAnAccountWhoseLinkWasLost) {
    StartOn("phone");
    ann = G::User().UserID();
    // The server has linked the account, yet the phone goes on as a guest. The next start loses
    // one more sign-in request, so it begins as a guest too and has to find out within the 70
    // seconds below.
    game->losesResponses = true;
    Connect();
    game->losesResponses = false;
    StartOn("phone", [this] {
        game->backend.On("sign-in", "", {.error = WebError::Connection});
        game->backend.On("sign-in", "",
                         [this](const FakeWeb::Request& request) { return game->server.Handle(request); });
    });
    ASSERT_TRUE(G::User().IsGuestUser());
    game->Run(70_s);
    EXPECT_EQ(G::User().UserID(), ann);
    EXPECT_FALSE(G::User().IsGuestUser());

    Play(50, 70);
    // The 70 coins have not been uploaded when Ann signs out, so they have to be kept on the phone
    // until she is back.
    game->isAway = true;
    G::User().Logout();
    game->Run(15_s);
    GoOn("phone");
    EXPECT_EQ(Money(), 70) << story;
}

// A killed game leaves most of what it has saved in the write-ahead log, which is read up to its first
// damage.
TEST_F(TwoDevices, GoOnWithTheCloudWhenTheLatestChangesAreDamaged) {
    for (bool isGuest : {true, false}) {
        SCOPED_TRACE(isGuest ? "guest" : "account");
        Forget();
        StartOn("phone");
        if (!isGuest) Connect();
        ann = G::User().UserID();
        Play(50, 70);
        ASSERT_TRUE(game->Upload());
        Preferences::FlushAndWait();
        // Copies the folder while the game still runs, which gives the files a killed game would
        // leave. The quit that follows changes only the original, and that is removed.
        std::filesystem::copy(
            folder / "phone", folder / "killed",
            std::filesystem::copy_options::recursive | std::filesystem::copy_options::copy_symlinks);
        game.reset();
        std::filesystem::remove_all(folder / "phone");
        std::filesystem::rename(folder / "killed", folder / "phone");
        std::string log = folder / "phone/preferences.db-wal", bytes = *Files::Read(log);
        // Flips one bit a third of the way into the log. What comes after it is no longer read, so
        // the device falls back to an earlier state and has to fetch the 70 coins from the cloud.
        bytes[bytes.size() / 3] ^= 1;
        Files::Write(log, bytes);

        StartOn("phone");
        game->ExpectError("preferences.db-wal is damaged");
        if (game->ended) StartOn("phone");
        for (int i = 0; i < 5 && game->IsAsking(); ++i) AnswerNext();
        if (game->ended) StartOn("phone");
        EXPECT_EQ(G::User().UserID(), ann);
        EXPECT_EQ(Money(), 70) << story;
        EXPECT_TRUE(game->Upload());
    }
}

// Its files are as they were then, and so is the name by which the server knows it.
TEST_F(TwoDevices, GoOnWithTheCloudWhenOneIsRestoredFromABackup) {
    for (std::string played : {"as a guest", "with an account", "on the tablet"}) {
        SCOPED_TRACE(played);
        Forget();
        StartOn("phone");
        if (played != "as a guest") Connect();
        ann = G::User().UserID();
        Play(50, 70);
        ASSERT_TRUE(game->Upload());
        BackUp("phone");
        // BackUp has ended the game, so one is started either way: on the tablet with Ann's
        // account, or on the phone once more. The progress of 90 and 20 coins is then made after
        // the backup.
        played == "on the tablet" ? GoOn("tablet") : StartOn("phone");
        Play(90, 20);
        ASSERT_TRUE(game->Upload());
        if (played == "on the tablet") {
            StartOn("phone");  // which takes over, and uploads nothing yet
            while (game->IsAsking()) AnswerNext();
            ASSERT_TRUE(game->ended);
        }
        RestoreBackup("phone");

        StartOn("phone");
        while (game->IsAsking()) AnswerNext();
        EXPECT_TRUE(game->ended) << "a later game was found";
        StartOn("phone");
        EXPECT_EQ(G::User().UserID(), ann);
        EXPECT_EQ(Money(), 20);
        EXPECT_TRUE(game->Upload());
    }
}

// For the developers' console.
TEST_F(TwoDevices, GoOnWithAnEarlierSaveThatWasRestoredOnPurpose) {
    // Less experience than the 90 in the cloud in both cases, once none at all. The restored 70
    // coins must win all the same, and the second start shows that the first has settled it in the
    // cloud too.
    for (double experience : {0, 50}) {
        SCOPED_TRACE(experience);
        Forget();
        StartOn("phone");
        Play(experience, 70);
        G::Data().Backup();
        Play(90, 20);
        ASSERT_TRUE(game->Upload());
        ASSERT_TRUE(G::Data().Restore());
        for (int start = 0; start < 2; ++start) {
            StartOn("phone");
            EXPECT_EQ(Money(), 70);
            EXPECT_TRUE(game->Upload());
        }
    }
}

// Some hotels respond to everything in JSON of their own, which reads like a response without a user.
TEST_F(TwoDevices, StaySignedInWhereTheNetworkItselfResponds) {
    for (bool isGuest : {true, false}) {
        Forget();
        StartOn("phone");
        if (!isGuest) Connect();
        ann = G::User().UserID();
        Play(50, 70);
        ASSERT_TRUE(game->Upload());
        for (const char* body : {"{}", R"({"captive":true,"user-portal-url":"https://hotel.example"})"}) {
            SCOPED_TRACE(std::string(isGuest ? "guest " : "account ") + body);
            // These bodies are readable JSON without a user, and they apply to this start alone.
            // Neither may be taken for the news that nobody is signed in. The start after it
            // reaches the server again and must find the same player.
            StartOn("phone", [&] { game->backend.On("sign-in", "", {.body = body}); });
            StartOn("phone");
            const SignedInUser* user = Services::SignIn().CurrentUser();
            EXPECT_EQ(user ? user->Id : "nobody", ann);
            EXPECT_EQ(Money(), 70);
            EXPECT_TRUE(game->Upload());
        }
    }
}

// The file that says who signed in is refused, and written later.
TEST_F(TwoDevices, RememberWhoSignedInOnceThereIsRoom) {
    PlayOnPhone();

    StartOn("tablet");
    std::string file = folder / "tablet/services/sign-in.json", former = *Files::Read(file);
    std::filesystem::remove(file);
    // A folder of the same name stands where the file should be, so writing it fails. After the
    // sign-in the former file is put back, which names the guest, and the game has 6 seconds to
    // write the right one over it.
    std::filesystem::create_directory(file);
    Connect();
    while (game->IsAsking()) AnswerNext();
    std::filesystem::remove(file);
    Files::Write(file, former);
    game->Run(6_s);
    for (int i = 0; i < 4; ++i) game->ExpectError("sign-in.json");
    StartOn("tablet");
    EXPECT_EQ(G::User().UserID(), ann) << story;
    EXPECT_EQ(Money(), 70);
}

// ---- What was paid or given

namespace {

// Plays, buys and gets gifts on both, while connections, uploads and batteries fail.
struct TwoShoppers : TwoDevices {
    // What one of each adds to the worth of a game. A gift is 100 of money; a win brings 10 of
    // money and 10 of experience.
    static constexpr double WorthOfWin = 60, WorthOfGift = 100, WorthOfFriend = 500;

    // Sets back all that an earlier seed has left and draws the acts from the given one, so a
    // failing seed can be played again. Afterwards Ann's account is on the phone and in the cloud,
    // and the tablet is running with a guest.
    void Begin(int seed) {
        Forget();
        random = Random(uint64_t(seed));
        refusedQuestion = lostStep = -1;
        gifts = friends = 0;
        boxes.clear();
        acts.clear();
        backedUp.clear();
        Open("phone");
        ann = G::User().UserID();
        Connect();
        Win();  // a guest who has only bought something is not ahead
        ASSERT_TRUE(game->Upload());
        Open("tablet");
    }

    void Open(const std::string& device) {
        present = device;
        StartOn(device, [&] {
            // The box belongs to the device and stays in the map from one start to the next, while
            // the store object is made anew. So the store still knows what was paid when a game
            // was killed, and can report it as unfinished to the next one.
            Cashbox& box = boxes[device];
            box.name = device + " ";
            auto store = std::make_unique<RememberingStore>(box);
            itsStore = store.get();
            Services::All().store = std::move(store);
            // The prices are set as soon as the database is there, within the start, so no
            // purchase can be made at others.
            G::GameDB().OnInitialized += Callback<IEngine&>([] { SetFairPrices(*G::GameDB().DB); });
        });
        itsStore->ReportUnfinished();
    }

    bool IsPlaying() const { return G::User().UserID() == ann && !game->ended; }

    void Act() {
        // An act with two labels comes up twice as often. The comma notes the act before it
        // happens, so the list is complete even if the act fails, and void() drops results that
        // this method cannot return.
        switch (random.Range(0, 15)) {
            case 0: return Note("buys a jar"), G::ThirdParty()->IAP.Buy("vivuziv_jar");
            case 1: return Note("buys two packs"), BuyTwice();
            case 2:
            case 3: return Note("buys a key"), void(G::GameItem().BuyGameItem(11));
            case 4: return Note("is sent a gift"), SendGift();
            case 5: return Note("looks into the inbox"), LookIntoInbox();
            case 6:
            case 7: return Note("wins"), Win();
            case 8: return Note("loses or finds the connection"), void(game->isAway = !game->isAway);
            case 9: return Note("uploads become slow or quick"), ChangeSpeed();
            case 10: return Note("plays on"), game->Run(Seconds(random.Range(1.0f, 20.0f)));
            case 11: return ChangeDevice();
            case 12: return Note("a friend begins to play"), Befriend();
            case 13: return Note("asks what friends bring"), AskForReward();
            case 14: return LoseDevice();
        }
    }

    void BuyAsGuest() {
        Note("buys a jar as a guest");
        G::ThirdParty()->IAP.Buy("vivuziv_jar");
    }
    void BuyTwice() {
        G::ThirdParty()->IAP.Buy("vivuziv_pinch");
        // Leaves half a second between the purchases, so the second can begin while the first is
        // still being dealt with.
        game->Run(0.5_s);
        G::ThirdParty()->IAP.Buy("vivuziv_jar");
    }
    void SendGift() {
        ++gifts;
        // Goes to the server directly. The game gets to know of it only through the inbox.
        game->server.Give(ann, {.Type = PackageType::Reward,
                                .Data = {.Type = RewardType::Money, .RewardValue = int(WorthOfGift)}});
    }
    void Befriend() {
        InviteRequest request;
        request.UserId = ann;
        request.AccountType = "Facebook";
        // Each friend gets a number of its own, so none is invited twice. Writing the user with
        // this account to the server then stands for the friend's first start; the reward is still
        // to be asked for.
        request.AccountIdList = {"friend " + std::to_string(friends++)};
        game->SendRequest<std::shared_ptr<InviteResponse>>(request);
        UserSave user{.UserId = request.AccountIdList[0]};
        user.Accounts.push_back(std::make_shared<AccountSave>(
            AccountSave{.AccountType = request.AccountType, .AccountId = user.UserId}));
        game->server.saved.Write("users", user.UserId, user);
    }
    void AskForReward() { G::Invite().FetchReward(SocialAccountType::Facebook); }
    void LookIntoInbox() {
        if (G::User().IsLoggedOn() && G::Data().KeepsChanges()) G::Inbox().Fetch();
    }
    // The other game may have more of them: each counts its own.
    void Win() {
        PlayerSave& player = G::Data().UserData->Player;
        player.TotalExp += 10;
        player.Money += 10;
        // The "+1" adds to the count in this save. ExpectAll reads the count from the game that is
        // left in the end and expects 60 for each win in it, so wins of a game that was given up
        // are not missed.
        G::Data().UserData->SetKeyValue("wins", "+1");
    }
    void ChangeSpeed() { game->delay = Seconds(game->delay.value > 0 ? 0 : random.Range(1.0f, 8.0f)); }
    void ChangeDevice() {
        // Set before Open, because the destructor of the old game looks at it to decide between
        // quitting and simply stopping.
        game->isKilled = random.Range(0, 2) == 0;
        Note(game->isKilled ? "is killed" : "quits");
        Open(random.Range(0, 3) ? (present == "phone" ? "tablet" : "phone") : present);
        Note("  and starts on the " + present);
    }
    // What the cloud has comes back, whatever its latest backup knows.
    void LoseDevice() {
        std::string lost = present;
        game->delay = {};  // Upload does not wait for long
        if (backedUp != lost) {
            Note("is backed up");
            BackUp(backedUp = lost);
        } else if (game->Upload()) {
            Note("is lost, and restored from its backup");
            game->isKilled = true;
            RestoreBackup(std::exchange(backedUp, ""));
        }
        if (!game) Open(lost);
    }
    void Note(const std::string& act) { acts += "\n" + act; }

    // Hides the Play that sets experience and money. A restart that is due and a waiting question
    // come before any act. Acts are for Ann's game; with another player on the device it connects
    // her account or at times buys as a guest, and without a connection it first finds that again.
    void Play(int steps) {
        for (int i = 0; i < steps; ++i) {
            if (game->ended)
                Open(present);
            else if (game->IsAsking())
                AnswerNext();
            else if (IsPlaying())
                Act();
            else if (!game->isAway && !G::User().Authenticating)
                random.Range(0, 3) ? Connect() : BuyAsGuest();
            else
                game->isAway = false;
            game->Run(Seconds(random.Range(0.1f, 3.0f)));
        }
    }

    // Until the cloud has all of it.
    void ComeBack(const std::string& device) {
        Open(device);
        for (int i = 0; i < 40 && !(IsThere() && !game->IsAsking() && !game->ended); ++i) Step(device);
        game->Run(5_s);
        LookIntoInbox();
        // Asks once for each friend, with a second between, so that all rewards can arrive even if
        // a request brings only one.
        for (int i = 0; i < friends; ++i) {
            AskForReward();
            game->Run(1_s);
        }
        game->Run(5_s);
        EXPECT_TRUE(IsThere());
        EXPECT_TRUE(game->Upload());
    }

    // The boxes of both devices say what was really paid, so their sum for a product must be its
    // count in the save. Then the worth is compared: two gifts, one friend and three wins make 200
    // + 500 + 180 = 880 on top of what the save says it has received. A difference shows a loss as
    // well as something given twice.
    void ExpectAll() {
        const UserData& save = *G::Data().UserData;
        std::map<std::string, int> paid;
        for (const auto& [name, box] : boxes)
            for (const auto& [transaction, purchase] : box.paid) ++paid[purchase.productId];
        for (const auto& [product, count] : paid)
            EXPECT_EQ(G::GameItem().GetGameItemByID(product)->TotalBought(), count) << product;
        double wins = ParseInt(G::Data().UserData->GetKeyValue("wins")->value).value_or(0) * WorthOfWin;
        double given = gifts * WorthOfGift + friends * WorthOfFriend;
        EXPECT_NEAR(WorthOfPossessions(save), WorthOfReceived(save) + given + wins, 0.01);
    }

    Random random;
    std::map<std::string, Cashbox> boxes;  // of the devices
    RememberingStore* itsStore = nullptr;
    std::string present, backedUp, acts;
    int gifts = 0, friends = 0;
};

}  // namespace

// The guest's game stays on the device, without them.
TEST_F(TwoDevices, TakeAlongOnceWhatAGuestHasPaidFor) {
    std::string bob;
    for (const char* accounts : {"Facebook", "Google"}) {
        // The network's name serves as the name of the device too. After the second round ann is
        // the player of the Google account and bob the one of the Facebook account, each with 70
        // coins in the cloud.
        StartOn(network = accounts);
        Connect();
        Play(50, 70);
        G::Player().Save().VivUziv = 0;
        ASSERT_TRUE(game->Upload());
        bob = std::exchange(ann, G::User().UserID());
    }
    StartOn("tablet");
    Play(10, 5);
    G::Player().Save().VivUziv = 0;
    G::ThirdParty()->IAP.Buy("vivuziv_jar");
    G::ThirdParty()->IAP.Buy("starter_kit");  // 15, and its pack brings 500 of money
    game->Run(2_s);
    double paid = G::Player().VivUziv();
    ASSERT_EQ(paid, 45);
    ASSERT_EQ(Money(), 505);
    GoOn("tablet");
    game->Run(2_s);
    EXPECT_EQ(G::Player().VivUziv(), paid) << story;
    // The account's 70 and the 500 from the pack. The guest's own 5 coins are not taken along.
    EXPECT_EQ(Money(), 570);
    EXPECT_EQ(game->MoneyInCloud(), 570) << "other devices do without, as long as this one plays";

    G::User().Logout();
    game->Run(5_s);
    StartOn("tablet");
    EXPECT_EQ(G::Player().VivUziv(), 0);
    EXPECT_EQ(Money(), 5) << "the guest's own";
    network = "Facebook";
    ann = bob;
    GoOn("tablet");
    // What went to Ann's account must not be given a second time to the next account that signs in
    // here.
    EXPECT_EQ(G::Player().VivUziv(), 0) << story;
    EXPECT_EQ(Money(), 70);
}

// Ann signs in on Bob's tablet, and out again before her game has come: until then it shows his.
TEST_F(TwoDevices, TakeNobodysGameForThatOfWhoSignedInMeanwhile) {
    PlayOnPhone();
    StartOn("tablet");
    Play(90, 5);
    // The sign-in works but her game does not come, so the tablet has Ann's ID and still shows
    // Bob's 90 and 5. Signing out now must not store these as hers.
    game->backend.On("CloudSave", "load", {.error = WebError::Connection});
    Connect();
    while (game->IsAsking()) AnswerNext();
    ASSERT_EQ(G::User().UserID(), ann) << story;
    G::User().Logout();
    ASSERT_TRUE(game->RunUntil([] { return !G::User().IsLoggedOn(); }));
    GoOn("tablet");
    EXPECT_EQ(Money(), 70) << story;
}

// Where it was bought, there it waits. The question says how to take that game along.
TEST_F(TwoDevices, LeaveTheLongerGameToAGuestWithWhatWasPaidFor) {
    StartOn("phone");
    Play(10, 5);
    Connect();
    ann = G::User().UserID();
    ASSERT_TRUE(game->Upload());

    StartOn("tablet");
    Play(90, 60);
    G::Player().Save().VivUziv = 0;
    G::ThirdParty()->IAP.Buy("vivuziv_jar");
    game->Run(2_s);
    ASSERT_EQ(G::Player().VivUziv(), 30);
    GoOn("tablet");
    // The account's shorter game is taken with its 5 coins, and the purchase does not come with
    // it: it stays with the guest's longer game, which has to be whole again after the logout.
    EXPECT_EQ(Money(), 5) << story;
    EXPECT_EQ(G::Player().VivUziv(), 0);
    G::User().Logout();
    game->Run(5_s);
    auto expectLongerGame = [&] {
        EXPECT_EQ(Money(), 60) << story;
        EXPECT_EQ(G::Player().VivUziv(), 30);
    };
    for (int i = 0; i < 2; ++i) StartOn("tablet");
    expectLongerGame();

    // This account has no game yet, so the guest's is taken over without a question, purchase
    // included, and the phone can get it from the cloud.
    network = "Facebook";
    Connect();
    EXPECT_FALSE(game->IsAsking());
    ASSERT_TRUE(game->Upload());
    ann = G::User().UserID();
    GoOn("phone");
    expectLongerGame();
}

// Which a full disk can bring about.
TEST_F(TwoDevices, TakeFromAGuestWhatTheAccountHasAsWell) {
    StartOn("tablet");
    Play(90, 60);
    G::Player().Save().VivUziv = 0;
    G::ThirdParty()->IAP.Buy("vivuziv_jar");
    game->Run(2_s);
    ASSERT_EQ(G::Player().VivUziv(), 30);
    Table<ReceiptSave> receipts = G::Data().UserData->Player.Receipts;

    StartOn("phone");
    Connect();
    ann = G::User().UserID();
    Play(10, 5);
    // Puts the guest's receipts into the account's save while the guest still has them, so the
    // same purchase is in two games.
    G::Data().UserData->Player.Receipts = receipts;
    ASSERT_TRUE(game->Upload());

    GoOn("tablet");
    G::User().Logout();
    game->Run(5_s);
    for (int i = 0; i < 2; ++i) StartOn("tablet");
    EXPECT_EQ(Money(), 60) << story;
    // The guest keeps the 60 coins, but the 30 from the jar are taken back because the account has
    // the same receipt.
    EXPECT_EQ(G::Player().VivUziv(), 0);
}

// The phone is lost after that.
TEST_F(TwoShoppers, GetWhatThePhoneBoughtAlsoWhenItTellsTheCloudLate) {
    Begin(1);
    ComeBack("tablet");
    double before = G::Player().VivUziv();
    // Builds the upload of a phone that bought a jar: the tablet's own save under another device
    // ID, with one more receipt. It is sent from here because the phone itself never starts again.
    CloudSaveRequest late;
    late.UserId = ann;
    late.Data = {std::make_shared<ConfigData>(), std::make_shared<UserData>(*G::Data().UserData)};
    late.Data.UserData->User.DeviceId = "phone";
    PlayerSave& player = late.Data.UserData->Player;
    player.Receipts.push_back(
        std::make_shared<ReceiptSave>(ReceiptSave{.Id = "phone 0", .ProductId = "vivuziv_jar"}));
    ASSERT_EQ(game->SendRequest<void>(late).ResponseCode, 0);

    // Refused, as the cloud now has a save from another device. The tablet then has to take over
    // the receipt, give the 30 for the jar and be allowed to upload again.
    EXPECT_FALSE(game->Upload());
    game->Run(3_s);
    EXPECT_EQ(G::Player().VivUziv(), before + 30);
    EXPECT_TRUE(game->Upload());
}

// Ann's game dies before it can give what she has paid for. Bob's tablet has the same account at the store.
TEST_F(TwoShoppers, GetNothingThatAnotherPlayerHasBought) {
    Begin(1);
    Open("phone");
    double before = G::Player().VivUziv();
    G::ThirdParty()->IAP.Buy("vivuziv_jar");
    Cashbox& box = boxes["phone"];
    // Stops as soon as the store has the payment. The game is killed at once, before it has given
    // the jar, so the purchase is left unfinished in the box.
    ASSERT_TRUE(game->RunUntil([&] { return !box.paid.empty(); }));
    game->isKilled = true;

    // Gives the tablet's store the same unfinished purchase. The tablet plays as another player,
    // so it must leave the purchase alone, and the phone still has to get its 30 afterwards.
    boxes["tablet"] = box;
    Open("tablet");
    game->Run(5_s);
    EXPECT_EQ(G::Data().UserData->Player.Receipts.size(), 0u);
    Open("phone");
    game->Run(5_s);
    EXPECT_EQ(G::Player().VivUziv(), before + 30);
}

// The store responds while Ann deletes her account. Her tablet has the same account at the store.
TEST_F(TwoShoppers, LeaveOnTheDeviceWhatADeletedAccountHasPaidFor) {
    Begin(1);
    ComeBack("tablet");
    ComeBack("phone");
    Open("phone");
    // No save gets through, so the cloud hears nothing of either purchase. The pinch is already in
    // the game when the account is deleted, while the jar is still on its way from the store.
    game->backend.On("CloudSave", "save", {.error = WebError::Connection});
    G::ThirdParty()->IAP.Buy("vivuziv_pinch");
    game->Run(1_s);
    ASSERT_EQ(G::GameItem().GetGameItemByID("vivuziv_pinch")->TotalBought(), 1);
    G::ThirdParty()->IAP.Buy("vivuziv_jar");
    G::Firebase().DeleteAccount();
    game->Run(5_s);

    Open("tablet");  // is told that the account is deleted
    game->Run(5_s);
    boxes["tablet"] = boxes["phone"];
    for (const char* device : {"tablet", "tablet", "phone", "phone"}) {
        Open(device);
        game->Run(5_s);
        // The comparison gives 1 for the phone and 0 for the tablet: the jar goes to the next
        // player on the device where it was paid, although both stores know of it. Each device is
        // opened twice to see that this stays so.
        EXPECT_EQ(G::GameItem().GetGameItemByID("vivuziv_jar")->TotalBought(), *device == 'p') << device;
        EXPECT_EQ(G::GameItem().GetGameItemByID("vivuziv_pinch")->TotalBought(), 0) << "that went with it";
    }
}

// Only the tablet knows of it then, and the cloud's game is the later one.
TEST_F(TwoShoppers, GetWhatWasBoughtBeforeASignOutWithoutAConnection) {
    Begin(1);
    ComeBack("tablet");
    double before = G::Player().VivUziv();
    // The purchase and the logout both happen without a connection. The phone then wins and
    // uploads, so the cloud's game is ahead of the tablet's, and the jar has to be added to it
    // instead of getting lost with the older game.
    game->isAway = true;
    G::ThirdParty()->IAP.Buy("vivuziv_jar");
    game->Run(2_s);
    ASSERT_EQ(G::Player().VivUziv(), before + 30);
    G::User().Logout();
    ASSERT_TRUE(game->RunUntil([] { return !G::User().IsLoggedOn(); }, 120_s));

    ComeBack("phone");
    Win();
    ASSERT_TRUE(game->Upload());
    ComeBack("tablet");
    EXPECT_EQ(G::Player().VivUziv(), before + 30) << story;
}

TEST_F(TwoShoppers, GetWhatAGuestBoughtWhileTheDiskWasFull) {
    Begin(1);
    ComeBack("phone");
    double before = G::Player().VivUziv();
    auto answerAll = [this] {
        while (game->IsAsking()) AnswerNext();
    };
    Open("tablet");
    {
        FullDevice disk;
        BuyAsGuest();
        game->Run(5_s);
        answerAll();
        game->ExpectError("writing the preferences");
        // A second start while there is still no room: the purchase has to outlast it without
        // having been written on this device. Once the disk has room again it must reach the
        // account, and only once.
        Open("tablet");
        game->Run(60_s);
        answerAll();
    }
    Connect();
    answerAll();
    game->ExpectError("writing the preferences");
    for (const char* device : {"tablet", "phone"}) ComeBack(device);
    EXPECT_EQ(G::Player().VivUziv(), before + 30) << story;
}

// Until an account has signed in, only the cloud has the guest's save, and the disk never does.
TEST_F(TwoShoppers, GetWhatAGuestBoughtJustBeforeSigningInOnAFullDisk) {
    Begin(1);
    ComeBack("phone");
    double before = G::Player().VivUziv();
    Open("tablet");
    {
        FullDevice disk;
        game->backend.On("CloudSave", "save", [this](const FakeWeb::Request& request) {
            FakeWeb::Response response = game->server.Handle(request);
            // The server has stored the save when the response is held back for 12 seconds. Ann
            // signs in meanwhile, so the game changes hands before the device knows that the cloud
            // has the purchase.
            response.delay = 12_s;
            return response;
        });
        BuyAsGuest();
        game->Run(2_s);
        Connect();
        for (int i = 0; i < 10; ++i) {
            if (game->IsAsking()) AnswerNext();
            game->Run(2_s);
        }
        game->ExpectError("writing the preferences");
        // Killed while the disk is still full, so neither a quit nor a later write can save the
        // purchase here.
        game->isKilled = true;
        game.reset();
    }
    for (const char* device : {"tablet", "tablet", "phone"}) ComeBack(device);
    EXPECT_EQ(G::Player().VivUziv(), before + 30) << story;
}

// --gtest_random_seed=N plays others.
TEST_F(TwoShoppers, HaveEveryPurchaseAndGiftOnce) {
    int first = testing::GTEST_FLAG(random_seed);
    // Five seeds in a row, 0 to 4 when the flag is 0. It ends at the first failure, so the acts in
    // the message are those of the failing seed.
    for (int seed = first; seed < first + 5 && !HasFailure(); ++seed) {
        SCOPED_TRACE("seed " + std::to_string(seed));
        Begin(seed);
        Play(80);
        // The first round only brings together what each device still has to itself. The phone
        // cannot know what the tablet uploads after it, so both are checked in a second round.
        for (const char* device : {"phone", "tablet"}) ComeBack(device);
        for (const char* device : {"phone", "tablet"}) {
            ComeBack(device);
            ExpectAll();
        }
        if (HasFailure()) ADD_FAILURE() << acts << "\n" << story;
    }
}
