#pragma once

#include <memory>
#include <utility>

#include "core/records/db/CharacterRows.h"
#include "platform/base/Ref.h"

// What a vote is paid with.
class VotingTicket : public RefTarget {
public:
    explicit VotingTicket(std::shared_ptr<const VotingTicketDB> row) : row(std::move(row)) {}

    int ID() const { return row->Id; }
    std::string Name() const;  // in the player's language
    int NumOfVote() const { return row->NumOfVote; }

private:
    std::shared_ptr<const VotingTicketDB> row;
};
