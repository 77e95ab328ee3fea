#pragma once

class DebugConsole;

// All that the developers' console can do. The order of the commands is that of the tabs and the buttons.
void AddAllCommands(DebugConsole& console);

void AddTestingCommands(DebugConsole& console);
void AddTutorialCommands(DebugConsole& console);
void AddPlayerDataCommands(DebugConsole& console);
void AddToolCommands(DebugConsole& console);
