#pragma once

#include "core/util/ListUtil.h"
#include "platform/reflect/Enum.h"

// Enumerations by name. Part of Util.
class EnumUtil {
public:
    // Whatever the case of the text; `otherwise`, or value 0, when it names none.
    template <NamedEnum E>
    static E ToEnum(std::string_view text, E otherwise = E(0)) {
        return ParseEnum(text, otherwise);
    }
    template <NamedEnum E>
    static std::vector<E> GetEnumValues() {
        return EnumValues<E>();
    }
    template <NamedEnum E>
    static int GetEnumCount() {
        return int(EnumOf<E>().Entries().size());
    }
    template <NamedEnum E>
    static E GetRandomEnum() {
        return ListUtil::PickRandom(EnumValues<E>());
    }
};
