#pragma once

#include <functional>

#include "accounts/IThirdParty.h"
#include "accounts/TrackingPayload.h"
#include "core/engine/CDebug.h"
#include "platform/draw/Texture.h"
#include "platform/routine/Routine.h"

class EasterEgg;
class Image;

// Hands pictures and texts to the phone's share sheet, which sends them wherever the player likes. Whoever
// shares a place with an easter egg has found it. `source` says in the log where the player is.
class ShareSocialManager : public IThirdParty {
public:
    // The screen as it is in the next frame, in a frame of its own. What is in the way is yours to hide until
    // OnTakeScreenshotComplete.
    void ShareGameScreenshot(const std::string& source);
    void ShareScreenshotWithText(const std::string& source, const std::string& text);
    void ShareImageWithText(const std::string& source, const Image& image, const std::string& text);
    void ShareTextOnly(const std::string& source, const std::string& text);  // without the player's own link
    Event<bool> OnTakeScreenshotComplete;
    Event<bool> OnShareComplete;  // no phone tells yet

    // For reports of faults: a new picture of the screen in this file, which is whole when `callback` runs.
    // There is none when the disk is full.
    Routine CaptureScreen(Action callback);
    static std::string GetScreenShotFile();

    std::string ToString() const override { return "ShareSocialManager"; }

private:
    // On the error channel, as all of its lines.
    template <class... Parts>
    static void Log(const Parts&... parts) {
        if (CDebug::IsUsingDebugLog()) CDebug::LogNotice("[ShareSocialManager].", parts...);
    }
    static void LogResult(int result) { Log("OnShareComplete result: ", result); }

    Routine ShareScreen(std::string source, std::string text);
    Routine SharePicture(std::string source, std::string text, std::function<Pixels()> picture);
    static void TrackShare(const std::string& source, const std::string& contentType,
                           const std::string& itemID, EasterEgg* egg);

    int screensToTake = 0;  // shares that still need the frame
};
