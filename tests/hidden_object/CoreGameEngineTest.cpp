/*
 * Checks the cycle in which a level gives its units their turns, and the sums it adds to score and
 * cash. Units join with Register, and their letters in one shared string show who ran and in which
 * order. One leaves during its own turn and another is destroyed between two frames, and neither
 * may cost the others a turn.
 */
#include <gtest/gtest.h>

#include "hidden_object/level/units/AbstractCoreUnit.h"
#include "hidden_object/meta/BoosterManager.h"
#include "support/LevelGame.h"

namespace {

// Writes down when it has its turn, and may leave in the middle of it.
struct Unit : AbstractCoreUnit {
    // Has to be set before the unit's first turn, since UpdateCycle writes through it without a
    // look for null.
    std::string* turns = nullptr;
    std::string letter;
    bool leaves = false;

    Routine UpdateCycle() override {
        *turns += letter;
        if (leaves) Unregister();
        co_return;
    }
};

}  // namespace

TEST(CoreGameEngine, UnitsHaveTheirTurnOnceACycle) {
    LevelGame game;
    game.StartLevel({{"ObjectsSelected", "5"}});
    std::string turns;
    std::vector<Unit*> units;
    for (const char* letter : {"a", "b", "c", "d"}) {
        units.push_back(game.Level().object->AddComponent<Unit>());
        units.back()->turns = &turns;
        units.back()->letter = letter;
        units.back()->Register();
    }
    // Registering twice must not give a second turn, so a single "a" is expected.
    units[0]->Register();
    game.Frame();
    EXPECT_EQ(turns, "dcba") << "the last one first";

    // In the second frame b still writes its letter and then leaves; c is destroyed after it, so
    // the third frame has only d and a.
    units[1]->leaves = true;
    game.Frame();
    units[2]->Destroy();
    game.Frame();
    EXPECT_EQ(turns,
              "dcba"
              "dcba"
              "da");
    turns.clear();
    game.Level().PauseGame();
    game.Run(1_s);
    EXPECT_LE(turns.size(), 2u) << "at most the turn that was due";
}

TEST(CoreGameEngine, BoostersDoubleWhatIsWonAndNotWhatIsLost) {
    LevelGame game;
    game.StartLevel({{"ObjectsSelected", "5"}});
    GameHiddenObject& level = game.Level();
    G::BoosterManager().activeBoosters = {BoosterType::doubleScore, BoosterType::doubleCash};
    // The doubled 80 less an undoubled 50 leaves 30. The next 50 stops at 0.
    EXPECT_EQ(level.AddScore(40, nullptr), 80);
    EXPECT_EQ(level.AddScore(-50, nullptr), -50);
    EXPECT_EQ(level.score, 30);
    level.AddScore(-50, nullptr);
    EXPECT_EQ(level.score, 0);
    EXPECT_EQ(level.AddCash(1.5f), 3);
    EXPECT_EQ(level.cash, 3);
}
