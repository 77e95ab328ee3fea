#include "hidden_object/meta/CommanderManager.h"

#include "backend/GameDBEngine.h"
#include "core/records/db/GameDB.h"

REGISTER_CLASS(CommanderManager)

CommanderManager& G::CommanderManager() {
    return ::CommanderManager::Instance();
}

void CommanderManager::Begin() {
    Create(G::GameDB().DB->Commanders);
}
