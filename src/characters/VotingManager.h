#pragma once

#include "characters/Vote.h"
#include "characters/VotingTicket.h"
#include "core/engine/AbstractEngine.h"

// The awards that players vote on, the times in which they are held, and the tickets.
class VotingManager : public AbstractEngine<VotingManager> {
public:
    CLASS(VotingManager, PlainEngine)

    std::vector<std::unique_ptr<Vote>> Votes;  // all in the order of the database
    std::vector<std::unique_ptr<VotingTicket>> VotingTickets;
    std::vector<std::unique_ptr<VotingPeriode>> VotingPeriodes;  // the all-time one last

    // Null when there is no such one.
    Vote* GetVote(int id) const;
    VotingTicket* GetVotingTicket(int id) const;
    VotingPeriode* GetVotingPeriode(int id) const;
    VotingPeriode* GetVotingPeriode(DateTime time) const;  // that is in force then
    VotingPeriode* GetPreviousVotingPeriode(DateTime time) const;

    VotingPeriode* GetActivePeriode() const;      // now: votes go there
    VotingPeriode* CurrentVotingPeriode() const;  // the one that is shown, until it is set anew
    void SetCurrentVotingPeriode(VotingPeriode* period);

    // False, with a popup that says so, when there is too little.
    bool BuyVotingTicket(int id, int numOfTicket);
    Event<VotingTicket&> OnBuyTicket;

    Engines Dependencies() override;

protected:
    void SetUp() override;

private:
    mutable Ref<VotingPeriode> currentVotingPeriode;
};

namespace G {
VotingManager& Voting();
}
