#include <gtest/gtest.h>

#include "characters/VotingManager.h"
#include "characters/awards/UICharacterAward.h"
#include "economy/player/PlayerManager.h"
#include "economy/shop/GameItemManager.h"
#include "saves/SaveDataManager.h"
#include "support/PlayerGame.h"

namespace {

struct BoothGame : PlayerGame {
    BoothGame() {
        AddEngines({&G::Voting(), &G::GameItem()});
        Start();
        G::Data().UserData->Player.Money = 1000;
        shop = Make(R"({ "at": "stretch", "UICharacterAward": {},
                         "children": [{ "name": "panelShopVoteTicket", "template": "Awards/TicketShop" }] })")
                   ->GetComponent<UICharacterAward>()
                   ->panelShopVoteTicket;
        shop->RefreshShopVoteTicket();
        Frame();
    }
    AwardTicketShop* shop;
};

}  // namespace

TEST(TicketShop, SellsTheTicketsInTheirOrder) {
    BoothGame game;
    for (int i = 0; i < 4; ++i) {
        SCOPED_TRACE(i);
        const GameItem* offer = G::GameItem().GetGameItemByRewardType(RewardType::VotingTicket)[size_t(i)];
        const VotingTicket* ticket = G::Voting().VotingTickets[size_t(i)].get();
        EXPECT_EQ(ticket->ID(), i + 1);
        EXPECT_EQ(offer->Value(), ticket->ID());
        EXPECT_EQ(offer->Name(), ticket->Name());
        EXPECT_EQ(offer->Price(), ticket->Price());
        EXPECT_EQ(offer->CurrencyType(), ticket->CurrencyType());
    }
}

TEST(TicketShop, SellsATicketWithEachTap) {
    BoothGame game;
    G::Save().SetInteger("disable_popup_buy_VotingTicket", 1);
    const std::string buy = "offer2/buttonBuy", owned = "offer2/textRemaining";
    EXPECT_EQ(game.TextOf(owned), "Yours: 0");
    game.Tap(buy);
    game.Tap(buy);
    game.Run(1_s);
    EXPECT_EQ(G::Player().Money(), 440);
    EXPECT_EQ(game.TextOf(owned), "Yours: 2") << "they arrive with the payment";
}
