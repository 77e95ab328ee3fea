#pragma once

#include "platform/object/Component.h"

// Sells voting tickets, where the player runs out of them.
class AwardTicketShop : public Component {
public:
    CLASS(AwardTicketShop, Component)

    void RefreshShopVoteTicket();
};
