/*
 * Builds field descriptions from the text of a FIELDS line, pairing each name with an offset and a
 * type, and looks fields up by name.
 */
#include "platform/reflect/TypeInfo.h"

#include <algorithm>

#include "platform/base/Trim.h"

std::vector<std::string> SplitNames(std::string_view names) {
    std::vector<std::string> parts;
    while (!names.empty()) {
        std::string_view part = names.substr(0, names.find(','));
        // The last part has no comma after it, so the minimum keeps the removal within the text.
        // Blank parts are dropped.
        names.remove_prefix(std::min(part.size() + 1, names.size()));
        if (std::string_view name = Trim(part); !name.empty()) parts.emplace_back(name);
    }
    return parts;
}

const FieldInfo* RecordInfo::Find(std::string_view name) const {
    for (const FieldInfo& field : fields)
        if (field.name == name) return &field;
    return nullptr;
}

void FieldAccess::Add(const char* names, std::initializer_list<Member> members,
                      std::vector<FieldInfo>& into) {
    std::vector<std::string> split = SplitNames(names);
    size_t index = 0;
    // Names and members pair up by position; at() throws if there are fewer names than members.
    for (const Member& member : members) into.push_back({split.at(index++), member.offset, member.type});
}

void FieldAccess::MarkOptional(const std::vector<std::string>& names, std::span<FieldInfo> fields) {
    for (FieldInfo& field : fields)
        field.optional = std::find(names.begin(), names.end(), field.name) != names.end();
}
