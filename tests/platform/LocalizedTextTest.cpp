/*
 * Checks that texts are found by table and entry in the selected language, and that texts on the
 * screen follow a change of it. The fixture writes small tables into the game's folder, and the
 * tests then fetch from them.
 */
#include "platform/ui/LocalizedText.h"

#include <gtest/gtest.h>

#include "platform/base/Log.h"
#include "platform/data/Files.h"
#include "platform/data/Folders.h"
#include "platform/data/StringTables.h"
#include "support/TestGame.h"

namespace {

class LocalizedTextTest : public testing::Test {
protected:
    LocalizedTextTest() {
        // Must come first, since Write builds its paths from it.
        Folders::Content() = game.folder;
        Write("locales.json", R"({"en": "English", "de": "Deutsch"})");
        Write("en/Menu.json", R"({"Play": "Play", "Left": "{0} of {1:00} left", "About": "About"})");
        Write("en/General.json", "{}");
        // Lacks "About" and has its keys in another order than the English table. The comment
        // inside checks that the reader skips it.
        Write("de/Menu.json", R"({"Left": "noch {0} von {1:00}", "Play": "Spielen" /* the button */})");
    }
    void Write(const std::string& name, std::string_view text) {
        Files::Write(Folders::Content() + "/strings/" + name, text);
    }

    TestGame game;
};

}  // namespace

TEST_F(LocalizedTextTest, TablesFollowTheSelectedLanguage) {
    LocalizedString left("Menu", "Left", {3, 7});
    EXPECT_EQ(left.Fetch().text, "3 of 07 left");
    // `left` is not made anew: Fetch looks up the language each time. {1:00} pads to two digits,
    // so 7 becomes 07.
    Locales::Select("de");
    EXPECT_EQ(left.Fetch().text, "noch 3 von 07");
    EXPECT_EQ(LocalizedString("Menu", "About").Fetch().text, "About") << "not translated yet";
    EXPECT_FALSE(LocalizedString("Menu", "Nothing").Fetch().success);
    EXPECT_FALSE(LocalizedString("Nothing", "Play").Fetch().success);
    EXPECT_EQ(Locales::Selected().name, "Deutsch");

    using Texts = std::vector<std::string>;
    // General has no German file but is still listed while German is selected, and the keys come
    // in the order of the English file.
    EXPECT_EQ(StringTables::Names(), (Texts{"General", "Menu"}));
    EXPECT_EQ(StringTables::Keys("Menu"), (Texts{"Play", "Left", "About"}));
}

TEST_F(LocalizedTextTest, DamageInATableIsReported) {
    Write("en/General.json", "{\"A\": \"a\",\n\"B\": 1}");
    EXPECT_FALSE(LocalizedString("General", "B").Fetch().success);
    // A table's name becomes part of a path, so one that climbs out of the folder is refused.
    EXPECT_FALSE(LocalizedString("../../secret", "A").Fetch().success);
    game.ExpectError("strings/en/General.json: line 2: B is no text");
    game.ExpectError("leads out of the folder");
}

TEST_F(LocalizedTextTest, BoundTextsChangeWithTheLanguage) {
    SceneObject* button =
        game.Make(R"({"name": "play", "Text": "?", "LocalizedText": {"table": "Menu", "entry": "Play"}})");
    EXPECT_EQ(game.TextOf("play"), "Play");
    Locales::Select("de");
    EXPECT_EQ(game.TextOf("play"), "Spielen");

    auto binding = button->GetComponent<LocalizedText>();
    int updates = 0;
    binding->OnUpdate += [&] { ++updates; };
    // An unknown entry keeps the old text and does not raise OnUpdate.
    binding->SetReference({"Menu", "Nothing"});
    EXPECT_EQ(game.TextOf("play"), "Spielen");
    EXPECT_EQ(updates, 0);
    binding->SetReference({"Menu", "Left", {1, 2}});
    EXPECT_EQ(game.TextOf("play"), "noch 1 von 02");
    EXPECT_EQ(updates, 1);

    button->SetActive(false);
    // Changed while the button sleeps; the binding has to catch up when it wakes.
    Locales::Select("en");
    button->SetActive(true);
    EXPECT_EQ(game.TextOf("play"), "1 of 02 left");
}
