#pragma once

#include <vector>

#include "platform/object/Component.h"
#include "platform/reflect/Enum.h"

ENUM(DebugCategory, None, Ads, LocalNotification, Inventory, Trophy, CloudSave, PlayerData, MusicJukebox,
     Story, ThirdParty, Tapfiliate, Utility, TestInbox, Tutorial, Testing)

// Cheats and tests for developers, above everything else while the settings allow it.
class DebugConsole : public Component {
public:
    CLASS(DebugConsole, Component)

    static DebugConsole* Instance();

    void Init();  // once the settings are there

    // Of one label, a category has only one.
    void AddButton(const std::string& label, Action action, DebugCategory category);
    void DeleteButton(const std::string& label, DebugCategory category);

    struct Command {
        std::string label;
        Action action;
        DebugCategory category;
    };
    std::vector<Command> commands;

private:
    std::vector<Command>::iterator Find(const std::string& label, DebugCategory category);
};

namespace G {
::DebugConsole* DebugConsole();  // none while the game quits
}
