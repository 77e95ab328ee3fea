#include "ui/localization/LocalizationManager.h"

#include "backend/DownloadEngine.h"
#include "backend/GameDBEngine.h"
#include "core/engine/G.h"

REGISTER_CLASS(LocalizationManager)

LocalizationManager& G::Localization() {
    return LocalizationManager::Instance();
}

void LocalizationManager::PreInit() {
    Super::PreInit();
    G::Download().OnInitialized += {this, &LocalizationManager::InitializeEngine};
    G::GameDB().OnInitialized += {this, &LocalizationManager::InitializeEngine};
}

void LocalizationManager::InitializeEngine() {
    if (Initialized() || !G::Download().Initialized() || !G::GameDB().Initialized()) return;
    Super::InitializeEngine();
}
