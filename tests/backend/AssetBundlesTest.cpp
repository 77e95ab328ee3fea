/*
 * Checks when AssetBundleManager opens, shares and closes bundles. The tests write small bundles
 * to the device, ask for assets by callback and let the game run, since FetchText and the Async
 * calls answer only in a later frame. Answers gather in results, in the order they come, while
 * listBundle shows what is open at that moment. Some tests look at it both before and after a
 * frame, because a release takes effect only when the frame ends.
 */
#include <gtest/gtest.h>

#include "backend/AssetBundleManager.h"
#include "backend/GameDBEngine.h"
#include "platform/data/Files.h"
#include "platform/data/Folders.h"
#include "support/DeviceBundle.h"
#include "support/TestGame.h"

namespace {

// A device that holds the bundles which the test makes.
struct AssetBundles : testing::Test {
    // Members are built in this order, so the game exists before G::AssetBundle() is called on the
    // next line.
    TestGame game;
    AssetBundleManager& bundles = *G::AssetBundle();
    std::vector<std::string> results;  // of FetchText, in their order

    // Null is recorded as "none", so a failed fetch still counts as an answer and differs from a
    // callback that never came.
    Callback<std::shared_ptr<TextAsset>> Remember() {
        return [this](std::shared_ptr<TextAsset> text) { results.push_back(text ? text->text : "none"); };
    }
    // Looks for the exact key. Bundles are listed in lower case, even if they were asked for as
    // "Castle".
    bool IsOpen(const std::string& bundle) { return bundles.listBundle.contains(bundle); }
};

using Texts = std::vector<std::string>;

}  // namespace

TEST_F(AssetBundles, AreOpenOnlyWhileSomebodyReadsFromThem) {
    MakeDeviceBundle("castle", {{"texts/castle.txt", "A castle"}, {"texts/tower.txt", "A tower"}});
    // FetchText takes the text that is named like its bundle. All three requests overlap, and two
    // of them spell the name differently, yet they have to share one open bundle.
    bundles.FetchText("Castle", Remember());
    bundles.FetchText("castle", Remember());
    bundles.FetchAssetAsync<TextAsset>("castle", "tower", Remember());

    // Holds on to the bundle after it has left listBundle, so that the object itself can be asked
    // whether it closed. It has to be caught while the game runs, since by the third answer it may
    // be gone.
    std::shared_ptr<::AssetBundle> opened;
    ASSERT_TRUE(game.RunUntil([&] {
        if (IsOpen("castle")) opened = bundles.listBundle["castle"];
        return results.size() == 3;
    }));
    EXPECT_EQ(results, (Texts{"A castle", "A castle", "A tower"}));
    EXPECT_FALSE(IsOpen("castle"));
    EXPECT_FALSE(opened->IsOpen()) << "it was opened more often than closed";
    // A further second shows that no request is answered twice.
    game.Run(1_s);
    EXPECT_EQ(results.size(), 3u);

    // Somebody asks in the very frame in which it is about to close.
    bundles.FetchText("castle", [&](std::shared_ptr<TextAsset>) {
        // Asked from within the answer to the first fetch. The outer callback records nothing, so
        // results grows only from 3 to 4.
        bundles.FetchAssetAsync<TextAsset>("castle", "tower", Remember());
    });
    game.Run(1_s);
    EXPECT_EQ(results.size(), 4u);
    EXPECT_EQ(results.back(), "A tower");
}

TEST_F(AssetBundles, GiveNullForWhatIsMissing) {
    MakeDeviceBundle("castle", {{"texts/castle.txt", "A castle"}});
    Files::Write(DeviceBundleFile("damaged"), "not a bundle");
    struct Case {
        const char *bundle, *asset, *error;
    };
    // A missing asset or an empty name gives null without an error. Only a bundle that cannot be
    // opened reports one, in both rounds.
    const Case cases[] = {{"castle", "tower", nullptr},
                          {"", "tower", nullptr},
                          {"castle", "", nullptr},
                          {"unknown", "tower", "Resource 'unknown' not found"},
                          {"damaged", "damaged", "damaged"}};
    for (const Case& c : cases) {
        for (int again = 0; again < 2; ++again) {  // a failure must not leave others waiting
            results.clear();
            if (c.error) game.ExpectError(c.error);
            bundles.FetchAssetAsync<TextAsset>(c.bundle, c.asset, Remember());
            game.Run(1_s);
            EXPECT_EQ(results, Texts{"none"}) << c.bundle << "/" << c.asset;
        }
    }
    // Even "castle", which did open, must be closed again after a fetch that found nothing in it.
    EXPECT_TRUE(bundles.listBundle.empty());
}

TEST_F(AssetBundles, NamesCannotLeadOutOfTheirFolder) {
    MakeDeviceBundle("castle", {{"texts/secret.txt", "A secret"}});
    // The bundle is whole and holds the asset, so a name that was followed to it would bring "A
    // secret" instead of "none".
    Files::Move(DeviceBundleFile("castle"), Folders::Persistent() + "/secret");
    for (int i = 0; i < 2; ++i) game.ExpectError("../secret");
    bundles.FetchAssetAsync<TextAsset>("../secret", "secret", Remember());
    game.Run(1_s);
    EXPECT_EQ(results, Texts{"none"});
}

TEST_F(AssetBundles, OfAtlasesStayOpen) {
    std::string picture = R"(<svg xmlns="http://www.w3.org/2000/svg" width="8" height="8"></svg>)";
    MakeDeviceBundle("signs", {{"atlases/signs.json", R"(["lamp"])"}, {"pictures/lamp.svg", picture}});
    // Getting an atlas does not open its bundle: it is null until a fetch has loaded it.
    EXPECT_FALSE(bundles.GetSpriteAtlas("signs", "signs"));

    std::shared_ptr<Sprite> lamp;
    bundles.FetchSpriteFromAtlas("signs", "lamp", [&](std::shared_ptr<Sprite> sprite) { lamp = sprite; });
    game.Run(1_s);
    ASSERT_TRUE(lamp);
    // It is the same object, not a second sprite made from the same picture.
    EXPECT_EQ(bundles.GetSpriteFromAtlas("signs", "lamp"), lamp);
    EXPECT_TRUE(bundles.GetSpriteAtlas("signs", "signs"));

    bundles.FetchAssetAsync<Sprite>("signs", "lamp", {});  // an ordinary fetch does not close it either
    game.Run(1_s);
    EXPECT_TRUE(IsOpen("signs"));
}

TEST_F(AssetBundles, StayOpenForTheScreenThatWantsThem) {
    MakeDeviceBundle("castle", {{"texts/castle.txt", "A castle"}});
    // Claims of one screen do not add up: the single UnloadAssetBundle below releases both.
    bundles.LoadAssetBundle("menu", "castle");
    bundles.LoadAssetBundle("menu", "castle");
    bundles.FetchAsset<TextAsset>("castle", Remember());
    EXPECT_EQ(results, Texts{"A castle"}) << "synchronously";
    game.Run(1_s);
    EXPECT_TRUE(IsOpen("castle"));

    bundles.UnloadAssetBundle("menu");
    EXPECT_TRUE(IsOpen("castle")) << "until the end of the frame";
    game.Frame();
    EXPECT_FALSE(IsOpen("castle"));
    // A screen that holds nothing any more may be unloaded again.
    bundles.UnloadAssetBundle("menu");

    // The claim of "menu" ends and that of "dialogue" begins before a frame passes, so the bundle
    // must not close in between.
    bundles.LoadAssetBundle("menu", "castle");
    bundles.UnloadAssetBundle("menu");
    bundles.LoadAssetBundle("dialogue", "castle");  // the next screen comes in the same frame
    game.Run(1_s);
    EXPECT_TRUE(IsOpen("castle"));
    bundles.UnloadAssetBundle("dialogue");
    game.Run(1_s);
    EXPECT_FALSE(IsOpen("castle"));

    bundles.GetBundle("castle", [](std::shared_ptr<::AssetBundle>) {});
    bundles.FetchText("castle", Remember());
    game.Run(1_s);
    EXPECT_TRUE(IsOpen("castle")) << "a fetch must not take it from whoever got it";
    // This ends the hold that GetBundle gave, so the next fetch closes the bundle behind itself
    // again.
    bundles.UnloadBundle("castle", false);
    bundles.FetchText("castle", Remember());
    game.Run(1_s);
    EXPECT_FALSE(IsOpen("castle"));
}

TEST_F(AssetBundles, CloseOnceHoweverManyAsk) {
    MakeDeviceBundle("castle", {{"texts/castle.txt", "A castle"}});
    int closed = 0;
    Action onClosed([&] { ++closed; });
    // Nothing is open yet, so this returns false. Over all three calls that pass onClosed, the
    // count must end at 1.
    EXPECT_FALSE(bundles.UnloadBundle("castle", false, onClosed));
    ASSERT_TRUE(bundles.loadBundle("castle"));
    EXPECT_TRUE(bundles.UnloadBundle("castle", false, onClosed));
    EXPECT_TRUE(bundles.UnloadBundle("castle", false, onClosed));
    bundles.FetchText("castle", Remember());  // finds it open, and has to open it again
    game.Run(1_s);
    EXPECT_EQ(closed, 1);
    EXPECT_EQ(results, Texts{"A castle"});
}

TEST_F(AssetBundles, OpenWhatTheyNeedFirstAndKeepItOpen) {
    // The manifest comes from a bundle too. Castle and ship both depend on sky, which has the
    // picture "moon" that their scenes name.
    MakeDeviceBundle("assetbundles", {{"data/assetbundlemanifest.json", R"({"BundleManifest": {"bundles": [
        {"name": "sky"}, {"name": "castle", "dependencies": ["sky"]}, {"name": "ship", "dependencies": ["sky"]}
    ]}})"}});
    std::string picture = R"(<svg xmlns="http://www.w3.org/2000/svg" width="8" height="8"></svg>)";
    MakeDeviceBundle("sky", {{"pictures/moon.svg", picture}});
    std::string scene = R"({"name": "scene", "Image": "moon"})";
    MakeDeviceBundle("castle", {{"templates/castle.json", scene}});
    MakeDeviceBundle("ship", {{"templates/ship.json", scene}});

    int arrived = 0;
    // Counts only templates that were found, so 2 means that neither fetch gave null.
    Callback<std::shared_ptr<Template>> onArrived(
        [&](std::shared_ptr<Template> found) { arrived += found != nullptr; });
    bundles.FetchAssetAsync<Template>("castle", onArrived);
    bundles.FetchAssetAsync<Template>("ship", onArrived);
    game.Run(1_s);
    EXPECT_EQ(arrived, 2);
    EXPECT_TRUE(IsOpen("sky"));

    // The name may be in capitals here as well. Sky is shared, so it closes only after both
    // dependents have let go.
    bundles.UnloadDependency("Castle");
    game.Run(1_s);
    EXPECT_TRUE(IsOpen("sky")) << "the ship still needs it";
    bundles.UnloadDependency("ship");
    game.Run(1_s);
    EXPECT_FALSE(IsOpen("sky"));

    std::shared_ptr<Template> castle;
    // No frame runs before the check, so sky has to be opened within this very call.
    bundles.FetchAsset<Template>("castle", [&](std::shared_ptr<Template> found) { castle = found; });
    EXPECT_TRUE(castle) << "synchronously";
    EXPECT_TRUE(IsOpen("sky"));
    bundles.UnloadDependency("castle");

    // Whoever only wants the file on the device asks for a text that is not there.
    bundles.FetchText("castle", Remember());
    game.Run(1_s);
    // Neither the later nor the immediate way of fetching may leave sky open when the text is
    // missing.
    bundles.FetchAsset<TextAsset>("castle", Remember());
    game.Run(1_s);
    EXPECT_EQ(results, (Texts{"none", "none"}));
    EXPECT_FALSE(IsOpen("sky"));
}
