#pragma once

#include <utility>
#include <vector>

// The tickets that the player is about to cast. They are spent only then.
class VotingCart {
public:
    bool Add(int ticketID);  // false when the player has no more of this kind
    void Clear() { tickets.clear(); }
    int Left(int ticketID) const;  // that the player owns besides
    int TotalVotes() const;

    // How many of each kind, the one that was chosen first in front
    const std::vector<std::pair<int, int>>& Tickets() const { return tickets; }

private:
    std::vector<std::pair<int, int>> tickets;
};
