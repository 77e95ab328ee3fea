#pragma once

#include <vector>

#include "core/records/save/CharacterSaves.h"

// Votes that the server has not acknowledged, because the request or its response was lost. Their tickets are
// spent, so they are kept on the device, also when the game ends, and sent again until the server counts
// them.
class PendingVotes {
public:
    struct Entry {
        CharacterVoteSave Row;  // as it was sent last under its ID, with all votes before
        int Votes = 0;          // of a single ticket, only in older saves
        FIELDS(Row, Votes)
    };

    void Add(const CharacterVoteSave& row);
    void Confirm(const CharacterVoteSave& row);  // the server has counted all that this one said
    std::vector<Entry> TakeAll();

    void Load();
    void Save();  // before the player's game, in whose flush it is

private:
    std::vector<Entry> entries;
    bool isSaved = true;
};
