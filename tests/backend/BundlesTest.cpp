/*
 * Checks how Bundles packs the authors' folder, lists the result in a ProjectResource and ships
 * part of it. Update brings the packed files and their list up to date, and Ship writes what a
 * first start needs into the "shipped" folder of the content. A new Bundles on the same two
 * folders plays a restart, so whatever it still knows must have been on disk. The date is set by
 * hand, because each entry's time may change only with its content. The last test does the same
 * with a copy of the real content.
 */
#include "Bundles.h"

#include <gtest/gtest.h>

#include "core/util/GameUtil.h"
#include "platform/data/Files.h"
#include "platform/data/Folders.h"
#include "support/TestGame.h"

namespace {

struct BundlesTest : testing::Test {
    TestGame game;
    // Both paths lie in the game's folder, so the game has to be declared before them.
    std::string content = game.folder / "content", packed = game.folder / "packed";

    void Author(const std::string& file, const std::string& text) {
        Files::Write(content + "/" + file, text);
    }
    // Sets a fixed date and does not add a day, so a second call would not move the time on.
    void WaitForTheNextDay() { game.SetDate("20240511 12:00:00"); }
};

}  // namespace

TEST_F(BundlesTest, ListsWhatAuthorsMake) {
    // The folder has a capital, but the bundle is listed in lower case. A language file is packed
    // as it is.
    Author("bundles/Castle/texts/hello.txt", "hello");
    Author("languages/language-de.json", "{}");
    Bundles bundles(content, packed);
    ProjectResource list = bundles.Update();
    ASSERT_EQ(list.ResourceFiles.size(), 2u);
    const ResourceFile& castle = list.ResourceFiles[0];
    EXPECT_EQ(castle.URL, "Android/AssetBundles/castle");
    EXPECT_EQ(castle.FileName, "castle");
    EXPECT_EQ(castle.CRC32, GameUtil::GenCRC32OfFile(bundles.PathOf("castle")));
    EXPECT_EQ(Files::Read(bundles.PathOf("language-de.json")), "{}");
    // A name that is not in the list gives an empty path. That covers one that leads to a real
    // file outside as well as "Castle", since the look-up is exact.
    for (const char* name : {"", "../content/languages/language-de.json", "Castle", "tower"})
        EXPECT_EQ(bundles.PathOf(name), "") << name;
}

TEST_F(BundlesTest, ChangeTheirTimeOnlyWithTheirContent) {
    Author("bundles/castle/texts/hello.txt", "hello");
    Author("bundles/tower/texts/hello.txt", "hello");
    // This Bundles is gone after the line, so the later ones depend on what is left on disk.
    ProjectResource first = Bundles(content, packed).Update();

    WaitForTheNextDay();
    Author("bundles/castle/texts/hello.txt", "hello");  // written again, but the same
    Bundles later(content, packed);
    EXPECT_EQ(WriteJson(later.Update()), WriteJson(first));

    // The broken file must be noticed and packed again, but with its old time, since the content
    // is still the same.
    Files::Write(packed + "/castle", "");  // as a power cut may leave it
    later = Bundles(content, packed);
    EXPECT_EQ(WriteJson(later.Update()), WriteJson(first));
    EXPECT_EQ(GameUtil::GenCRC32OfFile(packed + "/castle"), first.ResourceFiles[0].CRC32);

    Author("bundles/castle/texts/hello.txt", "good evening");
    ProjectResource changed = later.Update();
    EXPECT_NE(changed.CRC32C, first.CRC32C);
    EXPECT_GT(changed.ResourceFiles[0].TimeStamp, first.ResourceFiles[0].TimeStamp);
    // A change to castle must not make the tower look new.
    EXPECT_EQ(changed.ResourceFiles[1].TimeStamp, first.ResourceFiles[1].TimeStamp);

    Files::DeleteFolder(content + "/bundles/tower");
    EXPECT_EQ(later.Update().ResourceFiles.size(), 1u);
}

TEST_F(BundlesTest, StayAsTheyWereWhenTheyCannotBePacked) {
    Author("bundles/castle/texts/hello.txt", "hello");
    Author("bundles/tower/texts/hello.txt", "hello");
    Bundles bundles(content, packed);
    ProjectResource first = bundles.Update();

    // A folder with a file in it takes the place of the packed bundle, so castle can no longer be
    // written.
    Files::Delete(packed + "/castle");
    Files::Write(packed + "/castle/in-the-way", "");
    Author("bundles/tower/texts/hello.txt", "good evening");
    game.ExpectError("bundles/castle");
    ProjectResource second = bundles.Update();
    ASSERT_EQ(second.ResourceFiles.size(), 2u);
    // Castle keeps its old entry in the list, and its failure does not stop the tower from being
    // updated.
    EXPECT_EQ(second.ResourceFiles[0].CRC32, first.ResourceFiles[0].CRC32);
    EXPECT_NE(second.ResourceFiles[1].CRC32, first.ResourceFiles[1].CRC32);

    // Stands for an earlier shipment. Unlike Update, Ship throws when a bundle fails, and it must
    // leave this list untouched.
    Author("shipped/ProjectResource.json", "{}");
    game.ExpectError("bundles/castle");
    EXPECT_THROW(bundles.Ship(), std::exception) << "an install would lack it";
    EXPECT_EQ(Files::Read(content + "/shipped/ProjectResource.json"), "{}");
}

TEST_F(BundlesTest, StayAsTheyWereWhereTheirFolderCannotBeRead) {
    Author("bundles/castle/texts/hello.txt", "hello");
    Bundles bundles(content, packed);
    ProjectResource first = bundles.Update();
    // The link points at itself and cannot be resolved, so the folder cannot be read to its end.
    std::filesystem::create_symlink("itself", content + "/bundles/castle/itself");  // a link to nowhere
    // Added after the first Update: the second entry shows that the work goes on past the
    // unreadable folder.
    Author("languages/language-de.json", "{}");
    game.ExpectError("bundles/castle");
    ProjectResource second = bundles.Update();
    ASSERT_EQ(second.ResourceFiles.size(), 2u);
    EXPECT_EQ(GameUtil::GenCRC32OfFile(bundles.PathOf("castle")), first.ResourceFiles[0].CRC32);
}

TEST_F(BundlesTest, ShipWhatTheFirstStartNeeds) {
    Author("bundles/atlas_main/texts/hello.txt", "hello");
    for (const char* name : {"castle", "rain", "hall", "vfx_hall", "wren-glad"})
        Author("bundles/" + std::string(name) + "/texts/hello.txt", "hello");
    auto write = [this](const std::string& dialogue, const std::string& json) {
        Author("bundles/" + dialogue + "/texts/" + dialogue + ".json", json);
    };
    // Names "rain" with an ending that must be cut off at the "#". Nothing names "vfx_hall", so it
    // has to come along with "hall". The word "castle" is only spoken here, which must not count
    // as a need.
    write("s01e01c00-at-last", R"({"ac_pString_0": "rain#true", "ac_pString_1": "hall", "playerDiags": 1,
                                   "pd_sprite_0": "wren-glad", "pd_0_com_0text": "Oh! A castle !"})");
    // Castle is needed only by this later dialogue, so neither of the two is shipped.
    write("s01e01c01-later", R"({"ac_pString_0": "castle"})");
    Bundles(content, packed).Ship();
    std::vector<std::string> shipped = {"atlas_main",        "hall",     "rain",
                                        "s01e01c00-at-last", "vfx_hall", "wren-glad"};
    EXPECT_EQ(Files::List(content + "/shipped/Android/AssetBundles"), shipped);
    std::optional<std::string> list = Files::Read(content + "/shipped/ProjectResource.json");

    // Somebody else ships the same later, then goes on from there.
    WaitForTheNextDay();
    Bundles others(content, packed + "-others");
    others.Ship();
    // Their packed folder is new and the date is later, yet the list is the same, so the times
    // must come from what was shipped.
    EXPECT_EQ(Files::Read(content + "/shipped/ProjectResource.json"), list);
    Author("bundles/atlas_main/texts/hello.txt", "good evening");
    int64_t evening = others.Update().ResourceFiles[0].TimeStamp;
    game.SetDate("20240512 12:00:00");
    // The content is again as it was shipped, but the shipped time would be older than that of the
    // evening.
    Author("bundles/atlas_main/texts/hello.txt", "hello");
    EXPECT_GT(others.Update().ResourceFiles[0].TimeStamp, evening)
        << "else those who saw the evening would keep it";
}

TEST(ShippedContent, IsUpToDate) {
    TestGame game;
    std::string copy = game.folder / "content";
    // Ship writes into the content folder, so it works on a copy and leaves the real one alone.
    std::filesystem::copy(Folders::Content(), copy, std::filesystem::copy_options::recursive);
    Bundles(copy, game.folder / "packed").Ship();
    std::vector<std::string> names = Files::ListWithSubfolders(copy + "/shipped");
    // The names are compared first, so a file that is missing or left over is noticed too.
    EXPECT_EQ(names, Files::ListWithSubfolders(Folders::Content() + "/shipped")) << "run tools/ship";
    for (const std::string& name : names)  // most are binary: nobody wants to read the difference
        EXPECT_TRUE(Files::Read(copy + "/shipped/" + name) ==
                    Files::Read(Folders::Content() + "/shipped/" + name))
            << name << " is older than what it is made of: run tools/ship";
}
