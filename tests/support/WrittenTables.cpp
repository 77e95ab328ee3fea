/*
 * Reads the tables as they were written, before they become records, and reports mistakes with
 * file and line. Column gathers one member of all rows with the place of each, TextsOf makes a set
 * of such texts, and ExpectKnown checks a text against a set like that. ExpectEachKeyOnce goes
 * through the raw text instead.
 */
#include "support/WrittenTables.h"

#include <gtest/gtest.h>

#include "core/records/db/GameDB.h"
#include "core/util/Helper.h"
#include "platform/data/Files.h"
#include "platform/data/Folders.h"
#include "platform/reflect/Json.h"
#include "platform/reflect/JsonScanner.h"

Json ReadWritten(const std::string& file) {
    std::string text = Files::Read(Folders::Content() + "/" + file).value();
    return ReadingFile(file, [&] { return Json::ParseContent(text); });
}

// `form` is that of the value, which can be asked only once.
static void RefuseRepeatedKeys(JsonScanner& from, JsonForm form) {
    if (form == JsonForm::List)
        return from.EachElement([](JsonScanner& element) { RefuseRepeatedKeys(element, element.GetForm()); });
    // The value is read and dropped, only to move the scanner past it.
    if (form == JsonForm::Text) from.GetText();
    if (form == JsonForm::Number) from.GetNumber();
    if (form != JsonForm::Object) return;
    // One set for each object: the same key may stand again in a neighbour or in an object inside.
    std::set<std::string> keys;
    from.EachMember([&](std::string_view key, JsonScanner& member) {
        JsonForm itsForm = member.GetForm();  // first, so that the message names this line
        if (!keys.emplace(key).second) member.Fail("a second '" + std::string(key) + "'");
        RefuseRepeatedKeys(member, itsForm);
    });
}

void ExpectEachKeyOnce(const std::string& file) {
    std::string text = Files::Read(Folders::Content() + "/" + file).value();
    // The first repeated key ends the scan by an exception, so a file reports one at a time.
    try {
        JsonScanner scanner(text, JsonScanner::Syntax::ByHand);
        RefuseRepeatedKeys(scanner, scanner.GetForm());
    } catch (const JsonError& error) {
        ADD_FAILURE() << file << ": " << error.what();
    }
}

std::vector<WrittenText> Column(const std::string& name) {
    size_t dot = name.find('.');
    std::string table = name.substr(0, dot), member = name.substr(dot + 1);
    // "Episodes.Name" is looked up in the record types first, so a misspelt column throws instead
    // of giving empty texts.
    const FieldInfo* rows = RecordOf<GameDB>().Find(table);
    if (!rows || !rows->type->element->element->record().Find(member))
        throw std::runtime_error("no column " + name);

    std::vector<WrittenText> column;
    std::string file = table + ".json";
    Json json = ReadWritten("tables/" + file);
    for (const Json& row : *json.AsList()) {
        // A row without the member gives "" and the row's own line; a value that is no text is
        // given as its JSON, so 7 becomes "7".
        const Json* value = row.Find(member);
        const std::string* text = value ? value->AsText() : nullptr;
        column.push_back({text    ? *text
                          : value ? value->Write()
                                  : "",
                          file + ":" + std::to_string((value ? value : &row)->line)});
    }
    return column;
}

std::set<std::string> TextsOf(const std::string& column) {
    std::set<std::string> texts;
    for (const WrittenText& written : Column(column)) texts.insert(written.text);
    return texts;
}

// One letter in four may be wrong.
static std::string FindSimilar(const std::string& text, const std::set<std::string>& known) {
    auto distance = [&](const std::string& other) { return Helper::LevenshteinDistance(text, other); };
    auto nearest = std::ranges::min_element(known, {}, distance);
    // Eight letters allow a distance of 2, three letters none, so short texts get no suggestion.
    // With nothing known there is no nearest, and the result is empty.
    return nearest != known.end() && distance(*nearest) * 4 <= int(text.size()) ? *nearest : "";
}

void ExpectKnown(const WrittenText& written, const std::set<std::string>& known, const std::string& what) {
    // A miss is a failure that lets the test go on, so one run can name several.
    if (known.contains(written.text)) return;
    std::string similar = FindSimilar(written.text, known);
    ADD_FAILURE() << written.where << ": '" << written.text << "' is no " << what
                  << (similar.empty() ? "" : "; did you mean '" + similar + "'?");
}
