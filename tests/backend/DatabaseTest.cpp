/*
 * Checks how a database over a folder of JSON tables answers after its files are edited, damaged
 * or deleted. The fixture copies the content tables into a test folder and cuts one of them down
 * to a single row, and the tests rewrite that copy between fetches. A good state outlives damage
 * both in memory and in a separate file, from which a newly built database can start.
 */
#include "Database.h"

#include <gtest/gtest.h>

#include <filesystem>

#include "backend/APITools.h"
#include "backend/records/ContentRequests.h"
#include "platform/data/Files.h"
#include "platform/data/Folders.h"
#include "support/TestGame.h"

namespace {

struct DatabaseTest : testing::Test {
    TestGame game;
    std::string tables = game.folder / "tables", names = tables + "/GuestNames.json";
    std::string lastGood = game.folder / "last-good.json";

    DatabaseTest() {
        std::filesystem::copy(Folders::Content() + "/tables", tables);
        Files::Write(names, R"([{"Noun": "Cat"}])");
    }
    static FetchGameDBResponse Fetch(Database& database) {
        return ReadJson<APIResponse<FetchGameDBResponse>>(*database.Fetch()).MessageBody;
    }
};

}  // namespace

TEST_F(DatabaseTest, ShowsWhatAuthorsChangeUnlessItIsDamaged) {
    Files::Write(tables + "/Inbox.json", R"({"RewardCounter": 3})");
    Database database(tables, lastGood);
    FetchGameDBResponse before = Fetch(database);
    EXPECT_EQ(before.Records->GuestNames.at(0)->Noun, "Cat");
    EXPECT_EQ(before.Records->Inbox.RewardCounter, 3);

    Files::Write(names, R"([{"Noun": "Night owl"}])");
    FetchGameDBResponse after = Fetch(database);
    EXPECT_EQ(after.Records->GuestNames.at(0)->Noun, "Night owl");
    EXPECT_NE(after.CRC32C, before.CRC32C);

    // The text breaks off after a key, so the table cannot be parsed and the row of the last good
    // fetch is served.
    Files::Write(names, R"([{"Noun": )");
    game.ExpectError("GuestNames.json");
    EXPECT_EQ(Fetch(database).Records->GuestNames.at(0)->Noun, "Night owl");
}

TEST_F(DatabaseTest, BeginsWithTheLastGoodTablesWhenOneIsDamagedOrMissing) {
    // The temporary database is gone after this statement. What stays is the last-good file, which
    // gives `restarted` the same checksum below.
    std::string before = Fetch(*std::make_unique<Database>(tables, lastGood)).CRC32C;
    for (bool isMissing : {false, true}) {
        Files::Write(names, "[\n{");
        if (isMissing) Files::Delete(names);
        // Two databases are built over the broken table, hence two errors.
        for (int i = 0; i < 2; ++i)
            game.ExpectError(isMissing ? "GuestNames.json is missing" : "GuestNames.json: line 2");
        Database restarted(tables, lastGood), firstStart(tables, game.folder / "none");
        EXPECT_EQ(Fetch(restarted).CRC32C, before);
        EXPECT_THROW(firstStart.Get(), std::exception);
    }
}
