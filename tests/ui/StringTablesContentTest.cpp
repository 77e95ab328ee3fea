#include <gtest/gtest.h>

#include <filesystem>
#include <regex>
#include <set>

#include "core/records/db/GameDB.h"
#include "core/records/db/GameTables.h"
#include "platform/data/Files.h"
#include "platform/data/Folders.h"
#include "platform/data/Locales.h"
#include "platform/data/StringTables.h"
#include "platform/reflect/Json.h"
#include "support/TestGame.h"

// What translators and programmers agree on: the keys, and the places {0}, {1} ... in the texts.

namespace {

using Texts = std::map<std::string, std::string>;

Texts ReadTable(const std::string& locale, const std::string& table) {
    Texts texts;
    std::string file = Folders::Content() + "/strings/" + locale + "/" + table + ".json";
    std::optional<std::string> text = Files::Read(file);
    if (!text) return texts;
    Json json = Json::ParseContent(*text);
    for (const auto& [key, value] : *json.AsObject()) texts[key] = *value.AsText();
    return texts;
}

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

}  // namespace

TEST(StringTables, HaveTheSamePlacesInAllLanguages) {
    TestGame game;
    const std::regex place(R"(\{\d)");
    for (const std::string& table : StringTables::Names()) {
        Texts english = ReadTable("en", table);
        for (const Locale& locale : Locales::All())
            for (const auto& [key, text] : ReadTable(locale.code, table)) {
                std::string where = locale.code + "/" + table + ": " + key;
                ASSERT_TRUE(english.contains(key)) << where << " is not in the English table";
                EXPECT_EQ(Matches(text, place), Matches(english[key], place)) << where;
            }
    }
}

// A line may not break before "!", and an apostrophe is bent.
TEST(StringTables, AreSetAsFrenchReadersExpect) {
    TestGame game;
    for (const std::string& table : StringTables::Names())
        for (const auto& [key, text] : ReadTable("fr", table))
            EXPECT_TRUE(Matches(text, std::regex("'| [?!:;]")).empty()) << table << ": " << text;
}

TEST(StringTables, HoldEveryKeyOnce) {
    TestGame game;
    std::set<std::string> seen;
    for (const std::string& table : StringTables::Names())
        for (const std::string& key : StringTables::Keys(table))
            EXPECT_TRUE(seen.insert(key).second) << table << ": " << key;
}

TEST(StringTables, HoldEveryKeyThatTheCodeNames) {
    TestGame game;
    const std::set<std::string> keys = AllKeys();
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
    EXPECT_GT(count, 3);
}

TEST(StringTables, HoldTheTextsOfTutorials) {
    TestGame game;
    const std::set<std::string> keys = AllKeys();
    std::shared_ptr<GameDB> db = ReadGameTables();
    for (const auto& tutorial : db->Tutorials)
        EXPECT_TRUE(keys.contains(tutorial->Description)) << tutorial->Name;
}
