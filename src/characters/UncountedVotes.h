#pragma once

#include <vector>

#include "core/records/save/CharacterSaves.h"

// Votes that the server has not confirmed, because it was away or its answer was lost. Their tickets are
// spent, so they are kept on the device, also when the game ends, until it has counted them.
class UncountedVotes {
public:
    struct Entry {
        CharacterVoteSave Row;  // as it was sent, with all votes before
        int Votes = 0;          // that came with it
        FIELDS(Row, Votes)
    };

    void Add(const CharacterVoteSave& row, int votes);
    // The server has this row. Unless somebody else has voted last, that says which votes it knows.
    void Confirm(const CharacterVoteSave& row);
    std::vector<Entry> TakeAll();

    void Load();
    void Save();  // before the player's game, in whose flush it is

private:
    std::vector<Entry> entries;
    bool isSaved = true;
};

bool IsSameVote(const CharacterVoteSave& a, const CharacterVoteSave& b);  // whatever its count
