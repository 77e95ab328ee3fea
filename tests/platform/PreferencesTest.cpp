/*
 * Checks that preferences keep their values and types through restarts, damaged files, full disks,
 * rival processes and sudden kills. The store is a SQLite file in a folder made for each test.
 * Ending the per-game state and then using the preferences again stands for a restart, so what is
 * read afterwards comes from the file. Where a real second process is needed, the tests fork
 * before the parent has opened the store, and a pipe tells the parent when the child has written.
 */
#include "platform/data/Preferences.h"

#include <gtest/gtest.h>
#include <sqlite3.h>
#include <sys/time.h>
#include <sys/wait.h>
#include <unistd.h>

#include <climits>
#include <cmath>
#include <cstdlib>

#include "platform/base/Log.h"
#include "platform/base/PerGame.h"
#include "platform/data/Files.h"
#include "platform/data/Folders.h"
#include "platform/text/Random.h"
#include "support/FullDisk.h"
#include "support/ProcessFolder.h"

namespace {

struct Player {
    int Level = 1;
    FIELDS(Level)
};

// Gives each test a folder of its own, and ends the per-game state on both sides of it, so that no
// open file or cached value passes from one test to the next.
class PreferencesTest : public testing::Test {
protected:
    void SetUp() override {
        PerGameBase::EndAll();
        folder = ProcessFolder::MakeTestFolder();
        Folders::Persistent() = folder;
    }
    void TearDown() override {
        PerGameBase::EndAll();
        Log::Clear();
        Files::DeleteFolder(folder);
    }
    // Plays a restart within the process: the state in memory ends, and the next use opens the
    // file in the same folder.
    void StartAgain() {
        PerGameBase::EndAll();
        Folders::Persistent() = folder;
    }

    std::string folder;
};

}  // namespace

TEST_F(PreferencesTest, KeepsEachValueWithItsType) {
    // The length is given because the text holds a zero byte, at which a plain C string would end:
    // 3 + 1 + 5 + 1 bytes, and 2 for the é.
    const std::string text("two\0parts é", 12);
    Preferences::SetInt("int", INT_MIN);
    Preferences::SetFloat("float", 0.1f);
    // A float without a fraction must still come back as a float; GetInt("whole") below has to
    // give its default.
    Preferences::SetFloat("whole", 3);
    Preferences::SetText("text", text);
    Preferences::SetText("number", "12");
    Preferences::SetText("empty", "");
    for (const char* when : {"at once", "after a restart"}) {
        SCOPED_TRACE(when);
        EXPECT_EQ(Preferences::GetInt("int"), INT_MIN);
        EXPECT_EQ(Preferences::GetFloat("float"), 0.1f);
        EXPECT_EQ(Preferences::GetFloat("whole"), 3);
        EXPECT_EQ(Preferences::GetText("text"), text);
        EXPECT_EQ(Preferences::GetText("empty", "default"), "");

        EXPECT_EQ(Preferences::GetInt("number", 5), 5) << "another type";
        EXPECT_EQ(Preferences::GetInt("whole", 5), 5) << "another type";
        EXPECT_EQ(Preferences::GetText("int", "default"), "default") << "another type";
        EXPECT_EQ(Preferences::GetFloat("absent", 2.5f), 2.5f);
        StartAgain();
    }
}

TEST_F(PreferencesTest, GivesRecordsOrNull) {
    Preferences::SetRecord("player", Player{7});
    ASSERT_TRUE(Preferences::GetRecord<Player>("player"));
    EXPECT_EQ(Preferences::GetRecord<Player>("player")->Level, 7);

    EXPECT_FALSE(Preferences::GetRecord<Player>("unknown"));
    // An empty text and an empty object both count as no record, while JSON that breaks off is an
    // error that reaches the caller.
    for (const char* empty : {"", "{}"}) {
        Preferences::SetText("player", empty);
        EXPECT_FALSE(Preferences::GetRecord<Player>("player")) << empty;
    }
    Preferences::SetText("player", "{\"Level\":");
    EXPECT_THROW(Preferences::GetRecord<Player>("player"), JsonError);
}

TEST_F(PreferencesTest, ForgetsWhatIsDeleted) {
    for (const char* key : {"a", "b", "c"}) Preferences::SetInt(key, 1);
    // Brings all three into the file first, so that the deletion has to reach the file too and not
    // just cancel a waiting write.
    Preferences::Flush();
    Preferences::Delete("a");
    Preferences::SetText("b", "other type");
    EXPECT_FALSE(Preferences::Has("a"));
    StartAgain();
    EXPECT_FALSE(Preferences::Has("a"));
    EXPECT_EQ(Preferences::GetText("b"), "other type");
    // The order within one run counts: "c" is set after everything was deleted and must survive,
    // while "b" must not come back.
    Preferences::DeleteAll();
    Preferences::SetInt("c", 2);
    StartAgain();
    EXPECT_FALSE(Preferences::Has("b"));
    EXPECT_EQ(Preferences::GetInt("c"), 2);
}

TEST_F(PreferencesTest, PutsADamagedFileAside) {
    // Large enough to fill many pages, so that the file can be cut in half or spoilt behind its
    // first 4096 bytes.
    Preferences::SetText("record", std::string(50'000, 'x'));
    StartAgain();
    const std::string file = folder + "/preferences.db";
    const std::string sound = *Files::Read(file);
    const std::string damages[] = {
        "no database at all",
        sound.substr(0, sound.size() / 2),
        sound.substr(0, 4096) + std::string(sound.size() - 4096, '\x7F'),
        "",
    };
    // Number of the file put aside last. Each damage adds one, so earlier damaged files are kept
    // beside the later ones; it also serves as the value to store.
    int aside = 0;
    for (const std::string& damage : damages) {
        Files::Write(file, damage);
        Log::Clear();
        EXPECT_FALSE(Preferences::Has("record"));
        EXPECT_TRUE(Log::Contains(file + " is damaged"));
        EXPECT_EQ(Files::Read(file + ".damaged-" + std::to_string(++aside)), damage);

        Preferences::SetInt("new", aside);
        StartAgain();
        EXPECT_EQ(Preferences::GetInt("new"), aside);
        // Closes the file before the next round writes the next damage over it.
        StartAgain();
    }
}

// Whose damage would hide from the next start what is written.
TEST_F(PreferencesTest, OutliveADamagedIndex) {
    Preferences::SetText("record", "old");
    Preferences::SetInt("settings", 1);
    StartAgain();
    const std::string file = folder + "/preferences.db", sound = *Files::Read(file);
    // The key lies in the file twice, in the table and in the index over the keys. The last place
    // is taken for the index, and the assertion makes sure that it is not the only one.
    size_t inIndex = sound.rfind("record");
    ASSERT_NE(inIndex, sound.find("record"));
    for (size_t position = inIndex; position < inIndex + 6; ++position) {
        std::string flipped = sound;
        // Changes one letter by its lowest bit, such as "r" to "s". The index then no longer leads
        // to the row, although the row itself is whole.
        flipped[position] ^= 1;
        Files::Write(file, flipped);
        EXPECT_EQ(Preferences::GetText("record"), "old");
        Preferences::SetText("record", "new");
        StartAgain();
        EXPECT_EQ(Preferences::GetText("record"), "new");
        EXPECT_FALSE(Preferences::WereDamaged());
        StartAgain();
    }
}

TEST_F(PreferencesTest, AFailedWriteIsRetriedWithTheNext) {
    // Puts a folder where SQLite wants its write-ahead log, so that the database cannot be written
    // until the folder is gone.
    Files::Write(folder + "/preferences.db-wal/in-the-way", "");
    Preferences::SetInt("first", 1);
    Preferences::FlushAndWait();
    EXPECT_TRUE(Log::Contains("writing the preferences"));
    Files::DeleteFolder(folder + "/preferences.db-wal");
    Preferences::SetInt("second", 2);
    StartAgain();
    EXPECT_EQ(Preferences::GetInt("first"), 1);
    EXPECT_EQ(Preferences::GetInt("second"), 2);
}

TEST_F(PreferencesTest, CanBeReadWhenTheDiskTakesNothing) {
    const std::string file = folder + "/preferences.db";
    Preferences::SetText("record", std::string(10'000, 'x'));
    Preferences::FlushAndWait();
    // A second flush, whose change may still lie in the log alone. The three files are copied
    // while the database is open, since an ordinary end would tidy the log away.
    Preferences::SetInt("last", 1);
    Preferences::FlushAndWait();
    std::string killed = *Files::Read(file), killedLog = *Files::Read(file + "-wal");
    std::string killedIndex = *Files::Read(file + "-shm");
    StartAgain();
    for (bool wasKilled : {false, true}) {
        SCOPED_TRACE(wasKilled ? "after a kill" : "after an ordinary end");
        if (wasKilled) {
            Files::Write(file, killed);
            Files::Write(file + "-wal", killedLog);
            Files::Write(file + "-shm", killedIndex);
        }
        // Lasts until the end of the pass and so covers the restart as well: "new" never reaches
        // the file, and the old record is found again in the next pass and at the end.
        FullDisk full;
        EXPECT_EQ(Preferences::GetInt("last"), 1);
        EXPECT_EQ(Preferences::GetText("record").size(), 10'000u);
        EXPECT_FALSE(Preferences::IsDiskRefusing());
        Preferences::SetText("record", "new");
        Preferences::FlushAndWait();
        EXPECT_TRUE(Preferences::IsDiskRefusing());
        StartAgain();
    }
    EXPECT_EQ(Preferences::GetText("record").size(), 10'000u);
}

// With so little room a new player's file would be left empty, without its table, or without what is needed
// to open it again.
TEST_F(PreferencesTest, BeginAnewAfterADiskThatWasFullFromTheStart) {
    // Tries 33 limits, from 0 to 64 KB. The record of 100,000 bytes fits into none of them, so the
    // flush must fail each time.
    for (rlim_t bytes = 0; bytes <= 65536; bytes += 2048) {
        SCOPED_TRACE(bytes);
        std::optional<FullDisk> full(std::in_place, bytes);
        // The second and third start find what the failed one before left behind, and must take it
        // neither for damage nor for an obstacle.
        for (int start = 1; start <= 3; ++start) {
            EXPECT_EQ(Preferences::FindObstacle(), Preferences::Obstacle::None);
            EXPECT_FALSE(Preferences::WereDamaged());
            Preferences::SetText("record", std::string(100'000, 'x'));
            EXPECT_FALSE(Preferences::FlushAndWait());
            EXPECT_TRUE(Preferences::IsDiskRefusing());
            StartAgain();
        }
        // With room again, the same run must recover from the leftovers without a restart.
        full.reset();
        Preferences::SetInt("new", 1);
        EXPECT_TRUE(Preferences::FlushAndWait());
        Preferences::DeleteAll();
        StartAgain();
        Files::Empty(folder);
    }
}

TEST_F(PreferencesTest, AreEmptyInAFileWithoutATable) {
    sqlite3* database;
    sqlite3_open((folder + "/preferences.db").c_str(), &database);
    // Switching to the write-ahead log writes the header of the file but no table, as a first
    // start might that was stopped early.
    sqlite3_exec(database, "PRAGMA journal_mode = WAL", nullptr, nullptr, nullptr);
    sqlite3_close(database);
    for (bool isFull : {true, false}) {
        std::optional<FullDisk> full;
        if (isFull) full.emplace();
        EXPECT_EQ(Preferences::FindObstacle(), Preferences::Obstacle::None);
        EXPECT_FALSE(Preferences::WereDamaged());
        Preferences::SetInt("new", 1);
        EXPECT_EQ(Preferences::FlushAndWait(), !isFull);
        StartAgain();
    }
}

TEST_F(PreferencesTest, GoOnInTheFileOfALaterVersion) {
    sqlite3* database;
    sqlite3_open((folder + "/preferences.db").c_str(), &database);
    // One column more than expected: an insert that gave two values without naming their columns
    // would fail here.
    sqlite3_exec(database, "CREATE TABLE preferences (key TEXT PRIMARY KEY, value, more)", nullptr, nullptr,
                 nullptr);
    sqlite3_close(database);
    Preferences::SetInt("new", 1);
    EXPECT_TRUE(Preferences::FlushAndWait());
}

TEST_F(PreferencesTest, BelongToOneRunAtATime) {
    int isReady[2];
    ASSERT_EQ(pipe(isReady), 0);
    // The child keeps the store open until it is killed. The parent has not used the preferences
    // yet, so no open database is carried through the fork.
    pid_t other = fork();
    if (other == 0) {
        Preferences::SetInt("number", 1);
        Preferences::FlushAndWait();
        if (write(isReady[1], "!", 1) < 0) _exit(1);
        while (true) pause();
    }
    close(isReady[1]);  // or the end of a child that fails would not be noticed
    char answer;
    ASSERT_EQ(read(isReady[0], &answer, 1), 1);
    EXPECT_EQ(Preferences::FindObstacle(), Preferences::Obstacle::OtherRun);
    // Is not stored, as the file belongs to the other run; at the end the number is still 1.
    Preferences::SetInt("number", 2);
    StartAgain();

    kill(other, SIGKILL);
    // Waits until the child is really gone, as only then its hold on the file has ended.
    waitpid(other, nullptr, 0);
    EXPECT_EQ(Preferences::FindObstacle(), Preferences::Obstacle::None);
    EXPECT_EQ(Preferences::GetInt("number"), 1);
}

// Who starts the game again at once finds the former run still busy with its end.
TEST_F(PreferencesTest, WaitForARunThatIsEnding) {
    int isReady[2];
    ASSERT_EQ(pipe(isReady), 0);
    pid_t former = fork();
    if (former == 0) {
        Preferences::SetInt("number", 1);
        Preferences::FlushAndWait();
        if (write(isReady[1], "!", 1) < 0) _exit(1);
        // Holds the file for two seconds more. The parent's read has to wait that long instead of
        // giving up and returning the default.
        sleep(2);
        _exit(0);
    }
    close(isReady[1]);  // or the end of a child that fails would not be noticed
    char answer;
    ASSERT_EQ(read(isReady[0], &answer, 1), 1);
    EXPECT_EQ(Preferences::GetInt("number"), 1);
    waitpid(former, nullptr, 0);
}

// A child process saves without end until a timer kills it, each time at another moment.
TEST_F(PreferencesTest, AKillLeavesAWholeFlush) {
    int written = 0;
    for (int round = 0; round < 20; ++round) {
        int confirmed[2];
        ASSERT_EQ(pipe(confirmed), 0);
        // No interval, and one shot after 1 to about 5000 microseconds. Its signal is not handled,
        // so it ends the child wherever it happens to be.
        itimerval moment{{}, {0, Random().Range(1, 5000)}};
        pid_t child = fork();
        if (child == 0) {
            int first = Preferences::GetInt("number") + 1;
            for (int number = first;; ++number) {
                Preferences::SetInt("number", number);
                // The record begins with the number that is saved beside it, which shows whether
                // both come from the same flush. Its length changes between 0 and 54,000 spaces,
                // so that it takes up and gives back pages.
                Preferences::SetText("record",
                                     std::to_string(number) + std::string(size_t(number % 7) * 9000, ' '));
                Preferences::FlushAndWait();
                if (write(confirmed[1], &number, sizeof number) < 0) _exit(1);
                // The timer starts after the first confirmed flush, so each round has at least
                // one.
                if (number == first) setitimer(ITIMER_REAL, &moment, nullptr);
            }
        }
        // While the parent held this end open too, the loop below would never see the end of the
        // pipe.
        close(confirmed[1]);
        while (read(confirmed[0], &written, sizeof written) > 0) {
        }
        close(confirmed[0]);
        int status = 0;
        waitpid(child, &status, 0);
        ASSERT_TRUE(WIFSIGNALED(status));

        int number = Preferences::GetInt("number");
        EXPECT_GE(number, written);
        // The kill can fall between the flush and its confirmation: with 41 confirmed, 42 may
        // already be in the file, but never 43.
        EXPECT_LE(number, written + 1);
        EXPECT_EQ(std::atoi(Preferences::GetText("record", "0").c_str()), number);
        written = number;
        StartAgain();
    }
}
