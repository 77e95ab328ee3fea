/*
 * Checks helpers for paths, typed text and lists, mostly by plain values in and out. The path
 * helpers need a running game, since they build on its folders; a name that leads outside gives an
 * empty path and a logged error, while writing to one throws.
 */
#include "core/util/Util.h"

#include "platform/data/Folders.h"
#include "support/TestGame.h"

TEST(Util, FindsTheKeyOfAResourceFile) {
    TestGame game;
    std::string resources = Folders::Persistent() + "/ProjectResources";
    struct Case {
        std::string path, key;
    };
    // Backslashes count as slashes, and all up to the resource folder or "Android/AssetBundles/"
    // is cut off. A path with neither is a key already.
    const Case cases[] = {
        {resources + "\\a\\b", "a/b"},
        {"Android/AssetBundles/Bundles/ui_main", "Bundles/ui_main"},
        {"https://files/Android\\AssetBundles\\ui_main", "ui_main"},
        {"Bundles/ui_main", "Bundles/ui_main"},
        {resources, ""},
        {"", ""},
    };
    for (const Case& c : cases) {
        EXPECT_EQ(Util::ToCRCKeyPath(c.path), c.key) << c.path;
        // An empty key gives an empty path, not the resource folder itself.
        std::string file = c.key.empty() ? "" : resources + "/" + c.key;
        EXPECT_EQ(Util::ToAbsoluteProjectResourcesPath(c.path), file) << c.path;
    }
}

TEST(Util, NoDownloadedNameLeavesTheResourceFolder) {
    TestGame game;
    for (std::string name :
         {"../save", "a/../../save", "..\\save", "/etc/passwd", "Android/AssetBundles/../save",
          "Android/AssetBundles//etc/passwd", "Android/AssetBundles/.."}) {
        for (auto toPath : {&Util::ToCRCKeyPath, &Util::ToAbsoluteProjectResourcesPath}) {
            // Announced anew for each call, as both functions log the error themselves.
            game.ExpectError("leads out of the folder");
            EXPECT_EQ(toPath(name), "") << name;
        }
    }
    game.ExpectError("leads out of the folder");
    EXPECT_EQ(Util::GetStreamingAssetPathWithFilename("../save"), "");
    EXPECT_THROW(Util::WriteFile(Folders::Persistent(), "../save", ""), std::runtime_error);
}

TEST(Util, CleansWhatPlayersType) {
    EXPECT_EQ(Util::CleanInput("Zoë (M.) <b>_1@x-y"), "ZoëM.b_1@x-y");
    EXPECT_EQ(Util::RemoveWhiteSpace(" a\t\u3000b\u00A0\n"), "ab");
    // Without the second argument only the first letter changes and spaces stay.
    EXPECT_EQ(Util::ToCamelCase("Élan Vital"), "élan Vital");
    EXPECT_EQ(Util::ToCamelCase(" Big Red", true), "bigRed");
}

TEST(Util, TakesAbsentEntriesOutOfAList) {
    std::vector<std::string> list = {"a", "", "b", "a"};
    // The result also drops the second "a", while the list passed in loses just its empty entry
    // and keeps the duplicate.
    EXPECT_EQ(Util::CleanList(list), (std::vector<std::string>{"a", "b"}));
    EXPECT_EQ(list, (std::vector<std::string>{"a", "b", "a"}));
    std::vector<int> amounts = {0, 2};
    EXPECT_EQ(Util::CleanList(amounts), (std::vector{0, 2})) << "a zero is not absent";
    // Index 3 is one past the end of the three entries left.
    EXPECT_EQ(Util::SafeGet(list, 3), "");
    EXPECT_EQ(Util::SafeGet(list, -1), "");
    EXPECT_EQ(Util::SafeGet(std::map<int, int>{{1, 7}}, 2), 0);

    auto length = [](const std::string& text) { return int(text.size()); };
    std::vector<std::string> names = {"Al", "Mary", "John"};
    // Mary and John both have four letters; the first of equals wins.
    EXPECT_EQ(Util::ListFindMaxFromIntValue(names, length), "Mary");
    names.clear();
    EXPECT_THROW(Util::ListFindMaxIntValue(names, length), std::runtime_error);
}
