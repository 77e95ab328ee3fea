#include "platform/reflect/TypeInfo.h"

#include <algorithm>

std::vector<std::string> SplitNames(std::string_view names) {
    constexpr const char* Blanks = " \t\r\n";
    std::vector<std::string> parts;
    while (!names.empty()) {
        std::string_view part = names.substr(0, names.find(','));
        names.remove_prefix(std::min(part.size() + 1, names.size()));
        size_t first = part.find_first_not_of(Blanks);
        if (first == part.npos) continue;
        parts.emplace_back(part.substr(first, part.find_last_not_of(Blanks) - first + 1));
    }
    return parts;
}

const FieldInfo* RecordInfo::Find(std::string_view name) const {
    for (const FieldInfo& field : fields)
        if (field.name == name) return &field;
    return nullptr;
}

void FieldAccess::Add(const char* names, std::initializer_list<Place> places, std::vector<FieldInfo>& into) {
    std::vector<std::string> split = SplitNames(names);
    size_t index = 0;
    for (const Place& place : places) into.push_back({split.at(index++), place.offset, place.type});
}

void FieldAccess::MarkOptional(const std::vector<std::string>& names, std::span<FieldInfo> fields) {
    for (FieldInfo& field : fields)
        field.optional = std::find(names.begin(), names.end(), field.name) != names.end();
}
