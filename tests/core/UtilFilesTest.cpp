/*
 * Checks the copying of a file from the device or the web as a routine that may take several
 * frames. The fixture starts the routine, and a callback notes each outcome as a word in a string.
 * A test can so tell a copy that ended at once from one that still waits, which needs frames of
 * the game before its answer comes.
 */
#include <sys/file.h>
#include <unistd.h>

#include "core/util/Util.h"
#include "platform/data/Folders.h"
#include "support/TestGame.h"

namespace {

class UtilFiles : public testing::Test {
protected:
    // Starts a copy and gives what it has told its caller so far.
    std::string Copy(const std::string& source, const std::string& target) {
        answers.clear();
        auto remember = [this](std::string from, std::string to, bool success) {
            // Only one pair of paths is remembered, so a test lets one copy end before it starts
            // the next.
            EXPECT_EQ(from + to, asked);
            answers += success ? "copied " : "failed ";
        };
        // Set before the start, because a copy on the device can answer before Start returns.
        asked = source + target;
        routines.Start(Util::CopyFile(source, target, remember));
        return answers;
    }

    TestGame game;
    RoutineList routines;
    std::string folder = Folders::Persistent(), target = folder + "/ProjectResources/pages";
    std::string asked, answers;
};

}  // namespace

TEST_F(UtilFiles, AFailedCopyTellsItsCallerAndKeepsTheOldFile) {
    Files::Write(target, "old");
    Files::Write(folder + "/file", "");
    game.backend.On("pages", "", {.body = "Not found", .status = 404});
    // The second web answer has a body as well as an error, and that body must not replace the old
    // file.
    game.backend.On("pages", "", {.body = "ha", .error = WebError::Connection});

    for (const char* source : {"/missing", "https://game/pages", "https://game/pages"}) {
        game.ExpectError("Copy File error");
        Copy(source, target);
        game.Frames(3);
        EXPECT_EQ(answers, "failed ") << source;
        EXPECT_EQ(Files::Read(target), "old") << source;
    }
    game.ExpectError("Copy File error");
    EXPECT_EQ(Copy(target, folder + "/file/is/no/folder"), "failed ");
}

TEST_F(UtilFiles, CopiesFromTheDeviceAndTheWeb) {
    Files::Write(folder + "/shipped", "from the device");
    EXPECT_EQ(Copy(folder + "/shipped", target), "copied ");
    EXPECT_EQ(Files::Read(target), "from the device");
    EXPECT_EQ(Copy(target, target), "copied ") << "onto itself";
    EXPECT_EQ(Files::Read(target), "from the device");

    game.backend.On("pages", "", {.body = "from the web", .delay = 0.1_s});
    EXPECT_EQ(Copy("https://game/pages", target), "");
    game.Run(0.2_s);
    EXPECT_EQ(answers, "copied ");
    EXPECT_EQ(Files::Read(target), "from the web");
}

TEST_F(UtilFiles, ACopyWaitsForWhoeverHoldsTheSourceButNotForALostOne) {
    std::string source = folder + "/shipped";
    Files::Write(source, "text");
    // The lock belongs to this open file, so it also holds off another opening of the same path
    // within this process.
    int holder = open(source.c_str(), O_RDONLY);
    ASSERT_EQ(flock(holder, LOCK_EX), 0);

    EXPECT_EQ(Copy(source, target), "");
    game.Frames(3);
    EXPECT_EQ(answers, "");
    // This takes away only the name: the holder keeps its lock, yet the copy has to end.
    Files::Delete(source);
    game.Frames(2);
    EXPECT_EQ(answers, "copied ");
    close(holder);
}
