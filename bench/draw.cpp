// How long drawing alone takes, without objects and tweens:
//
//     build/bench/draw 2000
//
// draws so many small moving and fading pictures and 200 short texts at 1920x1080 for 360 frames. The figure
// is the mean of the last 300.

#include <GLES2/gl2.h>

#include <chrono>
#include <cmath>
#include <cstdio>
#include <cstdlib>
#include <random>

#include "../tests/support/GraphicsContext.h"
#include "platform/draw/TextLayout.h"

static std::shared_ptr<Sprite> MakePicture() {
    Pixels pixels{32, 32, {}};
    for (int i = 0; i < 32 * 32; ++i)
        for (int value : {255 - i / 8, 100 + i % 32 * 4, 90, i % 32 + i / 32 < 8 ? 0 : 255})
            pixels.rgba.push_back(uint8_t(value));
    return Sprite::FromTexture(std::make_shared<Texture>(std::move(pixels)));
}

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

    const int warmUp = 60, measured = 300;
    std::chrono::steady_clock::time_point start;
    for (int frame = 0; frame < warmUp + measured; ++frame) {
        if (frame == warmUp) start = std::chrono::steady_clock::now();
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
    }
    std::chrono::duration<double, std::milli> spent = std::chrono::steady_clock::now() - start;
    std::printf("n=%d ms_per_frame=%.2f calls=%d\n", pictureCount, spent.count() / measured,
                Renderer::DrawCalls());
    if (argumentCount > 2) {
        std::string png = Renderer::ReadScreen().EncodePng();
        std::fwrite(png.data(), 1, png.size(), std::fopen(arguments[2], "wb"));
    }
}
