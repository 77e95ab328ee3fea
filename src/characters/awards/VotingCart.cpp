#include "characters/awards/VotingCart.h"

#include <algorithm>

#include "characters/VotingManager.h"

bool VotingCart::Add(int ticketID) {
    if (Left(ticketID) <= 0) return false;
    ++tickets[ticketID];
    return true;
}

int VotingCart::Count(int ticketID) const {
    auto kind = tickets.find(ticketID);
    return kind == tickets.end() ? 0 : kind->second;
}

int VotingCart::Left(int ticketID) const {
    const VotingTicket* ticket = G::Voting().GetVotingTicket(ticketID);
    return ticket ? std::max(ticket->NumOfTicket() - Count(ticketID), 0) : 0;
}

int VotingCart::TotalVotes() const {
    int total = 0;
    for (auto [id, count] : tickets)
        if (const VotingTicket* ticket = G::Voting().GetVotingTicket(id))
            total += count * ticket->NumOfVote();
    return total;
}
