#pragma once

#include "accounts/IThirdParty.h"
#include "platform/routine/Routine.h"

// Shares pictures of the game.
class ShareSocialManager : public IThirdParty {
public:
    void ShareGameScreenshot(const std::string& source);  // of the screen as it is in the next frame
    Event<bool> OnTakeScreenshotComplete;

    std::string ToText() const override { return "ShareSocialManager"; }

private:
    Routine TakeScreenshot();
};
