/*
 * Checks the player's boosters: the set built from the types and their rows, stock that outlasts a
 * reload, unlimited use up to a given moment, recharge events and temporary boosters. The checks
 * go through BoosterManager on top of a MetaGame, and time moves when the game is passed or run
 * on.
 */
#include "hidden_object/meta/BoosterManager.h"
#include "support/MetaGame.h"

TEST(Booster, AreOneOfEachTypeWithItsRow) {
    MetaGame game;
    BoosterManager& boosters = G::BoosterManager();
    // The count goes by the enum, not by the rows: doubleCash has no row and still exists, with an
    // empty value.
    EXPECT_EQ(boosters.GetAllBooster().size(), EnumValues<BoosterType>().size());
    Booster& torch = *boosters.GetBooster(BoosterType::hintTorchlight);
    EXPECT_EQ(torch.Name(), "Torch");
    EXPECT_EQ(torch.listPrices.at(0).Value, 40);
    EXPECT_EQ(boosters.GetBooster(BoosterType::objectProcessingSpeedUp)->GetValueAsString(), "0.5");
    EXPECT_EQ(boosters.GetBooster(BoosterType::doubleCash)->GetValueAsString(), "") << "without a row";

    torch.SetAmount(4);
    game.TakeSaved(game.Saved());
    EXPECT_EQ(boosters.GetBooster(BoosterType::hintTorchlight)->amount(), 4);
}

TEST(Booster, AreUnlimitedUntilTheirTimeIsOver) {
    MetaGame game;
    PlayerSave& player = game.User().Player;
    int64_t now = ODateTime::Now().ticks;
    player.UnlimitedBoosterUntilKeys = {"lifes", "hintGoggle", "doubleCash"};
    // Keys and values are matched by index, and the end must lie later than now: an end at now is
    // over, one tick more is not. The third key has no value and counts as not unlimited.
    player.UnlimitedBoosterUntilValues = {now, now + 1};
    EXPECT_FALSE(G::BoosterManager().IsUnlimitedBoosterOn(BoosterType::lifes));
    EXPECT_TRUE(G::BoosterManager().IsUnlimitedBoosterOn(BoosterType::hintGoggle));
    EXPECT_FALSE(G::BoosterManager().IsUnlimitedBoosterOn(BoosterType::doubleCash)) << "of a damaged save";
    EXPECT_FALSE(G::BoosterManager().IsUnlimitedBoosterOn(BoosterType::timeFreeze));
}

TEST(Booster, ReportsWhatIsRecharging) {
    MetaGame game;
    std::string heard;
    G::BoosterManager().eventRechargeStarted += [&](Booster& one) { heard += "runs " + one.Name(); };
    G::BoosterManager().eventRechargeFinished += [&](Booster& one) { heard += "over " + one.Name(); };
    Booster& torch = *G::BoosterManager().GetBooster(BoosterType::hintTorchlight);
    torch.boosterTimer.emplace().Start(10);
    // The first ten seconds pass after the first update. The timer stays in place when it is over,
    // so the finished event is raised again at the following update.
    for (const char* expected : {"runs Torch", "over Torch", "over Torch"}) {
        heard.clear();
        G::BoosterManager().UpdateTimeElapsed(0.5);
        EXPECT_EQ(heard, expected);
        game.Pass(10);
    }
}

TEST(Booster, WorksForAWhile) {
    MetaGame game;
    BoosterManager& boosters = G::BoosterManager();
    boosters.AddTemporaryBooster(BoosterType::doubleCash, 2);
    boosters.AddTemporaryBooster(BoosterType::doubleScore, 5);
    game.Run(1_s);
    EXPECT_TRUE(boosters.UseTemporaryBooster(BoosterType::doubleCash));
    // Three seconds in all: past the 2 of doubleCash, within the 5 of doubleScore, so the latter
    // is ended by the reset alone.
    game.Run(2_s);
    EXPECT_FALSE(boosters.UseTemporaryBooster(BoosterType::doubleCash));
    EXPECT_TRUE(boosters.UseTemporaryBooster(BoosterType::doubleScore));
    boosters.ResetTemporaryBoosters();
    EXPECT_FALSE(boosters.UseTemporaryBooster(BoosterType::doubleScore));
}
