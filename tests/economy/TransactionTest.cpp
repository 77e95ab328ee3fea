/*
 * Checks that a queued transaction takes effect exactly once, whatever uploads, kills and reloads
 * come between. AddTransaction only queues; later frames apply one transaction each, and none
 * while an upload to the cloud runs. The tests hold that upload open with delayed answers of the
 * backend, and use KilledGame to keep the state of one moment and go on from it in a new game.
 */
#include "saves/Transaction.h"

#include <gtest/gtest.h>

#include "backend/records/CloudSave.h"
#include "core/engine/GameEngine.h"
#include "economy/player/PlayerManager.h"
#include "economy/player/Price.h"
#include "economy/rewards/Reward.h"
#include "saves/DataManager.h"
#include "support/KilledGame.h"
#include "support/PlayerGame.h"

namespace {

const std::string Success = R"({"ResponseCode":0,"MessageType":"save"})";

// Throws while it is being given, to show what the transaction does with the price and with the
// other rewards.
class FailingReward : public Reward {
public:
    FailingReward() : Reward(RewardType::Inventory, "12") {}

protected:
    double GetReward(double) override { throw std::runtime_error("no such icon"); }
};

// Pays out the multiplier it receives, which is 5 per grant in these tests. BuyGift therefore
// costs 10, gives 5 and leaves the player 5 poorer.
class MoneyGift : public Reward {
public:
    MoneyGift() : Reward(RewardType::Money, "5", 5) {}

protected:
    double GetReward(double multiplier) override {
        G::Player().AddCurrencyValue(CurrencyType::Money, multiplier);
        return multiplier;
    }
};

// For 10.
void BuyGift() {
    Transaction gift(CurrencyType::Money, -10);
    gift.AddReward(std::make_shared<MoneyGift>());
    G::Data().AddTransaction(gift);
}

// Takes a positive price; the minus sign makes it a charge.
void Buy(double price) {
    G::Data().AddTransaction(Transaction(CurrencyType::Money, -price));
}

}  // namespace

TEST(Transactions, OneAFrameThenOneUploadForAll) {
    PlayerGame game;
    game.Start();
    game.backend.On("CloudSave", "load", {.body = Success});
    game.backend.On("CloudSave", "save", {.body = Success, .delay = 1_s});
    G::Player().AddCurrencyValue(CurrencyType::Money, 100);
    Buy(10);
    Buy(20);
    // Nothing is taken before a frame runs. Then each frame takes one: 100 - 10 = 90, and 90 - 20
    // = 70.
    EXPECT_EQ(G::Player().Money(), 100);
    game.Frame();
    EXPECT_EQ(G::Player().Money(), 90);
    game.Frame();
    EXPECT_EQ(G::Player().Money(), 70);

    // Comes while the upload for the first two is under way, so it waits for the end of that and
    // then needs an upload of its own.
    Buy(30);
    game.Run(0.5_s);
    EXPECT_EQ(G::Player().Money(), 70) << "while the upload still runs";
    EXPECT_EQ(game.Uploads().size(), 1u);
    game.Run(1_s);
    EXPECT_EQ(G::Player().Money(), 40);
    EXPECT_EQ(game.Uploads().size(), 2u);
}

// In one frame and during a long upload.
TEST(Transactions, WhatIsOwedCannotBeSpentAgain) {
    PlayerGame game;
    game.Start();
    // Outlasts all the taps below, so that every purchase is still owed when the next one is
    // tried.
    game.backend.On("CloudSave", "save", {.body = Success, .delay = 30_s});
    G::Data().SaveToCloud();
    struct Case {
        CurrencyType currency;
        double PlayerSave::*amount;
    };
    const Case cases[] = {{CurrencyType::Vivuziv, &PlayerSave::VivUziv},
                          {CurrencyType::Money, &PlayerSave::Money},
                          {CurrencyType::PlatinumKey, &PlayerSave::PlatinumKey}};
    for (const Case& c : cases) {
        // With 24 and a price of 8, three taps succeed. The save still shows 24 after them, so
        // InsufficientCurrency has to subtract the 3 * 8 already owed to refuse the fourth and
        // fifth.
        G::Player().Save().*c.amount = 24;
        int bought = 0;
        for (int taps = 0; taps < 5; ++taps) {
            if (Price(c.currency, 8).InsufficientCurrency()) continue;
            G::Data().AddTransaction(Transaction(c.currency, -8));
            ++bought;
        }
        EXPECT_EQ(bought, 3) << ToString(c.currency);
    }
    game.Run(40_s);
    for (const Case& c : cases) EXPECT_EQ(G::Player().Save().*c.amount, 0) << ToString(c.currency);
}

TEST(Transactions, AFailingRewardHoldsUpNothing) {
    PlayerGame game;
    game.Start("");
    game.ExpectError("no such icon");
    bool isDone = false;
    Transaction bundle(CurrencyType::Money, -10, [&] { isDone = true; });
    bundle.AddReward(std::make_shared<FailingReward>());
    bundle.AddReward(std::make_shared<MoneyGift>());
    G::Data().AddTransaction(bundle);
    // Queued behind the bundle, to show that the exception does not block the queue.
    Buy(100);
    game.Frames(5);
    EXPECT_TRUE(isDone);
    // The bundle keeps its price because one of its two rewards was given, and the sum of -105
    // shows that money may fall below zero.
    EXPECT_EQ(G::Player().Money(), -10 + 5 - 100) << "each once";
}

TEST(Transactions, APriceWithoutAnyRewardGoesBack) {
    PlayerGame game;
    game.Start("");
    // Less than the price of 10. If only these 4 can be taken, a refund of the full price would
    // leave the player with 10.
    G::Data().UserData->Player.VivUziv = 4;
    game.ExpectError("no such icon");
    game.ExpectError("Nothing was given");
    Transaction icon(CurrencyType::Vivuziv, -10);
    icon.AddReward(std::make_shared<FailingReward>());
    G::Data().AddTransaction(icon);
    game.Frames(2);
    EXPECT_EQ(G::Player().VivUziv(), 4) << "no more than was taken";
}

TEST(Transactions, AKillLeavesTheGiftAndItsPriceTogether) {
    std::optional<PlayerGame> game(std::in_place);
    game->Start();
    game->backend.On("CloudSave", "save", {.body = Success, .delay = 1_s});
    G::Player().AddCurrencyValue(CurrencyType::Money, 100);
    BuyGift();
    G::Data().Save();
    // Kept while the gift is only queued, so neither side may show: 100. The later copy has both:
    // 100 - 10 + 5 = 95. With 90 or 105, one would have been saved without the other.
    KilledGame before;
    game->Run(4_s);
    KilledGame after;
    for (auto [killed, money] : {std::pair(&before, 100), std::pair(&after, 95)}) {
        killed->Replace(game);
        game->Start();
        game->Run(1_s);
        EXPECT_EQ(G::Player().Money(), money);
    }
}

TEST(Transactions, StayWithTheSaveTheyWereMadeFor) {
    std::optional<PlayerGame> game(std::in_place);
    game->Start();
    game->backend.On("CloudSave", "save", {.body = Success, .delay = 3_s});
    APIResponse<CloudData> cloud;
    cloud.MessageBody.UserData = std::make_shared<UserData>();
    cloud.MessageBody.UserData->User.UserId = "ann";
    PlayerSave& player = cloud.MessageBody.UserData->Player;
    player.Money = 500;
    // Belongs to the cloud's save and is settled after that is loaded: 500 - 7 = 493.
    player.Debts.push_back(std::make_shared<DebtSave>(DebtSave{CurrencyType::Money, -7}));
    game->backend.On("CloudSave", "load", {.body = WriteJson(cloud), .delay = 1_s});

    G::Data().SaveToCloud();
    // Made against the local save and still waiting for the upload when the load is requested.
    // They must not be charged to the save that replaces it.
    Buy(30);
    BuyGift();
    G::Data().LoadFromCloud();
    game->Run(4_s);
    KilledGame killed;
    killed.Replace(game);
    game->Start();
    game->Run(1_s);
    EXPECT_EQ(G::Player().Money(), 493) << "less its own debt, and no other";
}

TEST(Transactions, SurviveASecondInitializationOnce) {
    PlayerGame game;
    game.Start();
    game.backend.On("CloudSave", "save", {.body = Success, .delay = 1_s});
    G::Player().AddCurrencyValue(CurrencyType::Money, 100);
    G::Data().SaveToCloud();
    Buy(30);
    // The purchase is still queued here. A result of 100 would mean that it was lost, 40 that it
    // was charged twice.
    G::Engine()->ResetEngine();
    game.Run(5_s);
    EXPECT_EQ(G::Player().Money(), 70);
}

TEST(Reward, IsGivenOnceWhenItIsAOneTimeReward) {
    PlayerGame game;
    game.Start();
    game.ExpectError("Already rewarded");
    MoneyGift gift;
    gift.FetchReward();
    gift.FetchReward();
    // Earlier grants do not count against the flag: the third call still gives 5, and only the
    // fourth is refused, which makes 15.
    gift.OneTimeReward = true;
    gift.FetchReward();
    gift.FetchReward();
    EXPECT_EQ(G::Player().Money(), 15);
}
