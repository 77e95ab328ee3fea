/*
 * Checks how assets are found, shared, loaded over several frames and refused when damaged, first
 * from the content folder and then from packed bundles. The tests write small files below the
 * folder of their TestGame, load them by type and by name without ending, and compare what comes
 * back. Errors are announced with ExpectError before the call or frame that raises them. Assets
 * belong to whoever holds their shared pointer, while a bundle is counted by its opens and closes.
 */
#include <gtest/gtest.h>

#include "platform/assets/AssetBundle.h"
#include "platform/assets/BundleManifest.h"
#include "platform/data/Files.h"
#include "platform/data/Folders.h"
#include "support/TestGame.h"

namespace {

// A data asset for these tests. In JSON the class name is the key around its values, and only
// members listed in FIELDS can be set there.
class SoundSettings : public DataAsset {
public:
    CLASS(SoundSettings, DataAsset)
    FIELDS(fadeTime, names, intro, notes)
    float fadeTime = 0.5f;
    std::vector<std::string> names;
    // Content gives the name of a text, and loading the settings loads that text too; if there is
    // none, the settings are refused.
    std::shared_ptr<TextAsset> intro;
    std::vector<std::shared_ptr<TextAsset>> notes;
};
REGISTER_CLASS(SoundSettings)

// A game whose content is only what the test writes.
struct Assets : testing::Test {
    // Must stay the first member: the paths below are built from its folder while the fixture is
    // being constructed.
    TestGame game;
    std::string content = game.folder.string() + "/content";
    std::string bundleFolder = game.folder.string() + "/bundle";
    std::string bundleFile = game.folder.string() + "/bundles/castle";

    // Content returns a reference, so this assignment redirects where Resources looks.
    Assets() { Folders::Content() = content; }
    void Write(const std::string& file, const std::string& text) { Files::Write(content + "/" + file, text); }

    // Packs the given files and opens the result. The folder is emptied first, or files of an
    // earlier bundle in the same test would be packed again. The caller has one open to close.
    std::shared_ptr<AssetBundle> OpenBundleOf(std::map<std::string, std::string> files) {
        Files::DeleteFolder(bundleFolder);
        for (const auto& [file, text] : files) Files::Write(bundleFolder + "/" + file, text);
        Files::Write(bundleFile, "");
        AssetBundle::Pack(bundleFolder, bundleFile);
        return AssetBundle::Open(bundleFile);
    }
};

}  // namespace

// The name is the last part of the path, and ".v2" belongs to it, since only the real ending is
// left out. Asking for the base type "Asset" must find the same object, not a second copy.
TEST_F(Assets, AreSharedWhileSomebodyHoldsThem) {
    Write("texts/Dialogues/one.v2.txt", "Hello");
    auto first = Resources::Load<TextAsset>("Dialogues/one.v2");
    ASSERT_TRUE(first);
    EXPECT_EQ(first->name, "one.v2");
    EXPECT_EQ(first->text, "Hello");
    EXPECT_EQ(Resources::Load("Asset", "Dialogues/one.v2"), first);
    EXPECT_EQ(Resources::Loaded("TextAsset").size(), 1u);

    // A changed file does not touch an asset that is held. Once the last pointer is gone, the
    // asset is no longer listed, and the next load reads the file again.
    Write("texts/Dialogues/one.v2.txt", "Good evening");
    EXPECT_EQ(Resources::Load<TextAsset>("Dialogues/one.v2")->text, "Hello");
    first = nullptr;
    EXPECT_TRUE(Resources::Loaded("TextAsset").empty());
    EXPECT_EQ(Resources::Load<TextAsset>("Dialogues/one.v2")->text, "Good evening");
}

// An asset that is not there is an ordinary answer: an empty name, another type or an unknown type
// also give null.
TEST_F(Assets, MissingOnesAreNullWithoutAnError) {
    Write("texts/a.txt", "a");
    EXPECT_FALSE(Resources::Load<TextAsset>("b"));
    EXPECT_FALSE(Resources::Load<TextAsset>(""));
    EXPECT_FALSE(Resources::Load<DataAsset>("a"));  // there, but of another kind
    EXPECT_FALSE(Resources::Load("Nonsense", "a"));
    EXPECT_TRUE(Resources::LoadFolder<TextAsset>("nowhere").empty());
}

// Path traversal.
TEST_F(Assets, NothingOutsideTheContentFolderIsRead) {
    // From content/texts, "../../secret" leads exactly to this file, and the second path names it
    // absolutely. As it does exist, null can only mean that the path was refused, and unlike a
    // missing asset this is reported.
    Files::Write(game.folder.string() + "/secret.txt", "secret");
    for (const std::string& path : {std::string("../../secret"), game.folder.string() + "/secret"}) {
        game.ExpectError("secret");
        EXPECT_FALSE(Resources::Load<TextAsset>(path)) << path;
    }
}

TEST_F(Assets, AFolderIsLoadedWithItsSubfolders) {
    Write("texts/Dialogues/b.txt", "2");
    Write("texts/Dialogues/a/c.json", "1");
    Write("texts/Dialogues/picture.png", "");
    Write("texts/other.txt", "");
    // The list holds paths without endings. JSON counts as text, the picture does not, and
    // other.txt lies outside the folder.
    EXPECT_EQ(Resources::List("TextAsset", "Dialogues"),
              (std::vector<std::string>{"Dialogues/a/c", "Dialogues/b"}));
    EXPECT_EQ(Resources::LoadFolder<TextAsset>("Dialogues").size(), 2u);
}

// Even a small file is not done before the next frame, so callers can rely on the load being
// unfinished when they get it. A missing asset ends as done, with null and no error text.
TEST_F(Assets, AsyncLoadsEndInALaterFrame) {
    Write("texts/a.txt", "a");
    auto load = Resources::LoadAsync("TextAsset", "a");
    auto missing = Resources::LoadAsync("TextAsset", "b");
    EXPECT_FALSE(load->IsDone());
    game.Frame();
    ASSERT_TRUE(load->IsDone() && missing->IsDone());
    EXPECT_EQ(load->Get<TextAsset>()->text, "a");
    EXPECT_FALSE(missing->asset);
    EXPECT_EQ(missing->Error(), "");
}

TEST_F(Assets, ManyLargeLoadsAreSpreadOverFrames) {
    std::vector<std::shared_ptr<AssetLoad>> loads;
    // 1.2 million bytes in all. One frame may finish the first load but not the last, which has to
    // follow within 0.2 s.
    for (int i = 0; i < 6; ++i) {
        Write("texts/" + std::to_string(i) + ".txt", std::string(200'000, 'x'));
        loads.push_back(Resources::LoadAsync("TextAsset", std::to_string(i)));
    }
    game.Frame();
    EXPECT_TRUE(loads.front()->IsDone());
    EXPECT_FALSE(loads.back()->IsDone());
    EXPECT_TRUE(game.RunUntil([&] { return loads.back()->IsDone(); }, 0.2_s));
}

TEST_F(Assets, DataAssetsHoldTheFieldsThatContentSets) {
    Write("texts/hello.txt", "Hello");
    // The reader must accept the comment inside the JSON. Both "hello" entries lead to one shared
    // text, so intro and the first note are the same object.
    Write("data/Config/Sound.json", R"({
        // The menu only.
        "SoundSettings": {"fadeTime": 2, "names": ["a", "b"], "intro": "hello", "notes": ["hello"]}
    })");
    auto settings = std::dynamic_pointer_cast<SoundSettings>(Resources::Load<DataAsset>("Config/Sound"));
    ASSERT_TRUE(settings);
    EXPECT_EQ(settings->fadeTime, 2);
    EXPECT_EQ(settings->names.size(), 2u);
    EXPECT_EQ(settings->intro->text, "Hello");
    EXPECT_EQ(settings->notes.at(0), settings->intro);
}

TEST_F(Assets, DamagedDataNamesItsFileAndLine) {
    struct Case {
        const char *text, *error;
    };
    const Case cases[] = {
        {"{\n\"SoundSettings\": {\n\"fadeTime\" 3}}", "data/x.json: line 3"},
        {"{\n\"Unheard\": {}}", "data/x.json: line 2: 'Unheard'"},
        {"{\"TestComponent\": {}, \"b\": {}}", "data/x.json: line 1: expected"},
        {"{\"SoundSettings\": {\n\"fadeTme\": 3}}",
         "data/x.json: line 2: SoundSettings has no field 'fadeTme'"},
        {"{\"SoundSettings\": {\n\"intro\": \"lost\"}}", "data/x.json: line 2: no TextAsset 'lost'"},
        {"", "data/x.json: line 1"},
    };
    for (const Case& c : cases) {
        // Each case overwrites the same file, so a refused asset must not be remembered; the next
        // load has to read it afresh.
        Write("data/x.json", c.text);
        game.ExpectError(c.error);
        EXPECT_FALSE(Resources::Load<DataAsset>("x")) << c.text;
    }
}

TEST_F(Assets, ABundleGivesItsAssetsByNameAndType) {
    // Inside a bundle an asset is found by its bare name, without folders. A text and a data asset
    // may share the name "hello", because the type tells them apart. The readme lies in no folder
    // of assets and is not counted.
    auto bundle = OpenBundleOf({{"texts/deep/hello.txt", "Hello"},
                                {"data/hello.json", R"({"SoundSettings": {"intro": "deep/hello"}})"},
                                {"texts/Öl.txt", "Oil"},
                                {"readme.txt", "passed over"}});
    ASSERT_TRUE(bundle);
    EXPECT_EQ(bundle->Count(), 3);
    EXPECT_EQ(bundle->Names(), (std::vector<std::string>{"hello", "hello", "Öl"}));
    EXPECT_TRUE(bundle->Contains("hello"));
    auto text = bundle->Load<TextAsset>("hello");
    ASSERT_TRUE(text);
    EXPECT_EQ(text->text, "Hello");
    EXPECT_FALSE(bundle->Load<TextAsset>("readme"));
    EXPECT_FALSE(bundle->Load("Sprite", "hello"));

    auto later = bundle->LoadAsync("DataAsset", "hello");
    EXPECT_FALSE(later->IsDone());
    game.Frame();
    ASSERT_TRUE(later->Get<SoundSettings>());
    EXPECT_EQ(later->Get<SoundSettings>()->intro, text);  // the bundle's own, not one of content/
}

TEST_F(Assets, ABundleStaysOpenUntilTheLastClose) {
    // This is the first open. Opening the same file again, below, gives the same bundle and needs
    // a Close of its own.
    auto bundle = OpenBundleOf({{"texts/a.txt", "a"}, {"texts/b.txt", "b"}});
    auto opening = AssetBundle::OpenAsync(bundleFile);
    EXPECT_FALSE(opening->IsDone());
    game.Frame();
    ASSERT_TRUE(opening->IsDone());
    EXPECT_EQ(opening->bundle, bundle);

    auto taken = bundle->Load<TextAsset>("a");
    // One of two closes: the bundle stays usable, and Destroy has no effect on what was taken yet.
    bundle->Close(AssetBundle::Taken::Destroy);
    EXPECT_TRUE(bundle->Load<TextAsset>("b"));
    EXPECT_EQ(taken->text, "a");

    // The last close destroys the taken assets even while a shared pointer holds them. The pointer
    // still leads to an object, now with empty text, whereas a Ref turns null. A load that was
    // waiting ends with null.
    Ref<Asset> remembered = taken.get();
    auto waiting = bundle->LoadAsync("TextAsset", "b");
    bundle->Close(AssetBundle::Taken::Destroy);
    EXPECT_FALSE(remembered);
    EXPECT_EQ(taken->text, "");
    EXPECT_FALSE(bundle->Load<TextAsset>("b"));
    game.Frame();
    EXPECT_FALSE(waiting->asset);

    auto again = AssetBundle::Open(bundleFile);
    taken = again->Load<TextAsset>("a");
    // Without Destroy, a taken asset outlives its bundle.
    again->Close();
    EXPECT_EQ(taken->text, "a");
}

TEST_F(Assets, ADamagedBundleIsNull) {
    EXPECT_FALSE(AssetBundle::Open(bundleFile));  // missing: no error

    // Closed at once, since opening a file that is still open would give the existing bundle and
    // not read the changed bytes. A zip keeps its list of files at the end, so even a cut of the
    // last 10 bytes makes it unreadable.
    OpenBundleOf({{"texts/a.txt", std::string(5000, 'a')}, {"texts/b.txt", "b"}})->Close();
    std::string whole = *Files::Read(bundleFile);
    for (size_t length : {size_t(0), size_t(10), whole.size() / 2, whole.size() - 10}) {
        Files::Write(bundleFile, whole.substr(0, length));
        game.ExpectError(bundleFile);
        EXPECT_FALSE(AssetBundle::Open(bundleFile)) << length;
        // The asynchronous open fails only in the next frame, so its error is announced after the
        // call. It also has an error text, unlike a load of something missing.
        auto later = AssetBundle::OpenAsync(bundleFile);
        game.ExpectError(bundleFile);
        game.Frame();
        EXPECT_FALSE(later->bundle);
        EXPECT_NE(later->Error(), "");
    }
}

TEST_F(Assets, HostileBundlesGiveAClearError) {
    // The bundle is written by the library itself; its names are then changed in place to ones of the same
    // length.
    struct Case {
        const char *from, *to, *error;
    };
    const Case cases[] = {
        {"texts/aa.txt", "../../aa.txt", "../../aa.txt"},
        {"texts/aa.txt", "/texts/a.txt", "/texts/a.txt"},
        {"texts/aa.txt", "texts/bb.txt", "two assets are named 'bb'"},
    };
    for (const Case& c : cases) {
        // The names must keep their length, 12 characters, because a zip stores lengths and
        // offsets that would no longer fit.
        OpenBundleOf({{"texts/aa.txt", "a"}, {"texts/bb.txt", "b"}})->Close();
        std::string bytes = *Files::Read(bundleFile);
        // A zip holds each name twice, before the data and in the list at the end, so both are
        // replaced. The loop ends because no replacement contains the name it replaces.
        for (size_t at = 0; (at = bytes.find(c.from, at)) != bytes.npos;)
            bytes.replace(at, strlen(c.from), c.to);
        Files::Write(bundleFile, bytes);
        game.ExpectError(c.error);
        EXPECT_FALSE(AssetBundle::Open(bundleFile)) << c.to;
    }

    // A zip bomb. The list of files gives the unpacked size 24 bytes after an entry's mark.
    OpenBundleOf({{"texts/bomb.txt", std::string(5000, ' ')}, {"texts/ok.txt", "ok"}})->Close();
    std::string bytes = *Files::Read(bundleFile);
    // The size is stored with its lowest byte first, so these bytes mean 0x10000000, or 268435456.
    // The length 4 is given because the text would otherwise end at its first zero. The bomb comes
    // before "ok" in the map, so the first mark found is its own.
    bytes.replace(bytes.find("PK\1\2") + 24, 4, std::string("\0\0\0\x10", 4));
    Files::Write(bundleFile, bytes);
    auto bomb = AssetBundle::Open(bundleFile);
    // Opening succeeds, as the size is only judged when that asset is loaded. The rest of the
    // bundle stays usable.
    ASSERT_TRUE(bomb);
    game.ExpectError("texts/bomb.txt: would unpack to 268435456 bytes");
    EXPECT_FALSE(bomb->Load<TextAsset>("bomb"));
    EXPECT_TRUE(bomb->Load<TextAsset>("ok"));
}

TEST_F(Assets, AManifestKnowsAllDependenciesOfABundle) {
    // castle and shared depend on each other, so the search must not run in circles. fonts is
    // reached only through shared; castle itself and "lost", which the manifest does not list, are
    // left out.
    auto bundle = OpenBundleOf({{"data/assetbundlemanifest.json", R"({"BundleManifest": {"bundles": [
        {"name": "fonts"}, {"name": "shared", "dependencies": ["fonts", "castle"]},
        {"name": "castle", "dependencies": ["tower", "shared", "lost"]}, {"name": "tower"}, {"name": "sea"}]}})"}});
    auto manifest = bundle->Load<BundleManifest>("assetbundlemanifest");
    ASSERT_TRUE(manifest);
    EXPECT_EQ(manifest->AllDependencies("castle"), (std::vector<std::string>{"fonts", "shared", "tower"}));
    EXPECT_TRUE(manifest->AllDependencies("sea").empty());
    EXPECT_TRUE(manifest->AllDependencies("unknown").empty());
}
