/*
 * Tests the booth that sells voting tickets: its offers, its purchases and a discount limited in
 * time. The booth is built alone from a small scene description, without opening the award screen
 * through the menus. Taps on an offer go through the shop to the player's money and tickets, and
 * the tests compare both the labels and the balances. Each test starts with 1000 in cash, from
 * which the expected sums are reckoned.
 */
#include <gtest/gtest.h>

#include "backend/GameDBEngine.h"
#include "characters/VotingManager.h"
#include "characters/awards/UICharacterAward.h"
#include "core/records/db/GameDB.h"
#include "economy/player/PlayerManager.h"
#include "economy/shop/GameItemManager.h"
#include "saves/SaveDataManager.h"
#include "support/PlayerGame.h"

namespace {

struct BoothGame : PlayerGame {
    BoothGame() {
        // The engines for tickets and offers are added before Start. The player's money is set
        // after it, when there is user data to write to.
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

// Offers and tickets come from separate lists and are matched by position. An offer's value is the
// ID of the ticket it sells, so a different order in one list would sell the wrong ticket or show
// the wrong price.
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
    // With this setting a tap buys at once, so the test has no question to confirm.
    G::Save().SetInteger("disable_popup_buy_VotingTicket", 1);
    const std::string buy = "offer2/buttonBuy", owned = "offer2/textRemaining";
    EXPECT_EQ(game.TextOf(owned), "Yours: 0");
    game.Tap(buy);
    game.Tap(buy);
    game.Run(1_s);
    // Two tickets at 280 each: 1000 - 560 = 440. Both quick taps must count.
    EXPECT_EQ(G::Player().Money(), 440);
    EXPECT_EQ(game.TextOf(owned), "Yours: 2") << "they arrive with the payment";
}

TEST(TicketShop, ShowsWhatADiscountTakes) {
    BoothGame game;
    G::Save().SetInteger("disable_popup_buy_VotingTicket", 1);
    G::Player().Save().VivUziv = 5;
    G::GameDB().DB->GameItemDiscounts = {
        std::make_shared<GameItemDiscountDB>(GameItemDiscountDB{.Name = "Cheaper This Month",
                                                                .Price = 2,
                                                                .CurrencyType = CurrencyType::Vivuziv,
                                                                .Value = 3,
                                                                .ValueType = RewardType::VotingTicket,
                                                                .StartTime = "20240601 00:00:00",
                                                                .EndTime = "20240630 23:59:59",
                                                                .GameItemId = 22})};
    // The discount was written into the records after the engine had been built, so it is built
    // again to take it up.
    Rebuild(G::GameItem());
    struct Case {
        const char *date, *price, *icon;
        double vivuziv, money;  // after a purchase
    };
    // The dates lie ten seconds before the discount, within it and ten seconds after it. Balances
    // run on from case to case, so their order matters: 1000 - 450 = 550 in cash, then 5 - 2 = 3
    // in the other currency with the cash untouched, then 550 - 450 = 100.
    const Case cases[] = {{"20240531 23:59:50", "450", "icon_currency_cash", 5, 550},
                          {"20240615 12:00:00", "2", "icon_currency_vivuziv", 3, 550},
                          {"20240701 00:00:10", "450", "icon_currency_cash", 3, 100}};
    for (const Case& c : cases) {
        SCOPED_TRACE(c.date);
        game.SetDate(c.date);
        // One frame after the change of date must be enough for the new price, icon and ribbon;
        // the booth is not refreshed by hand.
        game.Frame();
        EXPECT_EQ(game.TextOf("offer3/buttonBuy"), c.price);
        EXPECT_EQ(game.Get<Image>("offer3/iconPrice").sprite->name, c.icon);
        EXPECT_EQ(game.IsShown("offer3/ribbon"), std::string(c.price) == "2");
        game.Tap("offer3/buttonBuy");
        game.Run(1_s);
        EXPECT_EQ(G::Player().VivUziv(), c.vivuziv);
        EXPECT_EQ(G::Player().Money(), c.money);
    }
}
