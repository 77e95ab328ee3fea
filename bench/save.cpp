/*
 * Times the reading and writing of a player's whole record as JSON, and the search for rows in it.
 * MakeUser fills an empty record through the same Get calls that the searches use, and each
 * benchmark builds its own before the timed loop.
 */
#include <benchmark/benchmark.h>

#include "core/records/save/ReadSave.h"
#include "core/records/save/UserData.h"

// A player who has seen everything, about 1 MB: saving it every 3 seconds must not stall a frame, and lists
// ask it for their rows all the time.

namespace {

constexpr int Dialogues = 1500, Portraits = 3000, Choices = 800;

std::string DialogueId(int i) {
    return "101010203_" + std::to_string(i);
}
std::string PortraitId(int i) {
    return "1010102_portrait_" + std::to_string(i);
}

UserData MakeUser() {
    UserData user;
    for (int i = 0; i < Dialogues; ++i) user.GetKeldDialogueSave(DialogueId(i), i % 4)->Price = i * 0.25;
    for (int i = 0; i < Portraits; ++i) user.GetExpressionSave(PortraitId(i))->Bought = i % 2;
    for (int i = 0; i < Choices; ++i) {
        user.GetChapterChoiceSave(i % 4, 101010200 + i)->Count = 1;
        user.GetChapterChoiceHistorySave()->KeldDialogueId = DialogueId(i);
        // Spreads the scores over chapters of 45 levels: 44 is level 45 of chapter 1010100, 45 is
        // level 1 of 1010101, and the last, 799, is level 35 of 1010117.
        user.GetLevelMenuChallengeSave(1010100 + i / 45, i % 45 + 1)->Score = i;
    }
    for (int i = 0; i < 300; ++i) user.GetChapterSave(1010100 + i)->Score = i;
    return user;
}

void ReadUser(benchmark::State& state) {
    std::string text = WriteJson(MakeUser());
    for (auto _ : state) {
        // A new record for each pass, so that reading always starts from an empty one. Making and
        // destroying it is part of the time.
        UserData user;
        ReadSave(text, user);
        benchmark::DoNotOptimize(user);
    }
    state.SetLabel(std::to_string(text.size() / 1000) + " KB, limit 10 ms");
}

void WriteUser(benchmark::State& state) {
    UserData user = MakeUser();
    for (auto _ : state) benchmark::DoNotOptimize(WriteJson(user));
    state.SetLabel("limit 3 ms");
}

// What it takes to build a list of all portraits.
void FindAllPortraits(benchmark::State& state) {
    UserData user = MakeUser();
    // One pass is 3000 searches, and the building of the ids counts too.
    for (auto _ : state)
        for (int i = 0; i < Portraits; ++i) benchmark::DoNotOptimize(user.GetExpressionSave(PortraitId(i)));
    state.SetLabel(std::to_string(Portraits) + " rows");
}

void FindChapter(benchmark::State& state) {
    UserData user = MakeUser();
    // 1010399 is 1010100 + 299, the chapter that MakeUser adds last.
    for (auto _ : state) benchmark::DoNotOptimize(user.GetChapterSave(1010400 - 1));
    state.SetLabel("the last of 300");
}

BENCHMARK(ReadUser)->Unit(benchmark::kMillisecond);
BENCHMARK(WriteUser)->Unit(benchmark::kMillisecond);
BENCHMARK(FindAllPortraits)->Unit(benchmark::kMillisecond);
BENCHMARK(FindChapter);

}  // namespace

BENCHMARK_MAIN();
