// How long a frame is held up when a player record of 1 MB is saved, as it is three times every 3 seconds.

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <filesystem>

#include "platform/base/PerGame.h"
#include "platform/data/Folders.h"
#include "platform/data/Preferences.h"

int main() {
    using Clock = std::chrono::steady_clock;
    auto milliseconds = [](Clock::time_point since) {
        return std::chrono::duration<double, std::milli>(Clock::now() - since).count();
    };
    // On a real disk: the system's temporary folder may lie in memory.
    std::string folder = std::filesystem::current_path() / "preferences-benchmark";
    Folders::Persistent() = folder;

    double longest = 0, sum = 0, longestWrite = 0;
    constexpr int saves = 200;
    for (int i = 0; i < saves; ++i) {
        std::string record(1 << 20, char('a' + i % 26));
        auto start = Clock::now();
        Preferences::SetText("player", std::move(record));
        Preferences::Flush();
        double held = milliseconds(start);
        longest = std::max(longest, held);
        sum += held;
        if (i % 2 == 0) Preferences::FlushAndWait();  // every other save meets a thread that is still writing
        longestWrite = std::max(longestWrite, milliseconds(start));
    }
    auto start = Clock::now();
    PerGameBase::EndAll();
    std::printf("a save of 1 MB holds up its frame for %.2f ms, %.2f ms at most (limit 4)\n", sum / saves,
                longest);
    std::printf("on the disk after %.1f ms at most; quitting took %.1f ms\n", longestWrite,
                milliseconds(start));
    Folders::Persistent() = folder;
    start = Clock::now();
    Preferences::Has("player");
    std::printf("read at the next start in %.1f ms\n", milliseconds(start));
    PerGameBase::EndAll();
    std::filesystem::remove_all(folder);
}
