// How long a frame takes in which the player's record of 1 MB is saved, as it is every 3 seconds:
//
//     build/bench/saveframe
//
// plays 10 minutes of game time. The figures are the work of the game's own thread, so that other programs do
// not disturb them; nothing is drawn.

#include <algorithm>
#include <cstdio>
#include <filesystem>

#include "ThreadWork.h"
#include "core/records/save/UserData.h"
#include "platform/app/FrameLoop.h"
#include "platform/base/PerGame.h"
#include "platform/base/Time.h"
#include "platform/data/Folders.h"
#include "platform/data/Preferences.h"
#include "saves/DataManager.h"

// A player who has seen much: levels, choices and what dialogues remember make most of a long game's record.
static void PlayForYears(UserData& data) {
    for (int i = 1; WriteJson(data).size() < 1'000'000; ++i) {
        for (int level = 1; level <= 100; ++level)
            data.GetLevelMenuChallengeSave(i, level)->Score = i * level;
        for (int choice = 0; choice < 50; ++choice) {
            data.GetChapterChoiceHistorySave();
            data.GetKeyValue("chapter" + std::to_string(i) + ".choice" + std::to_string(choice))->value =
                "kiss";
        }
        for (int part = 0; part < 10; ++part) data.GetSubChapterSave(i * 100 + part);
    }
}

int main() {
    // On a real disk: the system's temporary folder may lie in memory.
    const std::string folder = std::filesystem::current_path() / "save-benchmark";
    Folders::Persistent() = folder;
    G::Data().PreInit();
    G::Data().InitializeEngine();
    G::Data().StartEngine();
    UserData& data = *G::Data().UserData;
    PlayForYears(data);

    FrameLoop::RunFrame(1.0 / 60);  // the first one of a game has much to set up
    std::vector<double> frames;
    for (int i = 0; i < 60 * 60 * 10; ++i) {
        data.Player.Money += 1;
        double before = WorkInMilliseconds();
        FrameLoop::RunFrame(1.0 / 60);
        G::Data().UpdateTimeElapsed(Time::Delta());
        frames.push_back(WorkInMilliseconds() - before);
        // The disk works in real time, which passes much more slowly here.
        if (frames.back() > 0.5) Preferences::FlushAndWait();
    }
    std::sort(frames.rbegin(), frames.rend());
    std::printf("the record has %.2f MB\n", double(WriteJson(data).size()) / 1e6);
    std::printf("a frame with a save takes %.2f ms, %.2f ms at most (limit 4)\n", frames[100], frames[0]);

    PerGameBase::EndAll();
    std::filesystem::remove_all(folder);
}
