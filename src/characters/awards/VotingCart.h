#pragma once

#include <map>

// The tickets that the player is about to cast. They are spent only then.
class VotingCart {
public:
    bool Add(int ticketID);  // false when the player has no more of this kind
    void Clear() { tickets.clear(); }
    int Count(int ticketID) const;
    int Left(int ticketID) const;  // that the player owns besides
    int TotalVotes() const;

    const std::map<int, int>& Tickets() const { return tickets; }  // how many of each kind

private:
    std::map<int, int> tickets;
};
