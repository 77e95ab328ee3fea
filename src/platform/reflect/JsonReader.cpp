/*
 * Fills C++ objects from JSON, guided by their TypeInfo instead of code per type. ReadValue passes
 * over null and hands the rest to ReadPresent, which descends into records, lists and vectors and
 * leaves single values to ReadScalar. That one picks PutText or PutNumber, which return a problem
 * as plain text because they don't know the position; the source adds it in Fail. Values are
 * written as they are met, so an error leaves the earlier ones in place. A source's GetForm may
 * consume input, so the form is asked once per value and then passed along.
 */
#include <algorithm>
#include <charconv>
#include <cmath>
#include <limits>
#include <optional>

#include "platform/reflect/Json.h"
#include "platform/reflect/JsonScanner.h"
#include "platform/reflect/NumberText.h"

// One set of rules reads described values from a text and from a parsed Json. What differs between the two,
// how to get at the next piece, is in JsonScanner and JsonTree; both offer the same calls to ReadValue.

namespace {

using Form = JsonForm;
using Number = JsonNumber;

// ---- Single values: each gives what is wrong, or null

// Also takes 3.0 and 2e3, which some writers make of whole numbers.
const char* PutWhole(Number number, int64_t lowest, int64_t highest, int64_t& to) {
    constexpr double Exact = 1LL << 53;  // beyond this a double may stand for another whole number
    if (!number.isWhole) {
        if (number.value != std::trunc(number.value)) return "expected a whole number";
        // This limit also keeps the conversion to int64_t below within range.
        if (std::abs(number.value) > Exact) return "the number is too large";
        number.whole = int64_t(number.value);
    }
    // Checked before the assignment, so a refused number leaves the target as it was.
    if (number.whole < lowest || number.whole > highest) return "the number is too large";
    to = number.whole;
    return nullptr;
}

const char* PutNumber(const TypeInfo& type, void* to, Number number) {
    using Kind = TypeInfo::Kind;
    switch (type.kind) {
        case Kind::Int:
        case Kind::Enum: {
            int64_t whole = 0;
            const char* problem = PutWhole(number, INT32_MIN, INT32_MAX, whole);
            if (!problem) *static_cast<int*>(to) = int(whole);
            return problem;
        }
        case Kind::Int64: return PutWhole(number, INT64_MIN, INT64_MAX, *static_cast<int64_t*>(to));
        case Kind::Float:
            // Tested first, because converting a double beyond the range of float is undefined.
            if (std::abs(number.value) > std::numeric_limits<float>::max()) return "the number is too large";
            *static_cast<float*>(to) = float(number.value);
            return nullptr;
        case Kind::Double: *static_cast<double*>(to) = number.value; return nullptr;
        case Kind::Seconds: *static_cast<Seconds*>(to) = Seconds(number.value); return nullptr;
        case Kind::Text:
            *static_cast<std::string*>(to) =
                number.isWhole ? NumberText(number.whole) : NumberText(number.value);
            return nullptr;
        default: return nullptr;
    }
}

std::optional<Number> ParseNumber(std::string_view text) {
    const char* end = text.data() + text.size();
    int64_t whole;
    auto asWhole = std::from_chars(text.data(), end, whole);
    // The whole text must be used up: "12" ends here, while "1.5" stops at the point and is tried
    // as a double.
    if (asWhole.ec == std::errc() && asWhole.ptr == end) return Number(whole);
    double value;
    auto asDouble = std::from_chars(text.data(), end, value);
    // from_chars also accepts "inf" and "nan", which JSON numbers cannot express, hence the test
    // for a finite value.
    if (asDouble.ec == std::errc() && asDouble.ptr == end && std::isfinite(value)) return Number(value);
    return std::nullopt;
}

const char* PutText(const TypeInfo& type, void* to, std::string_view text) {
    using Kind = TypeInfo::Kind;
    if (type.kind == Kind::Text) {
        static_cast<std::string*>(to)->assign(text);
        return nullptr;
    }
    if (type.kind == Kind::Color)
        return Color::Parse(text, *static_cast<Color*>(to)) ? nullptr : "expected a colour like \"#RRGGBB\"";
    if (text.empty()) return nullptr;  // how an absent value reads after it was once saved as a text
    if (type.kind == Kind::Enum) {
        // The name must match exactly, case included. Other texts may still be the number of a
        // value, as in "3", and that number is not compared with the declared ones.
        if (std::optional<int> value = type.enumeration->Find(text)) {
            *static_cast<int*>(to) = *value;
            return nullptr;
        }
    }
    std::optional<Number> number = ParseNumber(text);
    if (!number) return type.kind == Kind::Enum ? "unknown name" : "expected a number";
    return PutNumber(type, to, *number);
}

// ---- The rules

template <class Source>
void ReadValue(Source& from, const TypeInfo& type, void* to);
template <class Source>
void ReadPresent(Source& from, Form form, const TypeInfo& type, void* to);  // what is not null

template <class Source>
void Expect(Source& from, Form form, Form wanted, const char* name) {
    if (form != wanted) from.Fail(std::string("expected ") + name);
}

template <class Source>
void ReadRecord(Source& from, const TypeInfo& type, void* to) {
    const std::vector<FieldInfo>& fields = type.record().fields;
    size_t next = 0;  // members mostly come in declared order
    from.EachMember([&](std::string_view name, Source& member) {
        // A member in the expected place costs one comparison; others are looked up. With fields
        // a, b, c and members a, c, the second finds b expected, looks up c at index 2 and leaves
        // next at 3.
        if (next >= fields.size() || fields[next].name != name) {
            const FieldInfo* found = type.record().Find(name);
            // The value has to be consumed even when nobody wants it, or the scanner would stand
            // in front of it when it looks for the next comma.
            if (!found) return member.Skip();
            next = size_t(found - fields.data());
        }
        const FieldInfo& field = fields[next++];
        ReadValue(member, *field.type, field.In(to));
    });
}

template <class Source>
void ReadVector(Source& from, float* parts, int minCount, int maxCount) {
    int count = 0;
    from.EachElement([&](Source& element) {
        // Stops before parts is written past its end.
        if (count == maxCount) element.Fail("too many numbers");
        // A null here counts as a number but leaves the part as the caller set it.
        ReadValue(element, TypeOf<float>(), &parts[count++]);
    });
    if (count < minCount) from.Fail("too few numbers");
}

template <class Source>
void ReadScalar(Source& from, Form form, const TypeInfo& type, void* to) {
    const char* problem = nullptr;
    if (type.kind == TypeInfo::Kind::Bool) {
        // No conversion for this kind: 1 and "true" are refused.
        Expect(from, form, Form::Bool, "true or false");
        *static_cast<bool*>(to) = from.GetBool();
    } else if (form == Form::Text) {
        problem = PutText(type, to, from.GetText());
    } else if (form == Form::Number && type.kind != TypeInfo::Kind::Color) {
        problem = PutNumber(type, to, from.GetNumber());
    } else {
        problem = type.kind == TypeInfo::Kind::Text || type.kind == TypeInfo::Kind::Color
                      ? "expected a text"
                      : "expected a number";
    }
    // Fail is called here, while the source still stands at this value and can tell its position.
    if (problem) from.Fail(problem);
}

// A list of shared records leaves null out, so that nobody meets an empty pointer there.
template <class Source>
void ReadElement(Source& from, const TypeInfo& type, void* list) {
    const TypeInfo& element = *type.element;
    // Counted before append, so the limit is met before the list grows. A null that is left out
    // below counts as well.
    from.TakeMemory(element.size);
    // The element is appended first and filled in place, so a null in a list of plain values still
    // gives an element.
    if (element.kind != TypeInfo::Kind::Pointer) return ReadValue(from, element, type.append(list));
    Form form = from.GetForm();
    // The form is handed on because asking again would make the scanner look behind a word such as
    // true that it has already taken.
    if (form != Form::Null) ReadPresent(from, form, element, type.append(list));
}

template <class Source>
void ReadValue(Source& from, const TypeInfo& type, void* to) {
    // Relies on the order of Kind: Ref and the kinds after it are not read. Skip asks for the form
    // itself, so this must come before GetForm.
    if (type.kind >= TypeInfo::Kind::Ref) return from.Skip();
    Form form = from.GetForm();
    if (form != Form::Null) ReadPresent(from, form, type, to);
}

template <class Source>
void ReadPresent(Source& from, Form form, const TypeInfo& type, void* to) {
    using Kind = TypeInfo::Kind;
    switch (type.kind) {
        case Kind::Pointer:
            // A record that is already there is updated in place, so members missing from the text
            // keep their values and no new memory is counted.
            if (!type.get(to)) from.TakeMemory(type.element->size);
            to = type.get(to) ? type.get(to) : type.make(to);
            Expect(from, form, Form::Object, "an object");
            return ReadRecord(from, *type.element, to);
        case Kind::Record: Expect(from, form, Form::Object, "an object"); return ReadRecord(from, type, to);
        case Kind::List:
            Expect(from, form, Form::List, "a list");
            // The new elements replace the old ones. A null never gets here, so it keeps the old
            // list.
            type.clear(to);
            return from.EachElement([&](Source& element) { ReadElement(element, type, to); });
        case Kind::Vector2: {
            Expect(from, form, Form::List, "a list of numbers");
            auto& vector = *static_cast<Vector2*>(to);
            // Starting from the present values lets a null part keep its number: [null, 5] changes
            // y alone.
            float parts[] = {vector.x, vector.y};
            ReadVector(from, parts, 2, 2);
            vector = {parts[0], parts[1]};
            return;
        }
        case Kind::Vector3: {
            Expect(from, form, Form::List, "a list of numbers");
            auto& vector = *static_cast<Vector3*>(to);
            float parts[] = {vector.x, vector.y, vector.z};
            // Two numbers are enough: [1, 2] sets x and y, and z keeps the value copied into
            // parts.
            ReadVector(from, parts, 2, 3);
            vector = {parts[0], parts[1], parts[2]};
            return;
        }
        default: return ReadScalar(from, form, type, to);
    }
}

// ---- From a parsed Json

class JsonTree {
public:
    JsonTree(const Json& json, JsonMemory& memory) : json(json), memory(memory) {}

    Form GetForm() const {
        if (json.AsBool()) return Form::Bool;
        if (json.AsInt() || json.AsDouble()) return Form::Number;
        if (json.AsText()) return Form::Text;
        if (json.AsList()) return Form::List;
        return json.AsObject() ? Form::Object : Form::Null;
    }
    bool GetBool() const { return *json.AsBool(); }
    // An int64_t is passed on as such, since going through double would lose digits beyond 53
    // bits.
    Number GetNumber() const { return json.AsInt() ? Number(*json.AsInt()) : Number(*json.AsDouble()); }
    std::string_view GetText() const { return *json.AsText(); }

    template <class F>
    void EachElement(F visit) const {
        for (const Json& element : *json.AsList()) {
            // Nested sources share one JsonMemory by reference, so the limit holds for the whole
            // tree and not for each level.
            JsonTree source(element, memory);
            visit(source);
        }
    }
    template <class F>
    void EachMember(F visit) const {
        for (const auto& [name, member] : *json.AsObject()) {
            JsonTree source(member, memory);
            visit(name, source);
        }
    }
    // Nothing to do: the tree is already parsed, and the loops above move on by themselves.
    void Skip() const {}
    void TakeMemory(size_t bytes) const {
        if (!memory.Take(bytes)) Fail("there is too much in this text");
    }

    [[noreturn]] void Fail(const std::string& problem) const { json.Fail(problem); }

private:
    const Json& json;
    JsonMemory& memory;
};

}  // namespace

void ReadJson(std::string_view text, const TypeInfo& type, void* value) {
    JsonScanner scanner(text, JsonScanner::Syntax::Strict);
    ReadValue(scanner, type, value);
    // Refuses text after the value. By then the value has been filled.
    scanner.ExpectEnd();
}

void ReadJson(const Json& json, const TypeInfo& type, void* value) {
    // A fresh count for each call; what parsing the tree took is not included.
    JsonMemory memory;
    JsonTree tree(json, memory);
    ReadValue(tree, type, value);
}
