#include "hidden_object/meta/CommanderManager.h"

#include "core/engine/G.h"

REGISTER_CLASS(CommanderManager)

CommanderManager& G::CommanderManager() {
    return ::CommanderManager::Instance();
}
