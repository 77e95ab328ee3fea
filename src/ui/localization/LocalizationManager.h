#pragma once

#include "core/engine/AbstractEngine.h"

// The languages of the game and the texts of the chosen one.
class LocalizationManager : public AbstractEngine<LocalizationManager> {
public:
    CLASS(LocalizationManager, PlainEngine)

    void CreateLanguages();    // called when the game's database, which lists them, has been loaded
    Event<> OnLanguageLoaded;  // the texts of all of them are there
};
