#include "ui/localization/TableLocalizationManager.h"

#include "core/engine/G.h"

REGISTER_CLASS(TableLocalizationManager)

TableLocalizationManager* G::TableLocalization() {
    return TableLocalizationManager::Instance();
}

void TableLocalizationManager::Init() {}
