/*
 * Forks a process that holds a locked folder, and checks that RemoveUnused spares it while the
 * process lives and removes it after a kill.
 */
#include "support/ProcessFolder.h"

#include <gtest/gtest.h>
#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>

TEST(ProcessFolder, IsRemovedOnceItsProcessWasKilled) {
    const std::filesystem::path place = ProcessFolder::MakeTestFolder();
    auto count = [&] { return std::distance(std::filesystem::directory_iterator(place), {}); };
    int made[2];
    ASSERT_EQ(pipe(made), 0);
    pid_t other = fork();
    if (other == 0) {
        ProcessFolder its(place);
        std::filesystem::create_directory(its.path / "game");
        if (write(made[1], "!", 1) < 0) _exit(1);
        while (true) pause();
    }
    char done;
    // The byte comes once the other folder is locked and filled, so nothing is counted too early.
    ASSERT_EQ(read(made[0], &done, 1), 1);
    ProcessFolder own(place);
    std::filesystem::create_directory(place / "game-test-abcdef");  // who made it may know of no locks
    ProcessFolder::RemoveUnused(place);
    EXPECT_EQ(count(), 3);

    kill(other, SIGKILL);
    // The lock ends with the process; without this wait it might still be held.
    waitpid(other, nullptr, 0);
    ProcessFolder::RemoveUnused(place);
    EXPECT_EQ(count(), 2);
    EXPECT_TRUE(std::filesystem::exists(own.path));
}
