/*
 * A purchase is granted or refused at once, but its price leaves the balance some frames later,
 * and these tests guard the gap between the two. Hat stands for the goods and keeps its bought
 * state in the save, so it can be asked again after the game has been replaced. KilledGame
 * captures the state at one moment, and Replace starts from it as if the game had been killed
 * there. The last test shows that a Price used directly has no such delay.
 */
#include <gtest/gtest.h>

#include <optional>

#include "backend/records/CloudSave.h"
#include "economy/player/PlayerManager.h"
#include "economy/player/Price.h"
#include "saves/DataManager.h"
#include "support/KilledGame.h"
#include "support/PlayerGame.h"

namespace {

const std::string Success = R"({"ResponseCode":0,"MessageType":"save"})";

// Something to buy, which the save remembers.
struct Hat : IPurchasable {
    Hat(double price, ::CurrencyType currency, std::string name = "hat")
        : price(price), currency(currency), name(std::move(name)) {}

    std::string Name() const override { return name; }
    double Price() const override { return price; }
    ::CurrencyType CurrencyType() const override { return currency; }
    // The answer comes from the save of the running game, not from this object, so one Hat serves
    // before and after a kill.
    bool Bought() const override { return G::Data().UserData->GetKeyValue(name)->value == "bought"; }
    void SetBought(bool) override { G::Data().UserData->SetKeyValue(name, "bought"); }
    void OnBuy() override { onBuy(); }

    double price;
    ::CurrencyType currency;
    std::string name;
    Action onBuy;
};

// Writes the save directly, past AddCurrencyValue, so the starting amount is not itself a change
// to be counted or reported.
void GiveMoney(double money) {
    G::Data().UserData->Player.Money = money;
}

}  // namespace

TEST(Buying, IsRefusedOrPaidAFrameLater) {
    // Both owned and left are amounts of Vivuziv, whatever currency the price is in; message is
    // read for refusals alone.
    struct Case {
        const char* name;
        double owned, price;
        CurrencyType currency;
        bool force;
        bool isBought;
        double left;
        const char* message;
    };
    const std::string success = "Item 'hat' has been purchased successfuly...";
    const Case cases[] = {
        {"the exact price", 10, 10, CurrencyType::Vivuziv, false, true, 0, ""},
        {"half a Vivuziv short", 10, 10.5, CurrencyType::Vivuziv, false, false, 10,
         "insufficient(price : 10.5, own : 10)"},
        {"for nothing", 10, 0, CurrencyType::Vivuziv, false, true, 10, ""},
        {"given away", 10, 50, CurrencyType::Vivuziv, true, true, 10, ""},
        {"a currency that nobody counts", 10, 50, CurrencyType::FreeKey, false, true, 10, ""},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.name);
        PlayerGame game;
        game.Start();
        G::Data().UserData->Player.VivUziv = c.owned;
        std::string message;
        G::Player().OnPurchase += [&](IPurchasable&, bool, std::string text) { message = text; };
        Hat hat(c.price, c.currency);
        EXPECT_EQ(G::Player().Purchase(hat, c.force), c.isBought);
        EXPECT_EQ(hat.Bought(), c.isBought);
        EXPECT_EQ(message, c.isBought ? success : c.message);
        // Granted, yet nothing is taken so far: with 10 owned and a price of 10 the balance still
        // reads 10 here and 0 two frames later.
        EXPECT_EQ(G::Player().VivUziv(), c.owned);
        game.Frames(2);
        EXPECT_EQ(G::Player().VivUziv(), c.left);

        if (!c.isBought) continue;
        // Even force does not sell the same thing twice, and the refusal must not queue a second
        // price.
        EXPECT_FALSE(G::Player().Purchase(hat, true));
        EXPECT_EQ(message, "Item 'hat' already bought !!!");
        game.Frames(2);
        EXPECT_EQ(G::Player().VivUziv(), c.left);
    }
}

TEST(Buying, TwoAtOnceNeedFundsForBoth) {
    PlayerGame game;
    game.Start();
    G::Data().UserData->Player.VivUziv = 10;
    Hat hat(8, CurrencyType::Vivuziv), scarf(8, CurrencyType::Vivuziv, "scarf");
    EXPECT_TRUE(G::Player().Purchase(hat, false));
    // The balance still shows 10, but 8 of it is promised to the hat. That leaves 2, too little
    // for the scarf.
    EXPECT_FALSE(G::Player().Purchase(scarf, false));
    game.Frames(3);
    EXPECT_EQ(G::Player().VivUziv(), 2);
}

TEST(Buying, IsPaidOnceWheneverTheGameIsKilled) {
    struct Case {
        const char* name;
        Action untilTheKill;
    };
    // The cases are written before any game exists, so they reach it through this pointer, which
    // the loop sets anew for each case.
    PlayerGame* running = nullptr;
    const Case cases[] = {
        {"while an upload holds the price up",
         [&] {
             // Half a second is less than the upload's delay of one second, so the game is saved
             // while the price is still waiting.
             running->Run(0.5_s);
             G::Data().Save();
         }},
        {"paid, but not saved", [&] { running->Run(1.2_s); }},
        {"paid and saved", [&] { running->Run(5_s); }},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.name);
        std::optional<PlayerGame> game(std::in_place);
        running = &*game;
        game->Start();
        // The delayed answer has to be in place before SaveToCloud below, which starts the upload
        // that the purchase runs into.
        game->backend.On("CloudSave", "save", {.body = Success, .delay = 1_s});
        GiveMoney(100);
        G::Data().SaveToCloud();
        Hat hat(30, CurrencyType::Money);
        // What follows from a purchase may save the game before the price is even queued.
        hat.onBuy = [] { G::Data().Save(); };
        ASSERT_TRUE(G::Player().Purchase(hat, false));
        // Taken before a single frame has passed: the hat is bought and the price still owed.
        KilledGame atOnce;
        c.untilTheKill();
        // Both moments are captured before the loop, because Replace puts another game in place of
        // the running one.
        KilledGame later;
        for (const KilledGame& killed : {atOnce, later}) {
            killed.Replace(game);
            game->Start();
            EXPECT_TRUE(hat.Bought());
            game->Run(4_s);
            EXPECT_EQ(G::Player().Money(), 70);
            // A second kill, now after the payment. If the save still listed the price as owed,
            // the next start would take 30 again and leave 40.
            KilledGame again;
            again.Replace(game);
            game->Start();
            game->Run(1_s);
            EXPECT_EQ(G::Player().Money(), 70) << "not once more";
        }
    }
}

TEST(Price, IsTakenAtOnceAndTellsWhatIsMissing) {
    PlayerGame game;
    game.Start();
    GiveMoney(20);
    Price price(CurrencyType::Money, 50);
    EXPECT_EQ(price.ToString(), R"({"CurrencyType":"Money","Value":50,"Insufficient":"True"})");
    // No check for funds and no waiting frame on this path: 20 - 50 leaves a debt of 30 at once.
    price.ProceedPurchasing();
    EXPECT_EQ(G::Player().Money(), -30);
}
