/*
 * Gives the shared character manager the database's table of commanders to create from.
 */
#include "hidden_object/meta/CommanderManager.h"

REGISTER_CLASS(CommanderManager)

CommanderManager& G::CommanderManager() {
    return ::CommanderManager::Instance();
}

void CommanderManager::Begin() {
    Create(G::GameDB().DB->Commanders, "CreateComanders ", "RegisterCommander ");
}
