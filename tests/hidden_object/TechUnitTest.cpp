/*
 * Takes the warehouse and the belt through full rounds of upgrades and checks that a unit's level
 * rises only with a chapter's last one. In the first chapter Level() gives 1 whatever is saved, so
 * the outcome is read in the second.
 */
#include "hidden_object/meta/ConveyorBeltManager.h"
#include "hidden_object/meta/WarehouseManager.h"
#include "support/MetaGame.h"

TEST(TechUnit, RisesWhenAllOfAChaptersAbilitiesAreAtTheirMaximum) {
    MetaGame game;
    WarehouseManager& warehouse = G::WarehouseManager();
    ConveyorBeltManager& belt = G::ConveyorBeltManager();
    struct Case {
        TechUnit& unit;
        int saved, chapter, after;
    };
    // The warehouse counts on from what the chapter shows, which is 1 in the first.
    const Case cases[] = {{warehouse, 1, 1, 2}, {warehouse, 3, 1, 2}, {warehouse, 3, 2, 4},
                          {warehouse, 4, 2, 4}, {belt, 1, 1, 2},      {belt, 3, 1, 4},
                          {belt, 4, 2, 4}};
    for (const Case& c : cases) {
        game.GoTo(c.chapter);
        c.unit.SetLevel(c.saved);
        EXPECT_EQ(c.unit.Level(), c.chapter == 1 ? 1 : c.saved);
        std::vector<Ability*> abilities = c.unit.GetAllAbility();
        // The cases share the same units, so upgrades from an earlier case have to be undone.
        for (Ability* ability : abilities) ability->Reset();
        // Every ability takes two upgrades here: one each makes half of the progress, and the
        // second round completes it.
        for (Ability* ability : abilities) game.Upgrade(*ability);
        EXPECT_EQ(c.unit.GetProgress(), 0.5f);
        game.GoTo(c.chapter);
        int before = c.unit.Level();
        for (Ability* ability : abilities) {
            EXPECT_EQ(c.unit.Level(), before);
            game.Upgrade(*ability);
        }
        EXPECT_EQ(c.unit.GetProgress(), 1);
        game.GoTo(2);
        EXPECT_EQ(c.unit.Level(), c.after) << "case " << &c - cases;
    }
    warehouse.SetLevel(3);
    game.GoTo(1);
    EXPECT_EQ(warehouse.sprite(), "shed");
}
