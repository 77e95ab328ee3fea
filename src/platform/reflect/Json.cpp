/*
 * Builds a tree of Json values from text and offers lookup and change of object members. Parse and
 * ParseContent differ in the scanner's syntax; both go through ParseAll to Build, which comes back
 * to itself by way of BuildList and BuildObject for nested values. The scanner walks the text
 * once, so the builders must take its values in order and copy the texts they keep.
 */
#include "platform/reflect/Json.h"

#include <unordered_map>

#include "platform/reflect/JsonScanner.h"

namespace {

// The last value of a repeated key takes the place of the first.
void MergeRepeated(Json::Members& members) {
    // The views point into the names held by members, so until the last lookup just values are
    // moved, not names. For a:1, b:2, a:3, kept holds 0 and 1, and the result is a:3, b:2.
    std::unordered_map<std::string_view, size_t> indexes;
    std::vector<size_t> kept;
    for (size_t i = 0; i < members.size(); ++i) {
        auto [first, isNew] = indexes.emplace(members[i].first, i);
        if (isNew)
            kept.push_back(i);
        else
            members[first->second].second = std::move(members[i].second);
    }
    if (kept.size() == members.size()) return;

    Json::Members merged;
    for (size_t i : kept) merged.push_back(std::move(members[i]));
    members = std::move(merged);
}

Json Build(JsonScanner& from);

Json BuildList(JsonScanner& from) {
    Json::List list;
    from.EachElement([&](JsonScanner& element) {
        // Counted before the element is built, so that a text asking for too much fails before the
        // list grows.
        element.TakeMemory(sizeof(Json));
        list.push_back(Build(element));
    });
    return list;
}

Json BuildObject(JsonScanner& from) {
    Json::Members members;
    from.EachMember([&](std::string_view name, JsonScanner& member) {
        member.TakeMemory(sizeof(Json::Members::value_type));
        std::string key(name);  // before the next text is taken
        members.emplace_back(std::move(key), Build(member));
    });
    MergeRepeated(members);
    return members;
}

Json BuildValue(JsonScanner& from, JsonForm form) {
    switch (form) {
        // GetForm has already consumed the word null.
        case JsonForm::Null: return {};
        case JsonForm::Bool: return from.GetBool();
        case JsonForm::Text: return std::string(from.GetText());
        case JsonForm::List: return BuildList(from);
        case JsonForm::Object: return BuildObject(from);
        case JsonForm::Number: break;
    }
    JsonNumber number = from.GetNumber();
    return number.isWhole ? Json(number.whole) : Json(number.value);
}

Json Build(JsonScanner& from) {
    JsonForm form = from.GetForm();
    // Must stand between GetForm, which marks where the value starts, and BuildValue, which moves
    // that mark on to nested values.
    int line = from.Line();
    Json json = BuildValue(from, form);
    json.line = line;
    return json;
}

Json ParseAll(std::string_view text, JsonScanner::Syntax syntax) {
    JsonScanner scanner(text, syntax);
    Json json = Build(scanner);
    scanner.ExpectEnd();
    return json;
}

}  // namespace

Json Json::Parse(std::string_view text) {
    return ParseAll(text, JsonScanner::Syntax::Strict);
}

bool Json::IsValid(std::string_view text) {
    try {
        JsonScanner scanner(text, JsonScanner::Syntax::Strict);
        // Skip checks the syntax without building a tree, so no memory is counted here.
        scanner.Skip();
        scanner.ExpectEnd();
        return true;
    } catch (const JsonError&) {
        return false;
    }
}

Json Json::ParseContent(std::string_view text) {
    return ParseAll(text, JsonScanner::Syntax::ByHand);
}

const Json* Json::Find(std::string_view key) const {
    const Members* members = AsObject();
    if (!members) return nullptr;
    for (const auto& [name, member] : *members)
        if (name == key) return &member;
    return nullptr;
}

void Json::Set(std::string key, Json member) {
    if (IsNull()) value = Members();
    auto* members = std::get_if<Members>(&value);
    if (!members) throw JsonError("only objects have members");
    for (auto& [name, present] : *members) {
        if (name != key) continue;
        present = std::move(member);
        return;
    }
    // This may move the members in memory, which ends the pointers that Find gave out before.
    members->emplace_back(std::move(key), std::move(member));
}

void Json::Fail(const std::string& problem) const {
    throw JsonError(line ? "line " + std::to_string(line) + ": " + problem : problem);
}
