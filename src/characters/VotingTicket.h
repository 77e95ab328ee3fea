#pragma once

#include <algorithm>

#include "core/records/db/CharacterRows.h"
#include "platform/text/Rounding.h"
#include "saves/DataManager.h"

// What a vote is paid with.
class VotingTicket : public RefTarget {
public:
    explicit VotingTicket(std::shared_ptr<const VotingTicketDB> row);

    int ID() const { return row->Id; }
    std::string Name() const;  // in the player's language
    double Price() const { return row->Price; }
    ::CurrencyType CurrencyType() const { return row->CurrencyType; }
    int NumOfVote() const { return row->NumOfVote; }
    // That the player owns. Older games could save less than none.
    int NumOfTicket() const { return std::max(save->NumOfTicket, 0); }
    void AddTickets(int count) { save->NumOfTicket = SaturatingAdd(NumOfTicket(), count); }
    std::string ToString() const override;

private:
    std::shared_ptr<const VotingTicketDB> row;
    std::shared_ptr<VotingTicketSave> save;
};
