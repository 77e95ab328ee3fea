#pragma once

#include "core/engine/AbstractEngine.h"

// The languages of the game and the texts of the chosen one.
class LocalizationManager : public AbstractEngine<LocalizationManager> {
public:
    CLASS(LocalizationManager, PlainEngine)

    void PreInit() override;
    void InitializeEngine() override;
};
