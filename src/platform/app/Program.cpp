#include "platform/app/Program.h"

#include <unistd.h>

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <optional>
#include <thread>

#include "platform/app/Application.h"
#include "platform/app/DeviceLocale.h"
#include "platform/app/FrameLoop.h"
#include "platform/app/Window.h"
#include "platform/audio/Audio.h"
#include "platform/base/PerGame.h"
#include "platform/base/Time.h"
#include "platform/data/Files.h"
#include "platform/draw/Renderer.h"
#include "platform/object/Lifecycle.h"
#include "platform/object/Scenes.h"
#include "platform/routine/Background.h"
#include "platform/ui/EventSystem.h"
#include "platform/video/VideoPlayer.h"
#include "platform/web/Web.h"

namespace {

using Clock = std::chrono::steady_clock;

const Clock::time_point programStart = Clock::now();

double SecondsBetween(Clock::time_point from, Clock::time_point to) {
    return std::chrono::duration<double>(to - from).count();
}

// The first picture that the player sees is the first scene, not an empty window.
void LoadFirstScene(const std::string& name) {
    auto load = Scenes::Load(name);
    while (!load->IsDone()) FrameLoop::RunFrame(0);
    if (!load->Error().empty()) Application::Quit();  // the log says why; nothing would ever be seen
}

// What was opened last lies on top, and comes last.
void Tap(const std::string& name) {
    std::vector<SceneObject*> all = SceneObject::FindAll(name);
    auto top = std::find_if(all.rbegin(), all.rend(), [](SceneObject* one) { return one->IsActive(); });
    if (top == all.rend() || !EventSystem::Click(*top)) Log::Error("nothing to tap: " + name);
}

// For players: real time, at the chosen frame rate.
void Play(Window& window) {
    Clock::time_point last = Clock::now();
    while (!Application::HasEnded()) {
        window.HandleEvents();
        Clock::time_point now = Clock::now();
        FrameLoop::RunFrame(std::min(SecondsBetween(last, now), Time::MaxDelta));
        bool isShown = window.Present();
        last = now;

        const Application::Settings& settings = Application::GetSettings();
        bool isResting = Application::IsPaused() && !settings.runInBackground;
        Audio::SetSuspended(isResting);
        if (isResting) {
            window.WaitForEvent();
            last = Clock::now();
        } else if (settings.targetFrameRate > 0 || !isShown) {
            // Without a rate it is the screen that makes the game wait, but only for new pictures.
            std::chrono::duration<double> frame(
                1.0 / (settings.targetFrameRate > 0 ? settings.targetFrameRate : 60));
            std::this_thread::sleep_until(now + frame);
        }
    }
}

constexpr Seconds NetworkTime = 1_s;  // for responses that the game does not wait for by itself

// For scripts: as fast as it goes. Each frame gives the network the time to respond, or else the number of
// frames that a loading takes would depend on the machine.
void PlayFrames(Window& window, const ProgramArguments& arguments) {
    VideoPlayer::waitsForPictures = true;
    Background::runsSynchronously = true;
    double firstFrame = 0;
    Clock::time_point start = Clock::now();
    for (int frame = 1; frame <= arguments.frames && !Application::HasEnded(); ++frame) {
        window.HandleEvents();
        for (const ProgramArguments::AtFrame& tap : arguments.taps)
            if (tap.frame == frame) Tap(tap.name);
        FrameLoop::RunFrame(1.0 / 60);
        Web::WaitForResponses(NetworkTime);
        for (const ProgramArguments::AtFrame& screenshot : arguments.screenshots)
            if (screenshot.frame == frame) Files::Write(screenshot.name, Renderer::ReadScreen().EncodePng());
        window.Present();
        if (frame == 1) firstFrame = Program::SecondsSinceStart();
    }
    std::printf("first frame after %.2f s, then %.2f ms a frame\n", firstFrame,
                SecondsBetween(start, Clock::now()) * 1000 / arguments.frames);
}

}  // namespace

double Program::SecondsSinceStart() {
    return SecondsBetween(programStart, Clock::now());
}

// Gives the exit code; none when the game wants to start again.
static std::optional<int> RunToEnd(const std::string& firstScene, const ProgramArguments& arguments) {
    ApplyDeviceLocale();
    Window window(arguments.width, arguments.height);
    Audio::Open();
    LoadFirstScene(firstScene);
    if (arguments.frames)
        PlayFrames(window, arguments);
    else
        Play(window);
    bool startsAgain = Application::StartsAgain() && !arguments.frames;
    Application::RaiseQuit();
    Web::WaitForResponses(NetworkTime);  // to what was sent last
    int errors = Log::CountErrors();
    Lifecycle::DestroyAll();
    PerGameBase::EndAll();
    if (startsAgain) return std::nullopt;
    return arguments.frames && errors ? 1 : 0;
}

// It stays the same process, so whoever waits for the game's end still does.
[[noreturn]] static void StartAgain(char** argumentWords) {
    close_range(3, ~0u, CLOSE_RANGE_CLOEXEC);
    execv("/proc/self/exe", argumentWords);
    throw std::runtime_error("the game cannot be started again");
}

int Program::Run(std::string_view firstScene, int argumentCount, char** argumentWords) {
    try {
        auto arguments = ProgramArguments::Parse({argumentWords + 1, argumentWords + argumentCount});
        std::string scene = arguments.scene.empty() ? std::string(firstScene) : arguments.scene;
        if (std::optional<int> exitCode = RunToEnd(scene, arguments)) return *exitCode;
        StartAgain(argumentWords);
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 2;
    }
}
