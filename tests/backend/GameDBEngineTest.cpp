/*
 * Drives the engine behind G::GameDB() through a start with a failing server, a change of
 * catalogue, a lookup by name and a later download. The catalogue on the disk and what a LocalCopy
 * remembers of its file are state that the engine and the tests share, so a test writes them
 * before the engine runs and reads them afterwards. With PlayerGame the requests go through the
 * fake web while game time runs; with TestGame a test sets ProjectResource itself.
 */
#include "backend/GameDBEngine.h"

#include <gtest/gtest.h>

#include "backend/records/ContentRequests.h"
#include "backend/records/LocalCopy.h"
#include "core/engine/MainThread.h"
#include "core/util/Util.h"
#include "loading/OutdatedFiles.h"
#include "platform/data/Files.h"
#include "support/PlayerGame.h"

namespace {

std::string CatalogueFile() {
    return Util::GetPersistentDataPathProjectResources() + "/ProjectResource.json";
}

}  // namespace

TEST(GameDBEngine, RetriesUntilTheServerSendsBothDocuments) {
    struct Case {
        const char *api, *message;
        FakeWeb::Response response;
    };
    // A catalogue with an empty list of files is no better than a missing one, and a page that is
    // not JSON counts like a lost connection: the engine has to ask again.
    const Case cases[] = {
        {"ProjectResource", "generate", {}},
        {"ProjectResource", "generate", {.body = "{}"}},
        {"ProjectResource", "generate", {.body = R"({"ResponseCode":3})"}},
        {"ProjectResource", "generate", {.body = R"({"MessageBody":{"ResourceFiles":[]}})"}},
        {"GameDB", "fetch", {.error = WebError::Connection}},
        {"GameDB", "fetch", {.body = "{}"}},
        {"GameDB", "fetch", {.body = "<html>"}},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(std::string(c.api) + " " + c.response.body);
        PlayerGame game;
        std::string known = R"({"CRC32C":"known"})";
        Files::Write(CatalogueFile(), known);
        bool isWell = false;
        // The handler refers to isWell, so the same game first gets the bad response repeatedly
        // and later the real one.
        game.backend.On(c.api, c.message, [&](const FakeWeb::Request& request) {
            return isWell ? game.server.Handle(request) : c.response;
        });
        game.Begin();
        game.Run(10_s);
        EXPECT_NEAR(double(game.backend.Requests(c.api, c.message).size()), 40, 5)
            << "immediately, but not in every frame";
        EXPECT_FALSE(G::GameDB().Initialized());
        // In the GameDB cases the catalogue itself arrives and may replace the file, so the known
        // one has to survive just the bad ProjectResource responses.
        if (c.api == std::string("ProjectResource")) {
            EXPECT_EQ(Files::Read(CatalogueFile()), known);
        }

        isWell = true;
        EXPECT_TRUE(game.RunUntil([] { return G::GameDB().Initialized(); }, 2_s));
    }
}

// An outdated copy serves until the loading screen has renewed it.
TEST(GameDBEngine, FindsOutWhatTheNewCatalogueHasInAnotherVersion) {
    struct Case {
        const char* name;
        std::string crc32;  // of the device's copy, as it remembers
        int64_t time;
        bool isOutdated;
    };
    // The checksum decides before the time does, whatever its case: "old==" is the former OLD==
    // and outdated although 300 is later than 200, while "new==" is up to date although 100 is
    // earlier. Where it fits neither catalogue, 300 is kept and 0 is not.
    const Case cases[] = {
        {"the former version", "Old==", 100, true},
        {"the former version, by a clock that was ahead", "old==", 300, true},
        {"the latest version already", "new==", 100, false},
        {"a later one, which came with the game", "later==", 300, false},
        {"an unknown one", "", 0, true},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.name);
        TestGame game;
        const std::string url = "Android/AssetBundles/castle";
        Files::Write(CatalogueFile(),
                     WriteJson(ProjectResource{"", "1", 0, {{url, "castle", "OLD==", 100}}}));
        LocalCopy copy(url);
        Files::Write(copy.Path(), "a bundle");
        copy.SetCRC32(c.crc32);
        copy.SetTimeStamp(c.time);

        ProjectResource latest{"", "2", 0, {{url, "castle", "NEW==", 200}}};
        G::GameDB().ProjectResource = std::make_shared<ProjectResource>(latest);
        MainThread::Execute(G::GameDB().LoadProjectResource());
        EXPECT_TRUE(copy.Exists());
        EXPECT_EQ(Files::Read(CatalogueFile()), WriteJson(latest));
        std::vector<std::string> files = {copy.Path()};
        EXPECT_EQ(!OutdatedFiles::Filter(files).empty(), c.isOutdated);
    }
}

TEST(GameDBEngine, FindsAFileByTheEndOfItsAddress) {
    TestGame game;
    EXPECT_FALSE(G::GameDB().GetResource("castle")) << "before there is a catalogue";
    // old_castle comes first and ends in castle too, so a match has to begin at a whole name and
    // not in the middle of one.
    G::GameDB().ProjectResource = std::make_shared<ProjectResource>(ProjectResource{
        "",
        "",
        0,
        {{"Android/AssetBundles/old_castle"}, {"Android/AssetBundles/castle"}, {"castle.manifest"}}});
    struct Case {
        std::string name, url;
    };
    const Case cases[] = {{"castle", "Android/AssetBundles/castle"},
                          {"old_castle", "Android/AssetBundles/old_castle"},
                          {"Castle", "none"}};
    for (const Case& c : cases) {
        const ResourceFile* file = G::GameDB().GetResource(c.name);
        EXPECT_EQ(file ? file->URL : "none", c.url);
    }
}

TEST(GameDBEngine, DownloadsBundlesAlsoAfterTheMainJobHasFinished) {
    PlayerGame game;
    game.Start();
    LocalCopy copy("atlas_main");
    EXPECT_EQ(G::GameDB().DownloadAssetBundles({"Atlas_Main"}), 0) << "it came with the game";
    for (int i = 0; i < 2; ++i) {
        Files::Delete(copy.Path());
        EXPECT_EQ(G::GameDB().DownloadAssetBundles({"Atlas_Main"}), 1);
        EXPECT_TRUE(game.RunUntil([&] { return copy.Exists(); }, 10_s));
        // Gives the job of this round time to end, so that the next round has to start another.
        game.Run(5_s);
    }
}
