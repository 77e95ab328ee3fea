#include "backend/GameDBEngine.h"

#include "backend/GameTables.h"
#include "core/engine/CDebug.h"
#include "core/engine/G.h"
#include "ui/localization/LocalizationManager.h"

REGISTER_CLASS(GameDBEngine)

GameDBEngine& G::GameDB() {
    return GameDBEngine::Instance();
}

void GameDBEngine::PreInit() {
    Super::PreInit();
    G::Localization().OnLanguageLoaded -= {this, &GameDBEngine::onLanguageLoaded};
    G::Localization().OnLanguageLoaded += {this, &GameDBEngine::onLanguageLoaded};
}

void GameDBEngine::InitializeEngine() {
    if (Initialized()) return;
    try {
        DB = ReadGameTables();
    } catch (const std::exception& error) {
        CDebug::LogError("[GameDBEngine].initialize DB failed !!! ", error.what());
        return;
    }
    G::Localization().CreateLanguages();
}

void GameDBEngine::onLanguageLoaded() {
    if (!Initialized()) Super::InitializeEngine();
}
