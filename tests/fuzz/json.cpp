/*
 * Gives each input to three readers, for handwritten content, for a strict tree and for a typed
 * record, and compares what they write out again. A refusal is a result like any other, so the
 * readers can be compared on bad input too. A broken rule aborts, which the fuzzer reports as a
 * crash together with the input.
 */
#include <cstdio>
#include <cstdlib>
#include <set>

#include "platform/reflect/Json.h"
#include "platform/reflect/JsonScanner.h"

// Any text is either refused with a JsonError or read alike by all readers, and survives being written and
// read again.

namespace {

ENUM(Side, Left = -1, Middle, Right)

struct Node {
    // Some defaults are not zero, so a member missing from the text differs from one that was read
    // as 0.
    int Count = 1;
    int64_t Stamp = 0;
    bool On = false;
    float Size = 0;
    double Part = 0.5;
    Side Where = Side::Middle;
    std::string Name = "n";
    Vector2 Place;
    Vector3 Turn;
    Color Tint;
    Seconds Time;
    std::vector<int> Numbers;
    std::vector<std::string> Names;
    std::vector<std::shared_ptr<Node>> Nodes;
    std::shared_ptr<Node> Next;
    FIELDS(Count, Stamp, On, Size, Part, Where, Name, Place, Turn, Tint, Time, Numbers, Names, Nodes, Next)
};

// Only a JsonError counts as a refusal; any other exception escapes and ends the run. The word
// cannot be mistaken for written JSON, where a text stands in quotes.
template <class Read>
std::string ResultOf(Read read) {
    try {
        return read();
    } catch (const JsonError&) {
        return "refused";
    }
}

void Expect(bool holds, const char* rule) {
    if (holds) return;
    std::fprintf(stderr, "Broken: %s\n", rule);
    std::abort();
}

// A record is changed by each of them, a tree keeps only the last.
bool HasRepeatedKey(JsonScanner& from) {
    bool repeated = false;
    std::set<std::string, std::less<>> keys;
    JsonForm form = from.GetForm();
    if (form == JsonForm::Number) from.GetNumber();
    if (form == JsonForm::Text) from.GetText();
    if (form == JsonForm::List)
        from.EachElement([&](JsonScanner& element) { repeated |= HasRepeatedKey(element); });
    if (form == JsonForm::Object)
        from.EachMember([&](std::string_view name, JsonScanner& member) {
            repeated |= !keys.emplace(name).second;
            // The operator always evaluates its right side, so scanning goes on after the first
            // repeat. A short-circuiting || would skip the nested call.
            repeated |= HasRepeatedKey(member);
        });
    return repeated;
}

}  // namespace

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    std::string_view text(reinterpret_cast<const char*>(data), size);
    std::string content = ResultOf([&] { return Json::ParseContent(text).Write(); });
    std::string tree = ResultOf([&] { return Json::Parse(text).Write(); });
    std::string record = ResultOf([&] { return WriteJson(ReadJson<Node>(text)); });

    if (tree == "refused") {
        // The reverse is allowed: valid JSON may still not fit a Node. The content reader is not
        // held to this rule.
        Expect(record == "refused", "a record is read only from JSON");
        return 0;
    }
    Expect(content == tree, "handwritten texts are read like others");
    Expect(Json::Parse(tree).Write() == tree, "a written tree reads back");

    JsonScanner scanner(text, JsonScanner::Syntax::Strict);
    if (HasRepeatedKey(scanner)) return 0;
    std::string byTree = ResultOf([&] {
        Node node;
        ReadJson(Json::Parse(text), TypeOf<Node>(), &node);
        return WriteJson(node);
    });
    Expect(byTree == record, "both ways to read a record agree");
    if (record != "refused")
        Expect(WriteJson(ReadJson<Node>(record)) == record, "a written record reads back");
    return 0;
}
