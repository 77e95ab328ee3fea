// Whether a hidden-object level runs smoothly at 1920x1080, drawing included:
//
//     build/bench/level
//     build/bench/level FOLDER     also a picture of each part, to look at
//
// Plays two levels of the first chapter, one with all machinery and one in which things hide. ms_per_frame is
// the mean while the player only looks, at most 1.5 times the busy frames' (see bench/frame), in the one
// with stealth 2.5 times. worst_ms is the longest frame from READY on, with the part in which it came; its
// limit is 16. The main thread's share stands in brackets. Run it while the machine has nothing else to do,
// or before all others with `chrt -r 10`.

#include <SDL.h>
#include <SDL_opengles2.h>

#include <cstdio>
#include <cstdlib>
#include <thread>

#include "BusyFrames.h"
#include "LocalGame.h"
#include "ThreadWork.h"
#include "backend/GameDBEngine.h"
#include "core/records/db/GameDB.h"
#include "hidden_object/level/CoreEngineLoader.h"
#include "hidden_object/level/GameHiddenObject.h"
#include "hidden_object/level/things/HiddenObject.h"
#include "hidden_object/level/units/ConveyorBelt.h"
#include "hidden_object/level/units/ConveyorBeltItem.h"
#include "hidden_object/level/units/Drone.h"
#include "hidden_object/level/units/Warehouse.h"
#include "menus/UIManager.h"
#include "menus/tutorial/TutorialManager.h"
#include "platform/app/Window.h"
#include "platform/draw/Camera.h"
#include "platform/draw/Renderer.h"
#include "platform/ui/Input.h"

namespace {

constexpr int LevelWithAll = 18, StealthLevel = 14;
std::string pictureFolder;

struct Worst {
    Spent spent;
    std::string part;
} worst;

Window& TheWindow() {
    static Window window(1920, 1080);
    return window;
}

void Draw() {
    FrameLoop::RunFrame(1.0 / 60);
    TheWindow().Present();
    glFinish();  // the graphics' part of the work counts
}

// The rest of a sixtieth is left to the other threads.
Spent Frame() {
    auto start = std::chrono::steady_clock::now();
    Spent spent = Measure(Draw);
    std::this_thread::sleep_until(start + std::chrono::microseconds(16667));
    return spent;
}

void Frames(double seconds) {
    for (int i = 0; i < int(seconds * 60); ++i) Frame();
}

// A part of the play. `before` is told the number of each frame, and moves the player's hands.
void Part(const std::string& name, double seconds, const std::function<void(int)>& before = {}) {
    Spent longest;
    int longestFrame = 0;
    for (int i = 0; i < int(seconds * 60); ++i) {
        if (before) before(i);
        Spent spent = Frame();
        if (spent.all > longest.all) longestFrame = i;
        longest = longest.LongerOf(spent);
    }
    std::printf("%-24s %5.1f ms (%.1f) in frame %d\n", name.c_str(), longest.all, longest.main, longestFrame);
    if (longest.all > worst.spent.all) worst = {longest, name};
    if (!pictureFolder.empty())
        Files::Write(pictureFolder + "/" + name + ".png", Renderer::ReadScreen().EncodePng());
}

void Tap(const std::string& name, SceneObject* object, double seconds) {
    Vector2 point(ScreenPoint::FromWorld(Canvas::EventCameraOf(object), object->Position()));
    Part(name, seconds, [&](int frame) {
        if (frame < 2) Input::ReportPointer(0, point, frame == 0);
    });
}

void Pinch(const std::string& name, float from, float to) {
    constexpr int Steps = 40;
    const Vector2 middle{905, 575};
    Part(name, 1.5, [&](int frame) {
        if (frame > Steps) return;
        float apart = from + (to - from) * float(frame) / Steps;
        for (int finger : {0, 1})
            Input::ReportPointer(finger, middle + Vector2{finger ? apart : -apart, 0}, frame < Steps);
    });
}

HiddenObject* NextThing() {
    if (auto& belt = ConveyorBelt::myInstance()->conveyorbeltItems; !belt.empty())
        return belt.front()->hiddenObject;
    for (HiddenObject* thing : G::GameHiddenObject()->GetAllHiddenObjects())
        if (!thing->isSelected && !thing->isFounded) return thing;
    return nullptr;
}

// ---- The play

void LoadLevel(int level) {
    G::CoreEngineLoader()->SetChallenge(
        G::Data().UserData->GetLevelMenuChallengeSave(ChapterManager::ChapterOneID, level));
    G::CoreEngineLoader()->LoadGameEngine();
    auto canStart = [] {
        SceneObject* button = SceneObject::FindActive("StartButton");
        return button && button->IsActive();
    };
    int frames = 0;
    for (; !canStart(); ++frames) {
        if (frames == 3600) throw std::runtime_error("the level does not come");
        Frame();
    }
    std::printf("level %d can start after %.1f s\n", level, frames / 60.0);
    Frames(1);  // nobody is quicker
}

double PlayLevel(int level) {
    std::string of = "level " + std::to_string(level) + ", ";
    LoadLevel(level);
    Part(of + "READY", 0.5, [](int frame) {
        if (frame == 0) G::CoreEngineLoader()->StartCurrentGameModule();
    });
    Part(of + "GO", 0.6);
    Part(of + "first things", 3);
    double rest = MillisecondsPerFrame([](int) { Draw(); });
    Pinch(of + "pinch", 100, 220);
    Pinch(of + "pinch back", 220, 100);
    for (int i = 1; i <= 4; ++i)
        if (HiddenObject* thing = NextThing()) Tap(of + "find " + std::to_string(i), thing->object, 0.7);
    for (Drone* drone : G::GameHiddenObject()->droneList) Tap(of + "drone", drone->object, 2.5);
    Tap(of + "warehouse", Warehouse::myInstance()->object, 2);
    Tap(of + "hint", ConveyorBelt::myInstance()->HintPanelButton->object, 2);
    Part(of + "failure", 4, [](int frame) {
        if (frame == 0) G::GameHiddenObject()->timeRemaining = 1;
    });
    G::CoreEngineLoader()->UnloadGameEngine();
    Frames(4);
    return rest;
}

double BusyFrame() {
    SceneObject* canvas = FillScreen(2000);
    double milliseconds = MillisecondsPerFrame([](int) { Draw(); });
    canvas->Destroy();
    Draw();
    return milliseconds;
}

}  // namespace

int main(int count, char** words) {
    if (count > 1) pictureFolder = words[1];
    setenv("SDL_VIDEODRIVER", "offscreen", 1);
    TheWindow();
    double busy = BusyFrame();

    LocalGame game("bench-level-" + std::to_string(getpid()));
    game.Start();
    for (auto& tutorial : G::Tutorial().Tutorials) tutorial->SetCompleted(true);
    G::UI()->ChangeState(StateMenu::home);
    Frames(5);
    double plain = PlayLevel(LevelWithAll), stealth = PlayLevel(StealthLevel);
    std::printf("ms_per_frame=%.2f (%.1f times %.2f) stealth=%.2f (%.1f times) worst_ms=%.1f (%.1f) in %s\n",
                plain, plain / busy, busy, stealth, stealth / busy, worst.spent.all, worst.spent.main,
                worst.part.c_str());
    std::fflush(stdout);
    std::_Exit(0);
}
