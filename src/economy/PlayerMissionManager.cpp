/*
 * Registers PlayerMissionManager and makes its instance available through G.
 */
#include "economy/PlayerMissionManager.h"

REGISTER_CLASS(PlayerMissionManager)

PlayerMissionManager& G::PlayerMission() {
    return PlayerMissionManager::Instance();
}
