#include "ui/localization/LocalizationManager.h"

#include "core/engine/G.h"

REGISTER_CLASS(LocalizationManager)

LocalizationManager& G::Localization() {
    return LocalizationManager::Instance();
}

void LocalizationManager::CreateLanguages() {
    OnLanguageLoaded();  // no language has a file of its own so far
}
