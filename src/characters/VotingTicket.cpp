/*
 * Pairs a ticket's table row with the player's saved count of it, found by the row's Id.
 */
#include "characters/VotingTicket.h"

#include "ui/localization/LocalizationManager.h"

// The row is declared first and so is set first; the save is looked up through it, as given has
// been moved from by then.
VotingTicket::VotingTicket(std::shared_ptr<const VotingTicketDB> given)
    : row(std::move(given)), save(G::Data().UserData->GetVotingTicketSave(row->Id)) {}

std::string VotingTicket::Name() const {
    return G::Localization().GetValue(row->Name);
}

std::string VotingTicket::ToString() const {
    return "VotingTicketDB : " + ::ToString(*row) + "\nVotingTicketSave : " + ::ToString(*save);
}
