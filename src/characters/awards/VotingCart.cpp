/*
 * Counts the tickets picked for a vote against those the player owns, without changing what is
 * owned.
 */
#include "characters/awards/VotingCart.h"

#include <algorithm>

#include "characters/VotingManager.h"

bool VotingCart::Add(int ticketID) {
    // With 2 owned, the third call returns false. An unknown ID has 0 left and is refused at once.
    if (Left(ticketID) <= 0) return false;
    auto kind = std::ranges::find(tickets, ticketID, &std::pair<int, int>::first);
    if (kind == tickets.end()) kind = tickets.insert(kind, {ticketID, 0});
    ++kind->second;
    return true;
}

int VotingCart::Left(int ticketID) const {
    const VotingTicket* ticket = G::Voting().GetVotingTicket(ticketID);
    int left = ticket ? ticket->NumOfTicket() : 0;
    for (auto [id, count] : tickets)
        if (id == ticketID) left -= count;
    // Stays at 0 even if the player now owns fewer than were picked.
    return std::max(left, 0);
}

int VotingCart::TotalVotes() const {
    int total = 0;
    for (auto [id, count] : tickets)
        if (const VotingTicket* ticket = G::Voting().GetVotingTicket(id))
            total += count * ticket->NumOfVote();
    return total;
}
