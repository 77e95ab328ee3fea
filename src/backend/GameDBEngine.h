#pragma once

#include <memory>

#include "core/engine/AbstractEngine.h"

struct GameDB;

// Brings the game's database, which all other engines read at their start.
class GameDBEngine : public AbstractEngine<GameDBEngine> {
public:
    CLASS(GameDBEngine, PlainEngine)

    void PreInit() override;
    void InitializeEngine() override;

    std::shared_ptr<GameDB> DB;  // there once this is initialized, and complete

private:
    void onLanguageLoaded();
};
