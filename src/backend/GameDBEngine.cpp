#include "backend/GameDBEngine.h"

#include "backend/GameTables.h"
#include "core/engine/CDebug.h"
#include "core/engine/G.h"

REGISTER_CLASS(GameDBEngine)

GameDBEngine& G::GameDB() {
    return GameDBEngine::Instance();
}

void GameDBEngine::InitializeEngine() {
    if (Initialized()) return;
    try {
        DB = ReadGameTables();
    } catch (const std::exception& error) {
        CDebug::LogError("[GameDBEngine].initialize DB failed !!! ", error.what());
        return;
    }
    Super::InitializeEngine();
}
