/*
 * Finds the texts of the game by table and key. The table names come from the folder of the first
 * locale, while a table itself is read at its first lookup and then kept, for each locale apart.
 * Find asks the selected locale and then the first one, so a gap in a translation shows the text
 * of the first.
 */
#include "platform/data/StringTables.h"

#include <map>

#include "platform/base/PerGame.h"
#include "platform/data/Files.h"
#include "platform/data/Folders.h"
#include "platform/data/Locales.h"
#include "platform/reflect/Json.h"

namespace {

struct Table {
    std::vector<std::string> keys;
    std::map<std::string, std::string, std::less<>> texts;
};

std::string TextsFolder() {
    return Folders::Content() + "/strings";
}

// A table that only a translation has is not listed. The 5 is the length of ".json":
// "String-General.json" becomes "String-General".
std::vector<std::string> ListTables() {
    std::vector<std::string> names = Files::List(TextsFolder() + "/" + Locales::All()[0].code);
    std::erase_if(names, [](const std::string& name) { return !name.ends_with(".json"); });
    for (std::string& name : names) name.resize(name.size() - 5);
    return names;
}

// Without a file the table stays empty. Texts go in one by one, so those before a value that is no
// text are in it already.
Table ReadTable(const std::string& name) {
    Table table;
    TryRun("strings/" + name, [&] {
        std::optional<std::string> text = Files::Read(Files::Inside(TextsFolder(), name));
        if (!text) return;
        Json json = Json::ParseContent(*text);
        if (!json.AsObject()) throw JsonError("expected {\"key\": \"text\", ...}");
        for (const auto& [key, value] : *json.AsObject()) {
            if (!value.AsText()) value.Fail(key + " is no text");
            table.keys.push_back(key);
            table.texts.emplace(key, *value.AsText());
        }
    });
    return table;
}

struct StringTablesState {
    std::vector<std::string> names = ListTables();
    std::map<std::string, Table> read;  // by file: "de/String-General.json"
};

PerGame<StringTablesState> stringTablesState;

// Empty tables are kept too, so a missing file is looked for once. A std::map does not move its
// entries when others are added, so the pointers that Find gives outlast the reading of further
// tables.
const Table& TableIn(const Locale& locale, std::string_view name) {
    std::string file = locale.code + "/" + std::string(name) + ".json";
    auto found = stringTablesState->read.find(file);
    if (found == stringTablesState->read.end())
        found = stringTablesState->read.emplace(file, ReadTable(file)).first;
    return found->second;
}

}  // namespace

const std::vector<std::string>& StringTables::Names() {
    return stringTablesState->names;
}

std::vector<std::string> StringTables::Keys(std::string_view table) {
    return TableIn(Locales::All()[0], table).keys;
}

const std::string* StringTables::Find(std::string_view table, std::string_view key) {
    for (const Locale* locale : {&Locales::Selected(), &Locales::All()[0]}) {
        const Table& texts = TableIn(*locale, table);
        auto found = texts.texts.find(key);
        if (found != texts.texts.end()) return &found->second;
    }
    return nullptr;
}
