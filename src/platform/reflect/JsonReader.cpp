#include <simdjson.h>

#include <algorithm>
#include <charconv>
#include <cmath>
#include <limits>
#include <optional>
#include <unordered_map>

#include "platform/reflect/Json.h"
#include "platform/reflect/NumberText.h"

// One set of rules reads described values from a text and from a parsed Json. What differs between the two, how to
// get at the next piece, is in TextSource and JsonSource; both offer the same calls to ReadValue.

namespace {

namespace ondemand = simdjson::ondemand;

constexpr int MaxDepth = 200;
constexpr const char* TooDeep = "lists and objects are nested too deeply";

enum class Form { Null, Bool, Number, Text, List, Object };

// A number without point or exponent is whole, unless it needs more than 64 bits.
struct Number {
    bool isWhole;
    int64_t whole;
    double value;

    Number(int64_t whole) : isWhole(true), whole(whole), value(double(whole)) {}
    Number(double value) : isWhole(false), whole(0), value(value) {}
};

// ---- Single values: each gives what is wrong, or null -----------------------------------------------------------

// Also takes 3.0 and 2e3, which some writers make of whole numbers.
const char* PutWhole(Number number, int64_t lowest, int64_t highest, int64_t& to) {
    constexpr double Exact = 1LL << 53;  // beyond this a double may stand for another whole number
    if (!number.isWhole) {
        if (number.value != std::trunc(number.value)) return "expected a whole number";
        if (std::abs(number.value) > Exact) return "the number is too large";
        number.whole = int64_t(number.value);
    }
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
            if (std::abs(number.value) > std::numeric_limits<float>::max()) return "the number is too large";
            *static_cast<float*>(to) = float(number.value);
            return nullptr;
        case Kind::Double: *static_cast<double*>(to) = number.value; return nullptr;
        case Kind::Seconds: *static_cast<Seconds*>(to) = Seconds(number.value); return nullptr;
        case Kind::Text:
            *static_cast<std::string*>(to) = number.isWhole ? NumberText(number.whole) : NumberText(number.value);
            return nullptr;
        default: return nullptr;
    }
}

std::optional<Number> ParseNumber(std::string_view text) {
    const char* end = text.data() + text.size();
    int64_t whole;
    auto asWhole = std::from_chars(text.data(), end, whole);
    if (asWhole.ec == std::errc() && asWhole.ptr == end) return Number(whole);
    double value;
    auto asDouble = std::from_chars(text.data(), end, value);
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
        if (std::optional<int> value = type.enumeration->Find(text)) {
            *static_cast<int*>(to) = *value;
            return nullptr;
        }
    }
    std::optional<Number> number = ParseNumber(text);
    if (!number) return type.kind == Kind::Enum ? "unknown name" : "expected a number";
    return PutNumber(type, to, *number);
}

// ---- The rules --------------------------------------------------------------------------------------------------

template <class Source>
void ReadValue(Source& from, const TypeInfo& type, void* to, int depth);

template <class Source>
void Expect(Source& from, Form form, Form wanted, const char* name) {
    if (form != wanted) from.Fail(std::string("expected ") + name);
}

template <class Source>
void ReadRecord(Source& from, const TypeInfo& type, void* to, int depth) {
    const std::vector<FieldInfo>& fields = type.record().fields;
    size_t next = 0;  // members mostly come in declared order
    from.EachMember([&](std::string_view name, Source& member) {
        if (next >= fields.size() || fields[next].name != name) {
            const FieldInfo* found = type.record().Find(name);
            if (!found) return member.Skip(depth);
            next = size_t(found - fields.data());
        }
        const FieldInfo& field = fields[next++];
        ReadValue(member, *field.type, field.In(to), depth);
    });
}

template <class Source>
void ReadVector(Source& from, float* parts, int least, int most, int depth) {
    int count = 0;
    from.EachElement([&](Source& element) {
        if (count == most) element.Fail("too many numbers");
        ReadValue(element, TypeOf<float>(), &parts[count++], depth);
    });
    if (count < least) from.Fail("too few numbers");
}

template <class Source>
void ReadScalar(Source& from, Form form, const TypeInfo& type, void* to) {
    const char* problem = nullptr;
    if (type.kind == TypeInfo::Kind::Bool) {
        Expect(from, form, Form::Bool, "true or false");
        *static_cast<bool*>(to) = from.GetBool();
    } else if (form == Form::Text) {
        problem = PutText(type, to, from.GetText());
    } else if (form == Form::Number && type.kind != TypeInfo::Kind::Color) {
        problem = PutNumber(type, to, from.GetNumber());
    } else {
        problem = type.kind == TypeInfo::Kind::Text || type.kind == TypeInfo::Kind::Color ? "expected a text"
                                                                                           : "expected a number";
    }
    if (problem) from.Fail(problem);
}

template <class Source>
void ReadValue(Source& from, const TypeInfo& type, void* to, int depth) {
    using Kind = TypeInfo::Kind;
    if (type.kind >= Kind::Ref) return from.Skip(depth);
    Form form = from.GetForm();
    if (form == Form::Null) return;
    if (++depth > MaxDepth) from.Fail(TooDeep);

    switch (type.kind) {
        case Kind::Pointer:
            to = type.get(to) ? type.get(to) : type.make(to);
            Expect(from, form, Form::Object, "an object");
            return ReadRecord(from, *type.element, to, depth);
        case Kind::Record:
            Expect(from, form, Form::Object, "an object");
            return ReadRecord(from, type, to, depth);
        case Kind::List:
            Expect(from, form, Form::List, "a list");
            type.clear(to);
            return from.EachElement(
                [&](Source& element) { ReadValue(element, *type.element, type.append(to), depth); });
        case Kind::Vector2: {
            Expect(from, form, Form::List, "a list of numbers");
            float parts[2];
            ReadVector(from, parts, 2, 2, depth);
            *static_cast<Vector2*>(to) = {parts[0], parts[1]};
            return;
        }
        case Kind::Vector3: {
            Expect(from, form, Form::List, "a list of numbers");
            float parts[3] = {};
            ReadVector(from, parts, 2, 3, depth);
            *static_cast<Vector3*>(to) = {parts[0], parts[1], parts[2]};
            return;
        }
        default: return ReadScalar(from, form, type, to);
    }
}

// ---- From a parsed Json -----------------------------------------------------------------------------------------

class JsonSource {
public:
    JsonSource(const Json& json) : json(json) {}

    Form GetForm() const {
        if (json.AsBool()) return Form::Bool;
        if (json.AsInt() || json.AsDouble()) return Form::Number;
        if (json.AsText()) return Form::Text;
        if (json.AsList()) return Form::List;
        return json.AsObject() ? Form::Object : Form::Null;
    }
    bool GetBool() const { return *json.AsBool(); }
    Number GetNumber() const { return json.AsInt() ? Number(*json.AsInt()) : Number(*json.AsDouble()); }
    std::string_view GetText() const { return *json.AsText(); }

    template <class F>
    void EachElement(F visit) const {
        for (const Json& element : *json.AsList()) {
            JsonSource source(element);
            visit(source);
        }
    }
    template <class F>
    void EachMember(F visit) const {
        for (const auto& [name, member] : *json.AsObject()) {
            JsonSource source(member);
            visit(name, source);
        }
    }
    void Skip(int) const {}

    [[noreturn]] void Fail(const std::string& problem) const {
        throw JsonError(json.line ? "line " + std::to_string(json.line) + ": " + problem : problem);
    }

private:
    const Json& json;
};

// ---- From text --------------------------------------------------------------------------------------------------

// What went wrong at a place in the text; it becomes a JsonError once line and column are counted.
struct Problem {
    std::string text;
    const char* place;
};

class TextSource {
public:
    TextSource(ondemand::value value) : value(value), start(this->value.raw_json_token().data()) {}

    Form GetForm() {
        switch (*start) {
            case '{': return Form::Object;
            case '[': return Form::List;
            case '"': return Form::Text;
            case 't':
            case 'f': return Form::Bool;
            case 'n':
                if (!Checked(value.is_null())) Fail("this is not JSON");
                return Form::Null;
            default: return Form::Number;
        }
    }
    bool GetBool() { return Checked(value.get_bool()); }
    std::string_view GetText() { return Checked(value.get_string()); }
    Number GetNumber() {
        int64_t whole;
        if (value.get_int64().get(whole) == simdjson::SUCCESS) return whole;
        return Checked(value.get_double());
    }

    template <class F>
    void EachElement(F visit) {
        for (auto element : Checked(value.get_array())) {
            TextSource source(Checked(std::move(element)));
            visit(source);
        }
    }
    template <class F>
    void EachMember(F visit) {
        for (auto member : Checked(value.get_object())) {
            auto field = Checked(std::move(member));
            std::string_view name = Checked(field.unescaped_key());
            TextSource source(field.value());
            visit(name, source);
        }
    }
    // Looks at every part all the same, so that damage is found wherever it is.
    void Skip(int depth) {
        if (++depth > MaxDepth) Fail(TooDeep);
        switch (GetForm()) {
            case Form::Null: break;
            case Form::Bool: GetBool(); break;
            case Form::Number: GetNumber(); break;
            case Form::Text: GetText(); break;
            case Form::List: EachElement([&](TextSource& element) { element.Skip(depth); }); break;
            case Form::Object: EachMember([&](std::string_view, TextSource& member) { member.Skip(depth); }); break;
        }
    }

    [[noreturn]] void Fail(const std::string& problem) const { throw Problem{problem, start}; }
    const char* Start() const { return start; }

private:
    template <class T>
    T Checked(simdjson::simdjson_result<T>&& result) const {
        if (result.error()) Fail("this is not JSON");
        return std::move(result).value_unsafe();
    }

    ondemand::value value;
    const char* start;
};

// The place as a person finds it in an editor.
std::string PlaceText(std::string_view textBefore) {
    auto isCharacter = [](char c) { return (c & 0xC0) != 0x80; };
    size_t lineStart = textBefore.rfind('\n') + 1;  // 0 when there is none
    auto line = std::count(textBefore.begin(), textBefore.end(), '\n') + 1;
    auto column = std::count_if(textBefore.begin() + lineStart, textBefore.end(), isCharacter) + 1;
    return "line " + std::to_string(line) + ", column " + std::to_string(column) + ": ";
}

// Where the first wrong byte is, for texts that are not UTF-8.
size_t ValidLength(std::string_view text) {
    size_t valid = 0;
    while (valid < text.size()) {
        size_t length = 1;
        while (length < 4 && valid + length < text.size() && (text[valid + length] & 0xC0) == 0x80) ++length;
        if (!simdjson::validate_utf8(text.data() + valid, length)) break;
        valid += length;
    }
    return valid;
}

// Calls `read` with the one value that `text` holds.
template <class F>
void ReadText(std::string_view text, F read) {
    // As the only element of a list, single numbers and texts are read like everything else.
    simdjson::padded_string padded(text.size() + 2);
    char* begin = padded.data();
    begin[0] = '[';
    std::copy(text.begin(), text.end(), begin + 1);
    begin[text.size() + 1] = ']';

    try {
        ondemand::parser parser;
        ondemand::document document;
        simdjson::error_code error = parser.iterate(padded).get(document);
        if (error == simdjson::UTF8_ERROR) throw Problem{"this is not UTF-8", begin + 1 + ValidLength(text)};
        if (error == simdjson::UNCLOSED_STRING) throw Problem{"a text does not end", begin + text.size() + 1};
        if (error) throw Problem{"this is not JSON", begin + 1};

        int count = 0;
        for (auto element : document.get_array().value()) {
            TextSource source(element.value());
            if (++count > 1) source.Fail("expected the end");
            read(source, begin);
        }
        if (!count) throw Problem{"there is nothing here", begin + 1};
        const char* rest;
        if (!document.current_location().get(rest)) throw Problem{"expected the end", rest};
    } catch (const Problem& problem) {
        throw JsonError(PlaceText({begin + 1, problem.place}) + problem.text);
    } catch (const simdjson::simdjson_error& error) {
        throw JsonError(PlaceText({begin + 1, begin + 1}) + "this is not JSON");
    }
}

// ---- Json itself ------------------------------------------------------------------------------------------------

// The last value of a repeated key takes the place of the first.
void MergeRepeated(Json::Members& members) {
    std::unordered_map<std::string_view, size_t> places;
    std::vector<size_t> kept;
    for (size_t i = 0; i < members.size(); ++i) {
        auto [first, isNew] = places.emplace(members[i].first, i);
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

class TreeBuilder {
public:
    explicit TreeBuilder(const char* textStart) : last(textStart) {}

    Json Build(TextSource& from, int depth = 0) {
        int line = LineOf(from.Start());
        Json json = BuildValue(from, depth + 1);
        json.line = line;
        return json;
    }

private:
    Json BuildValue(TextSource& from, int depth) {
        if (depth > MaxDepth) from.Fail(TooDeep);
        switch (from.GetForm()) {
            case Form::Null: return {};
            case Form::Bool: return from.GetBool();
            case Form::Text: return std::string(from.GetText());
            case Form::Number: {
                Number number = from.GetNumber();
                return number.isWhole ? Json(number.whole) : Json(number.value);
            }
            case Form::List: {
                Json::List list;
                from.EachElement([&](TextSource& element) { list.push_back(Build(element, depth)); });
                return list;
            }
            case Form::Object: {
                Json::Members members;
                from.EachMember([&](std::string_view name, TextSource& member) {
                    std::string key(name);
                    members.emplace_back(std::move(key), Build(member, depth));
                });
                MergeRepeated(members);
                return members;
            }
        }
        return {};
    }

    // Values come in the order of the text, so the lines are counted on from the last one.
    int LineOf(const char* place) {
        line += int(std::count(last, place, '\n'));
        last = place;
        return line;
    }

    const char* last;
    int line = 1;
};

}  // namespace

void ReadJson(std::string_view text, const TypeInfo& type, void* value) {
    ReadText(text, [&](TextSource& source, const char*) { ReadValue(source, type, value, 0); });
}

void ReadJson(const Json& json, const TypeInfo& type, void* value) {
    JsonSource source(json);
    ReadValue(source, type, value, 0);
}

Json Json::Parse(std::string_view text) {
    Json json;
    ReadText(text, [&](TextSource& source, const char* start) { json = TreeBuilder(start).Build(source); });
    return json;
}
