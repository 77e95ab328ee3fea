/*
 * Reads a save strictly first and, when that fails, once more value by value. The second pass
 * walks records, pointers and lists itself, so a fault deep inside costs just the innermost value.
 * Text that cannot be parsed at all still ends in a JsonError.
 */
#include "core/records/save/ReadSave.h"

namespace {

void ReadWhatFits(const Json& json, const TypeInfo& type, void* to);

void ReadRecord(const Json& json, const TypeInfo& type, void* record) {
    for (const FieldInfo& field : type.record().fields)
        if (const Json* member = json.Find(field.name)) ReadWhatFits(*member, *field.type, field.In(record));
}

void ReadList(const Json::List& elements, const TypeInfo& type, void* list) {
    // The failed strict pass may have left elements here; without clearing they would appear
    // twice.
    type.clear(list);
    bool isTable = type.element->kind == TypeInfo::Kind::Pointer;
    // A table skips elements that are not objects, while a plain list keeps a place for a misfit,
    // so later values hold their positions.
    for (const Json& element : elements)
        if (!isTable || element.AsObject()) ReadWhatFits(element, *type.element, type.append(list));
}

void ReadWhatFits(const Json& json, const TypeInfo& type, void* to) {
    using Kind = TypeInfo::Kind;
    if (type.kind == Kind::Record && json.AsObject()) return ReadRecord(json, type, to);
    if (type.kind == Kind::Pointer && json.AsObject()) return ReadRecord(json, *type.element, type.make(to));
    if (type.kind == Kind::List && json.AsList()) return ReadList(*json.AsList(), type, to);
    try {
        ReadJson(json, type, to);
    } catch (const JsonError&) {  // the field keeps its default
    }
}

}  // namespace

bool ReadSave(std::string_view text, const TypeInfo& type, void* record) {
    size_t first = text.find_first_not_of(" \t\r\n");
    if (first == text.npos || text[first] != '{') throw JsonError("a saved record is a JSON object");
    try {
        ReadJson(text, type, record);
        return true;
    } catch (const JsonError&) {  // seldom, so only now the slower way that can go on after a fault
        ReadRecord(Json::Parse(text), type, record);
        return false;
    }
}
