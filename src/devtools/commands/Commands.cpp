/*
 * Fills the console in one pass: an editable vivuziv balance comes first, then four functions each
 * add their own group of commands.
 */
#include "devtools/commands/Commands.h"

#include "devtools/DebugConsole.h"
#include "economy/player/PlayerManager.h"
#include "menus/UIManager.h"

static void SetVivuziv(double value) {
    // Replaces the balance outright, then refreshes the panel so that it shows the new number.
    G::Player().Save().VivUziv = value;
    G::UI()->UpdatePanelStatusPlayer();
}

void AddAllCommands(DebugConsole& console) {
    console.AddChangeValue("change vivuziv", G::Player().VivUziv(), SetVivuziv, DebugCategory::None,
                           DebugConsole::BasicAndAdvanced);
    AddTestingCommands(console);
    AddTutorialCommands(console);
    AddPlayerDataCommands(console);
    AddToolCommands(console);
}
