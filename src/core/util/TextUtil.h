#pragma once

#include <string>
#include <string_view>

#include "platform/text/CompareNames.h"

// Checking and cleaning texts. Part of Util.
class TextUtil {
public:
    template <class TextOrList>
    static bool IsNullOrEmpty(const TextOrList& value) {
        return value.empty();
    }

    static std::string ToCamelCase(std::string_view text, bool trim = false);  // `trim` drops all spaces
    static std::string RemoveWhiteSpace(std::string_view text);
    // Leaves only letters, digits and "_", ".", "@", "-".
    static std::string CleanInput(std::string_view text);

    // Below 0 when `a` comes first.
    static int ComparerByNameAscending(std::string_view a, std::string_view b) { return CompareNames(a, b); }
};
