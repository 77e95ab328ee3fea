#include "Database.h"

#include <gtest/gtest.h>

#include "backend/APITools.h"
#include "backend/records/ContentRequests.h"
#include "platform/data/Files.h"
#include "support/TestGame.h"

static FetchGameDBResponse Fetch(Database& database) {
    return ReadJson<APIResponse<FetchGameDBResponse>>(*database.Fetch()).MessageBody;
}

TEST(Database, ShowsWhatAuthorsChangeUnlessItIsDamaged) {
    TestGame game;
    std::string names = game.folder / "GuestNames.json";
    Files::Write(names, R"([{"Noun": "Cat"}])");
    Files::Write(game.folder / "Inbox.json", R"({"RewardCounter": 3})");
    Database database(game.folder);
    FetchGameDBResponse before = Fetch(database);
    EXPECT_EQ(before.Records->GuestNames.at(0)->Noun, "Cat");
    EXPECT_EQ(before.Records->Inbox.RewardCounter, 3);

    Files::Write(names, R"([{"Noun": "Night owl"}])");
    FetchGameDBResponse after = Fetch(database);
    EXPECT_EQ(after.Records->GuestNames.at(0)->Noun, "Night owl");
    EXPECT_NE(after.CRC32C, before.CRC32C);

    Files::Write(names, R"([{"Noun": )");
    game.ExpectError("GuestNames.json");
    EXPECT_EQ(Fetch(database).Records->GuestNames.at(0)->Noun, "Night owl");
}
