#include "hidden_object/meta/CommanderManager.h"

REGISTER_CLASS(CommanderManager)

CommanderManager& G::CommanderManager() {
    return ::CommanderManager::Instance();
}
