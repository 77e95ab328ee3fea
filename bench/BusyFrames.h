/*
 * Provides the load and the stopwatch for benchmarks of full screens. FillScreen builds a canvas
 * of tweened pictures that share one sprite, and texts placed by the shared random generator.
 * MillisecondsPerFrame then times whatever function the caller hands it for playing a frame.
 */
#pragma once

#include <chrono>

#include "platform/draw/Sprite.h"
#include "platform/text/Random.h"
#include "platform/tween/Tween.h"
#include "platform/ui/Canvas.h"
#include "platform/ui/Image.h"
#include "platform/ui/Text.h"
#include "platform/ui/UiTween.h"

// What the benchmarks of full screens share.

inline std::shared_ptr<Sprite> MakePicture() {
    // Four values go in for each pixel, row by row: red falls from 255 to 128 down the picture,
    // and green climbs from 100 to 224 across it. Alpha is 0 where column plus row is below 8, so
    // one corner is cut off and the picture needs blending.
    Pixels pixels{32, 32, {}};
    for (int i = 0; i < 32 * 32; ++i)
        for (int value : {255 - i / 8, 100 + i % 32 * 4, 90, i % 32 + i / 32 < 8 ? 0 : 255})
            pixels.rgba.push_back(uint8_t(value));
    return Sprite::FromTexture(std::make_shared<Texture>(std::move(pixels)));
}

inline SceneObject* Place(SceneObject* parent, float width, float height) {
    SceneObject* object = SceneObject::Create("thing", parent);
    object->SetSize({width, height});
    object->SetAnchoredPosition(
        {Random::Shared().Range(-940.0f, 900.0f), Random::Shared().Range(-520.0f, 520.0f)});
    return object;
}

// Small pictures, each moving and fading without end, and 200 short texts; gives the canvas.
inline SceneObject* FillScreen(int pictureCount) {
    SceneObject* canvas = SceneObject::Create("Canvas");
    canvas->AddComponent<Canvas>();
    std::shared_ptr<Sprite> picture = MakePicture();
    for (int i = 0; i < pictureCount; ++i) {
        SceneObject* object = Place(canvas, 32, 32);
        Image* image = object->AddComponent<Image>();
        image->sprite = picture;
        MoveLocalXTo(object, object->LocalPosition().x + 40, 1_s).SetEase(Ease::InOutQuad).SetLoops(Endless);
        FadeTo(image, 0.2f, 1_s).SetLoops(Endless);
    }
    for (int i = 0; i < 200; ++i)
        Place(canvas, 160, 30)->AddComponent<Text>()->SetText("Text " + std::to_string(i));
    return canvas;
}

// Plays 360 frames, given their number, and returns the mean of the last 300.
template <class PlayFrame>
double MillisecondsPerFrame(PlayFrame playFrame) {
    const int warmUp = 60, measured = 300;
    std::chrono::steady_clock::time_point start;
    for (int frame = 0; frame < warmUp + measured; ++frame) {
        // The clock starts just before frame 60 is played, so frames 60 to 359 count. If they take
        // 1500 ms, the result is 5.
        if (frame == warmUp) start = std::chrono::steady_clock::now();
        playFrame(frame);
    }
    std::chrono::duration<double, std::milli> spent = std::chrono::steady_clock::now() - start;
    return spent.count() / measured;
}
