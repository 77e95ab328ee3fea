#include "characters/awards/AwardTicketShop.h"

REGISTER_CLASS(AwardTicketShop)

void AwardTicketShop::RefreshShopVoteTicket() {}
