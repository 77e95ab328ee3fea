// How long a frame is held up when a player record of 1 MB is saved, as it is three times every 3 seconds.

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <filesystem>

#include "ThreadWork.h"
#include "platform/base/PerGame.h"
#include "platform/data/Folders.h"
#include "platform/data/Preferences.h"
#include "platform/reflect/Json.h"

namespace {

// One row of the sample record. It mixes whole numbers, text and a fraction, so that writing it
// exercises several kinds of field.
struct Item {
    int Id = 0;
    std::string Name;
    double Amount = 0;
    int64_t Changed = 638509392000000000;
    FIELDS(Id, Name, Amount, Changed)
};

struct Player {
    std::vector<Item> Items;
    FIELDS(Items)
};

}  // namespace

// Two kinds of time are taken: WorkInMilliseconds for what a save costs the frame, and the steady
// clock for the disk, whose work goes on beside it.
int main() {
    using Clock = std::chrono::steady_clock;
    auto milliseconds = [](Clock::time_point since) {
        return std::chrono::duration<double, std::milli>(Clock::now() - since).count();
    };
    // On a real disk: the system's temporary folder may lie in memory.
    std::string folder = std::filesystem::current_path() / "preferences-benchmark";
    Folders::Persistent() = folder;

    double longest = 0, sum = 0, longestHandOver = 0, longestWrite = 0;
    constexpr int saves = 200;
    Player player;
    // A megabyte spread over 13,500 rows is about 75 bytes each; the next line prints the real
    // size.
    for (int i = 0; i < 13'500; ++i) player.Items.push_back({i, "item " + std::to_string(i), i * 0.25});
    std::printf("the record has %.2f MB\n", double(WriteJson(player).size()) / 1e6);
    for (int i = 0; i < saves; ++i) {
        // Makes each record differ from the one before, so that no save repeats the same text.
        player.Items[0].Id = i;
        auto start = Clock::now();
        double before = WorkInMilliseconds();
        std::string json = WriteJson(player);
        // Splits the save in two: up to here the JSON is written, after it the text is handed over
        // and the flush requested.
        double written = WorkInMilliseconds();
        Preferences::SetText("player", std::move(json));
        Preferences::Flush();
        double held = WorkInMilliseconds() - before;
        longest = std::max(longest, held);
        sum += held;
        longestHandOver = std::max(longestHandOver, WorkInMilliseconds() - written);
        if (i % 2 == 0) Preferences::FlushAndWait();  // every other save meets a thread that is still writing
        // The greatest values come from the even saves, which have waited for the disk. The odd
        // ones measure only up to the handing over.
        longestWrite = std::max(longestWrite, milliseconds(start));
    }
    // The last save, number 199, was not waited for, so quitting may still have it to write.
    auto start = Clock::now();
    PerGameBase::EndAll();
    std::printf("a save of 1 MB holds up its frame for %.2f ms, %.2f ms at most (limit 4)\n", sum / saves,
                longest);
    std::printf("all but %.2f ms of it is the writing of JSON\n", longestHandOver);
    std::printf("on the disk after %.1f ms at most; quitting took %.1f ms\n", longestWrite,
                milliseconds(start));
    Folders::Persistent() = folder;
    start = Clock::now();
    // The answer is not needed: the first question after a start makes the stored record be read,
    // and that is timed.
    Preferences::Has("player");
    std::printf("read at the next start in %.1f ms\n", milliseconds(start));
    // Ended before the folder goes, so that nothing is still using it.
    PerGameBase::EndAll();
    std::filesystem::remove_all(folder);
}
