#pragma once

#include "backend/GameDBEngine.h"
#include "core/engine/GameEngine.h"
#include "core/records/db/GameDB.h"
#include "economy/missions/PlayerMissionManager.h"
#include "economy/shop/GameItemBundleManager.h"
#include "economy/shop/GameItemManager.h"
#include "hidden_object/meta/BoosterManager.h"
#include "support/PlayerGame.h"

// A player's game with the shop, its offers and the missions.
class ShopGame : public PlayerGame {
public:
    explicit ShopGame(Options options = {}) : PlayerGame(options) {
        IEngine* engines[] = {&G::GameItem(), &G::GameItemBundle(), &G::PlayerMission(),
                              &G::BoosterManager()};
        SetDate("20260105 12:00:00");  // offers and discounts run
        for (IEngine* engine : engines) G::Engine()->AddSubEngine(*engine);
        Start();
    }

    // After changes to the database's tables.
    void RebuildFromTables() {
        for (IEngine* engine :
             {(IEngine*)&G::GameItem(), (IEngine*)&G::GameItemBundle(), (IEngine*)&G::PlayerMission()}) {
            engine->ResetEngine();
            engine->StartInitializeEngine();
        }
    }
};
