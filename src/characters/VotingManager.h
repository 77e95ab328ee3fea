#pragma once

#include "characters/Vote.h"
#include "characters/VotingTicket.h"
#include "core/engine/AbstractEngine.h"

// The awards that players vote on.
class VotingManager : public AbstractEngine<VotingManager> {
public:
    CLASS(VotingManager, PlainEngine)
};

namespace G {
VotingManager& Voting();
}
