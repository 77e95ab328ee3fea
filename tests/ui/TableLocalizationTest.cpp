/*
 * Checks how labels follow the chosen language. The fixture puts two small tables, English and
 * German, into a folder of its own. The tests then make labels, start the manager with Init,
 * switch with Locales::Select and compare what the labels show. They cover labels whose content is
 * a key, texts with placeholders, and content that must stay as it is although it equals a key.
 */
#include <gtest/gtest.h>

#include "platform/data/Files.h"
#include "platform/data/Folders.h"
#include "platform/ui/InputField.h"
#include "support/TestGame.h"
#include "ui/localization/TableLocalizationManager.h"
#include "ui/localization/TableLocalizedString.h"

namespace {

class TableLocalization : public testing::Test {
protected:
    TableLocalization() {
        // A copy, because the next line changes the folder that Content() refers to, and the loop
        // still needs the old one.
        std::string content = Folders::Content();
        Folders::Content() = game.folder;
        for (const char* file :
             {"/templates/Prefabs/TableLocalizationManager.json", "/data/Config/LocalConfig.json"})
            Files::Copy(content + file, Folders::Content() + file);
        Write("locales.json", R"({"en": "English", "de": "Deutsch"})");
        // German turns the placeholders of Price round, so a test can tell whether arguments go by
        // number or by order.
        Write("en/Menu.json",
              R"({"TextYes": "Yes", "TextNo": "No", "Price": "{0} for {1}", "Keys": "Keys"})");
        Write("de/Menu.json",
              R"({"TextYes": "Ja", "TextNo": "Nein", "Price": "{1}: {0}", "Keys": "Schlüssel"})");
    }
    void Write(const std::string& name, std::string_view text) {
        Files::Write(Folders::Content() + "/strings/" + name, text);
    }
    // The content goes into the JSON as it is, so it must not hold quotes or backslashes.
    Text* MakeText(const std::string& content) {
        return game.Make(R"({"name": "label", "Text": ")" + content + "\"}")->GetComponent<Text>();
    }

    TestGame game;
};

}  // namespace

TEST_F(TableLocalization, TranslatesTextsWhoseContentIsAKey) {
    // One label exists before Init and one comes after it: the manager has to find the first and
    // notice the second.
    Text* before = MakeText("TextYes");
    G::TableLocalization()->Init();
    Text* after = MakeText("TextNo");
    EXPECT_EQ(before->GetText() + " " + after->GetText(), "Yes No");

    Locales::Select("de");
    EXPECT_EQ(before->GetText() + " " + after->GetText(), "Ja Nein");
    // New content is looked up again at once: a key shows its German text, while "Ann" is in no
    // table and stays through the next change too.
    before->SetText("TextNo");
    after->SetText("Ann");
    EXPECT_EQ(before->GetText() + " " + after->GetText(), "Nein Ann");
    Locales::Select("en");
    EXPECT_EQ(before->GetText() + " " + after->GetText(), "No Ann") << "plain texts stay as they are";
}

TEST_F(TableLocalization, CatchesUpWhenATextIsShown) {
    G::TableLocalization()->Init();
    // Two histories of a hidden label: shown once before, or never active until the end. In both,
    // the text and the language change while it is hidden. Each round starts in English, as the
    // one before ends in German.
    for (bool wasShownBefore : {true, false}) {
        Locales::Select("en");
        SceneObject* popup =
            game.Make(R"({"name": "popup", "active": false, "children": [{"Text": "Hello"}]})");
        if (wasShownBefore) popup->SetActive(true);
        popup->SetActive(false);
        // Without Inactive::Include the search would pass over the hidden label.
        auto text = popup->GetComponentInChildren<Text>(Inactive::Include);
        text->SetText("TextYes");
        Locales::Select("de");
        popup->SetActive(true);
        EXPECT_EQ(text->GetText(), "Ja") << wasShownBefore;
    }
}

TEST_F(TableLocalization, CopiesOfATranslatedTextFollowTheLanguage) {
    G::TableLocalization()->Init();
    Text* plain = MakeText("TextYes");
    Text* formatted = MakeText("");
    // "Keys" is itself a key, so the argument is translated with the text: 5 and "Keys" give
    // "Schlüssel: 5" in German.
    G::TableLocalization()->SetStringFormat(formatted, {"Menu", "Price", {5, "Keys"}});
    plain->object->SetActive(false);  // rows of lists are often copied from a hidden one
    formatted->object->SetActive(false);

    Locales::Select("de");
    // The copies are made after the change of language from originals that were hidden during it,
    // and must still show German.
    for (Text* original : {plain, formatted}) {
        Text* copy = Instantiate(original);
        copy->object->SetActive(true);
        EXPECT_EQ(copy->GetText(), original == plain ? "Ja" : "Schlüssel: 5");
    }
}

TEST_F(TableLocalization, LeavesThePlayersWordsAlone) {
    G::TableLocalization()->Init();
    game.Make(
        R"({"name": "name", "size": [400, 90], "InputField": {"textWidget": "typed", "placeholder": "hint"},
                  "Image": "", "children": [{"name": "typed", "Text": ""}, {"name": "hint", "Text": "TextNo"}]})");
    // The typed word equals a key but must stay, while the placeholder of the same field is
    // translated.
    game.Get<InputField>("name").SetText("TextYes");
    game.Frame();
    EXPECT_EQ(game.TextOf("typed"), "TextYes");
    EXPECT_EQ(game.TextOf("hint"), "No") << "the hint is the game's own text";

    game.Make(
        R"({"name": "player", "Text": "TextYes", "TableLocalizedString": {"IsSkipLocalization": true}})");
    // The mark in the JSON must also hold for content set later, and in another language.
    Locales::Select("de");
    game.Get<Text>("player").SetText("TextNo");
    EXPECT_EQ(game.TextOf("player"), "TextNo");
}

TEST_F(TableLocalization, FillsPlaceholdersInEveryLanguage) {
    TableLocalizationManager* tables = G::TableLocalization();
    tables->Init();
    Text* text = MakeText("TextYes");
    std::string final;
    LocalizedString price("Menu", "Price", {"Torch", "Keys"});
    // The callback gets the filled text, now and again after each change of language, as the check
    // of final in German shows.
    tables->SetStringFormat(text, price, [&](std::string written) { final = written; });
    EXPECT_EQ(text->GetText(), "Torch for Keys");
    Locales::Select("de");
    EXPECT_EQ(text->GetText(), "Schlüssel: Torch");
    EXPECT_EQ(final, text->GetText());
    EXPECT_EQ(price.arguments[1].ToString(), "Keys") << "the caller's list is his own";

    // Other content ends the binding to Price. Neither the change of language nor a new key may
    // bring the old text or its callback back.
    text->SetText("5 left");  // the same label shows something else now
    Locales::Select("en");
    EXPECT_EQ(text->GetText(), "5 left");
    text->SetText("TextYes");
    EXPECT_EQ(final, "Schlüssel: Torch") << "the former callback has had its day";
}

TEST_F(TableLocalization, ShowsPlainTextsThatHappenToBeKeys) {
    Text* early = MakeText("TextNo");
    // Marked before Init, so starting the manager must respect a mark that is already there.
    TableLocalizationManager::SetPlainText(early, "TextYes");
    TableLocalizationManager* tables = G::TableLocalization();
    tables->Init();
    Text* late = MakeText("Keys");
    // The label already shows "Keys" as the English text of that key. The visible text does not
    // change, yet from now on it must not turn into "Schlüssel".
    TableLocalizationManager::SetPlainText(late, "Keys");  // what it shows already, as a translation
    Text* named = MakeText("");
    // PlainText protects a single argument: the pattern is still translated, which gives "Keys: 5"
    // and not "Schlüssel: 5".
    tables->SetStringFormat(named, {"Menu", "Price", {5, PlainText("Keys")}});

    Locales::Select("de");
    // Assigning the components again must not take the marks away.
    tables->AssignTableLocalizedStringComponent();
    EXPECT_EQ(early->GetText() + " " + late->GetText() + " " + named->GetText(), "TextYes Keys Keys: 5");
    early->SetText("TextNo");
    EXPECT_EQ(early->GetText(), "Nein") << "other content is the game's own again";
}

TEST_F(TableLocalization, LabelsForPlainDataCanBeFormattedInBetween) {
    G::TableLocalization()->Init();
    Text* title = MakeText("");
    // The mark holds for content set with SetText. A format set on purpose is still translated,
    // and afterwards "Keys" is plain content again.
    TableLocalizedString::Of(title).IsSkipLocalization = true;
    G::TableLocalization()->SetStringFormat(title, {"Menu", "Price", {5, "Keys"}});
    Locales::Select("de");
    EXPECT_EQ(title->GetText(), "Schlüssel: 5");
    title->SetText("Keys");
    EXPECT_EQ(title->GetText(), "Keys");
}

TEST_F(TableLocalization, CallbacksMayFinishTheText) {
    G::TableLocalization()->Init();
    Text* title = MakeText("");
    // The callback writes to the label that is just being filled. This must not count as new
    // content, or the German text would not come. Each call starts from the fresh translation, so
    // there is one mark and not two.
    auto addMark = [title](std::string text) { title->SetText(text + "!"); };
    G::TableLocalization()->SetStringFormat(title, {"Menu", "TextYes"}, addMark);
    EXPECT_EQ(title->GetText(), "Yes!");
    Locales::Select("de");
    EXPECT_EQ(title->GetText(), "Ja!");
}

TEST_F(TableLocalization, FindsEntriesByKeyAlone) {
    // TextYes now stands in two tables, and the one from Menu is expected. The search goes through
    // the other tables as well, and capitals matter.
    Write("en/Second.json", R"({"TextYes": "Indeed", "Only here": "Here"})");
    TableLocalizationManager* tables = G::TableLocalization();
    EXPECT_EQ(tables->GetLocalizedStringFromEntryReference("TextYes")->table, "Menu");
    EXPECT_EQ(tables->GetLocalizedStringFromEntryReference("Only here")->table, "Second");
    EXPECT_FALSE(tables->GetLocalizedStringFromEntryReference("textyes"));

    // An unknown key comes back unchanged, so callers can pass plain words too.
    EXPECT_EQ(tables->GetLocalizedString("no key"), "no key");
    EXPECT_EQ(tables->GetLocalizedString("TextNo"), "No");
}
