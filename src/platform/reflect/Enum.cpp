/*
 * Turns the text of an enumerator list into a table of names and values, then answers lookups in
 * both directions. The constructor numbers the names as the compiler does and sorts them by value;
 * NameOf needs that order for its binary search, while the two Find methods walk the table.
 */
#include "platform/reflect/Enum.h"

#include <algorithm>
#include <charconv>
#include <stdexcept>

#include "platform/base/Trim.h"
#include "platform/reflect/TypeInfo.h"

namespace {

char Lower(char c) {
    return c >= 'A' && c <= 'Z' ? char(c + 'a' - 'A') : c;
}

bool EqualsIgnoreCase(std::string_view a, std::string_view b) {
    return std::equal(a.begin(), a.end(), b.begin(), b.end(),
                      [](char x, char y) { return Lower(x) == Lower(y); });
}

}  // namespace

EnumInfo::EnumInfo(std::string enumName, std::string_view list) : name(std::move(enumName)) {
    int next = 0;
    for (const std::string& part : SplitNames(list)) {
        std::string_view text = part;
        size_t equals = text.find('=');
        if (equals != text.npos) {
            std::string_view value = Trim(text.substr(equals + 1));
            // Parsing into next makes later names count on from here: "a, b = 4, c" gives 0, 4 and
            // 5.
            auto [end, error] = std::from_chars(value.data(), value.data() + value.size(), next);
            if (error != std::errc() || end != value.data() + value.size())
                throw std::logic_error(name + ": write the value of '" + part + "' as a whole number");
        }
        entries.push_back({std::string(Trim(text.substr(0, equals))), next++});
    }
    // Stable, so of two names with one value the first declared stays in front and is the one
    // NameOf gives.
    std::stable_sort(entries.begin(), entries.end(), [](auto& a, auto& b) { return a.value < b.value; });
}

std::string EnumInfo::NameOf(int value) const {
    auto found = std::lower_bound(entries.begin(), entries.end(), value,
                                  [](const Entry& entry, int wanted) { return entry.value < wanted; });
    return found != entries.end() && found->value == value ? found->name : std::to_string(value);
}

std::optional<int> EnumInfo::Find(std::string_view wanted) const {
    for (const Entry& entry : entries)
        if (entry.name == wanted) return entry.value;
    return std::nullopt;
}

std::optional<int> EnumInfo::FindIgnoreCase(std::string_view wanted) const {
    // The exact name goes first, so names that differ just by case stay distinct.
    if (std::optional<int> exact = Find(wanted)) return exact;
    for (const Entry& entry : entries)
        if (EqualsIgnoreCase(entry.name, wanted)) return entry.value;
    return std::nullopt;
}
