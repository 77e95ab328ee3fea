#pragma once

#include "accounts/IThirdParty.h"
#include "platform/routine/Routine.h"

class Image;

// Shares pictures of the game.
class ShareSocialManager : public IThirdParty {
public:
    // The screen as it is in the next frame. `source` says in the log where the player is.
    void ShareGameScreenshot(const std::string& source);
    void ShareScreenshotWithText(const std::string& source, const std::string& text);
    void ShareImageWithText(const std::string& source, const Image& image, const std::string& text);
    void ShareTextOnly(const std::string& source, const std::string& text);
    Event<bool> OnTakeScreenshotComplete;

    std::string ToText() const override { return "ShareSocialManager"; }

private:
    Routine TakeScreenshot(std::string text);
};
