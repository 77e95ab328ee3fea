/*
 * Lays out a shipped folder and a persistent one, runs the copy between them and reads back which
 * content won. Each test of the copy first points the shipped folder into its own temporary
 * folder, then writes the manifest and files, and then starts the routine, whose callback ends the
 * wait. Where both sides have a file, the outcome depends on the times in the catalogues and in
 * the local record. The last test goes through the initializer instead and looks for a sprite once
 * the main bundle is in.
 */
#include <gtest/gtest.h>

#include "backend/AssetBundleManager.h"
#include "backend/records/LocalCopy.h"
#include "backend/records/ResourceCatalogue.h"
#include "core/engine/GameEngine.h"
#include "core/util/Util.h"
#include "menus/UIManager.h"
#include "platform/data/Folders.h"
#include "start/Initializer.h"
#include "support/TestGame.h"

namespace {

// Runs the copy; false when it never ended.
bool CopyShipped(TestGame& game) {
    bool isDone = false;
    Action onFinished([&] { isDone = true; });
    AssetBundleManager* manager = G::AssetBundle();
    manager->StartRoutine(manager->CopyAllAssetInStreamingAssetsToPersistent(onFinished));
    // A routine that hangs gives false after five seconds, so the assertion in the test fails
    // instead of the run waiting forever.
    return game.RunUntil([&] { return isDone; }, 5_s);
}

// Has to come before anything is written below Folders::Shipped(), because it changes where that
// path leads.
void Ship(TestGame& game, const std::string& manifest) {
    Folders::Shipped() = game.folder.string() + "/shipped";
    Files::Write(Folders::Shipped() + "/streaming_assets_manifest.json", manifest);
}

// The one checksum is used twice, for the catalogue as a whole and for its single entry, so two
// catalogues with different values differ at both levels.
void WriteCatalogue(const std::string& folder, const std::string& crc32, int64_t time) {
    ProjectResource catalogue{"", crc32, 0, {{"Android/AssetBundles/castle", "castle", crc32, time}}};
    Files::Write(folder + "/ProjectResource.json", WriteJson(catalogue));
}

}  // namespace

TEST(ShippedFiles, AreCopiedWhereTheyAreMissing) {
    TestGame game;
    // The first entry uses backslashes and a subfolder, "/gone" has no file behind it, and "/last"
    // comes after it to show that the copy goes on past the error.
    Ship(game, R"({"files": ["\\sub\\castle", "/kept", "/castle.meta", "/gone", "/last"]})");
    for (const char* name : {"/sub/castle", "/kept", "/castle.meta", "/last"})
        Files::Write(Folders::Shipped() + name, "shipped");
    std::string resources = Folders::Persistent() + "/ProjectResources";
    Files::Write(resources + "/kept", "downloaded");
    game.ExpectError("gone");

    ASSERT_TRUE(CopyShipped(game)) << "a file that is missing must not hold up the start";
    // The subfolder is dropped on arrival: "\sub\castle" becomes "castle". The .meta file was
    // there to copy but is left out.
    EXPECT_EQ(Files::List(resources), (std::vector<std::string>{"castle", "kept", "last"}));
    EXPECT_EQ(Files::Read(resources + "/kept"), "downloaded");
}

TEST(ShippedFiles, ReplaceOlderOnesWhenTheGameWasUpdated) {
    struct Case {
        const char* name;
        bool hasLocal;
        int64_t localTime;
        bool isShipped;
        const char *content, *crc32;  // afterwards
        bool isListed = false;        // by the server, before the game was updated
    };
    // The shipped file has the time 200, so a local one of 100 gives way and one of 300 stays. In
    // the last case both catalogues already agree on 200, and the local file's own time of 0 still
    // gets it replaced.
    const Case cases[] = {
        {"an older file", true, 100, true, "shipped", "new=="},
        {"a file that was downloaded since", true, 300, true, "local", "old=="},
        {"no file", false, 0, true, "shipped", "new=="},
        {"a copy that fails", true, 100, false, "local", "old=="},
        {"an older file that could not be renewed", true, 0, true, "shipped", "new==", true},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.name);
        TestGame game;
        Ship(game, R"({"files": ["/castle", "/ProjectResource.json"]})");
        // Written in upper case while the record is expected to hold "new==", so the checksum is
        // stored in lower case.
        WriteCatalogue(Folders::Shipped(), "NEW==", 200);
        WriteCatalogue(Util::GetPersistentDataPathProjectResources(),
                       c.isListed ? "NEW==" : "OLD==", c.isListed ? 200 : 100);
        if (c.isShipped) Files::Write(Folders::Shipped() + "/castle", "shipped");
        if (!c.isShipped) game.ExpectError("castle: no such file");
        LocalCopy local("castle");
        if (c.hasLocal) {
            Files::Write(local.Path(), "local");
            local.SetCRC32("old==");
            local.SetTimeStamp(c.localTime);
        }
        ASSERT_TRUE(CopyShipped(game));
        EXPECT_EQ(Files::Read(local.Path()), c.content);
        EXPECT_EQ(local.CRC32(), c.crc32);
        // Content, checksum and time change together or not at all. The std::string makes this
        // compare the text; two plain char pointers would be compared by address.
        EXPECT_EQ(local.TimeStamp(), c.crc32 == std::string("new==") ? 200 : c.localTime);
    }
}

TEST(ShippedFiles, NeverLeaveTheirFolder) {
    TestGame game;
    Ship(game, R"({"files": ["/../secret", "/sub/.."]})");
    // The file does exist where "/../secret" leads, so an empty result comes from refusing the
    // path and not from finding nothing there.
    Files::Write(game.folder.string() + "/secret", "not shipped");
    for (int i = 0; i < 3; ++i) game.ExpectError("PathInside");
    ASSERT_TRUE(CopyShipped(game));
    EXPECT_TRUE(Files::List(Folders::Persistent() + "/ProjectResources").empty());
}

TEST(ShippedFiles, BringThePicturesOfTheUI) {
    TestGame game;
    game.LoadScene("0_SceneInitial");
    game.Run(1_s);
    bool isLoaded = false;
    Action onLoaded([&] { isLoaded = true; });
    Initializer* initializer = G::Initializer();
    initializer->StartRoutine(initializer->loadMainBundle(onLoaded));
    ASSERT_TRUE(game.RunUntil([&] { return isLoaded; }));
    EXPECT_TRUE(G::UI()->atlasUI->GetSprite("icon_currency_vivuziv"));
}
