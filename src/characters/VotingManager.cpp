#include "characters/VotingManager.h"

REGISTER_CLASS(VotingManager)

VotingManager& G::Voting() {
    return VotingManager::Instance();
}
