#include "characters/VotingTicket.h"

#include "ui/localization/LocalizationManager.h"

std::string VotingTicket::Name() const {
    return G::Localization().GetValue(row->Name);
}
