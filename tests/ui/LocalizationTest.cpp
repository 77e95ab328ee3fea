/*
 * Starts the game with different language files on the device and on the server, and checks which
 * texts and which language the player gets. A language lives in several places that must agree:
 * the manager's current language, the saved setting and the selected locale of the string tables.
 * What a test puts on the device or the server has to be there before the game starts, since the
 * files are loaded then. The last tests choose languages by tapping and dragging in the panel.
 */
#include "ui/localization/LocalizationManager.h"

#include <gtest/gtest.h>

#include <cmath>

#include "accounts/settings/ButtonSelectLanguage.h"
#include "backend/records/LocalCopy.h"
#include "core/records/save/ConfigData.h"
#include "platform/data/Files.h"
#include "platform/data/Folders.h"
#include "platform/data/Locales.h"
#include "platform/data/Preferences.h"
#include "saves/DataManager.h"
#include "support/OwnContent.h"
#include "support/PlayerGame.h"

TEST(Localization, StartsInThePlayersLanguage) {
    PlayerGame game;
    Preferences::SetRecord("ConfigData", ConfigData{.Lang = "de"});
    std::string languages;
    G::Localization().OnLanguageLoaded += [&] {
        languages += G::Localization().CurrentLanguage->Name + " of " +
                     std::to_string(G::Localization().Languages.size()) + ";";
    };
    // No language is loaded before the start, so the answer is the key with a mark in front, and
    // an error is logged.
    EXPECT_EQ(G::Localization().GetValue("TextYes"), "FAILED KEY-TextYes");
    game.ExpectError("data error for key [TextYes]");
    game.StartAll();
    EXPECT_EQ(languages, "Deutsch of 3;") << "once, when all of them are there";
    EXPECT_EQ(Locales::Selected().code, "de");
}

TEST(Localization, StartsWithoutTheTextsOfADamagedFile) {
    PlayerGame game;
    // Puts a file where an earlier download would have left it. Without the late time stamp, the
    // server's version could take its place before the test sees any effect.
    auto put = [](const std::string& file, const std::string& text) {
        LocalCopy copy(file);
        Files::Write(copy.Path(), text);
        copy.SetTimeStamp(INT64_MAX);  // later than the server's
    };
    // The German file breaks off inside its list and cannot be parsed. The French one is sound but
    // holds a single key, which serves to show what happens to a key that is absent.
    put("language-de.json", "{\"Items\": [");
    put("language-fr.json", R"({"Items": [{"Key": "{0}?", "Value": "{0} ?"}]})");
    game.ExpectError("language-de.json");
    game.Start();

    LocalizationManager& localization = G::Localization();
    EXPECT_EQ(localization.GetValue("{0}?"), "{0}?");
    localization.ChangeLanguage("FR");
    EXPECT_EQ(localization.GetValue("{0}?"), "{0} ?");
    EXPECT_EQ(localization.GetValue("TextYes"), "TextYes") << "left to the string tables";
    game.ExpectError("Localization Key is null");
    EXPECT_EQ(localization.GetValue(""), "");

    const std::string key = "Trade {0} signs for a platinum key.";
    localization.ChangeLanguage("DE");
    // A key without a translation comes back unchanged, so a value that differs from it shows that
    // the German texts have arrived.
    EXPECT_TRUE(game.RunUntil([&] { return localization.GetValue(key) != key; }, 10_s)) << "it is renewed";
}

TEST(Localization, StartsWithTheFormerTextsWhileTheServerIsSilent) {
    PlayerGame game;
    Files::Write(LocalCopy("language-fr.json").Path(), R"({"Items": [{"Key": "{0}?", "Value": "{0} ?"}]})");
    // The answer never comes, so the start has to finish with the copy written above.
    game.backend.On("language-fr.json", "", {.delay = Seconds(INFINITY)});
    game.Start();
    G::Localization().ChangeLanguage("FR");
    EXPECT_EQ(G::Localization().GetValue("{0}?"), "{0} ?");
}

TEST(Localization, DownloadsWhatTheDeviceLacksAndWaitsForNoBrokenFile) {
    const std::string key = "Trade {0} signs for a platinum key.";
    PlayerGame game;
    // The game gets a folder of shipped files with an empty manifest, so the languages have to
    // come from the server.
    Folders::Shipped() = game.folder / "shipped";
    Files::Write(Folders::Shipped() + "/streaming_assets_manifest.json", "{}");
    bool isWell = false;
    // The flag is captured by reference and read at each request, so the same address fails now
    // and works once the flag is set.
    game.backend.On("language-fr.json", "", [&](const FakeWeb::Request& request) -> FakeWeb::Response {
        if (!isWell) return {.status = 404};
        return game.server.Handle(request);
    });
    for (const char* error : {"Download Failed", "cache load failed", "language-fr.json' not found!!!"})
        game.ExpectError(error);
    game.Start();
    LocalizationManager& localization = G::Localization();
    localization.ChangeLanguage("DE");
    // German came with the start although French failed; French gives back its keys for the time
    // being.
    EXPECT_TRUE(localization.GetValue(key).starts_with("Tausch"));
    localization.ChangeLanguage("FR");
    EXPECT_EQ(localization.GetValue(key), key);

    // The test does not ask for the file again: the game has to try once more by itself.
    isWell = true;
    EXPECT_TRUE(game.RunUntil([&] { return localization.GetValue(key) != key; }, 60_s));
}

TEST(Localization, ChangesTheWholeGameWhoeverAsks) {
    struct Case {
        const char* name;
        std::function<void()> change;
        std::string code, locale;
    };
    // The order matters, as each case starts from the language the one before has left. The last
    // asks for "fr" in small letters, which is no code here, so FR stays and no third change is
    // heard.
    const Case cases[] = {
        {"the language", [] { G::Localization().ChangeLanguage("DE"); }, "DE", "de"},
        {"the string tables", [] { Locales::Select("fr"); }, "FR", "fr"},
        {"a language that does not exist", [] { G::Localization().ChangeLanguage("fr"); }, "FR", "fr"},
    };
    PlayerGame game;
    game.Start();
    std::string heard;
    G::Localization().OnLanguageChanged += [&](const Language& language) { heard += language.Code + " "; };
    for (const Case& c : cases) {
        c.change();
        EXPECT_EQ(G::Localization().CurrentLanguage->Code, c.code) << c.name;
        EXPECT_EQ(G::Data().ConfigData->Lang, c.code) << c.name;
        EXPECT_EQ(Locales::Selected().code, c.locale) << c.name;
    }
    EXPECT_EQ(heard, "DE FR ");
}

TEST(Localization, NamesWhatPlayersOwn) {
    PlayerGame game;
    game.Start();
    LocalizationManager& localization = G::Localization();
    // The flag asks for the plural, which changes Exp but not Vivuziv.
    EXPECT_EQ(localization.GetCurrencyNameLocalized(CurrencyType::Vivuziv, true), "Vivuziv");
    EXPECT_EQ(localization.GetCurrencyNameLocalized(CurrencyType::Life, false), "Life");
    EXPECT_EQ(localization.GetCurrencyNameLocalized(CurrencyType::Exp, true), "Exps");
    EXPECT_EQ(localization.GetRewardNameLocalized(RewardType::Money), "CurrencyCashNotes");
    EXPECT_EQ(localization.GetRewardNameLocalized(RewardType::Booster), "");
}

TEST(Localization, ThePlayerCanLeaveALanguageThatIsGone) {
    PlayerGame game;
    // No language has this code, so after the start there is no current one, and the panel must
    // work without it.
    Preferences::SetRecord("ConfigData", ConfigData{.Lang = "it"});
    game.ExpectError("The Night Library");  // the first Vivuziv are counted for the story of this name
    game.StartAll();
    EXPECT_FALSE(G::Localization().CurrentLanguage);
    game.Load("Prefabs/UIPanelLanguageSelection");
    game.Run(0.1_s);
    // A tap that relied on a change of locale would save nothing here.
    game.Tap("LanguageContainer/en");  // which the string tables show already
    EXPECT_EQ(G::Data().ConfigData->Lang, "EN");
}

TEST(Localization, ThePlayerChoosesFromAList) {
    PlayerGame game;
    game.StartAll();
    game.Load("Prefabs/UIPanelLanguageSelection");
    game.Run(0.1_s);
    EXPECT_EQ(game.TextOf("UIPanelLanguageSelection/textTitle"), "Language");

    // Kept over both taps, to see that choosing French also releases the German button.
    auto& german = game.Get<ButtonSelectLanguage>("LanguageContainer/de");
    game.Tap("LanguageContainer/de");
    EXPECT_TRUE(german.IsSelected());
    EXPECT_EQ(game.TextOf("UIPanelLanguageSelection/textTitle"), "Sprache");
    game.Tap("LanguageContainer/fr");
    EXPECT_FALSE(german.IsSelected());
    EXPECT_EQ(G::Data().ConfigData->Lang, "FR");
    game.Tap("doneButton");
    EXPECT_FALSE(game.IsShown("UIPanelLanguageSelection"));
}

TEST(Localization, ThePlayerScrollsThroughManyLanguages) {
    PlayerGame game;
    std::filesystem::path content = game.folder / "content";
    UseContentIn(content);
    // This removes the link itself and not the folder it leads to. If it stayed, the write below
    // would go through it and replace the real tables.
    std::filesystem::remove(content / "strings");  // the link to the real ones
    Files::Write(
        content / "strings/locales.json",
        R"({"en": "English", "de": "Deutsch", "fr": "Français", "it": "Italiano", "es": "Español", "pt": "Português"})");
    game.Load("Prefabs/UIPanelLanguageSelection");
    game.Run(0.1_s);
    Vector2 finger = game.MiddleOf(*game.Find("LanguageContainer/fr"));
    game.PressAt(finger);
    // Drags the list up by 400 in four moves. The two seconds after the release let it come to
    // rest before the tap, which needs the button to be in its final place.
    for (int i = 1; i <= 4; ++i) game.MovePointer(finger + Vector2{0, 100.0f * float(i)});
    game.Release();
    game.Run(2_s);
    game.Tap("LanguageContainer/pt");
    EXPECT_EQ(Locales::Selected().code, "pt");
    game.Tap("doneButton");
    EXPECT_FALSE(game.IsShown("UIPanelLanguageSelection"));
}
