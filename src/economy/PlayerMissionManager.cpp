#include "economy/PlayerMissionManager.h"

#include "core/engine/G.h"

REGISTER_CLASS(PlayerMissionManager)

PlayerMissionManager& G::PlayerMission() {
    return PlayerMissionManager::Instance();
}
