#pragma once

#include "characters/Vote.h"
#include "platform/object/Component.h"

class Character;

// The candidates of a category. After a vote the favourite climbs past the others.
class AwardRanking : public Component {
public:
    CLASS(AwardRanking, Component)

    void UpdateCharacterList();
    // Begins with the order before the vote, then moves `character` from its former rank to its new one.
    void UpdateVoteListAfterResult(Character& character, int formerRank);

    Ref<Vote> vote;  // the chosen category
};
