/*
 * Runs the file functions on a real temporary folder: path checks, copies, moves, failed writes,
 * listings and times. The fixture makes a new folder for each test and deletes it afterwards, so
 * tests share no files. Names ending in ".unfinished" belong to writes under way, which one test
 * blocks and another expects listings to leave out.
 */
#include "platform/data/Files.h"

#include <fcntl.h>
#include <gtest/gtest.h>
#include <sys/stat.h>

#include <cstdlib>

#include "platform/base/PerGame.h"
#include "platform/text/DeviceClock.h"

namespace {

class FilesTest : public testing::Test {
protected:
    void SetUp() override {
        // mkdtemp writes the final name over the six X, so this has to be a writable array.
        char name[] = "/tmp/files-XXXXXX";
        folder = mkdtemp(name);
    }
    void TearDown() override { Files::DeleteFolder(folder); }

    std::string folder;
};

}  // namespace

TEST_F(FilesTest, RefusesPathTraversal) {
    EXPECT_EQ(Files::Inside("/data", "a/b.txt"), "/data/a/b.txt");
    EXPECT_EQ(Files::Inside("/data", "a/../b..txt"), "/data/b..txt");
    // Dots are resolved before the path is judged. Refused are paths that climb out, absolute ones
    // and those that end at the folder itself, such as "a/..".
    for (std::string_view name : {"", ".", "..", "../x", "a/../../x", "a/..", "/etc/passwd", "//x", "./../x"})
        EXPECT_THROW(Files::Inside("/data", name), std::runtime_error) << name;
    // The length of 7 keeps the zero byte in the view. A system call would end the path there and
    // see another name than the one checked.
    EXPECT_THROW(Files::Inside("/data", std::string_view("a\0/../b", 7)), std::runtime_error);
}

TEST_F(FilesTest, CopiesAndMovesWholeFiles) {
    std::string from = folder + "/from.txt", to = folder + "/new/to.txt";
    // The length is given because a plain literal would end at the zero byte. Line ends and the
    // last byte have to survive unchanged.
    std::string bytes("line\r\n\0\xFF", 8);
    Files::Write(from, bytes);
    chmod(from.c_str(), 0444);  // as shipped files are

    EXPECT_TRUE(Files::Copy(from, to));
    EXPECT_TRUE(Files::Copy(from, to));
    // Another spelling of the same file; opening the target for writing first would empty the
    // source.
    EXPECT_TRUE(Files::Copy(to, folder + "/new/../new/to.txt")) << "onto itself";
    EXPECT_EQ(Files::Read(to), bytes);
    Files::Write(to, "short");
    EXPECT_EQ(Files::Read(to), "short");

    EXPECT_TRUE(Files::Move(to, from));
    EXPECT_TRUE(Files::Move(from, from));
    EXPECT_EQ(Files::Read(from), "short");
    EXPECT_FALSE(Files::Exists(to));
    EXPECT_FALSE(Files::Copy(to, from)) << "the source is missing";
    EXPECT_EQ(Files::Read(from), "short");
}

TEST_F(FilesTest, AFailedWriteLeavesTheOldFile) {
    std::string file = folder + "/notes.txt";
    Files::Write(file, "old");
    // A folder with a file in it takes the name that the write needs first, so it fails before the
    // old file is touched.
    std::string inTheWay = file + ".unfinished";
    Files::Write(inTheWay + "/full.txt", "");
    EXPECT_ANY_THROW(Files::Write(file, "new"));
    EXPECT_EQ(Files::Read(file), "old");
    EXPECT_ANY_THROW(Files::Write(file + "/below-a-file.txt", "new"));
}

TEST_F(FilesTest, ListsByNameWithoutHalfWrittenFiles) {
    for (const char* name : {"b.txt", "a.txt", "sub/c.txt", "sub/deep/d.txt", "e.txt.unfinished"})
        Files::Write(folder + "/" + name, "12345");
    using Names = std::vector<std::string>;
    EXPECT_EQ(Files::List(folder), (Names{"a.txt", "b.txt"}));
    EXPECT_EQ(Files::ListWithSubfolders(folder + "/"),
              (Names{"a.txt", "b.txt", "sub/c.txt", "sub/deep/d.txt"}));
    EXPECT_EQ(Files::ListFolders(folder), Names{"sub"});
    EXPECT_EQ(Files::List(folder + "/missing"), Names());
    EXPECT_EQ(Files::Size(folder + "/a.txt"), 5);

    Files::Empty(folder);
    EXPECT_TRUE(Files::FolderExists(folder));
    EXPECT_TRUE(Files::ListFolders(folder).empty());
}

TEST_F(FilesTest, TellsWhenAFileWasChanged) {
    std::string file = folder + "/a.txt";
    Files::Write(file, "");
    // The access time comes first, then the change. An hour is added by the zone, and 500
    // nanoseconds are 5 ticks of 100.
    timespec times[] = {{86400, 0}, {0, 500}};
    utimensat(AT_FDCWD, file.c_str(), times, 0);
    DeviceClock::SetZoneOffset(TimeSpan(1, 0, 0));
    auto found = Files::TimesOf(file);
    ASSERT_TRUE(found);
    EXPECT_EQ(found->read, DateTime(1970, 1, 2, 1));
    EXPECT_EQ(found->changed.ticks, DateTime(1970, 1, 1, 1).ticks + 5);
    EXPECT_FALSE(Files::TimesOf(folder + "/missing"));
    PerGameBase::EndAll();
}
