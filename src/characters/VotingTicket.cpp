#include "characters/VotingTicket.h"

#include "core/engine/G.h"
#include "ui/localization/LocalizationManager.h"

std::string VotingTicket::Name() const {
    return G::Localization().GetValue(row->Name);
}
