// How long the program works until all engines have started, from the first scene on, with a player who has
// played before; without drawing and without waits. The third line counts, when files are in memory.

#include <chrono>
#include <cstdio>

#include "LocalGame.h"

int main() {
    LocalGame game("bench-start");
    auto begin = std::chrono::steady_clock::now();
    int frames = game.Start();
    std::chrono::duration<double> seconds = std::chrono::steady_clock::now() - begin;
    std::printf("start_s=%.3f frames=%d started=%d\n", seconds.count(), frames, G::Engine()->Started());
    std::fflush(stdout);
    std::_Exit(0);
}
