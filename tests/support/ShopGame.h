#pragma once

#include "backend/GameDBEngine.h"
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
        SetDate("20270425 12:00:00");  // offers and discounts run
        AddEngines({&G::GameItem(), &G::GameItemBundle(), &G::PlayerMission(), &G::BoosterManager()});
        Start();
    }

    // After changes to the database's tables.
    void RebuildFromTables() {
        Rebuild(G::GameItem());
        Rebuild(G::GameItemBundle());
        Rebuild(G::PlayerMission());
    }
};
