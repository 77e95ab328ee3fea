// The processor load of the idle game, while somebody reads, in per cent of one core, all threads together:
//
//     build/bench/idle          a notice over the hall, its text all there; limit: 15
//     build/bench/idle hall     the hall itself, where a fire burns
//     build/bench/idle title    the opening, with its lamp
//     build/bench/idle street   the first line of the story, before a street in the rain; limit: 40
//
// plays the real game in a window of 1920x1080 and measures five seconds. Without a display it looks for
// xvfb-run to lend it one.

#include <SDL.h>
#include <sys/resource.h>
#include <unistd.h>

#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <filesystem>

#include "LocalGame.h"
#include "dialogue/scene/UIDialogue.h"
#include "menus/popups/UIPopupManager.h"
#include "platform/app/Application.h"
#include "platform/app/Program.h"
#include "platform/base/MainQueue.h"
#include "platform/base/Time.h"
#include "platform/object/Component.h"
#include "platform/ui/EventSystem.h"

namespace {

std::string place = "popup";  // where the reader is
int exitCode = 1;

double ProcessorSeconds() {
    rusage used;
    getrusage(RUSAGE_SELF, &used);
    auto seconds = [](const timeval& time) { return double(time.tv_sec) + double(time.tv_usec) * 1e-6; };
    return seconds(used.ru_utime) + seconds(used.ru_stime);
}

bool IsStoryTold() {
    const UIDialogue* dialogue = UIDialogue::myInstance();
    return dialogue && dialogue->currentDialoguePanel;
}

// Goes there as players do, and then reads.
class Reader : public Component {
public:
    CLASS(Reader, Component)

protected:
    void Start() override { StartRoutine(Read()); }

private:
    Routine Read() {
        const char* button = "TapToContinueCanvas";
        std::function<bool()> isOpen = [=] {
            return place == "street" ? IsStoryTold() : SceneObject::FindActive(button) != nullptr;
        };
        co_await WaitUntil(isOpen);
        co_await WaitReal(1_s);
        if (place == "popup" || place == "hall") EventSystem::Click(SceneObject::FindActive(button));
        if (place == "popup") G::Popup()->ShowAdsUnavailable();
        co_await WaitReal(4_s);  // until everything has appeared

        double used = ProcessorSeconds(), began = Time::RealNow();
        long frames = Time::FrameCount();
        co_await WaitReal(5_s);
        double seconds = Time::RealNow() - began;
        std::printf("%s: %.0f frames a second\ncpu_percent=%.1f\n", place.c_str(),
                    double(Time::FrameCount() - frames) / seconds,
                    (ProcessorSeconds() - used) / seconds * 100);
        exitCode = 0;
        Application::Quit();
    }
};
REGISTER_CLASS(Reader)

// Needs a window that is really shown, unless told otherwise.
bool HasDisplay() {
    return getenv("DISPLAY") || getenv("WAYLAND_DISPLAY") || getenv("SDL_VIDEODRIVER");
}

}  // namespace

int main(int count, char** words) {
    if (!HasDisplay()) {
        std::vector<char*> command;
        for (const char* word : {"xvfb-run", "-a", "-s", "-screen 0 1920x1080x24"})
            command.push_back(const_cast<char*>(word));
        command.insert(command.end(), words, words + count + 1);
        execvp(command[0], command.data());
        std::fprintf(stderr, "This needs a display, or xvfb-run (Debian: apt install xvfb xauth).\n");
        return 2;
    }
    if (count > 1) place = words[1];

    LocalGame game("bench-idle-" + std::to_string(getpid()));
    if (place != "street") game.SkipPrologue();
    std::string folder = Folders::Persistent();
    MainQueue::Post([] {
        SceneObject* reader = SceneObject::Create("reader");
        reader->KeepAcrossScenes();
        reader->AddComponent<Reader>();
    });

    const char* arguments[] = {words[0], "--size", "1920x1080"};
    int ended = Program::Run("0_SceneInitial", 3, const_cast<char**>(arguments));
    std::filesystem::remove_all(folder);
    return ended ? ended : exitCode;
}
