// A monkey test: plays the game at random, each seed differently:
//
//     build/bench/monkey 7
//     build/bench/monkey 7 --frames 100000    without waiting for the clock; options as for the game itself
//
// The log says what it has seen, and has an error when no way leads home.

#include <cstdlib>

#include "LocalGame.h"
#include "MonkeyTester.h"
#include "platform/app/Program.h"
#include "platform/base/MainQueue.h"

int main(int count, char** words) {
    int seed = count > 1 ? std::atoi(words[1]) : 1;
    LocalGame game("bench-monkey");
    G::Data().OnInitialized += [] { G::Tutorial().isTutorialEnabled(true); };
    MainQueue::Post([seed] { MonkeyTester::Begin(seed); });

    std::vector<char*> options = {words[0]};
    for (int i = 2; i < count; ++i) options.push_back(words[i]);
    return Program::Run("0_SceneInitial", int(options.size()), options.data());
}
