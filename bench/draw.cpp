// How long drawing alone takes, without objects and tweens:
//
//     build/bench/draw 2000
//
// draws so many small moving and fading pictures and 200 short texts at 1920x1080 for 360 frames. The figure
// is the mean of the last 300.

#include <GLES2/gl2.h>

#include <cmath>
#include <cstdio>
#include <cstdlib>
#include <random>

#include "../tests/support/GraphicsContext.h"
#include "BusyFrames.h"
#include "platform/draw/TextLayout.h"

int main(int argumentCount, char** arguments) {
    int pictureCount = argumentCount > 1 ? std::atoi(arguments[1]) : 2000;
    GraphicsContext context(1920, 1080);
    std::shared_ptr<Sprite> picture = MakePicture();
    std::vector<TextLayout> texts;
    for (int i = 0; i < 200; ++i) texts.emplace_back("Text " + std::to_string(i), TextStyle(), Vector2());

    std::minstd_rand random(1);
    std::vector<Vector2> places;
    for (int i = 0; i < pictureCount + 200; ++i)
        places.push_back({float(random() % 1860), float(random() % 1040)});

    double milliseconds = MillisecondsPerFrame([&](int frame) {
        Renderer::Begin(1920, 1080, Color::Black);
        float way = std::fmod(float(frame) / 60, 1.0f);
        for (int i = 0; i < pictureCount; ++i) {
            Matrix place{{1, 0, 0}, {0, 1, 0}, {0, 0, 1}, places[i] + Vector2{way * 40, 0}};
            Renderer::DrawSprite(picture.get(), place, {0, 0, 32, 32},
                                 Color::White.WithAlpha(1 - way * 0.8f));
        }
        for (int i = 0; i < 200; ++i) {
            Matrix place{{1, 0, 0}, {0, 1, 0}, {0, 0, 1}, places[pictureCount + i] + Vector2{0, 40}};
            Renderer::DrawText(texts[i], place, Color::White);
        }
        Renderer::End();
        glFinish();  // the graphics' part of the work counts
    });
    std::printf("n=%d ms_per_frame=%.2f calls=%d\n", pictureCount, milliseconds, Renderer::DrawCalls());
}
