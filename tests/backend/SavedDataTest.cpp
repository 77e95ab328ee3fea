/*
 * Runs SavedData on real database files in a folder of its own, then damages, cuts, swaps or locks
 * those files and checks what players still get. StartAgain() stands for a restart of the server,
 * Save() and NameOf() for a player, and WaitFor() for the time in which the daily copy is made.
 * Many tests depend on when they read the files: while the server runs, the latest changes are in
 * the log beside the database, and after `saved.reset()` they are in the database itself. Log,
 * clock and per-game state are shared by the whole process, so the fixture clears up before and
 * after each test.
 */
#include "SavedData.h"

#include <fcntl.h>
#include <gtest/gtest.h>
#include <sys/stat.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>
#include <thread>

#include "User.h"
#include "platform/base/Log.h"
#include "platform/base/PerGame.h"
#include "platform/data/Files.h"
#include "platform/text/DeviceClock.h"
#include "support/FullDisk.h"

namespace {

class SavedDataTest : public testing::Test {
protected:
    // What an earlier test in the same process has left is cleared first, since many tests look
    // for a message in the log.
    SavedDataTest() {
        PerGameBase::EndAll();
        Log::Clear();
        // mkdtemp() writes the name it has chosen over the six X, so this has to be an array that
        // can be changed. The folder lies in memory, not on a disk.
        char name[] = "/dev/shm/saved-XXXXXX";
        folder = mkdtemp(name);
        file = folder + "/players.db";
        StartAgain();
    }
    // The database is closed before its folder is deleted.
    ~SavedDataTest() override {
        saved.reset();
        PerGameBase::EndAll();
        Log::Clear();
        Files::DeleteFolder(folder);
    }
    // The old object ends before the new one begins, so two of them never hold the same database
    // at once.
    void StartAgain() {
        saved.reset();
        saved.emplace(folder);
    }
    void Save(const std::string& userId, const std::string& name) {
        User user;
        user.DisplayName = name;
        saved->Write("users", userId, user);
    }
    // Below a running server, as a bad disk does it.
    void SpoilPage(size_t at) {
        // Opened for reading and writing together, which keeps the rest of the file; for writing
        // alone it would be emptied.
        std::fstream bytes(file, std::ios::in | std::ios::out | std::ios::binary);
        // Rounds down to the start of the page: for `at` = 10,000 it overwrites the bytes 8192 to
        // 12287.
        bytes.seekp(std::streamoff(at / 4096 * 4096)) << std::string(4096, '\x7F');
    }
    // An ID without a readable record gives an empty name, which the tests below count as a loss.
    std::string NameOf(const std::string& userId) { return saved->Read<User>("users", userId).DisplayName; }

    // Root may write to any file, so the server is somebody else; unless a container knows no other user.
    void PlayAsNobody(const std::function<void()>& play) {
        // Only the effective user changes, so the process can become its former user again at the
        // end. A group of -1 leaves the group as it is.
        const uid_t user = geteuid(), nobody = 65534;
        bool isKnown = chown(folder.c_str(), nobody, gid_t(-1)) == 0;
        for (const auto& file : std::filesystem::recursive_directory_iterator(folder))
            isKnown = isKnown && chown(file.path().c_str(), nobody, gid_t(-1)) == 0;
        // If one chown() fails, as it does without root's rights, the process stays the user it is
        // and the test still runs.
        EXPECT_EQ(seteuid(isKnown ? nobody : user), 0);
        // A throw ends here as a failed expectation, so the former user is restored also then.
        EXPECT_NO_THROW(play());
        EXPECT_EQ(seteuid(user), 0);
    }

    // Lets the server work until `isDone`.
    template <class Condition>
    void WaitFor(Condition isDone) {
        // At most 2000 rounds with 5 ms of sleep in each, so a condition that is never met fails
        // after ten seconds or a little more instead of hanging.
        for (int i = 0; i < 2000 && !isDone(); ++i) {
            saved->Backup();
            std::this_thread::sleep_for(std::chrono::milliseconds(5));
        }
        EXPECT_TRUE(isDone());
    }

    std::string folder, file;
    std::optional<SavedData> saved;
};

}  // namespace

// Whichever page it is: the server starts, and all whose data lie elsewhere play on.
TEST_F(SavedDataTest, OutlivesADamagedPage) {
    // Every page of the file is damaged once, each time from the same sound bytes, so the test
    // needs no knowledge of what a page holds.
    constexpr size_t players = 200, pageSize = 4096;
    auto idOf = [](size_t player) { return "player" + std::to_string(player); };
    for (size_t i = 0; i < players; ++i) Save(idOf(i), "before");
    // Longer than a page, so the file also has pages that hold nothing but a part of one value.
    saved->WriteAny("games", "player7", std::string(20'000, 'x'));
    const std::string copy = folder + "/day-before.db";
    WaitFor([&] { return Files::Exists(copy); });
    // When the server ends, SQLite brings the log into the database, so `sound` holds all 200
    // players.
    saved.reset();
    const std::string sound = *Files::Read(file), dayBefore = *Files::Read(copy);
    for (size_t page = 0; page < sound.size() / pageSize; ++page) {
        SCOPED_TRACE(page);
        std::string damaged = sound;
        Files::Write(file, damaged.replace(page * pageSize, pageSize, pageSize, '\x7F'));
        // The copy is written anew too, since the folder is emptied after each page.
        Files::Write(copy, dayBefore);
        StartAgain();
        size_t lost = 0;
        for (size_t i = 0; i < players; ++i) {
            auto play = [&] {
                if (NameOf(idOf(i)) != "before") ++lost;
                EXPECT_TRUE(saved->IsKnown("users", idOf(i))) << "nobody else gets the ID";
                // Writing has to work as well as reading, also for those whose record came from
                // the copy.
                Save(idOf(i), "after");
                return nullptr;
            };
            // The first who meets the damage has to try again, as the game does.
            if (!TryRun("playing", [&] { saved->AllOrNothing(play); })) saved->AllOrNothing(play);
            EXPECT_EQ(NameOf(idOf(i)), "after");
        }
        EXPECT_EQ(lost, 0) << "the copy of the day before knows them";
        saved.reset();
        // Removes whatever a repair has put beside the database, so the next page starts from the
        // two files alone.
        Files::Empty(folder);
    }
}

// What can't be read goes on as it was the day before, and nobody else gets anybody's ID.
TEST_F(SavedDataTest, LosesNobodyToDamage) {
    // Each name has at least 206 letters, and 4096 / 206 is less than 20, so one page holds fewer
    // than 20 of these records.
    constexpr int players = 300, inAPage = 20;
    const std::string copy = folder + "/day-before.db", log = file + "-wal";
    auto idOf = [](int player) { return "player" + std::to_string(player); };
    for (int i = 0; i < players; ++i) saved->WriteAny("games", idOf(i), std::string(200, '.'));
    for (int i = 0; i < players; ++i) Save(idOf(i), "Monday" + std::string(200, '.'));
    Save("ann", "Ann");
    saved->WriteAny("games", "ann", "Ann's game");
    WaitFor([&] { return Files::Exists(copy); });
    // From here on the copy says Monday and the database Tuesday, so a name tells which of the two
    // it came from.
    for (int i = 0; i < players; ++i) Save(idOf(i), "Tuesday" + std::string(200, '.'));
    // The copy still has her game. A repair that takes records from it must not bring her back.
    saved->DeletePlayer("ann");
    saved->Write("users", "ann", User{.IsDeleted = true});
    // Read while the server runs, because the log is gone once it has ended.
    const std::string monday = *Files::Read(copy), logOfTuesday = *Files::Read(log);
    saved.reset();
    const std::string tuesday = *Files::Read(file);

    auto spoilAPage = [&] { SpoilPage(tuesday.rfind("Tuesday")); };
    auto spoilALetter = [&](size_t at) {
        std::string bytes = tuesday;
        // Flips the highest bit: the T of "Tuesday" turns from 0x54 into 0xD4, which can't stand
        // before a "u" in UTF-8. The length of the record stays the same.
        bytes[at] ^= '\x80';
        Files::Write(file, bytes);
    };
    size_t inAnIndex = 0;  // elsewhere, the text of the record follows
    // "usersplayer150" has 14 letters, so the letter at +14 is the first one behind the key. A
    // brace there means the row itself, and the search goes on until it finds the key in an index.
    do inAnIndex = tuesday.find("usersplayer150", inAnIndex + 1);
    while (tuesday[inAnIndex + 14] == '{');
    struct Case {
        const char* what;
        int onMonday, lost;  // at most
        std::function<void()> damage;
    };
    // The two numbers are limits for what the damage may cost. With a sound copy nobody is lost,
    // and at most the players of one page fall back to Monday. When the copy is spoiled as well,
    // the same page costs up to 20 names, but no IDs.
    const Case cases[] = {
        {"a page", inAPage, 0, spoilAPage},
        {"a letter", 1, 0, [&] { spoilALetter(tuesday.rfind("Tuesday")); }},
        {"a letter of an index", 0, 0, [&] { spoilALetter(inAnIndex + 5); }},
        {"the end is cut off", inAPage, 0,
         [&] { std::filesystem::resize_file(file, tuesday.size() - 4096); }},
        {"a page, and the copy", 0, inAPage, [&] { spoilAPage(), Files::Write(copy, "no database"); }},
        {"the copy took its place by hand, beside the old log", players, 0,
         [&] { Files::Write(file, monday), Files::Write(log, logOfTuesday); }},
        {"deleted while the server runs: the next copy still has all", 0, 0,
         [&] {
             // The database has to be open before its file is deleted: the process then keeps the
             // deleted file and can still copy from it.
             saved->Open();
             Files::Delete(file);
             // A new copy is due only on another day.
             DeviceClock::Advance(TimeSpan::FromDays(1));
             WaitFor([&] { return *Files::Read(copy) != monday; });
             // There is no database file any more, so the new server has only the latest copy,
             // which knows Tuesday.
             StartAgain();
         }},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.what);
        Files::Empty(folder);
        Files::Write(file, tuesday);
        Files::Write(copy, monday);
        StartAgain();
        // Comes after StartAgain(), since the last case needs a server to delete the file under.
        c.damage();
        int onMonday = 0, lost = 0;
        for (int i = 0; i < players; ++i) {
            auto play = [&] {
                const std::string name = NameOf(idOf(i));
                EXPECT_TRUE(saved->IsKnown("users", idOf(i)));
                // Both reads stand before the counting, so a try that throws in one of them has
                // counted nothing, and the second try counts the player once.
                onMonday += name.starts_with("Monday");
                lost += name.empty();
                return nullptr;
            };
            // The first who meets the damage has to try again, as the game does.
            if (!TryRun("playing", [&] { saved->AllOrNothing(play); })) saved->AllOrNothing(play);
        }
        EXPECT_LE(onMonday, c.onMonday);
        EXPECT_LE(lost, c.lost);
        // Her game comes back only where the whole database was replaced by Monday's, which is the
        // one case with `onMonday` equal to `players`.
        EXPECT_EQ(saved->ReadAny("games", "ann").IsNull(), c.onMonday < players) << "a deleted player";
        saved.reset();
    }
}

// Open() itself looks for damage. No record is asked for after the page is spoiled, and still the
// log tells of it.
TEST_F(SavedDataTest, FindsDamageAtTheStart) {
    Save("ann", std::string(20'000, 'x'));
    WaitFor([&] { return Files::Exists(folder + "/day-before.db"); });
    StartAgain();
    // A run of 4,000 equal letters lies only in a page that the long name nearly fills.
    // StartAgain() has brought it from the log into the file, where it can be found.
    SpoilPage(Files::Read(file)->find(std::string(4'000, 'x')));
    saved->Open();
    EXPECT_TRUE(Log::Contains("players.db is damaged"));
}

// As when somebody has put them there by hand.
TEST_F(SavedDataTest, GoesOnWithFilesThatCanOnlyBeRead) {
    Save("ann", "Ann");
    WaitFor([&] { return Files::Exists(folder + "/day-before.db"); });
    // First the database that the server has written itself, then the copy put in its place.
    for (bool isDayBefore : {false, true}) {
        SCOPED_TRACE(isDayBefore);
        StartAgain();
        if (isDayBefore) Files::Copy(folder + "/day-before.db", file);
        chmod(file.c_str(), 0444);
        PlayAsNobody([&] { Save("ann", "Anna"); });
        EXPECT_EQ(NameOf("ann"), "Anna");
    }
}

// A disk that loses the last write to one page leaves a list of free pages that are in use, or an index that
// names rows to come. Not even the first who play may meet that.
TEST_F(SavedDataTest, GivesNobodysRecordAwayAfterALostWrite) {
    constexpr size_t pageSize = 4096;
    // Takes about 13 pages of 4096 bytes, so deleting or writing such a game moves many pages
    // between use and the free list.
    const std::string game(50'000, 'b');
    // Ends the server to have all changes in the one file, and starts it again so the next step
    // can go on from there.
    auto endAndRead = [&] {
        saved.reset();
        std::string bytes = *Files::Read(file);
        StartAgain();
        return bytes;
    };
    saved->WriteAny("games", "ann", game + game);
    saved->WriteAny("games", "cleo", game);
    saved->Delete("games", "ann");
    const std::string first = endAndRead();
    saved->WriteAny("games", "bob", game);
    saved->Delete("games", "cleo");  // as many pages are free as before
    const std::string second = endAndRead();
    Save("bob", "Bob");
    const std::string third = endAndRead();

    struct Case {
        const char* what;
        size_t page;
        // One page from `before` is put into `after`, which gives the file as it would be if the
        // last write to that page had been lost.
        const std::string &before, &after;
    };
    // In SQLite's file head, bytes 32 to 35 hold the number of the first page of the free list,
    // highest byte first, so byte 35 is enough below 256. Pages count from 1: number 40 would be
    // index 39, at offset 159,744.
    const size_t freePages = uint8_t(second[35]) - 1, latestRow = third.find("\"Bob\"") / pageSize;
    for (const Case& c : {Case{"free pages", freePages, first, second}, {"rows", latestRow, second, third}}) {
        SCOPED_TRACE(c.what);
        std::string bytes = c.after;
        saved.reset();
        Files::Write(file, bytes.replace(c.page * pageSize, pageSize, c.before, c.page * pageSize, pageSize));
        StartAgain();
        Save("carl", "Carl");
        // Needs about as many pages as bob's game. With the old free list they would be taken from
        // him.
        saved->WriteAny("games", "carl", std::string(50'000, 'c'));
        // His name is not yet in `second`, and in the other case the page with its row is the old
        // one. It may be lost, but it must not turn into Carl's.
        EXPECT_EQ(NameOf("bob"), "");
        EXPECT_EQ(saved->ReadAny("games", "bob").Write(), '"' + game + '"');
    }
}

// A link to another disk. SQLite keeps the log there; one beside the link is from before the move.
TEST_F(SavedDataTest, TakesTheLogOfALinkedDatabase) {
    const std::string linked = folder + "/disk/players.db";
    Save("ann", "Ann");
    // The log as it was before the move. Anybody who takes it reads "Ann" and not "Anna".
    const std::string former = *Files::Read(file + "-wal");
    StartAgain();
    Save("ann", "Anna");
    // Read while the server runs, this pair is what a killed server leaves: "Anna" is only in the
    // log. After the reset below, the database alone has her.
    const std::string killed = *Files::Read(file), log = *Files::Read(file + "-wal");
    saved.reset();
    const std::string ended = *Files::Read(file);
    struct Case {
        bool wasKilled;
        std::string readOnly;
    };
    // Read-only in turn are the database with a log, the log itself, and the database of a server
    // that ended in order.
    for (const Case& c : {Case{true, linked}, {true, linked + "-wal"}, {false, linked}}) {
        SCOPED_TRACE((c.wasKilled ? "killed, " : "ended, ") + c.readOnly);
        saved.reset();
        Files::Empty(folder);
        Files::Write(linked, c.wasKilled ? killed : ended);
        if (c.wasKilled) Files::Write(linked + "-wal", log);
        Files::Write(file + "-wal", former);
        std::filesystem::create_symlink(linked, file);
        chmod(c.readOnly.c_str(), 0444);
        StartAgain();
        PlayAsNobody([&] {
            EXPECT_EQ(NameOf("ann"), "Anna");
            Save("ann", "Ann");
        });
    }
}

// Without them, another program that only looks at the database takes its log away, with all that is saved
// from then on. They end as soon as this process closes the file, wherever it does.
TEST_F(SavedDataTest, HoldsTheLocksOfItsDatabase) {
    Save("ann", std::string(20'000, 'x'));
    for (bool cannotBeRepaired : {false, true}) {
        SCOPED_TRACE(cannotBeRepaired);
        StartAgain();
        if (cannotBeRepaired) {
            SpoilPage(Files::Read(file)->find(std::string(4'000, 'x')));
            // A folder that isn't empty stands where the repair would write its new file, so the
            // damaged database has to stay in use.
            std::filesystem::create_directories(file + ".unfinished/in the way");
        }
        saved->Open();
        const int other = open(file.c_str(), O_RDWR);
        struct flock lock = {};  // on all of it
        lock.l_type = F_WRLCK;
        // Asks as another holder would. A plain F_GETLK leaves out the locks of its own process
        // and would find nothing. The length of 0 in `lock` reaches to the end of the file.
        EXPECT_EQ(fcntl(other, F_OFD_GETLK, &lock), 0);
        // The system puts the lock that is in the way into `lock`; without one, the type would be
        // F_UNLCK.
        EXPECT_EQ(lock.l_type, F_RDLCK) << "SQLite's";
        // This ends the locks of the whole process on that file, so it has to come after the
        // check.
        close(other);
    }
}

// Which a player and the daily copy may meet at the same time.
TEST_F(SavedDataTest, RepairsDamageOnce) {
    for (int i = 0; i < 100; ++i) Save("player" + std::to_string(i), std::string(2'000, 'x'));
    StartAgain();
    saved->Open();
    SpoilPage(Files::Size(file) / 2);
    // Starts the daily copy before any player reads, so both may come upon the spoiled page.
    saved->Backup();
    auto readAll = [&] {
        for (int i = 0; i < 100; ++i) NameOf("player" + std::to_string(i));
        return nullptr;
    };
    // The first to read it gets an error; the later rounds must all succeed.
    EXPECT_ANY_THROW(saved->AllOrNothing(readAll));
    for (int i = 0; i < 50; ++i) {
        saved->AllOrNothing(readAll);
        saved->Backup();
        std::this_thread::sleep_for(std::chrono::milliseconds(5));
    }
    EXPECT_TRUE(Files::Exists(file + ".damaged-1"));
    // Each repair puts the damaged file aside under a new number, so a second file would mean a
    // second repair.
    EXPECT_FALSE(Files::Exists(file + ".damaged-2"));
}

TEST_F(SavedDataTest, PutsAsideWhatIsNoLongerJson) {
    Save("ann", "Ann");
    Save("bob", "Bob");
    saved.reset();
    std::string bytes = *Files::Read(file);
    // Five letters replace five, so the layout of the page stays right for SQLite and only reading
    // the JSON fails.
    for (size_t at = 0; (at = bytes.find("\"Ann\"", at)) != bytes.npos;) bytes.replace(at, 5, "{{{{{");
    Files::Write(file, bytes);
    StartAgain();
    EXPECT_ANY_THROW(saved->AllOrNothing([&] { return NameOf("ann"), nullptr; }));
    EXPECT_EQ(NameOf("ann"), "");
    EXPECT_TRUE(Log::Contains("users/ann"));
    EXPECT_TRUE(saved->IsKnown("users", "ann"));
    // The unreadable text is kept under another kind, while "users" goes on with an empty record
    // for the same ID.
    EXPECT_NE(saved->Run("SELECT json FROM saved WHERE kind = 'damaged users'")[0][0].find("{{{{{"),
              bytes.npos);
    EXPECT_EQ(NameOf("bob"), "Bob");
}

TEST_F(SavedDataTest, TellsThatTheLogIsDamaged) {
    Save("ann", "Ann");
    StartAgain();
    Save("ann", "Anna");
    // "Ann" is already in the database since the restart, and "Anna" is only in the log. What the
    // log loses is therefore exactly this one change.
    const std::string killed = *Files::Read(file), log = *Files::Read(file + "-wal");
    constexpr size_t pageSizeInHead = 10, saltInHead = 16, otherSaltInHead = 20;
    // One bit is flipped, first in the middle of the log and then in three fields of its head.
    for (size_t at : {log.size() / 2, pageSizeInHead, saltInHead, otherSaltInHead}) {
        SCOPED_TRACE(at);
        saved.reset();
        Log::Clear();
        std::string damaged = log;
        damaged[at] ^= 1;
        Files::Write(file, killed);
        Files::Write(file + "-wal", damaged);
        StartAgain();
        EXPECT_EQ(NameOf("ann"), "Ann");
        EXPECT_TRUE(Log::Contains("the latest changes are lost"));
        // The log is put aside just as it was found.
        EXPECT_EQ(Files::Read(file + "-wal.damaged"), damaged);
    }
}

TEST_F(SavedDataTest, BeginsAnewBesideTheLogOfDeletedData) {
    Save("ann", "Ann");
    const std::string log = *Files::Read(file + "-wal");
    saved.reset();
    Files::Empty(folder);
    // A log without its database belongs to data that somebody has deleted. It must neither bring
    // them back nor be reported as a loss.
    Files::Write(file + "-wal", log);
    StartAgain();
    EXPECT_EQ(NameOf("ann"), "");
    EXPECT_FALSE(Log::Contains("the latest changes are lost"));
    EXPECT_FALSE(Files::Exists(file + "-wal.damaged"));
}

// Otherwise a gift that was kept would be sent again. The log still has room, but not what it is copied into.
TEST_F(SavedDataTest, ConfirmsWhatItHasKeptAlsoOnAFullDisk) {
    for (int i = 0; i < 300; ++i) Save("player" + std::to_string(i), std::string(1000, 'x'));
    StartAgain();
    Save("ann", "Ann");
    FullDisk disk(Files::Size(file));
    // Tells whether the player got a confirmation: TryRun() gives false when the change throws.
    auto play = [&](const std::function<void()>& change) {
        return TryRun("playing", [&] { saved->AllOrNothing([&] { return change(), nullptr; }); });
    };
    EXPECT_TRUE(play([&] { Save("bob", std::string(9000, 'x')); }));
    EXPECT_TRUE(play([&] { saved->DeletePlayer("ann"); }));
    EXPECT_TRUE(play([&] { Save("cleo", "Cleo"); }));
    EXPECT_EQ(NameOf("cleo"), "Cleo");
}

TEST_F(SavedDataTest, KeepsASoundCopyOfTheDayBefore) {
    const std::string copy = folder + "/day-before.db";
    const DateTime today = DeviceClock::Now();
    // Without its database the server has to begin from the copy, so the next name read shows what
    // the copy holds.
    auto goBack = [&] {
        saved.reset();
        Files::Delete(file);
        StartAgain();
    };
    Save("ann", "Monday");
    WaitFor([&] { return Files::Exists(copy); });
    Save("ann", "Tuesday");
    WaitFor([&] { return true; });
    goBack();
    EXPECT_EQ(NameOf("ann"), "Monday");

    Save("ann", "Tuesday");
    DeviceClock::Set(today + TimeSpan::FromDays(1));
    WaitFor([&] { return Files::Read(copy)->find("Tuesday") != std::string::npos; });

    // Nothing has met the damage yet, since nobody has asked for what lies there.
    for (int i = 0; i < 100; ++i) Save("player" + std::to_string(i), "Wednesday");
    StartAgain();
    EXPECT_EQ(NameOf("ann"), "Tuesday");
    SpoilPage(Files::Read(file)->rfind("Wednesday"));
    DeviceClock::Set(today + TimeSpan::FromDays(2));
    // A fixed number of rounds, since the test waits for something that must not happen: a copy of
    // the damaged database in place of the sound one.
    for (int i = 0; i < 100; ++i) {
        saved->Backup();
        std::this_thread::sleep_for(std::chrono::milliseconds(5));
    }
    EXPECT_EQ(Files::Read(copy)->find("Wednesday"), std::string::npos);
    EXPECT_EQ(NameOf("ann"), "Tuesday");
    EXPECT_TRUE(Log::Contains("players.db is damaged"));

    // And what to do when there is nothing left to read.
    saved.reset();
    Files::Write(file, "no database at all");
    StartAgain();
    EXPECT_EQ(NameOf("ann"), "Tuesday");
}

// It would take all the room that players need, for the whole day.
TEST_F(SavedDataTest, LeavesNoHalfACopyOnAFullDisk) {
    Save("ann", std::string(200'000, 'x'));
    FullDisk full(100'000);
    // The condition is never met, so only an error from Backup() leads out of here early.
    EXPECT_ANY_THROW(WaitFor([] { return false; }));
    EXPECT_FALSE(std::filesystem::exists(folder + "/day-before.db.unfinished"));
}

// Others are served meanwhile, also when the log has to wait for room.
TEST_F(SavedDataTest, ForgetsADeletedPlayerAlsoInItsLog) {
    // A request that changes nothing. It still gives the server the occasion to clear up after an
    // earlier one.
    auto nothing = [] { return nullptr; };
    auto deleteAnn = [&] {
        saved->DeletePlayer("ann");
        return nullptr;
    };
    for (int i = 0; i < 100; ++i) Save("player" + std::to_string(i), std::string(2'000, 'x'));
    StartAgain();
    Save("ann", "Ann's secret");
    {
        FullDisk full(100'000);
        EXPECT_NO_THROW(saved->AllOrNothing(deleteAnn));
        EXPECT_NO_THROW(saved->AllOrNothing(nothing));
    }
    // The deletion is confirmed although the log could not be emptied yet, so her text is still
    // there. The next request after the disk has room removes it.
    EXPECT_NE(Files::Read(file + "-wal")->find("secret"), std::string::npos);
    saved->AllOrNothing(nothing);
    for (const char* part : {"", "-wal"})
        EXPECT_EQ(Files::Read(file + part)->find("secret"), std::string::npos) << part;

    auto meetDamage = []() -> JsonResponse { throw SqliteDamage("a damaged page"); };
    // A deletion, and then a request that fails on damage. The one after that must be served as
    // usual.
    saved->DeletePlayer("player1");
    EXPECT_ANY_THROW(saved->AllOrNothing(meetDamage));
    EXPECT_NO_THROW(saved->AllOrNothing(nothing));
}
