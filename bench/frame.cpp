// How long a busy frame takes, drawing included:
//
//     build/bench/frame 2000
//
// shows so many small pictures, each moving and fading without end, and 200 short texts, for 360 frames. The
// figure is the mean of the last 300.

#include <SDL.h>
#include <SDL_opengles2.h>

#include <cstdio>
#include <cstdlib>

#include "BusyFrames.h"
#include "platform/app/FrameLoop.h"
#include "platform/app/Window.h"
#include "platform/text/Random.h"

int main(int argumentCount, char** arguments) {
    int pictureCount = argumentCount > 1 ? std::atoi(arguments[1]) : 2000;
    setenv("SDL_VIDEODRIVER", "offscreen", 1);
    Window window(1920, 1080);
    Random::Seed(1);
    FillScreen(pictureCount);

    double milliseconds = MillisecondsPerFrame([&](int) {
        FrameLoop::RunFrame(1.0 / 60);
        window.Present();
        glFinish();  // the graphics' part of the work counts
    });
    std::printf("n=%d ms_per_frame=%.2f\n", pictureCount, milliseconds);
}
