#include "platform/ui/InterfaceDrawing.h"

#include "platform/base/Screen.h"
#include "platform/draw/Camera.h"
#include "platform/draw/Renderer.h"
#include "platform/draw/WorldGraphic.h"
#include "platform/ui/Canvas.h"
#include "platform/ui/ShownGraphics.h"

namespace {

void DrawWorld(const std::vector<Camera*>& cameras, SortingLayer layer) {
    for (const Camera* camera : cameras)
        Guarded("drawing the world", [&] { WorldGraphic::DrawAll(*camera, layer); });
}

// `target` none: the screen.
void DrawCanvases(const RenderTexture* target) {
    for (Canvas* canvas : Canvas::InOrder()) {
        const Camera* camera = canvas->EventCamera();
        if ((camera ? camera->target.get() : nullptr) != target) continue;
        Guarded("drawing " + canvas->ToText(), [&] { ShownGraphics::Draw(*canvas); });
    }
}

void DrawTarget(Vector2 size, const std::vector<Camera*>& cameras, RenderTexture* target) {
    Color background = cameras.empty() ? Color::Black : cameras.front()->background;
    Renderer::Begin(int(size.x), int(size.y), background, target);
    DrawWorld(cameras, SortingLayer::Default);
    DrawCanvases(target);
    DrawWorld(cameras, SortingLayer::AboveUI);
    Guarded("drawing above the interface", [] { ShownGraphics::DrawAbove(); });
    Renderer::End();
}

}  // namespace

void InterfaceDrawing::DrawFrame() {
    if (!Renderer::IsRunning()) return;
    std::vector<Camera*> onScreen;
    for (Camera* camera : Camera::All()) {
        if (camera->target)
            DrawTarget(camera->TargetSize(), {camera}, camera->target.get());
        else
            onScreen.push_back(camera);
    }
    DrawTarget(Screen::Size(), onScreen, nullptr);
}
