// How long the program works until all engines have started, from the first scene on, with a player who has
// played before; without drawing and without waits. The third line counts, when files are in memory.

#include <chrono>
#include <cstdio>
#include <filesystem>

#include "Backend.h"
#include "core/engine/GameEngine.h"
#include "platform/app/FrameLoop.h"
#include "platform/data/Folders.h"
#include "platform/object/Scenes.h"
#include "platform/web/WebScript.h"

int main() {
    std::string folder = std::filesystem::temp_directory_path() / "bench-start";
    std::filesystem::create_directories(folder);
    Folders::Persistent() = folder;
    Backend backend(std::make_shared<Content>(Folders::Content(), folder + "/packed"), folder + "/saved");
    WebScript script;
    script.Otherwise([&](const WebScript::Request& request) -> WebScript::Answer {
        Reply reply = backend.Answer(request.address.substr(request.address.rfind('/') + 1), request.body);
        return {.body = reply ? *reply : ""};
    });
    auto begin = std::chrono::steady_clock::now();
    Scenes::Load("0_SceneInitial");
    int frame = 0;
    for (; frame < 3600 && !G::Engine()->Started(); ++frame) FrameLoop::RunFrame(1.0 / 60);
    std::chrono::duration<double> seconds = std::chrono::steady_clock::now() - begin;
    std::printf("start_s=%.3f frames=%d started=%d\n", seconds.count(), frame, G::Engine()->Started());
    std::fflush(stdout);
    std::_Exit(0);
}
