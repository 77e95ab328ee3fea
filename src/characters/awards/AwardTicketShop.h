#pragma once

#include "economy/shop/GameItem.h"
#include "platform/ui/Button.h"
#include "platform/ui/Image.h"
#include "platform/ui/Text.h"

class UICharacterAward;

// Sells voting tickets, where the player runs out of them.
class AwardTicketShop : public Component {
public:
    CLASS(AwardTicketShop, Component)
    FIELDS(arrayTextShopVoteTicketName, arrayTextShopVoteTicketDescription, arrayTextShopVoteTicketRemaining,
           arrayTextShopVoteTicketPrice, arrayTextShopVoteTicketDiscount, arrayIconShopVoteTicketPrice,
           arraySpriteShopVoteTicket, buttonsBuy)
    METHODS(UI_PressedBuyVoteTicketClose)

    static std::vector<GameItem*> Offers();  // in the order of the tickets' IDs
    void RefreshShopVoteTicket();

    void UI_PressedBuyVoteTicket(int index);
    void UI_ConfirmBuyVoteTicket(Ref<GameItem> offer);
    void UI_PressedBuyVoteTicketClose();

    // One of each for every offer
    std::vector<Ref<Text>> arrayTextShopVoteTicketName, arrayTextShopVoteTicketDescription,
        arrayTextShopVoteTicketRemaining, arrayTextShopVoteTicketPrice,
        arrayTextShopVoteTicketDiscount;  // each on a ribbon, which shows only with it
    std::vector<Ref<Image>> arrayIconShopVoteTicketPrice, arraySpriteShopVoteTicket;
    std::vector<Ref<Button>> buttonsBuy;

protected:
    void Awake() override;
    void Update() override;

private:
    void ShowOffer(size_t index, GameItem& offer);
    void ShowPrice(size_t index, const GameItem& offer);
    void ShowOwned(size_t index);

    Ref<UICharacterAward> screen;
    std::vector<int> shownOwned;
    std::vector<const GameItemDiscount*> shownDiscounts;  // to tell them from the present ones
};
