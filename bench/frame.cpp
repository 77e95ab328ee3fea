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
#include "platform/tween/Tween.h"
#include "platform/ui/Canvas.h"
#include "platform/ui/Image.h"
#include "platform/ui/Text.h"
#include "platform/ui/UiTween.h"

static SceneObject* Place(SceneObject* parent, float width, float height) {
    SceneObject* object = SceneObject::Create("thing", parent);
    object->SetSize({width, height});
    object->SetAnchoredPosition(
        {Random::Shared().Range(-940.0f, 900.0f), Random::Shared().Range(-520.0f, 520.0f)});
    return object;
}

static void FillScreen(int pictureCount) {
    SceneObject* canvas = SceneObject::Create("Canvas");
    canvas->AddComponent<Canvas>();
    std::shared_ptr<Sprite> picture = MakePicture();
    for (int i = 0; i < pictureCount; ++i) {
        SceneObject* object = Place(canvas, 32, 32);
        Image* image = object->AddComponent<Image>();
        image->sprite = picture;
        MoveXTo(object, object->AnchoredPosition().x + 40, 1_s).SetEase(Ease::InOutQuad).SetLoops(Endless);
        FadeTo(image, 0.2f, 1_s).SetLoops(Endless);
    }
    for (int i = 0; i < 200; ++i)
        Place(canvas, 160, 30)->AddComponent<Text>()->SetText("Text " + std::to_string(i));
}

int main(int argumentCount, char** arguments) {
    int pictureCount = argumentCount > 1 ? std::atoi(arguments[1]) : 2000;
    setenv("SDL_VIDEODRIVER", "offscreen", 1);
    Window window(1920, 1080);
    Random::Seed(1);
    FillScreen(pictureCount);

    double milliseconds = MillisecondsPerFrame([&](int) {
        FrameLoop::RunFrame(1.0 / 60);
        window.ShowFrame();
        glFinish();  // the graphics' part of the work counts
    });
    std::printf("n=%d ms_per_frame=%.2f\n", pictureCount, milliseconds);
}
