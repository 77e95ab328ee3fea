#include "accounts/ShareSocialManager.h"

#include "core/engine/CDebug.h"
#include "core/engine/MainThread.h"
#include "platform/draw/Renderer.h"
#include "platform/services/NativeService.h"
#include "platform/services/Services.h"

void ShareSocialManager::ShareGameScreenshot(const std::string& source) {
    CDebug::Log("[ShareSocialManager].ShareGameScreenshot : ", source);
    MainThread::Instance()->ExecuteAsync(TakeScreenshot());
}

Routine ShareSocialManager::TakeScreenshot() {
    co_await NextFrame();  // what was hidden for the picture is gone by then
    co_await EndOfFrame();
    std::string picture;
    Guarded("TakeScreenshot", [&] { picture = Renderer::ReadScreen().EncodePng(); });
    OnTakeScreenshotComplete(!picture.empty());
    Services::Native().Share({.pngBytes = picture});
}
