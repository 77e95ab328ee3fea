/*
 * Checks the written string tables against each other and against the places that name their keys.
 * Some tests compare the languages: same keys, same placeholders, numbers and French marks written
 * as expected. Others collect the keys of all tables and look up what the data tables, scenes,
 * templates and source files refer to. The files are read as they are written, so a failure can
 * name the file and often the line or key.
 */
#include <gtest/gtest.h>

#include <filesystem>
#include <regex>
#include <set>

#include "core/util/TextUtil.h"
#include "platform/data/Files.h"
#include "platform/data/Folders.h"
#include "platform/data/Locales.h"
#include "platform/data/StringTables.h"
#include "platform/reflect/Json.h"
#include "platform/text/Utf8.h"
#include "support/TestGame.h"
#include "support/WrittenTables.h"

// What translators and programmers agree on: the keys, and the placeholders {0}, {1} ... in the texts.

namespace {

using Texts = std::map<std::string, std::string>;

// A missing file gives an empty table and no failure here. The caller then reports all its texts
// as lacking. Values that are not text are left out.
Texts ReadTable(const std::string& locale, const std::string& table) {
    Texts texts;
    std::string file = "strings/" + locale + "/" + table + ".json";
    if (!Files::Exists(Folders::Content() + "/" + file)) return texts;
    Json json = ReadWritten(file);
    for (const auto& [key, value] : *json.AsObject())
        if (value.AsText()) texts[key] = *value.AsText();
    return texts;
}

// Five of them: a new language lacks all texts, and would bury a single real mistake.
std::string NameMissing(const Texts& english, const Texts& texts) {
    std::string names;
    int count = 0;
    // The count goes on after five while the names stop. With seven missing keys it ends at 7,
    // which gives five names "and 2 more".
    for (const auto& [key, text] : english)
        if (!texts.contains(key) && ++count <= 5) names += (count > 1 ? ", '" : "'") + key + "'";
    return count > 5 ? names + " and " + std::to_string(count - 5) + " more" : names;
}

// A set, so neither order nor repetition counts: two texts with the same placeholders in another
// order are equal. The results are copies, so the searched text may be a temporary.
std::set<std::string> Matches(const std::string& text, const std::regex& pattern, int group = 0) {
    std::set<std::string> found;
    for (std::sregex_iterator at(text.begin(), text.end(), pattern), end; at != end; ++at)
        found.insert((*at)[group]);
    return found;
}

std::set<std::string> AllKeys() {
    std::set<std::string> keys;
    for (const std::string& table : StringTables::Names())
        for (const std::string& key : StringTables::Keys(table)) keys.insert(key);
    return keys;
}

// What labels show from the start, wherever a scene or template sets it.
void EachLabel(const Json& json, const std::function<void(const Json& text)>& visit) {
    // Walks the whole tree, through lists and objects. Plain values end the descent.
    if (json.AsList())
        for (const Json& element : *json.AsList()) EachLabel(element, visit);
    if (!json.AsObject()) return;
    for (const auto& [name, value] : *json.AsObject()) {
        // A label is written as "Text": "Hello" or as "Text": {"text": "Hello"}. Names such as
        // "title/Text" count too. The descent below does not visit the second form twice, since
        // the inner name is in small letters.
        const Json* text = value.Find("text") ? value.Find("text") : &value;
        if ((name == "Text" || name.ends_with("/Text")) && text->AsText()) visit(*text);
        EachLabel(value, visit);
    }
}

}  // namespace

TEST(StringTables, HoldTheSameTextsInAllLanguages) {
    TestGame game;
    // Takes the brace and the first digit, so "{0}" and a formatted "{0:N2}" both give "{0" and
    // are equal.
    const std::regex placeholder(R"(\{\d)");
    for (const std::string& table : StringTables::Names()) {
        Texts english = ReadTable("en", table);
        for (const Locale& locale : Locales::All()) {
            Texts texts = ReadTable(locale.code, table);
            std::string file = "strings/" + locale.code + "/" + table + ".json";
            std::string missing = NameMissing(english, texts);
            if (!missing.empty()) ADD_FAILURE() << file << " lacks " << missing;
            for (const auto& [key, text] : texts) {
                // This must end the test and not merely report: the next line would add the
                // unknown key to the English table with an empty text.
                ASSERT_TRUE(english.contains(key)) << file << ": '" << key << "' is not in the English table";
                EXPECT_EQ(Matches(text, placeholder), Matches(english[key], placeholder))
                    << file << ": " << key;
            }
        }
    }
}

// Else the game forgets the player's choice.
TEST(StringTables, AreInLanguagesThatTheTableNames) {
    TestGame game;
    std::set<std::string> codes;
    // The table may write its codes in capitals, while the comparison below is exact.
    for (const auto& [code, where] : Column("Languages.Code")) codes.insert(Utf8::ToLower(code));
    for (const Locale& locale : Locales::All())
        EXPECT_TRUE(codes.contains(locale.code)) << "tables/Languages.json lacks " << locale.code;
}

// The game takes the marks between the digits from this example.
TEST(StringTables, ShowHowEachLanguageWritesNumbers) {
    TestGame game;
    // Between 1 and 000 there may be no mark, but one before the 5 is needed: "1.000,5" and
    // "1000,5" pass, "1,0005" does not. A mark of several bytes in UTF-8 passes as well.
    const std::regex number("1[^0-9]*000[^0-9]+5");
    for (const Locale& locale : Locales::All()) {
        // A table without this example gives an empty text, which fails the match.
        std::string written = ReadTable(locale.code, "String-General")["1,000.5"];
        EXPECT_TRUE(std::regex_match(written, number)) << locale.code << " writes '" << written << "'";
    }
}

TEST(StringTables, NameFiveMissingTextsOfAFile) {
    const Texts english = {{"A", ""}, {"B", ""}, {"C", ""}, {"D", ""}, {"E", ""}, {"F", ""}, {"G", ""}};
    EXPECT_EQ(NameMissing(english, {{"A", ""}, {"C", ""}, {"D", ""}, {"E", ""}, {"F", ""}}), "'B', 'G'");
    EXPECT_EQ(NameMissing(english, {{"B", ""}}), "'A', 'C', 'D', 'E', 'F' and 1 more");
}

// With HoldTheSameTextsInAllLanguages: in every language.
TEST(StringTables, HoldWhatPlayersReadInTheTables) {
    TestGame game;
    const std::vector<std::string> columns = SplitNames(
        "Abilities.Name, Abilities.Description, Abilities.EffectName, Abilities.EffectNamePlural, "
        "ActiveItems.Name, AvailabilityRules.ClickFeedback, Boosters.Name, ChapterQuestionAnswers.Name, "
        "ChapterQuestions.Name, ChapterQuestions.Question, ChapterQuizList.Name, Chapters.Name, "
        "Chapters.Quote, "
        "Characters.Description, Drones.DroneName, Episodes.Name, Expressions.Name, GameItemBundles.Name, "
        "GameItemBundles.Description, GameItemDiscounts.Name, GameItems.Name, GameItems.Description, "
        "GlobalRewards.Description, "
        "LevelMenuChallenges.DifficultyNaming, LoadingScreenSubtitles.Subtitle, MusicAlbums.Name, "
        "MusicAlbums.Description, Musics.Title, News.Title, News.SubTitle, News.Content, "
        "PlayerMissions.Name, Stories.Name, Stories.StartTimeLabel, Stories.Synopsis, "
        "StoryBackgrounds.Name, StoryBackgrounds.Description, SubChapters.Name, Trophies.Name, "
        "Trophies.Description, Tutorials.Description, VivuzivShopItems.Name, Votes.Name, Votes.Title, "
        "Votes.Description, VotingPeriodes.Name, VotingTickets.Name");
    std::set<std::string> known = AllKeys();
    known.insert({"", "watch_ads"});  // the shop knows this one by its name
    // A cell can hold several keys. "Intro$#IMG_1$End" asks for Intro and End, and the picture
    // between them is skipped.
    for (const std::string& column : columns)
        for (const auto& [text, where] : Column(column))
            for (const std::string& part :
                 TextUtil::Split(text, '$'))  // paragraphs, and pictures between them
                if (!part.starts_with("#IMG")) ExpectKnown({part, where}, known, "text in strings/");
}

TEST(StringTables, HoldThreeTextsAboutEachRoom) {
    TestGame game;
    std::set<std::string> known = AllKeys();
    // A room "Kitchen" needs Level_In_Kitchen_0, Level_In_Kitchen_1 and Level_In_Kitchen_2.
    for (const auto& [room, where] : Column("LevelMenuChallenges.CoreEngineParameters"))
        for (const char* turn : {"_0", "_1", "_2"})
            ExpectKnown({"Level_In_" + room + turn, where}, known, "text in strings/");
}

TEST(StringTables, HoldWhatPlayersReadInTemplates) {
    TestGame game;
    std::set<std::string> known = AllKeys();
    known.insert({"NFT", "max.", "Reset"});  // the same in all languages, and for developers
    // The first pattern turns away paths with Console or LookSheet in them, folders below the
    // start included. The second asks for two letters in a row, so "5", "%" or "x3" need no key.
    const std::regex forPlayers("(?!.*(Console|LookSheet)).*json"), word("[A-Za-z]{2}");
    for (const std::string folder : {"scenes/", "templates/"})
        for (const std::string& file : Files::ListWithSubfolders(Folders::Content() + "/" + folder)) {
            if (!std::regex_match(file, forPlayers)) continue;
            EachLabel(ReadWritten(folder + file), [&](const Json& text) {
                std::string where = folder + file + ":" + std::to_string(text.line);
                if (std::regex_search(*text.AsText(), word))
                    ExpectKnown({*text.AsText(), where}, known, "text in strings/");
            });
        }
}

// A line may not break before "!", and an apostrophe is bent.
TEST(StringTables, AreSetAsFrenchReadersExpect) {
    TestGame game;
    // Finds a straight apostrophe, or an ordinary space before one of the marks. "Bonjour !"
    // passes with a no-break space, which has other bytes in UTF-8.
    for (const std::string& table : StringTables::Names())
        for (const auto& [key, text] : ReadTable("fr", table))
            EXPECT_TRUE(Matches(text, std::regex("'| [?!:;]")).empty()) << table << ": " << text;
}

TEST(StringTables, HoldEveryKeyOnce) {
    TestGame game;
    // First each file for itself, where a repeated key could vanish on loading, then the tables
    // together.
    for (const std::string& file : Files::ListWithSubfolders(Folders::Content() + "/strings"))
        ExpectEachKeyOnce("strings/" + file);
    // The same key in two tables would be ambiguous, because texts are also looked up by key
    // alone. insert tells by its second value whether the key is new.
    std::set<std::string> seen;
    for (const std::string& table : StringTables::Names())
        for (const std::string& key : StringTables::Keys(table))
            EXPECT_TRUE(seen.insert(key).second) << table << ": " << key;
}

TEST(StringTables, HoldEveryKeyThatTheCodeNames) {
    TestGame game;
    const std::set<std::string> keys = AllKeys();
    // The first group lists what may stand before a quoted key, such as GetValue( or sTitle = ,
    // and group 1 is the key itself. The three pieces form one pattern, so each bar at a line's
    // end joins it to the next. Code that passes keys in a new way needs another alternative here.
    const std::regex named(R"re((?:GetValue\(|GetLocalizedStringFromEntryReference\(|"String-[\w-]+",\s*|)re"
                           R"re(\bs(?:Title|Description|OptionYES|OptionNO) = |\bQuit\(|)re"
                           R"re(\bOn(?:ForceLogout|AlreadyLoggedOn)\()"([^"]+)")re");
    int count = 0;
    for (const auto& file : std::filesystem::recursive_directory_iterator(Folders::Content() + "/../src")) {
        std::string path = file.path();
        if (!path.ends_with(".cpp")) continue;
        for (const std::string& key : Matches(*Files::Read(path), named, 1)) {
            EXPECT_TRUE(keys.contains(key)) << path << ": " << key;
            ++count;
        }
    }
    // If the pattern or the folder no longer fitted the sources, the loop would check nothing and
    // pass. This catches it.
    EXPECT_GT(count, 3);
}
