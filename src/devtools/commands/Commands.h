#pragma once

#include "devtools/DebugConsole.h"

// In which of the console's modes a command shows.
inline constexpr int All = DebugConsole::BasicAndAdvanced, Advanced = DebugConsole::OnlyAdvanced;

// All that the developers' console can do. The order of the commands is that of the tabs and the buttons.
void AddAllCommands(DebugConsole& console);

void AddTestingCommands(DebugConsole& console);
void AddTutorialCommands(DebugConsole& console);
void AddPlayerDataCommands(DebugConsole& console);
void AddToolCommands(DebugConsole& console);
