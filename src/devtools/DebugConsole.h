#pragma once

#include "platform/object/Component.h"

// Cheats and tests for developers, above everything else while the settings allow it.
class DebugConsole : public Component {
public:
    CLASS(DebugConsole, Component)

    static DebugConsole* Instance();

    void Init();  // once the settings are there
};

namespace G {
::DebugConsole* DebugConsole();  // none while the game quits
}
