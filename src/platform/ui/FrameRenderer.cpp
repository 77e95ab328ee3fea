/*
 * Draws one frame in passes whose order decides what covers what. Cameras with a target of their
 * own are drawn first, one by one; the others share a single pass for the screen. DrawTarget runs
 * each pass between Renderer::Begin and End, and TryRun wraps most drawing steps separately.
 */
#include "platform/ui/FrameRenderer.h"

#include "platform/base/Screen.h"
#include "platform/draw/Camera.h"
#include "platform/draw/PostProcess.h"
#include "platform/draw/Renderer.h"
#include "platform/draw/WorldGraphic.h"
#include "platform/ui/Canvas.h"
#include "platform/ui/ShownGraphics.h"

namespace {

void DrawWorld(const std::vector<Camera*>& cameras, SortingLayer layer) {
    for (const Camera* camera : cameras)
        TryRun("drawing the world", [&] { WorldGraphic::DrawAll(*camera, layer); });
}

void DrawCanvases(const RenderTexture* target) {
    for (Canvas* canvas : Canvas::InOrder()) {
        const Camera* camera = canvas->EventCamera();
        // A canvas without a camera counts as one of the screen, just like one whose camera has no
        // target.
        if ((camera ? camera->target.get() : nullptr) != target) continue;
        TryRun("drawing " + canvas->ToString(), [&] { ShownGraphics::Draw(*canvas); });
    }
}

// `shownIn`: the cameras' own target; null for those of the screen, wherever that is drawn.
void DrawTarget(RenderTexture* into, const std::vector<Camera*>& cameras, const RenderTexture* shownIn) {
    // Cameras that share a target also share one background, that of the first; without cameras it
    // is black.
    Color background = cameras.empty() ? Color::Black : cameras.front()->background;
    Renderer::Begin(Screen::Width(), Screen::Height(), background, into);
    DrawWorld(cameras, SortingLayer::Default);
    for (const Camera* camera : cameras) camera->DrawFront();
    DrawCanvases(shownIn);
    DrawWorld(cameras, SortingLayer::AboveUI);
    TryRun("drawing above the UI", [] { ShownGraphics::DrawAbove(); });
    Renderer::End();
}

}  // namespace

void FrameRenderer::DrawFrame() {
    if (!Renderer::IsRunning()) return;
    std::vector<Camera*> onScreen;
    for (Camera* camera : Camera::All()) {
        // These come before the screen, so that its pass can show their pictures of this same
        // frame.
        if (camera->target)
            DrawTarget(camera->target.get(), {camera}, camera->target.get());
        else
            onScreen.push_back(camera);
    }
    RenderTexture* unfinished = PostProcess::Target(Screen::Size());
    // Null is passed for `shownIn` even when the drawing goes to the intermediate texture, since
    // the canvases are matched by their cameras' target, which is null for the screen.
    DrawTarget(unfinished, onScreen, nullptr);
    if (unfinished) PostProcess::Show();
}
