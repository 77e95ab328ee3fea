#pragma once

#include "characters/Character.h"
#include "core/engine/AbstractEngine.h"

class Vote;
class VotingTicket;

// The cast of the stories.
class CharacterManager : public AbstractEngine<CharacterManager> {
public:
    CLASS(CharacterManager, PlainEngine)

    Event<Character&, VotingTicket&, Vote&, bool> OnVote;  // whether it counted
    Event<Character&, double, bool> OnRate;                // the player's rating, and whether it was sent
    Event<std::vector<Character*>> OnFetchRateCompleted;   // the best rated first
};

namespace G {
CharacterManager& Character();
}
