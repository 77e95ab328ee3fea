// How long frames take while a film of 1280 x 720 plays and three shards turn, at real speed:
//
//     build/bench/films
//
// plays 20 seconds at 60 frames a second. On a busy machine the time that the frame's thread computes says
// more than what a clock shows; LP_NUM_THREADS=0 in the environment puts all drawing on it.

#include <SDL_opengles2.h>

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <thread>
#include <vector>

#include "ThreadWork.h"
#include "platform/app/FrameLoop.h"
#include "platform/app/Window.h"
#include "platform/object/Template.h"
#include "platform/ui/Image.h"
#include "ui/effects/ShardItem.h"

static constexpr const char* View = R"({
    "Canvas": {},
    "children": [
        { "name": "film", "pos": [-302, 0], "size": [800, 450], "VideoPlayer": { "clip": "night-library", "loop": true }, "VideoTrigger": {} },
        { "name": "marker", "pos": [472, -207], "size": [240, 240], "VideoPlayer": { "clip": "marker", "loop": true }, "VideoTrigger": {},
          "RawImage": { "material": "light-on-black" } },
        { "name": "shards", "pos": [472, 155], "RowGroup": {},
          "children": [{ "size": [200, 200], "RawImage": {} }, { "size": [200, 200], "RawImage": {} }, { "size": [200, 200], "RawImage": {} }] }
    ]
})";

static void Open() {
    SceneObject* view = Instantiate(Template::Read(View, "films"));
    int state = 0;
    for (SceneObject* picture : view->Find("shards")->Children()) {
        auto shard = Instantiate("Prefabs/Shards/Shard")->GetComponent<ShardItem>();
        shard->Init(ShardItem::ShardState(state++));
        picture->GetComponent<RawImage>()->texture = shard->GetTexture();
    }
}

static void Print(const char* what, std::vector<double> times) {
    std::sort(times.begin(), times.end());
    std::printf("%s: median=%.2f 99%%=%.2f longest=%.2f ms\n", what, times[times.size() / 2],
                times[times.size() * 99 / 100], times.back());
}

int main() {
    setenv("SDL_VIDEODRIVER", "offscreen", 1);
    Window window(1920, 1080);
    Open();
    for (int i = 0; i < 120; ++i) FrameLoop::RunFrame(1.0 / 60);

    std::vector<double> computed, passed;
    for (int i = 0; i < 1200; ++i) {
        auto start = std::chrono::steady_clock::now();
        Spent spent = Measure([&] {
            FrameLoop::RunFrame(1.0 / 60);
            window.ShowFrame();
            glFinish();  // the graphics' part of the work counts
        });
        computed.push_back(spent.main);
        passed.push_back(spent.all);
        std::this_thread::sleep_until(start + std::chrono::microseconds(16'667));
    }
    Print("computed", computed);
    Print("passed", passed);
}
