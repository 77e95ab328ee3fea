/*
 * Turns C++ values into JSON text along two separate routes. WriteJson walks a value in memory
 * with its TypeInfo as the guide: Writer::Write chooses by kind and calls itself through records,
 * pointers and lists. Json::Write walks a Json tree that is already built, through WriteTree. Both
 * append to one growing string and share AppendText and AppendNumber, so escaping and non-finite
 * numbers come out alike.
 */
#include <utf8proc.h>

#include <algorithm>
#include <cmath>

#include "platform/reflect/Json.h"
#include "platform/reflect/JsonScanner.h"
#include "platform/reflect/NumberText.h"

namespace {

template <class T>
const T& As(const void* value) {
    return *static_cast<const T*>(value);
}

const char* EscapeOf(char c) {
    switch (c) {
        case '"': return "\\\"";
        case '\\': return "\\\\";
        case '\n': return "\\n";
        case '\r': return "\\r";
        case '\t': return "\\t";
        case '\b': return "\\b";
        case '\f': return "\\f";
        default: return nullptr;
    }
}

// Damaged characters become U+FFFD: written as they are, they would make the whole document unreadable.
size_t AppendCharacter(std::string& out, std::string_view text) {
    // utf8proc_iterate gives the byte length of a valid character and a negative number for a
    // damaged one. Damage skips a single byte, so reading resumes at the next one: in the bytes C3
    // 28, C3 becomes U+FFFD and 28 is still written as "(".
    utf8proc_int32_t code;
    auto length = utf8proc_iterate(reinterpret_cast<const utf8proc_uint8_t*>(text.data()),
                                   utf8proc_ssize_t(text.size()), &code);
    out += length > 0 ? text.substr(0, size_t(length)) : "\uFFFD";
    return length > 0 ? size_t(length) : 1;
}

void AppendText(std::string& out, std::string_view text) {
    static constexpr char Digits[] = "0123456789abcdef";
    out += '"';
    for (size_t i = 0; i < text.size();) {
        auto c = static_cast<unsigned char>(text[i]);
        if (c >= 0x80) {
            i += AppendCharacter(out, text.substr(i));
            continue;
        }
        ++i;
        if (const char* escape = EscapeOf(char(c)))
            out += escape;
        else if (c < 0x20)
            out.append("\\u00").append({Digits[c >> 4], Digits[c & 15]});
        else
            out += char(c);
    }
    out += '"';
}

// JSON knows no infinite numbers. Null keeps the default when it is read.
template <class T>
void AppendNumber(std::string& out, T number) {
    out += std::isfinite(number) ? NumberText(number) : "null";
}

// Depends on the order of TypeInfo::Kind: Ref and the kinds after it are not written. A list
// counts as its innermost element does, so a list of Refs is left out as a whole.
bool IsWritten(const TypeInfo& type) {
    return type.kind == TypeInfo::Kind::List ? IsWritten(*type.element) : type.kind < TypeInfo::Kind::Ref;
}

class Writer {
public:
    // `value` must point to an object of exactly the type described, since As casts without a
    // check.
    void Write(const TypeInfo& type, const void* value) {
        using Kind = TypeInfo::Kind;
        switch (type.kind) {
            case Kind::Bool: out += As<bool>(value) ? "true" : "false"; break;
            case Kind::Int:
            // Enums can be read as int because DescribeType asserts that they have its size. The
            // cast to int64_t picks a NumberText overload; a plain int would be ambiguous between
            // the three.
            case Kind::Enum: out += NumberText(int64_t(As<int>(value))); break;
            case Kind::Int64: out += NumberText(As<int64_t>(value)); break;
            case Kind::Float: AppendNumber(out, As<float>(value)); break;
            case Kind::Double: AppendNumber(out, As<double>(value)); break;
            case Kind::Seconds: AppendNumber(out, As<Seconds>(value).value); break;
            case Kind::Text: AppendText(out, As<std::string>(value)); break;
            case Kind::Color: AppendText(out, As<Color>(value).ToHex()); break;
            case Kind::Vector2: WriteVector({As<Vector2>(value).x, As<Vector2>(value).y}); break;
            case Kind::Vector3: {
                const auto& vector = As<Vector3>(value);
                WriteVector({vector.x, vector.y, vector.z});
                break;
            }
            case Kind::Record: WriteRecord(type, value); break;
            case Kind::Pointer: WritePointer(type, value); break;
            case Kind::List: WriteList(type, value); break;
            // WriteRecord skips fields of these kinds, so this serves a value or list of them that
            // is passed to Write directly.
            default: out += "null"; break;
        }
    }

    std::string out;

private:
    void WriteVector(std::initializer_list<float> parts) {
        // The first separator is the opening bracket itself: 1 and 2.5 give "[1" and then ",2.5".
        char separator = '[';
        for (float part : parts) {
            out += separator;
            AppendNumber(out, part);
            separator = ',';
        }
        out += ']';
    }

    // `open` grows by one for each record on the current path, so a record that reaches itself
    // through pointers ends in the exception and not in endless recursion. Push and pop must stay
    // paired, as WritePointer searches the same stack.
    void WriteRecord(const TypeInfo& type, const void* record) {
        if (open.size() > JsonScanner::MaxDepth)
            throw JsonError("a record is nested too deeply to be written; does it hold itself?");
        open.push_back(&type);
        char separator = '{';
        for (const FieldInfo& field : type.record().fields) {
            if (!IsWritten(*field.type)) continue;
            ((out += separator) += '"') += field.name;
            out += "\":";
            Write(*field.type, field.In(record));
            separator = ',';
        }
        // With no field written the separator is still the brace, which has to be added here to
        // give "{}".
        if (separator == '{') out += '{';
        out += '}';
        open.pop_back();
    }

    // A null pointer is written as a default record, unless a record of that kind is already open;
    // then it is null. The temporary from makeDefault() lives until WriteRecord returns, so the
    // bare pointer stays valid for the whole call.
    void WritePointer(const TypeInfo& type, const void* pointer) {
        if (const void* record = type.get(pointer)) return WriteRecord(*type.element, record);
        // A record that may hold another of its own kind would never end, or grow with every save.
        if (std::find(open.begin(), open.end(), type.element) != open.end())
            out += "null";
        else
            WriteRecord(*type.element, type.makeDefault().get());
    }

    void WriteList(const TypeInfo& type, const void* list) {
        out += '[';
        for (size_t i = 0, count = type.count(list); i < count; ++i) {
            if (i) out += ',';
            // `at` takes a mutable list because readers share it; here the element is only read.
            Write(*type.element, type.at(const_cast<void*>(list), i));
        }
        out += ']';
    }

    std::vector<const TypeInfo*> open;  // the kinds of the records that are being written
};

// The tests are not chained by else, so the text is one valid value only if exactly one of them
// holds. Commas are placed by comparing addresses with the first element, which needs the loops to
// go by reference.
void WriteTree(std::string& out, const Json& json) {
    if (json.IsNull()) out += "null";
    if (auto* value = json.AsBool()) out += *value ? "true" : "false";
    if (auto* value = json.AsInt()) out += NumberText(*value);
    if (auto* value = json.AsDouble()) AppendNumber(out, *value);
    if (auto* value = json.AsText()) AppendText(out, *value);
    if (auto* list = json.AsList()) {
        out += '[';
        for (const Json& element : *list) {
            if (&element != &list->front()) out += ',';
            WriteTree(out, element);
        }
        out += ']';
    }
    if (auto* members = json.AsObject()) {
        out += '{';
        for (const auto& member : *members) {
            if (&member != &members->front()) out += ',';
            AppendText(out, member.first);
            out += ':';
            WriteTree(out, member.second);
        }
        out += '}';
    }
}

}  // namespace

std::string WriteJson(const TypeInfo& type, const void* value) {
    Writer writer;
    writer.Write(type, value);
    // A member is not moved by a plain return, so without std::move the whole text would be
    // copied.
    return std::move(writer.out);
}

std::string Json::Write() const {
    std::string out;
    WriteTree(out, *this);
    return out;
}
