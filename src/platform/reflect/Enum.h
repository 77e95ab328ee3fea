#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

// An enumeration whose names are known at run time:
//
//     ENUM(PanelMenuType, none = -1, main, episode, chapter)
//     EnumName(PanelMenuType::main)                  "main"
//     ParseEnum<PanelMenuType>("EPISODE")            episode; value 0 when unknown
//
// Values are whole numbers written out, or left out. In a class, write MEMBER_ENUM.
#define ENUM(Name, ...)                                  \
    enum class Name : int { __VA_ARGS__ };               \
    inline const EnumInfo& DescribeEnum(Name) {          \
        static const EnumInfo info(#Name, #__VA_ARGS__); \
        return info;                                     \
    }
#define MEMBER_ENUM(Name, ...)                           \
    enum class Name : int { __VA_ARGS__ };               \
    friend const EnumInfo& DescribeEnum(Name) {          \
        static const EnumInfo info(#Name, #__VA_ARGS__); \
        return info;                                     \
    }

class EnumInfo {
public:
    struct Entry {
        std::string name;
        int value;
    };

    EnumInfo(std::string name, std::string_view list);  // "a, b = 4, c"; throws on a value it cannot read

    const std::string& Name() const { return name; }
    const std::vector<Entry>& Entries() const { return entries; }  // in ascending order of value

    std::string NameOf(int value) const;                   // the number itself when it has no name
    std::optional<int> Find(std::string_view name) const;  // exactly this name
    std::optional<int> FindIgnoreCase(std::string_view name) const;

private:
    std::string name;
    std::vector<Entry> entries;
};

template <class E>
concept NamedEnum = std::is_enum_v<E> && requires(E value) {
    DescribeEnum(value);
};

template <NamedEnum E>
const EnumInfo& EnumOf() {
    return DescribeEnum(E());
}
template <NamedEnum E>
std::string EnumName(E value) {
    return EnumOf<E>().NameOf(int(value));
}
// Ignores case; `otherwise` when the text is empty or names no value.
template <NamedEnum E>
E ParseEnum(std::string_view text, E otherwise = E(0)) {
    return E(EnumOf<E>().FindIgnoreCase(text).value_or(int(otherwise)));
}
template <NamedEnum E>
std::optional<E> ParseEnumExactly(std::string_view text) {
    std::optional<int> value = EnumOf<E>().Find(text);
    if (!value) return std::nullopt;
    return E(*value);
}
template <NamedEnum E>
std::vector<E> EnumValues() {
    std::vector<E> values;
    for (const EnumInfo::Entry& entry : EnumOf<E>().Entries()) values.push_back(E(entry.value));
    return values;
}
