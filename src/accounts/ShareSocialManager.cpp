#include "accounts/ShareSocialManager.h"

#include "core/engine/CDebug.h"
#include "core/engine/MainThread.h"
#include "platform/draw/Renderer.h"
#include "platform/services/NativeService.h"
#include "platform/services/Services.h"
#include "platform/ui/Image.h"
#include "ui/localization/LocalizationManager.h"

void ShareSocialManager::ShareGameScreenshot(const std::string& source) {
    ShareScreenshotWithText(source, G::Localization().GetValue("ShareText_Description"));
}

void ShareSocialManager::ShareScreenshotWithText(const std::string& source, const std::string& text) {
    CDebug::Log("[ShareSocialManager].ShareScreenshotWithText[source : ", source, ", text : ", text, "]");
    MainThread::Instance()->ExecuteAsync(TakeScreenshot(text));
}

void ShareSocialManager::ShareImageWithText(const std::string& source, const Image& image,
                                            const std::string& text) {
    CDebug::Log("[ShareSocialManager].ShareImageWithText[source : ", source, ", text : ", text, "]");
    if (!image.sprite) return;
    std::string picture;
    Guarded("ShareImageWithText", [&] { picture = image.sprite->Draw(1).EncodePng(); });
    Services::Native().Share({.text = text, .pngBytes = picture});
}

void ShareSocialManager::ShareTextOnly(const std::string&, const std::string&) {}

Routine ShareSocialManager::TakeScreenshot(std::string text) {
    co_await NextFrame();  // what was hidden for the picture is gone by then
    co_await EndOfFrame();
    std::string picture;
    Guarded("TakeScreenshot", [&] { picture = Renderer::ReadScreen().EncodePng(); });
    OnTakeScreenshotComplete(!picture.empty());
    Services::Native().Share({.text = text, .pngBytes = picture});
}
