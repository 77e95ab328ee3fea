/*
 * Follows story bundles from the server's content to the device: whether they hold what their
 * names promise, when they are downloaded, and what the game falls back on when a download is
 * slow, damaged or refused. Tests script the fake server's answers or plant files in the
 * persistent folder, then let the game run and look at callbacks and files. The list of
 * dependencies is a bundle itself, so several tests hold back or replace just that one. The last
 * ones change the state of the menus to see when files of the episode may be fetched in the
 * background.
 */
#include <gtest/gtest.h>

#include <cmath>
#include <set>

#include "backend/APITools.h"
#include "backend/AssetBundleManager.h"
#include "backend/GameDBEngine.h"
#include "backend/records/LocalCopy.h"
#include "core/records/db/GameDB.h"
#include "core/records/db/GameTables.h"
#include "core/util/GameUtil.h"
#include "core/util/Util.h"
#include "dialogue/runtime/DialogueManager.h"
#include "hidden_object/result/UIPanelHOResult.h"
#include "menus/UIManager.h"
#include "menus/UIPanelFloatingMainMenu.h"
#include "menus/popups/UIPopupManager.h"
#include "platform/assets/BundleManifest.h"
#include "platform/data/Files.h"
#include "platform/data/Folders.h"
#include "saves/SaveDataManager.h"
#include "support/DeviceBundle.h"
#include "support/PlayerGame.h"

namespace {

struct StoryBundles : testing::Test {
    PlayerGame game;

    static std::string FileOf(const std::string& bundle) {
        return Util::GetPersistentDataPathProjectResources() + "/" + bundle;
    }
    // What a fetch of this text gives; empty until it calls back.
    std::shared_ptr<std::string> Text(const std::string& bundle, const std::string& name) {
        // Shared with the callback, which may run long after this method has returned. A null
        // asset becomes "none", so that a failed fetch differs from one that is still open.
        auto found = std::make_shared<std::string>();
        auto keep = [found](std::shared_ptr<TextAsset> text) { *found = text ? text->text : "none"; };
        G::AssetBundle()->FetchAssetAsync<TextAsset>(bundle, name,
                                                     Callback<std::shared_ptr<TextAsset>>(keep));
        return found;
    }
    // A release has changed this file.
    void Release(const std::string& name, const std::string& content = "new") {
        // Takes the server's real catalogue and alters one entry, so all other files stay as they
        // were. The lambda copies name and content because it answers requests after Release has
        // returned.
        game.backend.On("ProjectResource", "", [=, this](const FakeWeb::Request& request) {
            FakeWeb::Response response = game.server.Handle(request);
            APIResponse<ProjectResource> catalogue;
            ReadJson(response.body, catalogue);
            catalogue.MessageBody.CRC32C = "another catalogue";
            // The checksum is that of the given content, so a test that wants the download to
            // succeed must serve exactly these bytes. With the default "new", any other body
            // counts as damaged.
            for (ResourceFile& file : catalogue.MessageBody.ResourceFiles)
                if (file.FileName == name) file.CRC32 = GameUtil::GenCRC32(content), ++file.TimeStamp;
            response.body = WriteJson(catalogue);
            return response;
        });
    }
};

}  // namespace

TEST_F(StoryBundles, HoldWhatTheyAreNamedAfter) {
    std::map<std::string, std::shared_ptr<::AssetBundle>> open;
    for (const std::string& name : Files::ListFolders(Folders::Content() + "/bundles"))
        open[name] = ::AssetBundle::Open(game.server.content->bundles.PathOf(name));
    // The cast gives null for an asset of another type as well as for none, so the assertion below
    // covers both.
    auto manifest = std::dynamic_pointer_cast<BundleManifest>(
        open["assetbundles"]->Load(DataAsset::AssetType, "assetbundlemanifest"));
    ASSERT_TRUE(manifest);
    std::set<std::string> shared;  // pictures of several others, none of which is the main one
    for (const BundleManifest::Bundle& bundle : manifest->bundles) {
        EXPECT_TRUE(open.contains(bundle.name)) << "there is no folder bundles/" << bundle.name;
        for (const std::string& needed : bundle.dependencies)
            EXPECT_TRUE(manifest->Find(needed))
                << bundle.name << " needs " << needed << ", which has no line";
        // Bundles that others depend on are collected here, because the check below excuses them
        // from holding an asset of their own name.
        shared.insert(bundle.dependencies.begin(), bundle.dependencies.end());
    }
    for (const auto& [name, bundle] : open)
        EXPECT_TRUE(name.starts_with("assetbundles") || shared.contains(name) ||
                    (bundle && bundle->Load(Asset::AssetType, name)))
            << "bundles/" << name << " holds nothing of this name in lower case";

    std::shared_ptr<GameDB> tables = ReadGameTables();
    for (const auto& part : tables->SubChapters) {
        // An unknown name makes operator[] add a null entry, which the assertion catches before
        // the bundle is used.
        std::shared_ptr<::AssetBundle> bundle = open[part->DialogueFile];
        ASSERT_TRUE(bundle) << part->DialogueFile;
        Json dialogue = DialogueManager::GetDataFromKELDFile(*bundle->Load<TextAsset>(part->DialogueFile));
        EXPECT_FALSE(DialogueManager::LoadingDataFromKELD(dialogue).speakers.empty()) << part->DialogueFile;
    }
}

TEST_F(StoryBundles, AreDownloadedWhenMissingOrDamaged) {
    game.StartAll();
    std::string name = "logo_story_title-1";
    std::string changed = *Files::Read(game.server.content->bundles.PathOf(name));
    // One flipped bit keeps the length and the beginning of the file, so the damage has to be
    // found in the content.
    changed[changed.size() / 2] ^= 1;
    struct Case {
        std::string onDevice;
        const char* error;
        int errors;
    };
    // No file at all is an ordinary case and logs nothing; its text "missing" only labels
    // failures. The other two must log their error the given number of times and still end with a
    // good download.
    for (const Case& c :
         {Case{"", "missing", 0}, {"half a file", "Not a zip archive", 1}, {changed, "damaged", 2}}) {
        Files::Delete(FileOf(name));
        if (!c.onDevice.empty()) Files::Write(FileOf(name), c.onDevice);
        for (int i = 0; i < c.errors; ++i) game.ExpectError(c.error);
        int arrived = 0;
        // A null sprite is not counted, so a failed fetch shows up as a timeout below.
        Callback<std::shared_ptr<Sprite>> onArrived(
            [&](std::shared_ptr<Sprite> sprite) { arrived += sprite != nullptr; });
        float progress = 0;
        Callback<float> onProgress([&](float part) { progress = part; });
        // Two requests for one bundle overlap, and each must get its sprite. The names are in
        // mixed case although the file's name is in lower case.
        G::AssetBundle()->FetchSpriteAsync("Logo_Story_Title-1", onArrived);
        G::AssetBundle()->FetchAssetAsync<Sprite>("Logo_Story_Title-1", onArrived, onProgress);
        EXPECT_TRUE(game.RunUntil([&] { return arrived == 2; })) << c.error;
        EXPECT_EQ(progress, 1) << c.error;
    }
}

TEST_F(StoryBundles, ComeWhileTheServerDoesNotGiveTheNewListOfWhatTheyNeed) {
    Release("assetbundles");
    // An answer that stays out, unlike an error, leaves the game to decide by itself when to stop
    // waiting.
    game.backend.On("assetbundles", "", {.delay = Seconds(INFINITY)});
    game.AcceptAgreement();
    game.StartAll();
    ASSERT_TRUE(game.RunUntil([&] { return game.IsShown("TapToContinueCanvas"); }, 40_s));
    bool hasArrived = false;
    Callback<std::shared_ptr<Template>> onArrived(
        [&](std::shared_ptr<Template> picture) { hasArrived = picture != nullptr; });
    G::AssetBundle()->FetchAssetAsync<Template>("reading-room", onArrived);
    EXPECT_TRUE(game.RunUntil([&] { return hasArrived; }, 10_s));
    // Nobody asked for "finds" here; it is loaded along because the list already on the device
    // names it as something "reading-room" needs.
    EXPECT_TRUE(G::AssetBundle()->listBundle.contains("finds")) << "as the former list says";
}

// Engines read the former list while they start.
TEST_F(StoryBundles, ComeWithWhatTheNewListNamesFromTheFirstStartOn) {
    // Built under the name "list", so that the list on the device is not overwritten and the new
    // one can only come by download.
    MakeDeviceBundle("list", {{"data/assetbundlemanifest.json", R"({"BundleManifest": {"bundles": [
        {"name": "sky"}, {"name": "castle", "dependencies": ["sky"]}
    ]}})"}});
    std::string list = *Files::Read(DeviceBundleFile("list"));
    // The same bytes go into the checksum here and into the answer below; otherwise the new list
    // would be rejected as damaged.
    Release("assetbundles", list);
    game.backend.On("assetbundles", "", {.body = list});
    game.AcceptAgreement();
    game.StartAll();
    ASSERT_TRUE(game.RunUntil([&] { return game.IsShown("TapToContinueCanvas"); }));
    auto manifest = G::AssetBundle()->GetManifest("assetbundles");
    ASSERT_TRUE(manifest);
    // The dependency on "sky" exists only in the list made above, so finding it proves that this
    // list is in use after the first start.
    EXPECT_EQ(manifest->AllDependencies("castle"), std::vector<std::string>{"sky"});
}

TEST_F(StoryBundles, StayWhenTheirNewVersionArrivesDamaged) {
    std::string name = "atlas_main", former;
    Release(name);
    // The catalogue now promises the checksum of "new", which this body does not have.
    game.backend.On(name, "", {.body = "half of the new one"});
    game.ExpectError("trying to load from cache");
    game.ExpectError("cache loaded");
    game.AcceptAgreement();
    game.StartAll();
    former = *Files::Read(Folders::Shipped() + "/Android/AssetBundles/" + name);
    ASSERT_TRUE(game.RunUntil([&] { return game.IsShown("TapToContinueCanvas"); }));
    // The game asks four times before it is content with what it has; the comparison below shows
    // that none of the bad answers overwrote the former file.
    EXPECT_EQ(game.backend.Requests(name).size(), 4u);
    EXPECT_EQ(Files::Read(FileOf(name)), former);
}

TEST_F(StoryBundles, ComeAlsoWhenNobodyKnowsWhatTheyNeed) {
    game.Start();
    // With no list on the device and none from the server, the dependencies of "castle" cannot be
    // known.
    Files::Delete(FileOf("assetbundles"));
    game.backend.On("assetbundles", "", {.delay = Seconds(INFINITY)});
    MakeDeviceBundle("castle", {{"texts/castle.txt", "A castle"}});
    auto first = Text("castle", "castle");
    game.Run(9_s);
    EXPECT_EQ(*first, "") << "the list may still come";
    // Nothing after 9 seconds and the text after 11: the wait for the list ends in between. The
    // second fetch gets one second only, which shows that the wait is not repeated.
    game.Run(2_s);
    EXPECT_EQ(*first, "A castle");
    auto second = Text("castle", "castle");
    game.Run(1_s);
    EXPECT_EQ(*second, "A castle") << "nobody waits for it again";
}

TEST_F(StoryBundles, AreNoneAfterEachFailedDownloadUntilOneSucceeds) {
    game.Start();
    MakeDeviceBundle("castle", {{"texts/castle.txt", "A castle"}});
    // The bytes are kept before the file is deleted, since they serve for both the checksum in the
    // catalogue and the final answer.
    std::string whole = *Files::Read(FileOf("castle"));
    Files::Delete(FileOf("castle"));
    // "castle" is the test's own bundle, so the entry is put straight into the catalogue the game
    // has loaded.
    G::GameDB().ProjectResource->ResourceFiles.push_back(
        {"Android/AssetBundles/castle", "castle", GameUtil::GenCRC32(whole), 1});
    for (int i = 0; i < 5; ++i) game.backend.On("castle", "", {.status = 404});
    game.backend.On("castle", "", {.body = whole});
    // Two downloads fail as a whole, and each logs both lines, which makes four errors.
    for (const char* error : {"trying to load from cache", "cache load failed"})
        for (int i = 0; i < 2; ++i) game.ExpectError(error);

    std::string results;
    G::AssetBundle()->GetBundle(
        "castle", [&](std::shared_ptr<::AssetBundle> bundle) { results += bundle ? "castle " : "none "; });
    game.Run(20_s);
    // One request is called back several times: null after each failed download, then the bundle.
    // A caller must therefore not take the first null as the end.
    EXPECT_EQ(results, "none none castle ");
}

TEST_F(StoryBundles, OfTheEpisodeAreRenewedWhileThePlayerIsAtHome) {
    game.StartAll();
    std::string picture = "street-thornwake";
    std::string latest = *Files::Read(game.server.content->bundles.PathOf(picture));
    LocalCopy copy(picture);
    Files::Write(copy.Path(), "the former one");
    // The record matches the planted content, so the file counts as undamaged and merely old; the
    // time of 1 makes it older than the server's.
    copy.SetCRC32(GameUtil::GenCRC32("the former one"));
    copy.SetTimeStamp(1);
    // Only the state is set, without a change of scene, because the background download goes by
    // the state.
    G::UI()->currentStateMenu = StateMenu::home;
    EXPECT_TRUE(game.RunUntil([&] { return Files::Read(copy.Path()) == latest; }, 200_s));
}

TEST_F(StoryBundles, OfTheEpisodeArriveWhileThePlayerIsAtHome) {
    game.StartAll();
    std::string dialogue = "s01e01c03-reading-aloud";
    Files::Delete(FileOf(dialogue));
    game.Run(20_s);
    EXPECT_FALSE(Files::Exists(FileOf(dialogue))) << "it has to wait for the loading screen";

    G::UI()->currentStateMenu = StateMenu::home;
    EXPECT_TRUE(game.RunUntil([&] { return Files::Exists(FileOf(dialogue)); }, 200_s));
    // The file is stored for later but not opened, so it takes up no place among the loaded
    // bundles.
    EXPECT_TRUE(G::AssetBundle()->listBundle.empty() || !G::AssetBundle()->listBundle.contains(dialogue));
}

TEST_F(StoryBundles, OfTheEpisodeArriveBehindTheResultOfALevel) {
    game.StartAll();
    game.ShowFloatingMenu();
    std::string dialogue = "s01e01c03-reading-aloud";
    Files::Delete(FileOf(dialogue));
    // A running level holds downloads back; the state stays the same to the end, and it is the
    // result panel alone that lets them go.
    G::UI()->currentStateMenu = StateMenu::CoreGameEngine;
    game.Run(20_s);
    EXPECT_FALSE(Files::Exists(FileOf(dialogue))) << "it has to wait for the level";

    G::Popup()->floatingMainMenu->HOResult->isActive = true;
    EXPECT_TRUE(game.RunUntil([&] { return Files::Exists(FileOf(dialogue)); }, 200_s));
}
