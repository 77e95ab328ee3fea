#pragma once

#include "core/engine/Singletons.h"

// Texts from the string tables, in the player's language.
class TableLocalizationManager : public SingletonPrefab<TableLocalizationManager> {
public:
    CLASS(TableLocalizationManager, Component)

    void Init() {}
};
