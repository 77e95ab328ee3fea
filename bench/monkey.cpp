// A monkey test: plays the game at random, each seed differently:
//
//     build/bench/monkey 7
//     build/bench/monkey 7 --minutes 60       of play, without drawing: that takes less than one
//     build/bench/monkey 7 --frames 100000    drawn, without waiting for the clock; options as for the game
//     itself
//
// Every fourth seed is a new player; the others begin further on, each in another place. The log says what it
// has pressed and seen, and has an error for each fault.

#include <cstdlib>

#include "LocalGame.h"
#include "MonkeyTester.h"
#include "platform/app/Application.h"
#include "platform/app/Program.h"
#include "platform/base/Log.h"
#include "platform/base/MainQueue.h"
#include "platform/base/PerGame.h"
#include "platform/object/Lifecycle.h"
#include "platform/routine/Background.h"
#include "platform/text/DeviceClock.h"
#include "platform/video/VideoPlayer.h"

static int PlayWithoutDrawing(int minutes) {
    VideoPlayer::waitsForPictures = true;
    Background::runsSynchronously = true;
    Screen::SetSize(1280, 720);
    Scenes::Load("0_SceneInitial");
    for (int frame = 0; frame < minutes * 3600 && !Application::HasEnded(); ++frame) {
        FrameLoop::RunFrame(1.0 / 60);
        DeviceClock::Advance(TimeSpan::FromSeconds(1.0 / 60));
    }
    int errors = Log::CountErrors();
    Lifecycle::DestroyAll();
    PerGameBase::EndAll();
    return errors ? 1 : 0;
}

int main(int count, char** words) {
    int seed = count > 1 ? std::atoi(words[1]) : 1;
    LocalGame game("bench-monkey");
    G::Data().OnInitialized += [] { G::Tutorial().isTutorialEnabled(true); };
    if (seed % 4) game.SkipPrologue();
    MainQueue::Post([seed] { MonkeyTester::Begin(seed); });
    if (count > 3 && words[2] == std::string("--minutes")) return PlayWithoutDrawing(std::atoi(words[3]));

    std::vector<char*> options = {words[0]};
    for (int i = 2; i < count; ++i) options.push_back(words[i]);
    return Program::Run("0_SceneInitial", int(options.size()), options.data());
}
