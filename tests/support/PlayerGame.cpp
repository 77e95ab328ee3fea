#include "support/PlayerGame.h"

#include "accounts/UserManager.h"
#include "backend/GameDBEngine.h"
#include "core/data/CurrencyEngine.h"
#include "core/data/DataManager.h"
#include "core/engine/G.h"
#include "core/engine/GameEngine.h"
#include "economy/PlayerManager.h"

void PlayerGame::Start(const std::string& userId) {
    GameEngine& engine = *G::Engine();
    IEngine* engines[] = {&G::GameDB(), &G::Data(), &G::Player(), &G::User(), &G::Currency()};
    for (IEngine* one : engines) engine.AddSubEngine(*one);
    engine.PreInit();
    engine.InitializeEngine();
    G::User().SetUserID(userId);
    Frame();
}

void PlayerGame::StartAll() {
    LoadScene("0_SceneInitial");
    if (!RunUntil([] { return G::Engine()->Started(); })) throw std::runtime_error("the game does not start");
}
