#pragma once

#include "accounts/IThirdParty.h"

// Shares pictures of the game.
class ShareSocialManager : public IThirdParty {
public:
    void ShareGameScreenshot(const std::string& source);  // of the screen as it is in the next frame
    Event<bool> OnTakeScreenshotComplete;

    std::string ToText() const override { return "ShareSocialManager"; }
};
