/*
 * Checks how the tables of the game database are read and completed. A table with a mistake must
 * be refused with its file and line, and rows that engines add must be there once, however often
 * they are added.
 */
#include <gtest/gtest.h>

#include <filesystem>

#include "backend/GameDBEngine.h"
#include "core/records/db/GameDB.h"
#include "core/records/db/GameTables.h"
#include "platform/data/Files.h"
#include "platform/data/Folders.h"
#include "platform/reflect/Json.h"
#include "support/PlayerGame.h"

TEST(GameDB, TellsTheAuthorWhereTheMistakeIs) {
    struct Case {
        const char *text, *problem;
    };
    const Case cases[] = {
        {"[\n  {\"Id\": 1},\n  {\"ID\": 2}\n]", "Votes.json: line 3: there is no 'ID'"},
        {"[\n  {\"Id\": \"one\"}\n]", "Votes.json: line 2: expected a number"},
        {"[\n  {\"Id\": 1}\n  {\"Id\": 2}\n]", "Votes.json: line 3, column 3: expected , or ]"},
    };
    TestGame game;
    std::string tables = game.folder / "tables";
    // Only the copy gets a broken Votes.json; the other tables stay whole, so the error can come
    // from nowhere else.
    std::filesystem::copy(Folders::Content() + "/tables", tables);
    for (const Case& c : cases) {
        Files::Write(tables + "/Votes.json", c.text);
        try {
            ReadGameTables(tables);
            ADD_FAILURE() << "accepted: " << c.text;
        } catch (const JsonError& error) {
            EXPECT_NE(std::string(error.what()).find(c.problem), std::string::npos) << error.what();
        }
    }
}

TEST(GameDB, HoldsTheRowsThatEnginesAddOnce) {
    PlayerGame game;
    game.Start();
    GameDB& db = *G::GameDB().DB;
    size_t own = db.AbilityLevels.size(), drones = db.DroneAbilityLevels.size();
    size_t commanders = db.CommanderAbilityLevels.size(), periods = db.VotingPeriodes.size();
    ASSERT_GT(drones * commanders, 0u);

    // The second round must add nothing, so both rounds expect the same sizes, counted before the
    // first.
    for (int start = 0; start < 2; ++start) {
        db.AddCharacterAbilityLevels();
        db.AddAllPeriode();
        ASSERT_EQ(db.AbilityLevels.size(), own + drones + commanders);
        EXPECT_EQ(db.VotingPeriodes.size(), periods + 1);
    }
    // The game's own rows stand in front, then those of the drones, then those of the commanders,
    // so index own is the first drone row and the last row a commander's.
    auto* first = dynamic_cast<CharacterAbilityLevelDB*>(db.AbilityLevels[own].get());
    EXPECT_EQ(first, db.DroneAbilityLevels[0].get()) << "the same row, not a cut copy";
    EXPECT_EQ(db.AbilityLevels.back(), db.CommanderAbilityLevels.back());
    EXPECT_EQ(db.VotingPeriodes.back()->Name, "All Periode");
}
