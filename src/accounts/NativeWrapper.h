#pragma once

#include "accounts/IThirdParty.h"

// What the phone itself does for the game.
class NativeWrapper : public IThirdParty {
public:
    void QuitApplication();
    void RestartApplication();

    std::string ToText() const override { return "AndroidWrapper"; }
};
