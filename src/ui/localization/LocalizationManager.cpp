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
    WaitFor({&G::Download(), &G::GameDB()});
}

void LocalizationManager::InitializeEngine() {
    if (!CanInitialize()) return;
    Super::InitializeEngine();
}
