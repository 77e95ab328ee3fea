#include "characters/VotingManager.h"

#include "core/engine/G.h"

REGISTER_CLASS(VotingManager)

VotingManager& G::Voting() {
    return VotingManager::Instance();
}
