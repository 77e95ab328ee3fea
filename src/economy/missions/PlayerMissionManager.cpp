#include "economy/missions/PlayerMissionManager.h"

REGISTER_CLASS(PlayerMissionManager)

PlayerMissionManager& G::PlayerMission() {
    return PlayerMissionManager::Instance();
}
