#include "economy/player/Transaction.h"

#include <gtest/gtest.h>

#include "economy/player/PlayerManager.h"
#include "economy/rewards/Reward.h"
#include "saves/DataManager.h"
#include "support/PlayerGame.h"

namespace {

const std::string Success = R"({"ResponseCode":0,"MessageType":"save"})";

class FailingReward : public Reward {
public:
    FailingReward() : Reward(RewardType::Inventory, "12") {}

protected:
    double GetReward(double) override { throw std::runtime_error("no such icon"); }
};

class MoneyGift : public Reward {
public:
    MoneyGift() : Reward(RewardType::Money, "5", 5) {}

protected:
    double GetReward(double multiplier) override {
        G::Player().AddCurrencyValue(CurrencyType::Money, multiplier);
        return multiplier;
    }
};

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
    EXPECT_EQ(G::Player().Money(), 100);
    game.Frame();
    EXPECT_EQ(G::Player().Money(), 90);
    game.Frame();
    EXPECT_EQ(G::Player().Money(), 70);

    Buy(30);
    game.Run(0.5_s);
    EXPECT_EQ(G::Player().Money(), 70) << "the upload still runs";
    EXPECT_EQ(game.Uploads().size(), 1u);
    game.Run(1_s);
    EXPECT_EQ(G::Player().Money(), 40);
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
    Buy(100);
    game.Frames(5);
    EXPECT_TRUE(isDone);
    EXPECT_EQ(G::Player().Money(), -10 + 5 - 100) << "each once";
}

TEST(Reward, IsGivenOnceWhenItIsAOneTimeReward) {
    PlayerGame game;
    game.Start();
    game.ExpectError("Already rewarded");
    MoneyGift gift;
    gift.FetchReward();
    gift.FetchReward();
    gift.OneTimeReward = true;
    gift.FetchReward();
    gift.FetchReward();
    EXPECT_EQ(G::Player().Money(), 15);
}
