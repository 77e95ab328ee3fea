#pragma once

#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "platform/reflect/Variant.h"
#include "platform/text/CompareNames.h"

// Checking, cleaning and taking apart texts. Part of Util and GameUtil.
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

    static std::vector<std::string> Split(std::string_view text, char separator);  // "a##b": a, nothing, b

    // Below 0 when `a` comes first.
    static int ComparerByNameAscending(std::string_view a, std::string_view b) { return CompareNames(a, b); }

    static std::string toStringCap(std::string_view text, int maximum);  // the first `maximum` characters
    // Replaces ; / " ' . , ( ) * & ^ % $ # @ ! and those of `extraCharacters`.
    static std::string EscapeSpecialChar(std::string_view text, std::string_view extraCharacters = "",
                                         std::string_view replacement = "");

    static std::map<std::string, std::string> ParseQueryString(std::string_view query);  // "name=value&..."
    // A quick look into a flat JSON text: the first place where the key occurs counts, whatever its case.
    static std::optional<std::string> GetJsonValue(std::string_view json, std::string_view key);

    // A history names IDs in their order: ".3.5.2.". Adding one that it holds cuts it back to before that.
    static std::string GenerateHistoryString(std::string history, int id);
    static bool ExistsInHistory(std::string_view history, int id);

    // The entries one a line, for the log.
    template <class List>
    static std::string GenerateJSONList(const List& list) {
        std::string text = "\n\t[";
        for (const auto& entry : list) text += "\n\t\t" + ToString(entry) + ",";
        if (text.back() == ',') text.pop_back();
        return text + "\n\t]";
    }
};
