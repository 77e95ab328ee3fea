#pragma once

#include <chrono>

#include "platform/draw/Sprite.h"

// What the benchmarks of full screens share.

inline std::shared_ptr<Sprite> MakePicture() {
    Pixels pixels{32, 32, {}};
    for (int i = 0; i < 32 * 32; ++i)
        for (int value : {255 - i / 8, 100 + i % 32 * 4, 90, i % 32 + i / 32 < 8 ? 0 : 255})
            pixels.rgba.push_back(uint8_t(value));
    return Sprite::FromTexture(std::make_shared<Texture>(std::move(pixels)));
}

// Plays 360 frames, given their number, and returns the mean of the last 300.
template <class PlayFrame>
double MillisecondsPerFrame(PlayFrame playFrame) {
    const int warmUp = 60, measured = 300;
    std::chrono::steady_clock::time_point start;
    for (int frame = 0; frame < warmUp + measured; ++frame) {
        if (frame == warmUp) start = std::chrono::steady_clock::now();
        playFrame(frame);
    }
    std::chrono::duration<double, std::milli> spent = std::chrono::steady_clock::now() - start;
    return spent.count() / measured;
}
